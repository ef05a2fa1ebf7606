#include "game/onboarding/main_tutorial/OnboardingEventBase.h"
#include "game/kernel/GameContextManager.h"
#include "game/onboarding/pac_tutorial/VAROraCoreGameOnBoarding.h"
#include "game/ui/BackKey.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Onboarding {

using namespace Tarnwick::NASPickACard::GamePlay;
using Tarnwick::PlayerController::VelmoPlayerController;

void IOnboardingEvent::EnterState(std::string_view state) {
    if (std::exchange(mHasAside, false)) EndNarratorAside();
    StopPointing();
    mName = state;
}

Routine IOnboardingEvent::ShowDialog(NarratorLocation location) const { return Say(OnboardingManager::PopupMessages(mName), location); }

Routine IOnboardingEvent::ShowEscapableDialog() {
    mLocksScreen = true;
    co_await ShowDialog(NarratorLocation::Left_Middle);
    mLocksScreen = false;
}

HeroPause::HeroPause() { if (auto hero = VelmoPlayerController::Get()) hero->PauseWithDelay(); }
HeroPause::~HeroPause() { if (auto hero = VelmoPlayerController::Get()) hero->Resume(); }

Routine IOnboardingEvent::PauseHeroForDialog() {
    HeroPause pause;
    co_await ShowEscapableDialog();
}

void IOnboardingEvent::ShowAside(NarratorLocation location, std::string_view dialog) {
    mHasAside = true;
    Narrate(OnboardingManager::PopupMessages(dialog.empty() ? mName : dialog),
        {.location = location, .isAside = true, .lastLineStays = true});
}

Routine IOnboardingEvent::ShowOnlyAside(NarratorLocation location) {
    ShowAside(location);
    co_return;
}

void IOnboardingEvent::ShowHint(HintSettings hint) {
    hint.isTutorial = true;
    mHint = PointAt(hint);
}

void IOnboardingEvent::Look(Ref<Object> at) { ShowHint({.look = at}); }
void IOnboardingEvent::HighlightWithArrow(Ref<Object> at) { ShowHint({.look = at, .isDark = true}); }
void IOnboardingEvent::Tap(Ref<Object> what) { ShowHint({.tap = what}); }
void IOnboardingEvent::Hold(Ref<Object> place) { ShowHint({.hold = place}); }
void IOnboardingEvent::RequireTap(Ref<Object> what, Ref<Object> alsoLit) {
    ShowHint({.tap = what, .to = alsoLit, .isDark = true, .blocks = true});
    mLocksScreen = bool(mHint);
}

void IOnboardingEvent::StopPointing() {
    mHint = nullptr;
    mLocksScreen = false;
}

void IOnboardingEvent::HandleBackKey() {
    auto view = VelmoUIManager::ActiveOverlayView();
    if (view && LocksScreen() && !GameContextManager::Get()->IsMiddleOfContextChange() && BackKey::TakeUnhandled()) view->Back();
}

Ref<Object> IOnboardingEvent::FindInView(std::string_view name) {
    auto view = VelmoUIManager::ActiveOverlayView();
    if (!view) return nullptr;
    for (auto& part : view->object().findAllBelow<Component>()) if (part->object().name == name) return &part->object();
    return nullptr;
}

}
