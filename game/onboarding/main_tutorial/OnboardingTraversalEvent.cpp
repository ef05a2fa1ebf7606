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
DESCRIBE(OnboardingSceneManager, REQUIRED(OnboardingBlocker_))
DESCRIBE(OnboardingContext)

using Tarnwick::MissionSystem::EventMarker;
using Tarnwick::MissionSystem::EventMarkerManager;
using Tarnwick::MissionSystem::MissionController;
using Tarnwick::PlayerController::JoystickInput;
using Tarnwick::PlayerController::VelmoPlayerController;
using enum NarratorLocation;

namespace {

constexpr double arrival = 1.6;                // the hero lands
constexpr double look = 4, reading = 8;        // at something new; while the hero runs on

bool isSecondWalk() { return OnboardingManager::Get()->CurrentOnboardingProgress >= OnboardingProgress::SecondTraversal; }

// It ends with the lesson, however that comes.
struct ArrowAtStick {
    ArrowAtStick() { Show(true); }
    ~ArrowAtStick() { Show(false); }
    static void Show(bool isOn) { if (auto stick = JoystickInput::Get()) stick->OnSetOnBoardingArrow(isOn); }
};

Ref<Object> startButton() {
    auto views = VelmoUIManager::Get();
    auto view = views ? views->ActiveOverlayView().as<UIOverlayViewBase>() : nullptr;
    auto button = view ? view->WidgetsCollection().GetWidget<StartEventWidget>(Widgets::StartEventWidget) : nullptr;
    return button && button->object().isActive() ? Ref<Object>(&button->object()) : nullptr;
}

}

Routine OnboardingTraversalEvent::Play(States state) {
    switch (state) {
    case States::JoystickToggle: return JoystickToggle();
    case States::JoystickMove: return JoystickMove();
    case States::PickupToken: return PickupToken();
    case States::MinimapState: return MinimapState();
    default: return GoToEvent();
    }
}

void OnboardingTraversalEvent::Activate() {
    mKnowsStick = mKnowsRadar = isSecondWalk();
    mNext.clear();
    if (isSecondWalk()) return Begin(States::GoToSecondEvent);
    if (auto radar = RadarManager::Get()) radar->HideRadar();
    if (auto audio = GameAudio()) audio->PlayOnBoardingAudio(GameSFX::OnBoarding::START, {});
    Begin(States::TapToMove);
}

// After the lessons, the way on is to be touched.
void OnboardingTraversalEvent::Step(float) {
    if (!IsActive() || CurrentState() != States::Hidden) return;
    if (!mNext.empty()) {
        auto lesson = mNext.front();
        mNext.pop_front();
        return ChangeState(lesson);
    }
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

Routine OnboardingTraversalEvent::GoToEvent() {
    co_await Arrive();
    co_await Teach();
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

// ---- the lessons

void OnboardingTraversalEvent::OnCharacterReachedJoystickTrigger() {
    if (!std::exchange(mKnowsStick, true)) mNext.push_back(States::JoystickToggle);
}

// The radar shows the way, so it comes first when both wait.
void OnboardingTraversalEvent::OnCharacterReachedTrigger() {
    if (!std::exchange(mKnowsRadar, true)) mNext.push_front(States::MinimapState);
}

Routine OnboardingTraversalEvent::JoystickToggle() {
    ArrowAtStick arrow;
    co_await Teach();
    double end = clock().now() + look;         // to try it
    auto isDragged = [] { return JoystickInput::Get() && JoystickInput::Get()->IsDragged(); };
    auto isOver = [this, end, isDragged] { return isDragged() || clock().now() > end; };
    co_await until(isOver);
    if (isDragged()) OnboardingManager::Get()->JoystickOnboarding();
    else GoOn();
}

// Who only presses it stands still.
Routine OnboardingTraversalEvent::JoystickMove() {
    Mention(Left_Middle);
    co_await seconds(reading);
    GoOn();
}

// It comes now, and not before.
Routine OnboardingTraversalEvent::MinimapState() {
    if (auto radar = RadarManager::Get()) {
        radar->ShowRadar();
        Look(&radar->object());
    }
    co_await Teach();
    GoOn();
}

Routine OnboardingTraversalEvent::PickupToken() {
    Look(InView("TokenButton"));
    Mention(Left_Middle);
    co_await seconds(reading);
    GoOn();
}

// ---- the street

void OnboardingSceneManager::Created() { OnboardingBlocker_->setActive(isTutorial() && !isSecondWalk()); }

// ---- the mode

Routine OnboardingContext::OnEnterContextIEnu() {
    auto tutorial = OnboardingManager::Get();
    tutorial->TakeHero();
    MissionController::Get()->SetupOnboarding(tutorial->EventOfWalk());
    co_await ExploreContext::OnEnterContextIEnu();
    tutorial->AssignTraversalAndNASEvent(OnboardingEventUniqueID::Traversal);
}

Routine OnboardingContext::OnExitContextIEnu(EnumName nextContext) {
    if (auto walk = OnboardingTraversalEvent::Get()) walk->DeActivate();
    co_await ExploreContext::OnExitContextIEnu(nextContext);
}

}
