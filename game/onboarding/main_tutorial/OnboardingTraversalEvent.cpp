#include "game/onboarding/main_tutorial/OnboardingTraversalEvent.h"
#include "engine/core/Describe.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/LoadingScreen.h"
#include "game/ui/UIWidgetCollection.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/pedestrians/PedestrianManager.h"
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

constexpr double landingSeconds = 1.6;
constexpr double joystickTrialSeconds = 4;     // time to try the joystick
constexpr double readingSeconds = 8;           // time to read a text while the hero runs

bool isSecondWalk() { return OnboardingManager::Get()->CurrentOnboardingProgress >= OnboardingProgress::SecondTraversal; }

// Shows the arrow at the joystick until the lesson ends or is interrupted.
struct ArrowAtJoystick {
    ArrowAtJoystick() { Show(true); }
    ~ArrowAtJoystick() { Show(false); }
    static void Show(bool isOn) { if (auto stick = JoystickInput::Get()) stick->OnSetOnBoardingArrow(isOn); }
};

Ref<Object> startButton() {
    auto view = VelmoUIManager::ActiveOverlayView();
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
    mKnowsJoystick = mKnowsRadar = isSecondWalk();
    bool isRepeated = OnboardingManager::Get()->CurrentOnboardingProgress > OnboardingProgress::SecondTraversal;
    if (isSecondWalk()) return Begin(isRepeated ? States::Hidden : States::GoToSecondEvent);
    if (auto radar = RadarManager::Get()) radar->HideRadar();
    if (auto audio = GameAudio()) audio->PlayOnBoardingAudio(GameSFX::OnBoarding::START, {});
    Begin(States::TapToMove);
}

// Between the lessons, points at the button that starts the event.
void OnboardingTraversalEvent::Step(float) {
    if (!IsActive() || CurrentState() != States::Hidden) return;
    auto button = startButton();
    if (!button) StopPointing();
    else if (!IsPointingAt(button)) Tap(button);
}

// ---- the way to the event

// Waits until the loading screen has gone and the hero has landed.
Routine OnboardingTraversalEvent::WaitForLanding() {
    auto isSeen = [] { return !LoadingScreen::Get() || !LoadingScreen::Get()->IsLoading(); };
    co_await until(isSeen);
    co_await seconds(landingSeconds);
}

Routine OnboardingTraversalEvent::GoToEvent() {
    co_await WaitForLanding();
    co_await PauseHeroForDialog();
    co_await PointAtEvent();
    EndLesson();
}

// Shows a hand on the ground at the event, until the hero has set off.
Routine OnboardingTraversalEvent::PointAtEvent() {
    auto hero = VelmoPlayerController::Get();
    auto marker = EventMarkerManager::Get()->EventsParent_->findBelow<EventMarker>();
    if (!hero || !marker) co_return;
    Hold(&marker->object());
    Vector3 from = hero->GetPosition();
    auto hasMoved = [=] { return !hero || (hero->GetPosition() - from).length() > 2.5f; };
    co_await until(hasMoved);
}

// ---- the lessons during the walks

void OnboardingTraversalEvent::OnCharacterReachedJoystickTrigger() {
    if (!std::exchange(mKnowsJoystick, true)) ChangeState(States::JoystickToggle);
}

// Once the radar has been explained, there is no lesson about the joystick any more. A hero who jumps over the puddle reaches both places
// in the same jump: then the radar is explained when the player has read about the joystick.
void OnboardingTraversalEvent::OnCharacterReachedTrigger() {
    mKnowsJoystick = true;
    bool isReading = CurrentState() == States::JoystickToggle && LocksScreen();
    if (!std::exchange(mKnowsRadar, true) && !isReading) ChangeState(States::MinimapState);
}

Routine OnboardingTraversalEvent::JoystickToggle() {
    ArrowAtJoystick arrow;
    co_await PauseHeroForDialog();
    auto isDragged = [] { return JoystickInput::Get() && JoystickInput::Get()->IsDragged(); };
    if (mKnowsRadar) {                         // the hero has reached the radar's lesson meanwhile
        // That lesson hides the joystick. If the player has closed the text by pulling the joystick, the hero first runs for a moment.
        co_await seconds(0.2);
        if (isDragged()) co_await seconds(1.5);
        ChangeState(States::MinimapState);
        co_return;
    }
    double end = clock().now() + joystickTrialSeconds;
    auto isOver = [this, end, isDragged] { return isDragged() || clock().now() > end; };
    co_await until(isOver);
    if (isDragged()) OnboardingManager::Get()->JoystickOnboarding();
    else EndLesson();
}

// Explains that the joystick must be pulled, because pressing it doesn't move the hero.
Routine OnboardingTraversalEvent::JoystickMove() {
    ShowAside(Left_Middle);
    co_await seconds(readingSeconds);
    EndLesson();
}

// Shows and explains the radar, which is hidden before this lesson.
Routine OnboardingTraversalEvent::MinimapState() {
    if (auto radar = RadarManager::Get()) {
        radar->ShowRadar();
        Look(&radar->object());
    }
    co_await PauseHeroForDialog();
    EndLesson();
}

Routine OnboardingTraversalEvent::PickupToken() {
    Look(FindInView("TokenButton"));
    ShowAside(Left_Middle);
    co_await seconds(readingSeconds);
    EndLesson();
}

// ---- the tutorial's street

void OnboardingSceneManager::Created() { OnboardingBlocker_->setActive(isTutorial() && !isSecondWalk()); }

// ---- the mode of the tutorial's walks

Routine OnboardingContext::OnEnterContextIEnu() {
    auto tutorial = OnboardingManager::Get();
    tutorial->SetTutorialHero();
    MissionController::Get()->SetupOnboarding(tutorial->WalkEventId());
    co_await ExploreContext::OnEnterContextIEnu();
    // Pim explains the street, and says that he has lost a shoe. So he mustn't stroll past with both shoes on.
    if (auto pedestrians = PedestrianManager::Get()) pedestrians->RemoveDoublesOf("pim");
    tutorial->AssignTraversalAndNASEvent(OnboardingEventUniqueID::Traversal);
}

Routine OnboardingContext::OnExitContextIEnu(EnumName nextContext) {
    if (auto walk = OnboardingTraversalEvent::Get()) walk->DeActivate();
    co_await ExploreContext::OnExitContextIEnu(nextContext);
}

}
