#include "game/onboarding/main_tutorial/OnboardingTraversalEvent.h"
#include "engine/core/Describe.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/Manager.h"
#include "game/ui/UIWidgetCollection.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/player/JoystickInput.h"
#include "game/world/player/VelmoPlayerController.h"
#include "game/world/view/RadarManager.h"
#include "game/world/view/StartEventWidget.h"

namespace Onboarding {

DESCRIBE(OnboardingTraversalEvent)
DESCRIBE(OnboardingContext)

using Tarnwick::MissionSystem::EventMarker;
using Tarnwick::MissionSystem::EventMarkerManager;
using Tarnwick::MissionSystem::MissionController;
using Tarnwick::PlayerController::JoystickInput;
using Tarnwick::PlayerController::VelmoPlayerController;
using enum NarratorLocation;

namespace {

constexpr double arrival = 1.6;                // the hero lands
constexpr double look = 4;                     // at something new

bool isSecondWalk() { return OnboardingManager::Get()->CurrentOnboardingProgress >= OnboardingProgress::SecondTraversal; }

Ref<Object> startButton() {
    auto views = VelmoUIManager::Get();
    auto view = views ? views->ActiveOverlayView().as<UIOverlayViewBase>() : nullptr;
    auto button = view ? view->WidgetsCollection().GetWidget<StartEventWidget>(Widgets::StartEventWidget) : nullptr;
    return button && button->object().isActive() ? Ref<Object>(&button->object()) : nullptr;
}

}

using Event = OnboardingTraversalEvent;
const Event::Play Event::Routines[]{nullptr, &Event::TapToMove, &Event::JoystickToggle, &Event::JoystickMove, &Event::PickupToken,
    &Event::MinimapState, &Event::GoToSecondEvent};

void OnboardingTraversalEvent::Activate() {
    mKnowsStick = mKnowsRadar = isSecondWalk();
    mIsRadarNext = false;
    if (auto city = VelmoTraversalScreen::Current()) city->HideDictionaryButton();         // one thing after the other
    if (isSecondWalk()) return Begin(States::GoToSecondEvent);
    if (auto radar = RadarManager::Get()) radar->HideRadar();
    if (auto audio = GameAudio()) audio->PlayOnBoardingAudio(GameSFX::OnBoarding::START, {});
    Begin(States::TapToMove);
}

// Between the lessons, the way on is to be touched.
void OnboardingTraversalEvent::Step(float) {
    if (!IsActive() || CurrentState() != States::Hidden) return;
    auto button = startButton();
    if (!button) Release();
    else if (!IsShown(button)) Tap(button);
}

// ---- the way

// Nobody hears what is said behind the loading page.
Routine OnboardingTraversalEvent::Arrive() {
    auto isSeen = [] { return !LoadingScreen::Get() || !LoadingScreen::Get()->IsLoading(); };
    co_await until(isSeen);
    co_await seconds(arrival);
}

Routine OnboardingTraversalEvent::TapToMove() {
    co_await Arrive();
    Ask(Left_Middle);                          // above the street, which is to be touched
    co_await ShowWay();
    GoOn();
}

Routine OnboardingTraversalEvent::GoToSecondEvent() {
    co_await Arrive();
    Ask(Left_Middle);                          // above the street, which is to be touched
    co_await ShowWay();
    GoOn();
}

// A finger on the ground, over there.
Routine OnboardingTraversalEvent::ShowWay() {
    auto hero = VelmoPlayerController::Get();
    auto markers = EventMarkerManager::Get();
    auto marker = markers && markers->EventsParent_ ? markers->EventsParent_->findBelow<EventMarker>() : nullptr;
    if (!hero || !marker) co_return;
    Hold(&marker->object());
    Vector3 from = hero->GetPosition();
    auto hasMoved = [=] { return !hero || (hero->GetPosition() - from).length() > 2.5f; };
    co_await until(hasMoved);
}

void OnboardingTraversalEvent::GoOn() { ChangeState(std::exchange(mIsRadarNext, false) ? States::MinimapState : States::Hidden); }

// ---- the lessons

void OnboardingTraversalEvent::OnCharacterReachedJoystickTrigger() {
    if (!std::exchange(mKnowsStick, true)) ChangeState(States::JoystickToggle);
}

void OnboardingTraversalEvent::OnCharacterReachedTrigger() {
    if (std::exchange(mKnowsRadar, true)) return;
    bool isBusy = CurrentState() == States::JoystickToggle || CurrentState() == States::JoystickMove;
    if (isBusy) mIsRadarNext = true;
    else ChangeState(States::MinimapState);
}

Routine OnboardingTraversalEvent::JoystickToggle() {
    auto stick = JoystickInput::Get();
    if (stick) stick->OnSetOnBoardingArrow(true);
    Mention(Left_Middle);
    double end = clock().now() + look;
    auto isOver = [this, end, stick] { return clock().now() > end || (stick && stick->IsDragged()); };
    co_await until(isOver);
    if (stick) stick->OnSetOnBoardingArrow(false);
    if (stick && stick->IsDragged()) OnboardingManager::Get()->JoystickOnboarding();
    else GoOn();
}

// Who only presses it stands still.
Routine OnboardingTraversalEvent::JoystickMove() {
    Mention(Left_Middle);
    co_await seconds(look);
    GoOn();
}

// It comes now, and not before.
Routine OnboardingTraversalEvent::MinimapState() {
    if (auto radar = RadarManager::Get()) {
        radar->ShowRadar();
        Look(&radar->object());
    }
    Mention(Left_Middle);
    co_await seconds(look);
    GoOn();
}

Routine OnboardingTraversalEvent::PickupToken() {
    Look(InView("TokenButton"));
    Mention(Left_Middle);
    co_await seconds(look);
    GoOn();
}

// ---- the mode

Routine OnboardingContext::OnEnterContextIEnu() {
    auto tutorial = OnboardingManager::Get();
    tutorial->TakeHero();
    MissionController::Get()->SetupOnboarding(tutorial->EventOfWalk());
    co_await ExploreContext::OnEnterContextIEnu();
    tutorial->AssignTraversalAndNASEvent(OnboardingEventUniqueID::Traversal);
}

// Who goes home has seen enough.
Routine OnboardingContext::OnExitContextIEnu(EnumName nextContext) {
    if (auto walk = OnboardingTraversalEvent::Get()) walk->DeActivate();
    auto tutorial = OnboardingManager::Get();
    if (nextContext == GameContextId::FrontEnd && tutorial->IsOnboardingActive()) tutorial->CompleteOnboarding();
    co_await ExploreContext::OnExitContextIEnu(nextContext);
}

}
