// The states of a thing in an event's room: each is a component on a child of the thing, known by its id. One is current. It may let
// other things into the room, and take its own thing to another place.
//
//   <NASObject GenericObjectData="CRATE"/>
//   <object name="Closed"><GenericSwitchState/></object>
//   <object name="Broken"><GenericSwitchState ContainedObjects="../COIN"/></object>
#pragma once
#include "game/Game.h"

namespace engine { class Animator; }

namespace Tarnwick::NAS {

class NASObject;

// The pose of a state, by the name of its trigger.
ENUM(NASAnimatorTrigger, Idle, Angry, Cowering, Distressed, Searching, Attack_01, Attack_02, Relaxed, Explaining, Distracted, Relieved, Joy, Dazed,
    Defensive, Restrained, Downed, Axolanfied, Illness, Zorvath, Gunman, Left_Hand, Left_HandRecoil, Right_Hand, Right_HandRecoil, Big_Torso,
    Kestro_Attack, Bomb_Tossing, Quarrix_Attack)

class StateBase : public Component {
public:
    virtual void Activate();
    virtual void Deactivate();
    virtual void SetPose(Ref<Animator>);
    virtual std::string GetStateID() const { return "Default"; }

private:
    void Move();

    NASAnimatorTrigger AnimatorTrigger_{};
    List<Ref<NASObject>> ContainedObjects_;                    // come into play when this state does
    Ref<Object> DefaultPosition_, MovedPosition_;              // each time, the thing goes to the other one
    bool UseMoveRotation_ = false;

    bool mIsMoved = false;
    DESCRIBED(StateBase);
};

class SeenState : public StateBase {                           // its object is there while the state is
public:
    void Activate() override;
    void Deactivate() override;
    DESCRIBED(SeenState);
};
class GenericSwitchState : public SeenState { std::string GetStateID() const override; DESCRIBED(GenericSwitchState); };      // named as its object

class MovedState : public StateBase {                          // moves the thing, which stays in the state that it is in
public:
    std::string GetStateID() const override { return "Moved"; }
    DESCRIBED(MovedState);
};

}
