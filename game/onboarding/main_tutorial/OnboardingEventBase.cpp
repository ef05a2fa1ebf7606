#include "game/onboarding/main_tutorial/OnboardingEventBase.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/Manager.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/onboarding/pac_tutorial/VAROraCoreGameOnBoarding.h"
#include "game/ui/BackKey.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Onboarding {

using namespace Tarnwick::NASPickACard::GamePlay;
using Tarnwick::PlayerController::VelmoPlayerController;

void IOnboardingEvent::Enter(std::string_view state) {
    if (std::exchange(mMentions, false)) Hush();
    Release();
    mName = state;
}

Routine IOnboardingEvent::Tell(NarratorLocation location) const { return Say(OnboardingManager::PopupMessages(mName), location); }

Routine IOnboardingEvent::Explain() {
    mHolds = true;
    co_await Tell(NarratorLocation::Left_Middle);
    mHolds = false;
}

// However the lesson ends. On an obstacle, once across.
struct StandStill {
    StandStill() { if (auto hero = VelmoPlayerController::Get()) hero->PauseWithDelay(); }
    ~StandStill() { if (auto hero = VelmoPlayerController::Get()) hero->Resume(); }
};

Routine IOnboardingEvent::Teach() {
    StandStill hero;
    co_await Explain();
}

void IOnboardingEvent::Mention(NarratorLocation location, std::string_view dialog) {
    mMentions = true;
    Narrate(OnboardingManager::PopupMessages(dialog.empty() ? mName : dialog), {.location = location, .isAside = true, .stays = true});
}

Routine IOnboardingEvent::Remark(NarratorLocation location) {
    Mention(location);
    co_return;
}

Ref<Pointing> IOnboardingEvent::Take(Ref<Object> target) {
    auto pointing = target ? manager<Pointing>() : nullptr;
    if (pointing) pointing->waits = 0, pointing->isDark = pointing->blocks = false;
    mShown = target;
    return pointing;
}

void IOnboardingEvent::Look(Ref<Object> at) { if (auto arrow = Take(at)) arrow->Look(at); }
void IOnboardingEvent::Light(Ref<Object> at) { if (auto arrow = Take(at)) arrow->isDark = true, arrow->Look(at); }
void IOnboardingEvent::Tap(Ref<Object> what) { if (auto hand = Take(what)) hand->Tap(what); }
void IOnboardingEvent::Press(Ref<Object> what, Ref<Object> seen) {
    auto hand = Take(what);
    if (!hand) return;
    hand->Tap(what);
    hand->to = seen;
    hand->isDark = hand->blocks = mHolds = true;
}
void IOnboardingEvent::Hold(Ref<Object> place) { if (auto hand = Take(place)) hand->Hold(place); }

void IOnboardingEvent::Release() {
    auto pointing = manager<Pointing>();
    if (pointing) pointing->isDark = pointing->blocks = false;
    mHolds = false;
    if (pointing && mShown && pointing->target == mShown) pointing->Off();
    mShown = nullptr;
}

void IOnboardingEvent::LeadBack() {
    auto views = VelmoUIManager::Get();
    auto view = views ? views->ActiveOverlayView() : nullptr;
    auto modes = GameContextManager::Get();
    if (view && HoldsPlayer() && BackKey::IsUnheard() && modes && !modes->IsMiddleOfContextChange()) view->Back();
}

Ref<Object> IOnboardingEvent::InView(std::string_view name) {
    auto views = VelmoUIManager::Get();
    auto view = views ? views->ActiveOverlayView() : nullptr;
    if (!view) return nullptr;
    for (auto& part : view->object().findAllBelow<Component>()) if (part->object().name == name) return &part->object();
    return nullptr;
}

}
