// The screen over the street in the tutorial: like VelmoTraversalScreen, but without the parts that belong to a story.
#include "engine/core/Describe.h"
#include "game/onboarding/OnboardingManager.h"
#include "game/ui/ConfirmationPopups.h"
#include "game/world/view/VelmoTraversalScreen.h"

namespace Onboarding {

ENUM(OnboardingTraversalScreens, TraversalOnboarding)

class OnboardingTraversalUIScreen : public VelmoTraversalScreen {
public:
    EnumName GetScreenId() const override { return OnboardingTraversalScreens::TraversalOnboarding; }
    void Back() override { OnTapSkipTraining(); }
    // Asks whether the player wants to go home, which completes the tutorial.
    void OnTapSkipTraining() {
        AskFirst("SKIP TRAINING?", "Do you want to go home?", {"UI/Icons/Home", heroInTheStreet},
            {this, &OnboardingTraversalUIScreen::LeaveCity});
    }

private:
    // Returns false in the first walk, even if the player has a coin.
    bool OpensWordGame() const override {
        auto tutorial = VelmoTraversalScreen::OpensWordGame() ? OnboardingManager::Get() : nullptr;
        return tutorial && tutorial->CurrentOnboardingProgress >= OnboardingProgress::SecondTraversal;
    }
    DESCRIBED(OnboardingTraversalUIScreen);
};

DESCRIBE(OnboardingTraversalUIScreen, BASE(VelmoTraversalScreen))

}
