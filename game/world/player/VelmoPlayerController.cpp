#include "game/world/player/VelmoPlayerController.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include "engine/sound/Sound.h"
#include "engine/space/Agent.h"
#include "engine/space/House.h"
#include "engine/space/Space.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/MissionsEngine/LocationHandler.h"
#include "game/MissionsEngine/MissionSignals.h"
#include "game/audio/SimpleAudioController.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/ListExtensions.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/PopupSignals.h"
#include "game/ui/UIPopupCollection.h"
#include "game/world/ambience/CharacterDamageEffectController.h"
#include "game/world/ambience/HeroModel.h"
#include "game/world/ambience/PlayerManager.h"
#include "game/world/player/CursorManager.h"
#include "game/world/player/HeroGoal.h"
#include "game/world/player/JoystickInput.h"
#include "game/world/player/PlayerAnimStates.h"
#include "game/kernel/Manager.h"
#include "game/world/view/RadarManager.h"
#include "game/world/view/VelmoTraversalScreen.h"
#include <algorithm>
#include <cmath>

namespace Tarnwick::PlayerController {

DESCRIBE(VelmoPlayerController, MEMBER(RunSpeed_), MEMBER(DistanceForReachTarget_), MEMBER(KeepsRunning_), MEMBER(ControlScheme_),
    MEMBER(LayerMask_), MEMBER(CharacterRootTransform_), MEMBER(PlayerCameraRig_), MEMBER(Marker_),
    OPERATION(PerformHeroLanding), OPERATION(StartCelebration))

namespace {

constexpr float inputDelay = 3;                // at the start, touches are ignored until the player has had control for so many seconds
// A hero whom the game has sent to a target is teleported there after so many seconds without progress.
constexpr float teleportAfterSeconds = 1.5f;
constexpr float idleSeconds = 0.5f;            // a hero who has stood still for so many seconds turns to the side

Vector3 horizontal(Vector3 v) { return {v.x, 0, v.z}; }

std::string heroID() {
    auto heroes = HeroSettingsManager::Get();
    return heroes ? heroes->GetActiveHeroID() : HeroSettingsManager::DefaultHeroID;
}

// True in the streets where new players learn to run.
bool IsInLesson() {
    return GameContextManager::IsIn(GameContextId::OnboardingPACEvent) || GameContextManager::IsIn(GameContextId::OnboardingTraversal);
}

// True while the game asks a question, such as "GO HOME?".
bool IsQuestionOpen() {
    auto question = FindPopup(GlobalPopUps::GenericTwoButtonConfirmationPopup);
    return question && question->IsVisible();
}

}

void VelmoPlayerController::Created() {
    VelmoSingleton::Created();
    Active();
}

void VelmoPlayerController::Started() {
    if (!mIsInPlayground) {
        MissionSignals::OnBeginEvent.add(this, &VelmoPlayerController::Pause);
        MissionSignals::OnExitEvent.add(this, &VelmoPlayerController::Resume);
        auto missions = manager<IMissions>();
        SpawnCharacter(missions && missions->IsAlterEgo());
    }
    // Stops the hero in the same frame in which a question opens. Step() would only stop the hero after one more step.
    PopupSignals::OnShowLowerVolumn.add(this, [this] { if (IsQuestionOpen()) SetMovementState(MovementState::Idle); });
    LoadPlayerActions();
    SetMovementSpeed(RunSpeed_);
    auto places = LocationHandler::Get();
    // The street's start points are only needed here when a street is tested without LocationHandler.
    auto points = manager<PlayerSpawnPointGroup>();
    Teleport(places ? places->PlayerSpawnPoint : points ? points->PickedPoint() : GetPosition());
    mLastPosition = GetPosition();
}

Agent& VelmoPlayerController::MyAgent() const { return *object().get<Agent>(); }

// ---- movement

void VelmoPlayerController::SetTarget(Vector3 target, Action onComplete, bool disableCollider) {
    StartMove({target, {}, std::move(onComplete), disableCollider});
}

void VelmoPlayerController::SetTarget(Vector3 target, Quaternion rotation, Action onComplete, bool disableCollider) {
    StartMove({target, rotation, std::move(onComplete), disableCollider});
}

void VelmoPlayerController::StartMove(Move move) {
    if (mActionState != ActionState::Default && !mIsStartingAction) {
        mInterrupted = std::move(move);
        return;
    }
    if (auto collider = object().get<Collider>()) collider->setEnabled(!move.disablesCollider);
    mMove = std::move(move);
    mSentBy = SentBy::Game;
    mIsPaused = false;
    mStuckSeconds = 0;
    HeadForTarget();
}

void VelmoPlayerController::HeadForTarget() { if (MyAgent().setDestination(mMove.target)) SetMovementState(MovementState::Walking); }

void VelmoPlayerController::SetTargetAdditive(Vector3 offset) {
    if (IsAutoMoving()) return;
    mSentBy = SentBy::Nobody;
    if (mFinger == Finger::Steers) mFinger = Finger::Free;
    mMove = {GetPosition() + offset};
    HeadForTarget();
}

void VelmoPlayerController::ResetTargetToPosition() {
    mMove = {GetPosition()};
    mSentBy = SentBy::Nobody;
    HeadForTarget();
    SetMovementState(MovementState::Idle);
}

void VelmoPlayerController::StopFollowingFinger() {
    if (mFinger != Finger::Steers) return;
    mFinger = Finger::Ignored;
    ResetTargetToPosition();
}

void VelmoPlayerController::Reset(Vector3 position, Vector3 direction) {
    mInterrupted.reset();
    if (auto action = ActionOf(mActionState)) action->OnComplete();
    SetActionState(ActionState::Default);
    Teleport(position);
    transform().setWorldRotation(Quaternion::look(-horizontal(direction)));
    ResetTargetToPosition();
}

void VelmoPlayerController::Teleport(Vector3 location) {
    if (!MyAgent().warp(location)) transform().setWorldPosition(location);
    mLastPosition = GetPosition();
}

void VelmoPlayerController::SetMovementSpeed(float speed) { MyAgent().speed = speed; }

void VelmoPlayerController::StartCelebration() {
    SetMovementState(MovementState::Celebration);
    if (mAnimator) mAnimator->setTrigger(RandomItem(PlayerAnimStates::Celebrations));
    start(Celebrate());
}

Routine VelmoPlayerController::Celebrate() {
    co_await seconds(1);
    // Only ends the celebration if it is still going on: the hero may have started to run meanwhile.
    if (mMovementState == MovementState::Celebration) SetMovementState(MovementState::Idle);
}

void VelmoPlayerController::SetMovementState(MovementState state) {
    if (mMovementState == state) return;
    mMovementState = state;
    if (!IsAutoMoving()) mSentBy = SentBy::Nobody;
    bool walks = state == MovementState::Walking;
    if (walks) MyAgent().resume();
    else MyAgent().stop();
    if (mAnimator) mAnimator->setBool("Run", walks);
    if (!mCharacter) return;
    if (walks) mCharacter->EnableTrailRenderersOnActive();
    else mCharacter->DisableTrailRenderersOnIdle();
}

void VelmoPlayerController::Step(float seconds) {
    // This also happens while the hero is paused: the finger that closes a text isn't the one that the hero followed before.
    if (!input().isDown() || input().wentDown()) mFinger = Finger::Free;
    // While a question is open, the hero stands still: otherwise the next encounter could begin behind it.
    if (IsQuestionOpen()) return SetMovementState(MovementState::Idle);
    constexpr float minSpeed = 0.2f;           // metres per second
    mIsMoving = horizontal(GetPosition() - mLastPosition).length() >= minSpeed * seconds;
    if (IsAutoMoving() && !mIsPaused && mMovementState == MovementState::Idle) HeadForTarget();
    if (mCanMove && IsControlsEnabled() && !mIsPaused) ProcessInput(seconds);
    else if (IsInLesson()) mControlSeconds += seconds;         // in lessons, players read a text before they have control
    if (Marker_) Marker_->setActive(mMovementState == MovementState::Walking && !IsAutoMoving() && mFinger == Finger::Steers);
    if (IsAutoMoving()) {
        CheckArrival();
        TeleportIfStuck(seconds);
    }
    TurnSideways(seconds);
    auto action = ActionOf(mActionState);
    float leap = action ? action->JumpHeight(GetPosition()) : 0;
    if (CharacterRootTransform_) CharacterRootTransform_->transform.setPosition(Vector3(0, leap, 0));
    UpdateAmbience(mIsOnRoof, leap);
    mLastPosition = GetPosition();
}

// On roofs and during high jumps, plays the city's background sounds for the roofs.
void VelmoPlayerController::UpdateAmbience(bool isOnRoof, float height) {
    constexpr float minHeight = 1.6f;
    auto ambience = SimpleAudioController::Get();
    if (!ambience) return;
    if (isOnRoof || height > minHeight) ambience->SetZoomedOut();
    else ambience->SetZoomedIn();
}

// True if a touch began on an element of the user interface, for example to drag a word into a sentence or to close a speech bubble. Such a
// touch mustn't send the hero to the ground behind the element, because the hero would leave the event. But if a lesson says "Hold a finger
// on the street", the finger that closes this text may stay down and steer. So may a finger that was already waiting on the loading page or
// on a popup, until it closed by itself.
static bool HasBegunOnElement() {
    return std::ranges::any_of(input().touches(), [](const Pointer& touch) {
        if (!touch.object) return false;
        return touch.object->isActive()
            || !(IsInLesson() || touch.object->findAbove<LoadingScreen>() || touch.object->findAbove<UIPopupBase>());
    });
}

// Returns the goal that a finger has touched in this frame, even if the finger has slipped off it since; null: none.
static Ref<HeroGoal> TouchedGoal() {
    for (auto& touch : input().touches())
        if (auto goal = touch.wentDown ? HeroGoal::FindUnder(touch.start) : nullptr) return goal;
    return nullptr;
}

void VelmoPlayerController::ProcessInput(float seconds) {
    mControlSeconds += seconds;
    if (mControlSeconds < inputDelay || IsAutoMoving()) return;
    // While a finger holds the joystick, touches of other fingers don't move the hero, unless they touch an event. Then the joystick lets
    // go, because the finger that holds it may be a thumb that only rests there.
    auto joystick = JoystickInput::Get();
    if (joystick && joystick->IsDragged()) {
        auto goal = TouchedGoal();
        if (!goal || !goal->IsEvent) return;
        joystick->ResetTarget();
    }
    if (!RunToTouchedGoal()) {
        if (input().isDown() && !mIsPausePending) {
            // If the hero follows the finger already, elements of the user interface under the finger don't stop the hero.
            bool isSteering = mFinger == Finger::Steers;
            if (!isSteering && (HasBegunOnElement() || (joystick && joystick->TakeFinger()) || input().isOverElement())) return;
            FollowFinger();
        } else if (!KeepsRunning_) SetMovementState(MovementState::Idle);
    }
    if (mMovementState != MovementState::Walking) return;
    if (mIsMoving) input().keepActive(input().pointer());
    CheckArrival();
}

// Returns the point of the ground under the finger, or nothing if a house that isn't folded flat hides the ground. Houses whose layer is in
// LayerMask_ count as ground themselves.
std::optional<Vector3> VelmoPlayerController::GroundUnder(Vector2 finger) const {
    auto ground = space().hitUnder(finger, 100, LayerMask_);
    if (!ground) return std::nullopt;
    auto first = space().hitUnder(finger, ground->distance);
    auto house = first && first->collider != ground->collider ? first->collider->object().get<House>() : nullptr;
    return house && house->stands() ? std::nullopt : std::optional(ground->point);
}

// Returns the point of the ground under the finger. If the finger is on a house or in the sky, returns a point to the left or to the right
// of the hero: it is as high on the screen as the hero, and as near to the finger as possible.
std::optional<Vector3> VelmoPlayerController::GroundTowards(Vector2 finger) const {
    constexpr int steps = 12;
    auto heroOnScreen = screen().toScreen(object(), GetPosition());
    auto ground = GroundUnder(finger);
    for (int i = 0; i < steps && !ground && heroOnScreen; ++i)
        ground = GroundUnder({mix(finger.x, heroOnScreen->x, float(i) / steps), heroOnScreen->y});
    return ground;
}

void VelmoPlayerController::FollowFinger() {
    auto ground = GroundTowards(input().position());
    if (!ground || ControlScheme_ != ControlScheme::Tap) return;
    mMove = {*ground};
    auto cursor = std::exchange(mFinger, Finger::Steers) == Finger::Steers ? nullptr : CursorManager::Get();
    if (cursor) cursor->GenerateMarker(*ground);
    HeadForTarget();
    if (Marker_) Marker_->transform.setWorldPosition(*ground + Vector3(0, 0.03f, 0));
}

// Sends the hero to a touched HeroGoal. One touch is enough. If the finger stays on the screen, the hero still stops at the goal.
bool VelmoPlayerController::RunToTouchedGoal() {
    if (auto goal = TouchedGoal()) {
        mMove = {goal->StandPoint(GetPosition())};
        HeadForTarget();
        if (auto cursor = CursorManager::Get()) cursor->GenerateMarker(mMove.target);
        // Ignores the second touch of a double tap: it would miss the goal, which moves on the screen as the hero runs.
        input().ignoreSecondTouch();
        mSentBy = SentBy::Player;
        mFinger = Finger::Ignored;
    } else if (input().wentDown()) mSentBy = SentBy::Nobody;
    return mSentBy == SentBy::Player || mFinger == Finger::Ignored;
}

// Checks whether the hero has arrived. If the player points at a place that can't be reached, the nearest possible point is enough.
void VelmoPlayerController::CheckArrival() {
    bool isThere = horizontal(GetPosition() - mMove.target).length() < DistanceForReachTarget_;
    if (isThere || (!IsAutoMoving() && MyAgent().hasArrived())) Arrive();
}

void VelmoPlayerController::Arrive() {
    auto move = std::exchange(mMove, {GetPosition()}); // clears mMove before onComplete is called, because onComplete may set a new target
    mSentBy = SentBy::Nobody;
    SetMovementState(MovementState::Idle);
    if (move.rotation) transform().setWorldRotation(*move.rotation);
    if (move.disablesCollider) if (auto collider = object().get<Collider>()) collider->setEnabled(true);
    // Usually the action for an obstacle ends when the hero leaves the obstacle's zone. This line ends it if the obstacle has
    // IgnoreTriggerExit_, or if the zone was destroyed or didn't report that the hero left it.
    if (auto action = ActionOf(mActionState)) FinishObstacle(action);
    move.onComplete();
}

// The code that sent the hero waits for the arrival. So a hero who can't reach the target is teleported there.
void VelmoPlayerController::TeleportIfStuck(float seconds) {
    bool isStuck = IsAutoMoving() && !mIsPaused && !mIsMoving;
    mStuckSeconds = isStuck ? mStuckSeconds + seconds : 0;
    if (mStuckSeconds < teleportAfterSeconds) return;
    logWarning("The hero can't reach the target, and is teleported there.");
    mStuckSeconds = 0;
    Teleport(mMove.target);
    Arrive();
}

// Turns a hero who has stood still for a moment to the side, so that players don't see the hero's back all the time.
void VelmoPlayerController::TurnSideways(float seconds) {
    mIdleSeconds = mMovementState == MovementState::Idle ? mIdleSeconds + seconds : 0;
    auto camera = screen().mainCamera();
    if (!camera || mIdleSeconds < idleSeconds || mIdleSeconds - seconds >= idleSeconds) return;
    Vector3 right = horizontal(camera->transform().worldRotation() * Vector3(1, 0, 0));
    bool looksRight = dot(GetRotation() * Vector3(0, 0, 1), right) >= 0;
    transform().setWorldRotation(Quaternion::look(looksRight ? right : -right));
}

// ---- locking and pausing the hero

void VelmoPlayerController::Activate(const std::string& lockKey) {
    if (!mLockKey.empty() && mLockKey != lockKey) return;
    mControlsEnabled = mCanMove = true;
    mLockKey.clear();
}

void VelmoPlayerController::Deactivate(const std::string& lockKey) {
    if (mLockKey.empty()) mLockKey = lockKey;
    mControlsEnabled = mCanMove = false;
    if (!IsAutoMoving()) SetMovementState(MovementState::Idle);
}

void VelmoPlayerController::Pause() {
    mControlsEnabled = false;
    mIsPaused = true;
    SetMovementState(MovementState::Idle);
}

void VelmoPlayerController::Resume() {
    mControlsEnabled = mCanMove = true;
    mIsPaused = mIsPausePending = false;
    if (IsAutoMoving()) HeadForTarget();
}

void VelmoPlayerController::PauseWithDelay() {
    if (mActionState == ActionState::Default) Pause();
    else mIsPausePending = true;
}

// ---- obstacles

std::vector<std::string> VelmoPlayerController::LoadPlayerActions() {
    mActions = object().findAllBelow<VelmoActionBase>(Find::All);
    std::vector<std::string> names;
    for (auto& action : mActions) names.emplace_back(nameOf(action->ActionState()));
    return names;
}

Ref<VelmoActionBase> VelmoPlayerController::ActionOf(ActionState state) const {
    for (auto& action : mActions) if (action && action->ActionState() == state) return action;
    return nullptr;
}

Ref<VelmoActionBase> VelmoPlayerController::ActionOf(const std::string& tag) const {
    for (auto& action : mActions) if (action && action->ActionTag() == tag) return action;
    return nullptr;
}

void VelmoPlayerController::ZoneEntered(Collider& zone) {
    OnHitTrigger(zone.object().tag);
    auto action = ActionOf(zone.object().tag);
    if (!action) return;
    // If the hero stands just behind an obstacle, TurnSideways() can make the hero's corner touch the zone. This mustn't send the hero back
    // across the obstacle, so the hero moves a bit away from it.
    if (mIdleSeconds >= idleSeconds)
        return Teleport(GetPosition() + horizontal(GetPosition() - zone.transform().worldPosition()).normalized() * 0.2f);
    mObstacle = zone.object().get<AutoTraverseObstacle>();
    SetActionState(action->ActionState());
}

void VelmoPlayerController::ZoneLeft(Collider& zone) {
    if (mObstacle && mObstacle->IgnoreTriggerExit_) {
        mObstacle = nullptr;
        return;
    }
    auto action = ActionOf(zone.object().tag);
    if (action && action->ActionState() == mActionState) FinishObstacle(action);
}

// If the hero reaches an obstacle on the way to a touched HeroGoal, or to a target that the game has set, this move is stored, and
// continues after the obstacle.
void VelmoPlayerController::SetActionState(ActionState state) {
    if (mActionState == state) return;
    bool wasOnTheWay = mSentBy != SentBy::Nobody && mActionState == ActionState::Default, wasPaused = mIsPaused;
    mActionState = state;
    if (mAnimator) mAnimator->setBool("Obstacle", state != ActionState::Default);
    if (state == ActionState::Default) return;
    if (wasOnTheWay) mInterrupted = mMove;
    auto action = ActionOf(state);
    mSentBy = SentBy::Nobody;
    mIsStartingAction = true;
    action->Activate(heroID(), mObstacle, *this);
    mIsStartingAction = false;
    if (!IsAutoMoving()) return FinishObstacle(action);         // the obstacle has no ends, so there is nothing to cross
    if (wasPaused) Pause();
}

void VelmoPlayerController::FinishObstacle(Ref<VelmoActionBase> action) {
    bool shouldPause = std::exchange(mIsPausePending, false) || mIsPaused;
    action->OnComplete();
    mObstacle = nullptr;
    SetActionState(ActionState::Default);
    SetMovementSpeed(RunSpeed_);
    ResetTargetToPosition();
    if (auto next = std::exchange(mInterrupted, std::nullopt)) {
        constexpr int maxInterruptions = 3;    // without this limit, a hero whose target is in the middle of an obstacle would never arrive
        if (++next->interruptions > maxInterruptions) Teleport(next->target);
        StartMove(*next);
    }
    if (shouldPause) Pause();
}

// ---- the hero's looks

Ref<Object> VelmoPlayerController::SpawnCharacter(bool isAlterEgo, Ref<Object> heroOverride) {
    if (mAnimator) mAnimator->object().destroy();
    auto heroes = HeroSettingsManager::Get();
    auto settings = heroes ? heroes->GetActiveHeroSettings() : nullptr;
    auto model = heroOverride;
    if (!model && settings && isAlterEgo) model = settings->CharacterAlterEgoModel();
    // The areas where the hero can walk, one bit for each; an alter ego can't walk in area 3.
    MyAgent().areas = model && !heroOverride ? 7 : 15;
    if (!model && settings) model = settings->CharacterModel();
    if (!model) model = loadTemplate("Prefabs/Heroes/tovira");
    if (!model || !CharacterRootTransform_) return nullptr;

    auto character = instantiate(model, CharacterRootTransform_);
    character->setActive(true);
    mAnimator = character->findBelow<Animator>(Find::All);
    mCharacter = character->findBelow<IndividualCharacterController>(Find::All);
    mLandingEffects = character->findBelow<HeroLandingEffectsController>(Find::All);
    mDamageEffect = character->findBelow<CharacterDamageEffectController>(Find::All);
    mLandingAudio = character->get<Sound>();
    if (auto radar = RadarManager::Get()) radar->SetPlayerIcon(RadarIcon());
    return character;
}

Ref<Object> VelmoPlayerController::RadarIcon() {
    auto iconPath = "Prefabs/UI/Hero/MiniMapIcon/miniMapIcon-" + heroID();
    return loadTemplate(hasResource(iconPath, ".xml") ? iconPath : "Prefabs/UI/Hero/MiniMapIcon/miniMapIcon-GenericHero");
}

void VelmoPlayerController::PerformHeroLanding() {
    if (auto joystick = JoystickInput::Get()) joystick->HideJoystickControls();
    if (mAnimator) mAnimator->setTrigger("HeroLanding");
    if (PlayerCameraRig_) PlayerCameraRig_->setTrigger("HeroLanding");
    if (mLandingEffects) mLandingEffects->EnableLandingSFX();
    if (mLandingAudio) mLandingAudio->play();
}

void VelmoPlayerController::SwitchToMaincamera() {
    if (PlayerCameraRig_) PlayerCameraRig_->setTrigger(mIsOnRoof ? "RooftopCamera" : "MainCamera");
}

bool VelmoPlayerController::EnableDamageEffect(bool isShown) {
    if (mDamageEffect) mDamageEffect->Show(isShown);
    return bool(mDamageEffect);
}

void VelmoPlayerController::SavePlayerPosition() {
    auto saves = UserSaveDataManager::Get();
    auto act = saves->ActiveUserActData();
    if (!act) return;
    act->PlayerPosition = GetPosition();
    saves->Save();
}

void VelmoPlayerController::LoadPosition() {
    auto act = UserSaveDataManager::Get()->ActiveUserActData();
    if (!act || act->PlayerPosition == Vector3()) return;
    // If the act now takes place in another street, the saved position may be outside of the ground. Then the position is ignored.
    if (!MyAgent().warp(act->PlayerPosition)) return;
    mLastPosition = GetPosition();
    ResetTargetToPosition();
}

}
