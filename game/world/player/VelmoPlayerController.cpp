#include "game/world/player/VelmoPlayerController.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include "engine/sound/Sound.h"
#include "engine/space/Agent.h"
#include "engine/space/House.h"
#include "engine/space/Space.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/LocationHandler.h"
#include "game/MissionsEngine/MissionSignals.h"
#include "game/audio/SimpleAudioController.h"
#include "game/kernel/ListExtensions.h"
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

DESCRIBE(VelmoPlayerController, MEMBER(RunSpeed_), MEMBER(DistanceForReachTarget_), MEMBER(GoesOn_), MEMBER(ControlScheme_),
    MEMBER(LayerMask_), MEMBER(CharacterRootTransform_), MEMBER(PlayerCameraRig_), MEMBER(Marker_),
    OPERATION(PerformHeroLanding), OPERATION(StartCelebration))

namespace {

constexpr float inputDelay = 3;                // seconds of control before the first press counts
constexpr float patience = 1.5f;               // that the hero may stand still on a way the game asked for

Vector3 level(Vector3 v) { return {v.x, 0, v.z}; }

std::string heroID() {
    auto heroes = HeroSettingsManager::Get();
    return heroes ? heroes->GetActiveHeroID() : HeroSettingsManager::DefaultHeroID;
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
        auto missions = manager<ITraversalMissions>();
        SpawnCharacter(missions && missions->IsAlterEgo());
    }
    LoadPlayerActions();
    SetMovementSpeed(RunSpeed_);
    auto places = LocationHandler::Get();
    auto points = manager<PlayerSpawnPointGroup>();            // a street that is tried alone has no other managers
    Teleport(places ? places->PlayerSpawnPoint : points ? points->PickedPoint() : GetPosition());
    mLastPosition = GetPosition();
}

Agent& VelmoPlayerController::MyAgent() const { return *object().get<Agent>(); }

// ---- movement

void VelmoPlayerController::SetTarget(Vector3 target, Action onComplete, bool disableCollider) {
    Begin({target, {}, std::move(onComplete), disableCollider});
}

void VelmoPlayerController::SetTarget(Vector3 target, Quaternion rotation, Action onComplete, bool disableCollider) {
    Begin({target, rotation, std::move(onComplete), disableCollider});
}

void VelmoPlayerController::Begin(Move move) {
    if (mActionState != ActionState::Default && !mIsStartingAction) {
        mInterrupted = std::move(move);
        return;
    }
    if (auto collider = object().get<Collider>()) collider->setEnabled(!move.disablesCollider);
    mMove = std::move(move);
    mIsAutoMoving = true;
    mIsPaused = false;
    mStuckFor = 0;
    Send();
}

void VelmoPlayerController::Send() { if (MyAgent().setDestination(mMove.target)) SetMovementState(MovementState::Walking); }

void VelmoPlayerController::SetTargetAdditive(Vector3 offset) {
    if (mIsAutoMoving) return;
    mFollowsFinger = mRunsToGoal = false;
    mMove = {GetPosition() + offset};
    Send();
}

void VelmoPlayerController::ResetTargetToPosition() {
    mMove = {GetPosition()};
    mIsAutoMoving = false;
    Send();
    SetMovementState(MovementState::Idle);
}

void VelmoPlayerController::Reset(Vector3 position, Vector3 direction) {
    mInterrupted.reset();
    if (auto action = ActionOf(mActionState)) action->OnComplete();
    SetActionState(ActionState::Default);
    Teleport(position);
    transform().setWorldRotation(Quaternion::look(-level(direction)));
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
    if (mMovementState == MovementState::Celebration) SetMovementState(MovementState::Idle);         // else they run again
}

void VelmoPlayerController::SetMovementState(MovementState state) {
    if (mMovementState == state) return;
    mMovementState = state;
    mRunsToGoal = false;
    bool walks = state == MovementState::Walking;
    if (walks) MyAgent().resume();
    else MyAgent().stop();
    if (mAnimator) mAnimator->setBool("Run", walks);
    if (!mCharacter) return;
    if (walks) mCharacter->EnableTrailRenderersOnActive();
    else mCharacter->DisableTrailRenderersOnIdle();
}

void VelmoPlayerController::Step(float seconds) {
    if (mCanMove && IsControlsEnabled() && !mIsPaused) ProcessInput(seconds);
    if (Marker_) Marker_->setActive(mMovementState == MovementState::Walking && !mIsAutoMoving && mFollowsFinger);
    if (mIsAutoMoving) {
        CheckArrival();
        HelpOn(seconds);
    }
    FaceViewer(seconds);
    auto action = ActionOf(mActionState);
    float leap = action ? action->Leap(GetPosition()) : 0;
    if (CharacterRootTransform_) CharacterRootTransform_->transform.setPosition(Vector3(0, leap, 0));
    HearPlace(mIsOnRoof, leap);
    mLastPosition = GetPosition();
}

// From up there the city sounds as from its roofs.
void VelmoPlayerController::HearPlace(bool isOnRoof, float height) {
    constexpr float high = 1.6f;
    auto ambience = SimpleAudioController::Get();
    if (!ambience) return;
    if (isOnRoof || height > high) ambience->SetZoomedOut();
    else ambience->SetZoomedIn();
}

// Who draws a word into a sentence, or touches a talk away, doesn't mean the ground behind it: the hero would run out of the event.
static bool HasBegunOnElement() {
    return std::ranges::any_of(input().touches(), [](auto& touch) { return bool(touch.object); });
}

void VelmoPlayerController::ProcessInput(float seconds) {
    mInputDelay += seconds;
    if (mInputDelay < inputDelay || mIsAutoMoving) return;
    if (auto joystick = JoystickInput::Get(); joystick && joystick->IsDragged()) return;       // it steers, whatever other fingers do
    if (!input().isDown()) mHoldsGoal = false;
    auto cursor = CursorManager::Get();
    if (cursor && mFollowsFinger && input().wentUp()) cursor->GenerateMarker(mMove.target);
    if (!input().isDown() || input().wentDown()) mFollowsFinger = false;
    if (!RunToTouched()) {
        if (input().isDown() && !mIsPausePending) {
            // What comes by under a finger that leads the hero doesn't stop them
            if (!mFollowsFinger && (input().isOverElement() || HasBegunOnElement())) return;
            FollowFinger();
        } else if (!GoesOn_) SetMovementState(MovementState::Idle);
    }
    if (mMovementState != MovementState::Walking) return;
    input().keep(input().pointer());
    CheckArrival();
}

// What lies behind a house can't be meant. What lies on one can: then the house is the ground.
std::optional<Vector3> VelmoPlayerController::GroundUnder(Vector2 finger) const {
    auto ground = space().under(finger, 100, LayerMask_);
    if (!ground) return std::nullopt;
    auto first = space().under(finger, ground->distance);
    auto house = first && first->collider != ground->collider ? first->collider->object().get<House>() : nullptr;
    return house && house->stands() ? std::nullopt : std::optional(ground->point);
}

// On houses, or in the sky, there is no ground under a finger: then the hero runs to that side, as far as there is.
std::optional<Vector3> VelmoPlayerController::GroundTowards(Vector2 finger) const {
    constexpr int steps = 12;
    auto here = screen().toScreen(object(), GetPosition());
    auto ground = GroundUnder(finger);
    for (int i = 0; i < steps && !ground && here; ++i) ground = GroundUnder({mix(finger.x, here->x, float(i) / steps), here->y});
    return ground;
}

void VelmoPlayerController::FollowFinger() {
    auto ground = GroundTowards(input().position());
    if (!ground || ControlScheme_ != ControlScheme::Tap) return;
    mMove = {*ground};
    mFollowsFinger = true;
    Send();
    if (Marker_) Marker_->transform.setWorldPosition(*ground + Vector3(0, 0.03f, 0));
}

// One touch is enough, and a finger that stays there doesn't lead the hero past it.
bool VelmoPlayerController::RunToTouched() {
    auto goal = input().wentDown() ? HeroGoal::Touched(input().position()) : nullptr;
    auto met = goal ? screen().at(input().position()) : std::vector<Ref<Graphic>>();
    if (!met.empty() && met.front()->object().findAbove<HeroGoal>() != goal) goal = nullptr;           // a button lies over it
    if (goal) {
        mMove = {goal->StandPoint(GetPosition())};
        Send();
        if (auto cursor = CursorManager::Get()) cursor->GenerateMarker(mMove.target);
        input().ignoreSecondTouch();           // the goal moves on the screen as soon as the hero runs
        mRunsToGoal = mHoldsGoal = true;
    } else if (input().wentDown()) mRunsToGoal = false;
    return mRunsToGoal || mHoldsGoal;
}

// A finger may lead where nobody can go: then the nearest place is good enough.
void VelmoPlayerController::CheckArrival() {
    bool isThere = level(GetPosition() - mMove.target).length() < DistanceForReachTarget_;
    if (isThere || (!mIsAutoMoving && MyAgent().hasArrived())) Arrive();
}

void VelmoPlayerController::Arrive() {
    auto move = std::exchange(mMove, {GetPosition()});         // what it calls may send the hero on
    mIsAutoMoving = false;
    SetMovementState(MovementState::Idle);
    if (move.rotation) transform().setWorldRotation(*move.rotation);
    if (move.disablesCollider) if (auto collider = object().get<Collider>()) collider->setEnabled(true);
    if (auto action = ActionOf(mActionState)) FinishObstacle(action);          // its zone has gone, or told nobody
    move.onComplete();
}

// Somebody waits for the hero to arrive. Whatever stands in the way must not keep them waiting.
void VelmoPlayerController::HelpOn(float seconds) {
    bool isStuck = mIsAutoMoving && !mIsPaused && level(GetPosition() - mLastPosition).length() < 0.2f * seconds;
    mStuckFor = isStuck ? mStuckFor + seconds : 0;
    if (mStuckFor < patience) return;
    logWarning("The hero finds no way to a place, and is put there.");
    mStuckFor = 0;
    Teleport(mMove.target);
    Arrive();
}

// Nobody likes to look at a back for long.
void VelmoPlayerController::FaceViewer(float seconds) {
    constexpr float rest = 0.5f;
    mStandsFor = mMovementState == MovementState::Idle ? mStandsFor + seconds : 0;
    auto camera = screen().mainCamera();
    if (!camera || mStandsFor < rest || mStandsFor - seconds >= rest) return;
    Vector3 right = level(camera->transform().worldRotation() * Vector3(1, 0, 0));
    bool looksRight = dot(GetRotation() * Vector3(0, 0, 1), right) >= 0;
    transform().setWorldRotation(Quaternion::look(looksRight ? right : -right));
}

// ---- control

void VelmoPlayerController::Activate(const std::string& lockKey) {
    if (!mLockKey.empty() && mLockKey != lockKey) return;
    mControlsEnabled = mCanMove = true;
    mLockKey.clear();
}

void VelmoPlayerController::Deactivate(const std::string& lockKey) {
    if (mLockKey.empty()) mLockKey = lockKey;
    mControlsEnabled = mCanMove = false;
    if (!mIsAutoMoving) SetMovementState(MovementState::Idle);
}

void VelmoPlayerController::Pause() {
    mControlsEnabled = false;
    mIsPaused = true;
    SetMovementState(MovementState::Idle);
}

void VelmoPlayerController::Resume() {
    mControlsEnabled = mCanMove = true;
    mIsPaused = mIsPausePending = false;
    if (mIsAutoMoving) Send();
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
    if (std::exchange(mIsPausePending, false)) Pause();
}

// What the game sent the hero to do waits until the obstacle is behind them.
void VelmoPlayerController::SetActionState(ActionState state) {
    if (mActionState == state) return;
    bool wasOnTheWay = (mIsAutoMoving || mRunsToGoal) && mActionState == ActionState::Default, wasPaused = mIsPaused;
    mActionState = state;
    if (mAnimator) mAnimator->setBool("Obstacle", state != ActionState::Default);
    if (state == ActionState::Default) return;
    if (wasOnTheWay) mInterrupted = mMove;
    auto action = ActionOf(state);
    mIsAutoMoving = false;
    mIsStartingAction = true;
    action->Activate(heroID(), mObstacle, *this);
    mIsStartingAction = false;
    if (!mIsAutoMoving) return FinishObstacle(action);         // it has no ends, and leads nowhere
    if (wasPaused) Pause();
}

void VelmoPlayerController::FinishObstacle(Ref<VelmoActionBase> action) {
    bool wasPaused = mIsPaused;
    action->OnComplete();
    mObstacle = nullptr;
    SetActionState(ActionState::Default);
    SetMovementSpeed(RunSpeed_);
    ResetTargetToPosition();
    if (auto next = std::exchange(mInterrupted, std::nullopt)) {
        constexpr int enough = 3;              // a place in the middle of an obstacle would be passed for ever
        if (++next->interruptions > enough) Teleport(next->target);
        Begin(*next);
    }
    if (wasPaused) Pause();
}

// ---- the hero's looks

Ref<Object> VelmoPlayerController::SpawnCharacter(bool isAlterEgo, Ref<Object> heroOverride) {
    if (mAnimator) mAnimator->object().destroy();
    auto heroes = HeroSettingsManager::Get();
    auto settings = heroes ? heroes->GetActiveHeroSettings() : nullptr;
    auto model = heroOverride;
    if (!model && settings && isAlterEgo) model = settings->CharacterAlterEgoModel();
    MyAgent().areas = model && !heroOverride ? 7 : 15;         // who wears no cape keeps off the fourth kind of ground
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
    auto own = "Prefabs/UI/Hero/MiniMapIcon/miniMapIcon-" + heroID();
    return loadTemplate(hasResource(own, ".xml") ? own : "Prefabs/UI/Hero/MiniMapIcon/miniMapIcon-GenericHero");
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
    auto act = saves ? saves->ActiveUserActData() : nullptr;
    if (!act) return;
    act->PlayerPosition = GetPosition();
    saves->Save();
}

void VelmoPlayerController::LoadPosition() {
    auto saves = UserSaveDataManager::Get();
    auto act = saves ? saves->ActiveUserActData() : nullptr;
    if (!act || act->PlayerPosition == Vector3()) return;
    // An act may have moved to a place that doesn't reach as far
    if (!MyAgent().warp(act->PlayerPosition)) return;
    mLastPosition = GetPosition();
    ResetTargetToPosition();
}

}
