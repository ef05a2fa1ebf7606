// A thing or a person in the street that sentences can use. The RoomThing on the same object displays it, as in rooms. The event's
// NASLiveDataHandler stores its current state (LiveInteractable).
//
//   <template from="Events/StreetThing" name="BALL"><RoomThing id="BALL" name="ball"/>
//     <NASInteractableObject InteractableId="Balloon_BALL" Adjective="wobbly"/></template>
//
// Its behaviours define what it does in a sentence: one component for each kind, all of them on the template Events/StreetThing. They run
// as routines. Code that awaits a behaviour also resumes if the behaviour was destroyed before its end.
#pragma once
#include "game/nas_1_5/Records.h"

class RoomThing;
namespace engine { class Sound; }

namespace Tarnwick::NAS_1_5 {

class NASInteractableObject;
class NASInteractableStateController;
class NASLiveDataHandler;
struct LiveInteractable;

class INASBehaviour : public Component {
public:
    virtual NASBehaviour GetBehaviourId() const = 0;
    virtual void OnInitialise() {}                             // called when the hero comes to the event
    virtual void OnStartAction() {}                            // called if the verb needs a target, before the target is chosen
    virtual Routine OnSucceed(std::string value, TrackDegreeOfSuccess) = 0;
    virtual Routine OnFail() { co_return; }
    virtual void OnReset() {}                                  // called when the sentence is over, or was cancelled

protected:
    NASInteractableObject& Self() const;
    DESCRIBED(INASBehaviour);
};

using TraitRecord = std::shared_ptr<const Trait>;

class NASInteractableObject : public Component {
public:
    Text InteractableId_;                  // id of the thing's Interactable record
    List<Text> Adjective_;                 // the thing's adjectives when the event starts
    List<Text> FailTargets_;               // what a throw hits if it misses this thing: ids of other things, or names of its own children
    bool IsHidden_ = false;                // true: hidden until a sentence reveals the thing

    Ref<NASLiveDataHandler> Event() const;                     // the event that the thing belongs to
    const std::string& InstanceId() const;                     // unique in the event
    LiveInteractable& LiveData() const;
    bool IsIn(std::string_view state) const;                   // true if this is the thing's base state or additional state
    const std::string& Name() const;
    RoomThing& Thing() const;
    NASInteractableStateController& StateController() const;
    std::shared_ptr<const Interactable> Data() const { return NASDataHandler::GetObjectByID<Interactable>(InteractableId_.str()); }
    std::shared_ptr<const State> StateData(const std::string& state) const {               // null if the state has no record
        return NASDataHandler::GetObjectByID<State>(InteractableId_ + "_" + state);
    }
    Vector3 PlayerPosition(Vector3 from) const;                // place beside the thing where the hero stands
    Ref<Object> FailTarget(Vector3 from) const;                // the nearest visible one of FailTargets_ or, without one, the thing itself
    Vector3 Middle() const;
    void Enable() { object().setActive(true); }
    void Disable() { object().setActive(false); }

    // ---- what sentences can do with the thing at the moment
    std::vector<TraitRecord> Traits() const; // traits that the current states of this thing and the event's other things allow
    std::vector<std::string> ActionIds() const;                // verbs that can begin a sentence with this thing
    bool ActionIsBlockedByState(const List<Text>& states) const;               // true if the thing is in one of these states
    bool HidesSomething() const;                               // true if another thing is still hidden in this one
    // True if the thing reacts to this effect. `item`: the thing that causes the effect; empty: any thing.
    bool ReactsTo(NASIO, const std::string& item = "") const;

    // ---- the thing's behaviours
    void InitBehaviours();
    Ref<INASBehaviour> BehaviourOf(NASBehaviour) const;        // null if the thing has no behaviour of this kind
    Routine ApplyBehaviour(NASBehaviour, std::string value, TrackDegreeOfSuccess);
    Routine FailBehaviour(NASBehaviour);
    void ResetBehaviours();                // puts the thing back if the hero has picked it up

    void Say(const std::string& words);    // shows a StreetBubble over the thing's head
    void EnableSFX();                      // starts the thing's own sound, if it has one
    void DisableSFX();

private:
    void Created() override { if (IsHidden_) Disable(); }
    DESCRIBED(NASInteractableObject);
};

}
