// Tells the player that the play time set by the parents is over, as soon as the hero isn't busy and no popup is open. The progress of a
// story is always saved, so the game then returns to the front end. A card run isn't saved, so the player can finish the run first.
#include "engine/core/Describe.h"
#include "game/kernel/GameContextManager.h"
#include "game/services/parents/ParentsCornerManager.h"
#include "game/ui/ConfirmationPopups.h"
#include "game/ui/UIPopupCollection.h"
#include "game/world/player/VelmoPlayerController.h"
#include "game/world/view/VelmoTraversalScreen.h"
#include <algorithm>

using Tarnwick::PlayerController::ActionState;
using Tarnwick::PlayerController::VelmoPlayerController;

static bool IsQuiet() {
    auto hero = VelmoPlayerController::Get();
    return hero && hero->CurrentActionState() == ActionState::Default
        && std::ranges::none_of(UIPopupBase::ActivePopups(), [](auto& popup) { return popup && popup->IsVisible(); });
}

class BreakTime : public Component {           // belongs on the screens of walks and card runs
    void Enabled() override { mQuietFor = 0; }
    void Step(float seconds) override {
        auto corner = ParentsCornerManager::Get();
        if (mWasShown || !corner || !corner->IsGameTimeUp()) return;
        mQuietFor = IsQuiet() ? mQuietFor + seconds : 0;
        constexpr float pause = 1.5f;
        auto popup = mQuietFor > pause && GameContextManager::IsIn(Mode)
            ? FindPopup<GenericOneButtonConfirmationPopup>(GlobalPopUps::GenericOneButtonConfirmationPopup)
            : nullptr;
        if (!popup) return;
        mWasShown = true;
        popup->SetText("Time for a break!",
            EndsAtOnce ? "Your story is saved. It waits for you right here."
                       : "Finish this job first. After that, the city has a rest, too.",
            "All right");
        popup->SetPicture(EndsAtOnce ? "UI/Icons/Home" : heroInTheStreet);
        if (EndsAtOnce) popup->OnClose.add(this, [this](Ref<UIPopupBase> closed) {
            closed->OnClose.removeAll(this);
            GoHome();
        });
        popup->Show();
    }
    void GoHome() { if (auto city = VelmoTraversalScreen::Current()) city->LeaveCity(); }
    EnumName Mode; // the message only appears in this mode of the game, and so not in the tutorial, which is another mode
    bool EndsAtOnce = false;                   // true: closing the message returns to the front end; false: the player can play on
    float mQuietFor = 0;                       // seconds since the hero was last busy, or a popup was open
    bool mWasShown = false;
    DESCRIBED(BreakTime);
};

DESCRIBE(BreakTime, REQUIRED(Mode), MEMBER(EndsAtOnce))
