// How a character gets across what lies in its way. An obstacle is a zone with a tag, and an AutoTraverseObstacle that knows its two
// ends; the character's action for that tag carries it over, from the nearer end to beyond the other one.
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
    virtual void SetTarget(Vector3 target, Action onComplete) = 0;             // moves there by itself
    virtual Ref<engine::Animator> CharacterAnimator() const = 0;               // or none
    virtual bool IsPlayerControlled() const = 0;
};

class ObstacleParticleGroup : public Component {               // what an obstacle shows for one hero
public:
    Text CharacterId_;
    List<Ref<Specks>> ParticleEffects_ = EMPTY;
    void TriggerFX();
    DESCRIBED(ObstacleParticleGroup);
};

class AutoTraverseObstacle : public Component {
public:
    Ref<Object> PointA_, PointB_;              // they look across, each from its end
    bool IgnoreTriggerExit_ = false;           // who leaves the zone isn't across yet
    List<Ref<ObstacleParticleGroup>> ObstacleFX_ = EMPTY;
    Ref<Object> Rope_;                         // hangs down from its place, and is stretched to the hands that hold it

    struct Ends { Ref<Object> start, end; };
    // None when one is missing, with a warning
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
        float buffer;                          // so far beyond the end
        bool hasCamera;                        // that takes the trigger, too
        float height;                          // of the leap; negative: a little lower than the ground
    };
    bool UsesIntroOutroAnims_ = false;         // each run plays the other half

    PlayerController::ActionState ActionState() const { return mKind.state; }
    const char* ActionTag() const { return mKind.tag; }

    // Where a character has to go that isn't the player; none for the player, who is sent there, and when the obstacle has no ends.
    std::optional<Vector3> Activate(const std::string& characterId, Ref<AutoTraverseObstacle>, IActionCharacter&);
    void OnComplete();
    float Leap(Vector3 at) const;              // how high over the ground somebody is there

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
