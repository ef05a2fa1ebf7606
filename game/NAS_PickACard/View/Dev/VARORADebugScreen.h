// For developers: what a running encounter is made of, in numbers, and ways to its end. F2 shows and hides it in development builds;
// in others it switches itself off.
#pragma once
#include "game/Game.h"

namespace engine { class Dropdown; class Image; class Label; }

namespace Tarnwick::NASPickACard::GamePlay {

class VARORADebugScreen : public Component {
public:
    void OnUserClickUseAllHeroFinishers();     // every hand from now on has the hero's finisher, or no longer
    void OnPressSelectActionButton();          // every hand from now on has the chosen action
    void DebugFinishRun();                     // back to the map
    void DebugFinishRunCardUpgrade();          // to its reward
    void DebugToggleShaderUse();
    void OnObjectiveTogglePressed();           // the goals, in a window of their own
    void TestCamera(int shot);                 // 1 to 4: how the encounter and its first target are looked at

private:
    void Created() override;
    void Step(float seconds) override;
    static std::string Lines();

    Ref<Object> DebugTextRoot_;
    Ref<Label> Text_, ObjectiveText_;
    Ref<Object> ObjectiveWindow_;
    Ref<Dropdown> ActionsDropDown;
    Ref<Image> ShaderUserButton_;
    DESCRIBED(VARORADebugScreen);
};

}
