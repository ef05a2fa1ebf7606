#include "game/world/view/TokenOnboardingPopUp.h"
#include "engine/core/Describe.h"
#include "game/world/player/VelmoPlayerController.h"

using Tarnwick::PlayerController::VelmoPlayerController;

DESCRIBE(TokenOnboardingPopUp, BASE(UIPopupBase), OPERATION(HideWhenSeen))
DESCRIBE(GameProgressOnboardingPopUp, BASE(TokenOnboardingPopUp))

void TokenOnboardingPopUp::Show() {
    if (auto hero = VelmoPlayerController::Get()) hero->Pause();
    UIPopupBase::Show();
    mShownAt = clock().realNow();
}

void TokenOnboardingPopUp::Hide() {
    if (auto hero = VelmoPlayerController::Get()) hero->Resume();
    UIPopupBase::Hide();
}

void TokenOnboardingPopUp::HideWhenSeen() {
    constexpr double seconds = 1.5;
    if (clock().realNow() - mShownAt > seconds) Hide();
}
