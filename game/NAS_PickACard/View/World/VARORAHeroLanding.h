// At the start of a run, the hero lands from the sky. The player can't control the hero until the landing is over.
#pragma once
#include "game/Game.h"

namespace Tarnwick::NASPickACard::GamePlay {

class VARORAHeroLanding : public Component {                   // belongs on the same object as the hero's animator
public:
    static constexpr auto LandingState = "HeroLanding", TriggerPrefix = "Trigger_HeroIntro_";
    void RegisterTime(float length);           // called when the landing starts; `length`: duration of the landing in seconds
    static void EnableControls();              // lets the player control the hero, unless the tutorial does this later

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
