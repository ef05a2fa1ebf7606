// The hero in the street: runs where the player holds a finger, to what is touched there (HeroGoal), and where the game sends them; gets
// across obstacles by itself.
//
//   auto hero = VelmoPlayerController::Get();
//   hero->SetTarget(standPoint, turnedTo, {this, &Encounter::Begin}, false);
//
// Whoever is sent somewhere arrives: over obstacles, through pauses, and if there is no way at all, by being put there.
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
    bool GoesOn_ = false;                      // to where a finger led, when it has let go
    PlayerController::ControlScheme ControlScheme_{};
    List<std::string> LayerMask_;                // what can be pressed
    Ref<Object> CharacterRootTransform_;       // the hero's model comes in here
    Ref<Animator> PlayerCameraRig_;
    Ref<Object> Marker_;                       // shows where the finger leads

    static inline Event<std::string> OnHitTrigger;             // the tag of each zone that the hero comes into

    Ref<Animator> CharacterAnimator() const override { return mAnimator; }
    Ref<Animator> CameraRigAnimator() const { return PlayerCameraRig_; }
    bool IsPlayerControlled() const override { return true; }
    ActionState CurrentActionState() const { return mActionState; }
    MovementState CurrentMovementState() const { return mMovementState; }
    bool CanMove() const { return mCanMove; }
    bool IsAutoMoving() const { return mIsAutoMoving; }
    bool IsControlsEnabled() const { return mControlsEnabled && mActionState == ActionState::Default; }
    Vector3 GetPosition() const { return transform().worldPosition(); }
    Quaternion GetRotation() const { return transform().worldRotation(); }

    // ---- movement. onComplete is called once, on arrival; a new target takes the old one's place.
    void SetTarget(Vector3 target, Action onComplete) override { SetTarget(target, onComplete, false); }
    void SetTarget(Vector3 target, Action onComplete, bool disableCollider);
    void SetTarget(Vector3 target, Quaternion rotation, Action onComplete, bool disableCollider);
    void SetTargetAdditive(Vector3 offset);    // the joystick's; not while the game moves the hero
    void ResetTargetToPosition();
    void Reset(Vector3 position, Vector3 direction);           // looks against the direction
    void Teleport(Vector3 location);
    void SetMovementSpeed(float speed);
    void StartCelebration();

    // ---- control. While a key locks the hero, only the same key unlocks; Resume does in any case.
    void Activate(const std::string& lockKey);
    void Deactivate(const std::string& lockKey);
    void Active() { Activate(""); }
    void Deactive() { Deactivate(""); }
    void Pause();
    void Resume();
    void PauseWithDelay();                     // on an obstacle: when the hero is across
    void RemoveDelayPause() { mIsPausePending = false; }
    void SetInPlaygroundMode() { mIsInPlayground = true; }     // before the start: no missions here, and who tries it brings the model
    void SetControlSceme(PlayerController::ControlScheme scheme) { ControlScheme_ = scheme; }

    // ---- the hero's looks
    Ref<Object> SpawnCharacter(bool isAlterEgo, Ref<Object> heroOverride = nullptr);       // the model, or none
    std::vector<std::string> LoadPlayerActions();              // the names of their states
    void PerformHeroLanding();
    void SetRoofCamera() { mIsOnRoof = true; }
    void SwitchToMaincamera();
    bool EnableDamageEffect(bool);             // false when the model has none

    void SavePlayerPosition();                 // in the act that is being played
    void LoadPosition();                       // if it was ever saved

private:
    struct Move {                              // that the game asked for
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

    void Begin(Move);
    void Send();
    void ProcessInput(float seconds);
    void FollowFinger();
    bool RunToTouched();
    std::optional<Vector3> GroundUnder(Vector2 finger) const;
    std::optional<Vector3> GroundTowards(Vector2 finger) const;
    static void HearPlace(bool isOnRoof, float height);
    void CheckArrival();
    void Arrive();
    void HelpOn(float seconds);
    void FaceViewer(float seconds);
    void SetMovementState(MovementState);
    void SetActionState(ActionState);
    void FinishObstacle(Ref<VelmoActionBase>);
    Routine Celebrate();
    Ref<VelmoActionBase> ActionOf(ActionState) const;
    Ref<VelmoActionBase> ActionOf(const std::string& tag) const;
    Agent& MyAgent() const;
    static Ref<Object> RadarIcon();

    Move mMove;
    std::optional<Move> mInterrupted;          // by an obstacle; goes on behind it
    MovementState mMovementState{};
    ActionState mActionState = ActionState::Default;
    bool mControlsEnabled = false, mCanMove = false, mIsAutoMoving = false, mIsPaused = false, mIsPausePending = false, mIsOnRoof = false,
        mIsStartingAction = false, mIsInPlayground = false, mFollowsFinger = false,
        mRunsToGoal = false, mHoldsGoal = false;               // to what was touched; the finger still rests there
    std::string mLockKey;
    float mInputDelay = 0, mStandsFor = 0, mStuckFor = 0;      // seconds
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
