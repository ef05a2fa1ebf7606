// A screen for developers, with the data of the running encounter and buttons to win the run. In development builds, F2 and a small button
// at the top show and hide the screen. In other builds, the screen deactivates itself.
#pragma once
#include "game/Game.h"

namespace engine { class Dropdown; class Image; class Label; }

namespace Tarnwick::NASPickACard::GamePlay {

class VARORADebugScreen : public Component {
public:
    void OnToggleDebugButtonPressed();         // shows or hides the screen
    void OnUserClickUseAllHeroFinishers();     // switches an option on or off; while it is on, every new hand contains the hero's finisher
    void OnPressSelectActionButton();          // from now on, every new hand contains the action that is chosen in the dropdown
    void DebugFinishRun();                     // wins the run and returns to the map
    void DebugFinishRunCardUpgrade();          // wins the run and continues with its reward
    void DebugToggleShaderUse();
    void OnObjectiveTogglePressed();           // shows or hides a window with the objectives
    void TestCamera(int shot);                 // 1 to 4: shows one of the camera shots of the encounter and its first target

private:
    void Created() override;
    void Step(float seconds) override;
    static std::string DebugText();

    Ref<Object> DebugTextRoot_;
    Ref<Label> Text_, ObjectiveText_;
    Ref<Object> ObjectiveWindow_, Toggle_;
    Ref<Dropdown> ActionsDropDown;
    Ref<Image> ShaderUserButton_;
    DESCRIBED(VARORADebugScreen);
};

}
