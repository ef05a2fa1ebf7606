// The states of an object in an event's room. Each state is a component on a child object of the NASObject. One of them is current. When a
// state starts, it can add other objects to the room, and move the NASObject with everything that stands on it.
//
//   <NASObject GenericObjectData="CRATE"/>
//   <object name="Closed"><GenericSwitchState/></object>
//   <object name="Broken"><GenericSwitchState ContainedObjects="../COIN"/></object>
#pragma once
#include "game/Game.h"
#include "game/nas/EventDialogue.h"

namespace engine { class Animator; }

namespace Tarnwick::NAS {

class NASObject;

// The pose that a person or thing has in a state. SetPose() sets the trigger with the same name in its Animator.
ENUM(NASAnimatorTrigger, Idle, Angry, Cowering, Distressed, Searching, Attack_01, Attack_02, Relaxed, Explaining, Distracted, Relieved, Joy,
    Dazed, Defensive, Restrained, Downed, Axolanfied, Illness, Zorvath, Gunman, Left_Hand, Left_HandRecoil, Right_Hand, Right_HandRecoil,
    Big_Torso, Kestro_Attack, Bomb_Tossing, Quarrix_Attack)

// What the hero and the object say to each other in this state.
class StateDialogueHandler : public Component {
public:
    List<DialogueData> Dialogues;
    // Returns the dialogue for this verb or, if there is none, the first dialogue of the state. Null if the state has no dialogue at all.
    const DialogueData* GetDialogueData(std::string_view verb) const;
    DESCRIBED(StateDialogueHandler);
};

class StateBase : public Component {
public:
    virtual void Activate();
    virtual void Deactivate();
    virtual void SetPose(Ref<Animator>);
    virtual std::string GetStateID() const { return "Default"; }
    bool TargetingDisabled() const { return DisableTargeting_; }
    Ref<Object> OverrideTargetLocation() const { return OverrideTargetLocation_; }
    // Null if this state has no dialogue.
    Ref<StateDialogueHandler> GetStateDialogueHandler() const { return object().get<StateDialogueHandler>(); }

private:
    void Move();

    NASAnimatorTrigger AnimatorTrigger_{};
    List<Ref<NASObject>> ContainedObjects_;                    // objects that join the room when this state starts
    int ThreatLevelChange_ = 0;                                // not used so far (NASThreatLevelUI)
    // Two places for the object: each time the state starts, the object moves from one to the other.
    Ref<Object> DefaultPosition_, MovedPosition_;
    bool UseMoveRotation_ = false;
    bool DisableTargeting_ = false;                            // true: the object can't be a sentence's target
    // Where the object's name is placed; null: at the object. NASObject::TargetLocation has priority.
    Ref<Object> OverrideTargetLocation_;

    bool mIsMoved = false;
    DESCRIBED(StateBase);
};

class DefaultState : public StateBase { // the object of this component is active only while this is the current state
public:
    void Activate() override;
    void Deactivate() override;
    DESCRIBED(DefaultState);
};
class BrokenState : public DefaultState { std::string GetStateID() const override { return "Broken"; } DESCRIBED(BrokenState); };
class FilledState : public DefaultState { std::string GetStateID() const override { return "Filled"; } DESCRIBED(FilledState); };
// The id of this state is the name of its object.
class GenericSwitchState : public DefaultState { std::string GetStateID() const override; DESCRIBED(GenericSwitchState); };

class MovedState : public StateBase {                          // when this state starts, the object moves, but keeps its current state
public:
    std::string GetStateID() const override { return "Moved"; }
    DESCRIBED(MovedState);
};

}
