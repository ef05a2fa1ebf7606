#include "game/world/view/BreakTime.h"
#include "engine/core/Describe.h"
#include "game/kernel/GameContextManager.h"
#include "game/services/parents/ParentsCornerManager.h"
#include "game/ui/ConfirmationPopups.h"
#include "game/ui/UIPopupCollection.h"
#include "game/world/player/VelmoPlayerController.h"
#include "game/world/view/VelmoTraversalScreen.h"
#include <algorithm>

DESCRIBE(BreakTime, REQUIRED(Mode), MEMBER(EndsAtOnce))

using Tarnwick::PlayerController::ActionState;
using Tarnwick::PlayerController::VelmoPlayerController;

static bool IsQuiet() {
    auto hero = VelmoPlayerController::Get();
    return hero && hero->CurrentActionState() == ActionState::Default
        && std::ranges::none_of(UIPopupBase::ActivePopups(), [](auto& popup) { return popup && popup->IsVisible(); });
}

void BreakTime::Step(float seconds) {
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
        EndsAtOnce ? "Your story is saved. It waits for you right here." : "Finish this job first. After that, the city has a rest, too.",
        "All right");
    popup->SetPicture(EndsAtOnce ? "UI/Icons/Home" : heroInTheStreet);
    if (EndsAtOnce) popup->OnClose.add(this, [this](Ref<UIPopupBase> closed) {
        closed->OnClose.removeAll(this);
        GoHome();
    });
    popup->Show();
}

void BreakTime::GoHome() { if (auto city = VelmoTraversalScreen::Current()) city->LeaveCity(); }
