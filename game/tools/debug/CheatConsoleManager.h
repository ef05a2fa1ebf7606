// A line to type commands into, for developers: ` shows and hides it, wherever one is in the game. `help` tells what there is.
#pragma once
#include "game/kernel/VelmoSingleton.h"

namespace engine { class ScrollList; class TextField; }

class CheatConsoleManager : public VelmoSingleton<CheatConsoleManager> {
public:
    void OnClickShowConsoleButton();           // shows or hides it
    void Show();
    void Hide();
    void ClearConsole();
    void AddText(const std::string& text);     // a line for each of its lines
    void OnEnterInput(const std::string& text);

private:
    void Started() override { Hide(); }
    void Step(float) override;
    Routine ScrollToEnd();

    Ref<Object> m_TextParentPanel, m_TextLineTemplate, m_UiRoot;
    Ref<TextField> m_InputField;
    Ref<ScrollList> m_ScrollRect;
    DESCRIBED(CheatConsoleManager);
};
