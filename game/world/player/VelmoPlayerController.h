// The hero in the street. The hero runs towards the player's finger, to touched objects (HeroGoal) and to targets that the game sets with
// SetTarget(), and crosses obstacles automatically.
//
//   auto hero = VelmoPlayerController::Get();
//   hero->SetTarget(standPoint, rotation, {this, &Encounter::Begin}, false);
//
// A hero whom the game sends to a target arrives there, unless the game stops the hero or sets another target first. Obstacles and pauses
// only delay the hero. If there is no way to the target, the hero is teleported.
#pragma once
#include "engine/space/Collider.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/world/player/TraversalActions.h"

namespace engine { class Agent; class Sound; }
class CharacterDamageEffectController;
class HeroLandingEffectsController;
class IndividualCharacterController;

namespace Tarnwick::PlayerController {

ENUM(MovementState, None, Idle, Walking, Celebration, StopCharacter)
ENUM(ControlScheme, Tap, Joystick)

class VelmoPlayerController : public VelmoSingleton<VelmoPlayerController>, public IActionCharacter, public ZoneHandler {
public:
    float RunSpeed_ = 8, DistanceForReachTarget_ = 0.1f;
    bool KeepsRunning_ = false;                // true: after the finger is lifted, the hero runs on to the last target
    PlayerController::ControlScheme ControlScheme_{};
    List<std::string> LayerMask_;                // layers that count as ground when the player touches them
    Ref<Object> CharacterRootTransform_;       // the object to which the hero's model is added
    Ref<Animator> PlayerCameraRig_;
    Ref<Object> Marker_;                       // visible at the target while the hero follows a finger

    static inline Event<std::string> OnHitTrigger;             // raised with the tag of each zone that the hero enters

    Ref<Animator> CharacterAnimator() const override { return mAnimator; }
    Ref<Animator> CameraRigAnimator() const { return PlayerCameraRig_; }
    bool IsPlayerControlled() const override { return true; }
    ActionState CurrentActionState() const { return mActionState; }
    MovementState CurrentMovementState() const { return mMovementState; }
    bool CanMove() const { return mCanMove; }
    bool IsAutoMoving() const { return mSentBy == SentBy::Game; }
    // False if the hero stands still or if something blocks the way. The finger that steers may then be a palm or a resting thumb, so it
    // isn't kept active (see Input::keepActive), and another finger can steer.
    bool IsMoving() const { return mIsMoving; }
    bool IsControlsEnabled() const { return mControlsEnabled && mActionState == ActionState::Default; }
    Vector3 GetPosition() const { return transform().worldPosition(); }
    Quaternion GetRotation() const { return transform().worldRotation(); }

    // ---- movement. When the hero arrives, onComplete is called once. If the hero gets another target before that, it is never called.
    void SetTarget(Vector3 target, Action onComplete) override { SetTarget(target, onComplete, false); }
    void SetTarget(Vector3 target, Action onComplete, bool disableCollider);
    void SetTarget(Vector3 target, Quaternion rotation, Action onComplete, bool disableCollider);
    // The joystick uses this to set a target relative to the hero; ignored while the game moves the hero.
    void SetTargetAdditive(Vector3 offset);
    void ResetTargetToPosition();              // the hero stops, and forgets the current target
    void StopFollowingFinger();                // if the hero follows a finger, the hero stops until the finger is lifted
    void Reset(Vector3 position, Vector3 direction);           // puts the hero at `position`, facing the opposite of `direction`
    void Teleport(Vector3 location);
    void SetMovementSpeed(float speed);
    void StartCelebration();

    // ---- control. If the hero was locked with a key, only the same key or Resume() unlocks the hero.
    void Activate(const std::string& lockKey);
    void Deactivate(const std::string& lockKey);
    void Active() { Activate(""); }
    void Deactive() { Deactivate(""); }
    void Pause();
    void Resume();
    void PauseWithDelay();                     // if the hero is on an obstacle, the pause starts when the hero leaves the obstacle's zone
    void RemoveDelayPause() { mIsPausePending = false; }       // cancels a pause that hasn't started yet
    // For test scenes without missions: call it before Started(), and give the hero a model yourself.
    void SetInPlaygroundMode() { mIsInPlayground = true; }
    void SetControlSceme(PlayerController::ControlScheme scheme) { ControlScheme_ = scheme; }

    // ---- the hero's looks
    Ref<Object> SpawnCharacter(bool isAlterEgo, Ref<Object> heroOverride = nullptr);       // returns the new model; null on failure
    std::vector<std::string> LoadPlayerActions(); // finds the hero's actions for crossing obstacles, and returns their names
    void PerformHeroLanding();
    void SetRoofCamera() { mIsOnRoof = true; }
    void SwitchToMaincamera();
    bool EnableDamageEffect(bool);             // starts or ends the effect of a hit; returns false if the hero's model has no such effect

    void SavePlayerPosition();                 // saves the hero's position in the current act
    void LoadPosition();                       // puts the hero at the saved position, if there is one

private:
    struct Move {                              // a target of the hero, and what happens on arrival
        Vector3 target;
        std::optional<Quaternion> rotation;
        Action onComplete;
        bool disablesCollider = false;
        int interruptions = 0;
    };
    void Created() override;
    void Started() override;
    void Step(float seconds) override;
    void ZoneEntered(Collider& zone) override;
    void ZoneLeft(Collider& zone) override;

    void StartMove(Move);
    void HeadForTarget();
    void ProcessInput(float seconds);
    void FollowFinger();
    bool RunToTouchedGoal();
    std::optional<Vector3> GroundUnder(Vector2 finger) const;
    std::optional<Vector3> GroundTowards(Vector2 finger) const;
    static void UpdateAmbience(bool isOnRoof, float height);
    void CheckArrival();
    void Arrive();
    void TeleportIfStuck(float seconds);
    void TurnSideways(float seconds);
    void SetMovementState(MovementState);
    void SetActionState(ActionState);
    void FinishObstacle(Ref<VelmoActionBase>);
    Routine Celebrate();
    Ref<VelmoActionBase> ActionOf(ActionState) const;
    Ref<VelmoActionBase> ActionOf(const std::string& tag) const;
    Agent& MyAgent() const;
    static Ref<Object> RadarIcon();

    Move mMove;
    std::optional<Move> mInterrupted;          // move that the hero begins or continues after the current obstacle
    MovementState mMovementState{};
    ActionState mActionState = ActionState::Default;
    // Tells who has sent the hero to the current target. Player: by touching a HeroGoal. Nobody: the hero stands, or follows a finger.
    enum class SentBy { Nobody, Player, Game } mSentBy{};
    // Tells what the finger that is down does. Ignored: it can't steer until it is lifted.
    enum class Finger { Free, Steers, Ignored } mFinger{};
    bool mControlsEnabled = false, mCanMove = false, mIsPaused = false, mIsPausePending = false, mIsOnRoof = false,
        mIsStartingAction = false, mIsInPlayground = false, mIsMoving = false;
    std::string mLockKey;
    // mControlSeconds: seconds for which the player has had control. mStuckSeconds: seconds for which the hero has hardly moved, although
    // the game has sent the hero to a target.
    float mControlSeconds = 0, mIdleSeconds = 0, mStuckSeconds = 0;
    Vector3 mLastPosition;
    Ref<AutoTraverseObstacle> mObstacle;
    std::vector<Ref<VelmoActionBase>> mActions;
    Ref<Animator> mAnimator;
    Ref<IndividualCharacterController> mCharacter;
    Ref<HeroLandingEffectsController> mLandingEffects;
    Ref<Sound> mLandingAudio;
    Ref<CharacterDamageEffectController> mDamageEffect;
    DESCRIBED(VelmoPlayerController);
};

}
