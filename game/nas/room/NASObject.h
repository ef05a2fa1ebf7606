// A thing or a person in an event's room, as the rules see them. It joins the controller's room, which chooses what fills it, and goes
// from state to state. Its children are its states (StateBase.h); the RoomThing beside it shows them.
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
    std::string GenericObjectData_;        // the designed object's id
    std::string PanelObjectOverrideID_;    // what designed comics call it; may be empty
    List<DefaultDialogueData> ReplacementDialogue_;            // what is said when this is done with it, in place of the verb's usual lines

    const std::string& GetUniqueID() const { return mUniqueID; }           // its room key; empty outside of a room
    void SetUniqueID(const std::string& id) { mUniqueID = id; }
    void SetUniqueObject(const std::string& id);               // what fills it
    const std::string& CurrentState() const { return mCurrentState; }
    Ref<StateBase> GetCurrentState() const { return StateOf(mCurrentState); }

    void Activate();
    void Deactivate();                     // leaves the room
    void SetEnabled();                     // comes into the room, with a new key
    void InitialiseState();
    void SetState(const std::string&);     // "None": nothing; "Moved": moves it, in the state that it is in
    void ShowAnew();                       // how it came into its state
    void GiveAway();                       // somebody has it now
    bool HasHP() const;
    bool RemoveHP();                       // false: it has none
    void MoveTo(Vector3 place);            // in the room, with what stands on it

    bool TargetingDisabled() const;        // in its state, no sentence ends with it
    Ref<Object> TargetLocation() const;    // where markers and the camera look; its own place, if nobody says otherwise
    Vector3 GetObjectOffset() const;       // from there
    const DefaultDialogueData* GetReplacementDialogue(std::string_view verb) const;        // or none

private:
    void Created() override { Activate(); }
    Ref<StateBase> StateOf(const std::string& id) const;       // or none
    void Look(const std::string& state);

    Ref<Object> DefaultState_;             // how it begins; none: as "Default", or else as the first of its states
    Ref<Object> Placeholder_;              // stands there while somebody builds the room; may be none
    bool IsContained_ = false;             // joins the room when another one's state lets it
    Ref<Object> TargetLocation_;           // may be none
    List<Ref<Object>> AttachedObjects_;    // stand on it, and go where it goes

    std::string mUniqueID, mCurrentState;
    std::vector<std::pair<std::string, Ref<StateBase>>> mInteractionStates;
    Ref<RoomThing> mThing;
    Ref<NASEnvironmentAffector> mAffector;
    Ref<NASObjectStatusTracker> mStatus;
    DESCRIBED(NASObject);
};

struct MeanwhileState {                    // the state that a thing takes at this meanwhile
    int TriggerNumber = 0, StateNumber = 0;
    std::string State;
    DESCRIBED(MeanwhileState);
};

// Beside a NASObject: what happens to it by itself, and how many hits it takes.
class NASObjectStatusTracker : public Component {
public:
    List<MeanwhileState> MeanwhileStates;
    bool UseHitPoints = false;
    int HitPoints = 3;
    MeanwhileState StateToTriggerOnNoHP;

    bool RemoveHP(int amount);             // false: it has none
    void OnMeanwhileTrigger();

private:
    void Created() override { mCurrentHP = HitPoints; }
    void Started() override;
    int mMeanwhileCount = 0, mCurrentHP = 0;
    DESCRIBED(NASObjectStatusTracker);
};

}
