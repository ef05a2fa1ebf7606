// The screen over the street in the tutorial: like VelmoTraversalScreen, but without the parts that belong to a story.
#pragma once
#include "game/world/view/VelmoTraversalScreen.h"

namespace Onboarding {

ENUM(OnboardingTraversalScreens, TraversalOnboarding)

class OnboardingTraversalUIScreen : public VelmoTraversalScreen {
public:
    EnumName GetScreenId() const override { return OnboardingTraversalScreens::TraversalOnboarding; }
    void Back() override { OnTapSkipTraining(); }
    void OnTapSkipTraining();                  // asks whether the player wants to go home, which completes the tutorial

private:
    bool OpensWordGame() const override;       // false in the first walk, even if the player has a coin
    DESCRIBED(OnboardingTraversalUIScreen);
};

}
