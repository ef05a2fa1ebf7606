// What lies over the street during the first steps: as over the city of a story, without what a story brings.
#pragma once
#include "game/world/view/VelmoTraversalScreen.h"

namespace Onboarding {

ENUM(OnboardingTraversalScreens, TraversalOnboarding)

class OnboardingTraversalUIScreen : public VelmoTraversalScreen {
public:
    EnumName GetScreenId() const override { return OnboardingTraversalScreens::TraversalOnboarding; }
    void Back() override { OnTapSkipTraining(); }
    void OnTapSkipTraining();                  // asks first. Who goes home has seen enough

private:
    bool LeadsToWords() const override;        // not in the first walk, whoever has a coin already
    DESCRIBED(OnboardingTraversalUIScreen);
};

}
