// Moves characters across obstacles. An obstacle is an object with a zone, a tag and an AutoTraverseObstacle, which knows the two ends of
// the obstacle. Each character has an action (VelmoActionBase) for each kind of obstacle that the character can cross. The obstacle's tag
// selects the action, which moves the character from the nearer end to a point beyond the other end.
//
//   <object name="Under" tag="Slide"><Collider kind="Zone" size="3 2 6.4"/><AutoTraverseObstacle PointA="A" PointB="B"/>
//     <object name="A" position="-1.5 0 0" rotation="0 90 0"/><object name="B" position="1.5 0 0" rotation="0 -90 0"/></object>
#pragma once
#include "engine/screen/Animator.h"
#include "game/Game.h"
#include <optional>

namespace engine { class Specks; }

namespace Tarnwick::PlayerController {

ENUM(ActionState, None, Default, Vaulting, Crouching, Climbing, Balancing, SteppingStones, UnstableTerrain, OpenDoors, PickUpTimeBonus,
    Sliding, SuperJump, SuperSwing, Parkour, Tube, RooftopJump)

struct IActionCharacter {
    virtual ~IActionCharacter() = default;
    virtual void SetTarget(Vector3 target, Action onComplete) = 0; // makes the character walk to the target, without the player's help
    virtual Ref<engine::Animator> CharacterAnimator() const = 0;               // returns the animator of the character's model; may be null
    virtual bool IsPlayerControlled() const = 0;
};

class ObstacleParticleGroup : public Component {               // an obstacle's particle effects for one hero
public:
    Text CharacterId_;
    List<Ref<Specks>> ParticleEffects_;
    void TriggerFX();
    DESCRIBED(ObstacleParticleGroup);
};

class AutoTraverseObstacle : public Component {
public:
    Ref<Object> PointA_, PointB_;              // the obstacle's two ends; each is rotated so that it faces the other one
    bool IgnoreTriggerExit_ = false;           // true: the action doesn't end when the character leaves the zone, only on arrival
    List<Ref<ObstacleParticleGroup>> ObstacleFX_;
    Ref<Object> Rope_;                         // a rope that hangs from a fixed point, and is stretched to the hero's hands

    struct Ends { Ref<Object> start, end; };
    // Returns the nearer end as the start, and starts the obstacle's particle effects. If an end is missing, logs a warning and returns
    // nothing.
    std::optional<Ends> SetUpStartAndEnd(std::string_view characterId, Vector3 characterPosition);
    void ActivateEffects(std::string_view characterId) const;
    void HoldRope(Vector3 hands) const;

private:
    void Created() override;
    DESCRIBED(AutoTraverseObstacle);
};

class VelmoActionBase : public Component {
public:
    struct Kind {
        PlayerController::ActionState state;
        const char *tag, *trigger;
        float buffer;                          // metres that the character runs further than the length of the obstacle
        bool hasCamera;                        // true if the camera has an animation with the same trigger
        float height;                          // height of the jump in metres; negative: below the ground
    };
    bool UsesIntroOutroAnims_ = false;         // true: the action plays the two halves of its animation alternately, one at each obstacle

    PlayerController::ActionState ActionState() const { return mKind.state; }
    const char* ActionTag() const { return mKind.tag; }

    // Starts to cross the obstacle. The player's hero gets a new target, and nothing is returned. For other characters, returns the point
    // where they have to go, or nothing if the obstacle has no ends.
    std::optional<Vector3> Activate(const std::string& characterId, Ref<AutoTraverseObstacle>, IActionCharacter&);
    void OnComplete();
    float JumpHeight(Vector3 at) const;        // height above the ground at this point of the jump

protected:
    explicit VelmoActionBase(PlayerController::ActionState);

private:
    std::string Trigger();
    const Kind& mKind;
    bool mIntroPlayed = false;
    Ref<AutoTraverseObstacle> mObstacle;
    DESCRIBED(VelmoActionBase);
};

struct SlidingAction : VelmoActionBase { SlidingAction() : VelmoActionBase(ActionState::Sliding) {} DESCRIBED(SlidingAction); };
struct VaultingAction : VelmoActionBase { VaultingAction() : VelmoActionBase(ActionState::Vaulting) {} DESCRIBED(VaultingAction); };
struct SuperJumpAction : VelmoActionBase { SuperJumpAction() : VelmoActionBase(ActionState::SuperJump) {} DESCRIBED(SuperJumpAction); };
struct SuperSwingAction : VelmoActionBase { SuperSwingAction() : VelmoActionBase(ActionState::SuperSwing) {} DESCRIBED(SuperSwingAction); };
struct RooftopJumpAction : VelmoActionBase {
    RooftopJumpAction() : VelmoActionBase(ActionState::RooftopJump) {}
    DESCRIBED(RooftopJumpAction);
};
struct TubeAction : VelmoActionBase { TubeAction() : VelmoActionBase(ActionState::Tube) {} DESCRIBED(TubeAction); };
struct ParkourAction : VelmoActionBase { ParkourAction() : VelmoActionBase(ActionState::Parkour) {} DESCRIBED(ParkourAction); };

}
