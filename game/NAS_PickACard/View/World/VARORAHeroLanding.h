// At the start of a run, the hero lands from the sky. The player can't control the hero until the landing is over.
#pragma once
#include "game/Game.h"

namespace Tarnwick::NASPickACard::GamePlay {

class VARORAHeroLanding : public Component {                   // belongs on the same object as the hero's animator
public:
    static constexpr auto LandingState = "HeroLanding", TriggerPrefix = "Trigger_HeroIntro_";
    void RegisterTime(float length);           // called when the landing starts; `length` in seconds
    static void EnableControls();              // does nothing if the tutorial enables the controls later

private:
    void Created() override;
    void Started() override;
    void Disabled() override;
    void StateEntered(std::string state, float length) { if (state == LandingState) RegisterTime(length); }
    Routine WaitForLanding(float length);
    void ShowMastermindsCards();
    void GiveControls();
    bool mIsLanding = false;
    DESCRIBED(VARORAHeroLanding);
};

}
