// The developers' console, available everywhere in the game: the ` key shows and hides it. `help` lists the commands.
#pragma once
#include "game/kernel/VelmoSingleton.h"

namespace engine { class ScrollList; class TextField; }

class CheatConsoleManager : public VelmoSingleton<CheatConsoleManager> {
public:
    void OnClickShowConsoleButton();           // shows or hides the console
    void Show();
    void Hide();
    void ClearConsole();
    void AddText(const std::string& text);     // adds one row for each line of the text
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
