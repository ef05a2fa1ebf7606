// The logic of a thing or a person in an event's room. When the object joins the room, the controller's EventRoom chooses the UniqueObject
// that represents it. The object's states are components on child objects (StateBase.h). The RoomThing on the same object displays the
// current state.
//
//   <template from="Events/Thing" name="CRATE"><NASObject GenericObjectData="CRATE"/> ... </template>
#pragma once
#include "game/Game.h"
#include "game/nas/EventDialogue.h"

class RoomThing;

namespace Tarnwick::NAS {

class NASEnvironmentAffector;
class NASObjectStatusTracker;
class StateBase;

class NASObject : public Component {
public:
    std::string GenericObjectData_;        // id of the GenericObject
    std::string PanelObjectOverrideID_;    // placeholder id for this object in designed comics; may be empty
    // This object's own lines for some verbs; they replace the verb's usual lines.
    List<DefaultDialogueData> ReplacementDialogue_;

    // The object's key in the room ("KETTLE_1"); empty until the object joins a room.
    const std::string& GetUniqueID() const { return mUniqueID; }
    void SetUniqueID(const std::string& id) { mUniqueID = id; }
    void SetUniqueObject(const std::string& id);               // `id`: the UniqueObject that represents this object
    const std::string& CurrentState() const { return mCurrentState; }
    Ref<StateBase> GetCurrentState() const { return StateOf(mCurrentState); }

    void Activate();
    void Deactivate();                     // the object leaves the room
    void SetEnabled();                     // the object joins the room; if it was deleted there, it gets a new key
    void InitialiseState();
    void SetState(const std::string&);     // "None" does nothing; "Moved" moves the object without changing its state
    void ReplayChange();                       // shows the last change again, because a comic covered the room when it happened
    void GiveAway();                       // hides the object for a moment, because somebody has received it
    bool HasHP() const;
    bool RemoveHP();                       // removes one hit point; returns false if this object doesn't use hit points
    void MoveTo(Vector3 place);            // moves the object with everything that stands on it

    bool TargetingDisabled() const;        // true: in the current state, the object can't be a sentence's target
    Vector3 Middle() const;                // centre of the object's picture, in world coordinates
    Ref<Object> TargetLocation() const;    // where the object's name appears; by default this object itself
    Vector3 GetObjectOffset() const;       // from the centre of the object's picture to its position; 0 if TargetLocation is another object
    const DefaultDialogueData* GetReplacementDialogue(std::string_view verb) const;        // null if the verb's usual lines apply

private:
    void Created() override { Activate(); }
    Ref<StateBase> StateOf(const std::string& id) const;       // null if the object has no such state
    void ShowState(const std::string& state);

    Ref<Object> DefaultState_;             // initial state; null: the state "Default" or, without one, the first state
    Ref<Object> Placeholder_;              // visible only while designers edit the room; null: none
    bool IsContained_ = false;             // true: joins the room only when a state of another object or a MeanwhilePoint reveals it
    Ref<Object> TargetLocation_;           // null: a place that the current state defines or, without one, this object itself
    List<Ref<Object>> AttachedObjects_;    // objects that stand on this object, and move with it

    std::string mUniqueID, mCurrentState;
    std::vector<std::pair<std::string, Ref<StateBase>>> mInteractionStates;
    Ref<RoomThing> mThing;
    Ref<NASEnvironmentAffector> mAffector;
    Ref<NASObjectStatusTracker> mStatus;
    DESCRIBED(NASObject);
};

struct MeanwhileState {                    // the object gets this state after the turn TriggerNumber, counted from 1
    int TriggerNumber = 0, StateNumber = 0;
    std::string State;
    DESCRIBED(MeanwhileState);
};

// Changes the state of the NASObject on the same object after certain turns, and counts its hit points.
class NASObjectStatusTracker : public Component {
public:
    List<MeanwhileState> MeanwhileStates;
    bool UseHitPoints = false;
    int HitPoints = 3;
    MeanwhileState StateToTriggerOnNoHP;       // state of the object when no hit points are left; only the member State is used

    bool RemoveHP(int amount);             // returns false if UseHitPoints isn't set: then the object has no hit points
    void OnMeanwhileTrigger();

private:
    void Created() override { mCurrentHP = HitPoints; }
    void Started() override;
    int mMeanwhileCount = 0, mCurrentHP = 0;
    DESCRIBED(NASObjectStatusTracker);
};

}
