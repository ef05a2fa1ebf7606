// A run begins with the hero coming out of the sky. The player has control when they stand.
#pragma once
#include "game/Game.h"

namespace Tarnwick::NASPickACard::GamePlay {

class VARORAHeroLanding : public Component {                   // beside the hero's animator
public:
    static constexpr auto LandingState = "HeroLanding", TriggerPrefix = "Trigger_HeroIntro_";
    void RegisterTime(float length);           // of the landing that begins
    static void EnableControls();              // unless the tutorial hands them over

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
