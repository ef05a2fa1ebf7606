#include "game/onboarding/main_tutorial/OnboardingTraversalUIScreen.h"
#include "engine/core/Describe.h"
#include "game/onboarding/OnboardingManager.h"
#include "game/ui/ConfirmationPopups.h"

namespace Onboarding {

DESCRIBE(OnboardingTraversalUIScreen, BASE(VelmoTraversalScreen))

bool OnboardingTraversalUIScreen::OpensWordGame() const {
    auto tutorial = VelmoTraversalScreen::OpensWordGame() ? OnboardingManager::Get() : nullptr;
    return tutorial && tutorial->CurrentOnboardingProgress >= OnboardingProgress::SecondTraversal;
}

void OnboardingTraversalUIScreen::OnTapSkipTraining() {
    AskFirst("SKIP TRAINING?", "Do you want to go home?", {"UI/Icons/Home", heroInTheStreet},
        {this, &OnboardingTraversalUIScreen::LeaveCity});
}

}
