// The states of a thing in an event's room: each is a component on a child of the thing, known by its id. One is current. It may let
// other things into the room, and take its own thing to another place, with all that stands on it.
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

// The pose of a state, by the name of its trigger.
ENUM(NASAnimatorTrigger, Idle, Angry, Cowering, Distressed, Searching, Attack_01, Attack_02, Relaxed, Explaining, Distracted, Relieved, Joy,
    Dazed, Defensive, Restrained, Downed, Axolanfied, Illness, Zorvath, Gunman, Left_Hand, Left_HandRecoil, Right_Hand, Right_HandRecoil,
    Big_Torso, Kestro_Attack, Bomb_Tossing, Quarrix_Attack)

// What a thing says in this state to whoever turns to it.
class StateDialogueHandler : public Component {
public:
    List<DialogueData> Dialogues;
    const DialogueData* GetDialogueData(std::string_view verb) const;          // the verb's own, or else the first; or none
    DESCRIBED(StateDialogueHandler);
};

class StateBase : public Component {
public:
    virtual void Activate();
    virtual void Deactivate();
    virtual void SetPose(Ref<Animator>);
    virtual std::string GetStateID() const { return "Default"; }
    int ThreatLevelChange() const { return ThreatLevelChange_; }
    bool TargetingDisabled() const { return DisableTargeting_; }
    Ref<Object> OverrideTargetLocation() const { return OverrideTargetLocation_; }
    Ref<StateDialogueHandler> GetStateDialogueHandler() const { return object().get<StateDialogueHandler>(); }         // or none

private:
    void Move();

    NASAnimatorTrigger AnimatorTrigger_{};
    List<Ref<NASObject>> ContainedObjects_;                    // come into play when this state does
    int ThreatLevelChange_ = 0;                                // so much nearer the event is to being lost
    Ref<Object> DefaultPosition_, MovedPosition_;              // each time, the thing goes to the other one
    bool UseMoveRotation_ = false;
    bool DisableTargeting_ = false;                            // nothing is done to it, or with something else to it
    Ref<Object> OverrideTargetLocation_;                       // where its name hangs, unless the thing says so itself; may be none

    bool mIsMoved = false;
    DESCRIBED(StateBase);
};

class DefaultState : public StateBase {                        // its object is there while the state is
public:
    void Activate() override;
    void Deactivate() override;
    DESCRIBED(DefaultState);
};
class BrokenState : public DefaultState { std::string GetStateID() const override { return "Broken"; } DESCRIBED(BrokenState); };
class FilledState : public DefaultState { std::string GetStateID() const override { return "Filled"; } DESCRIBED(FilledState); };
// Named as its object
class GenericSwitchState : public DefaultState { std::string GetStateID() const override; DESCRIBED(GenericSwitchState); };

class MovedState : public StateBase {                          // moves the thing, which stays in the state that it is in
public:
    std::string GetStateID() const override { return "Moved"; }
    DESCRIBED(MovedState);
};

}
