// A thing or a person in the street that sentences act on. It stands beside the RoomThing that shows it, as in the rooms, and is its own
// live record: what state it is in, whether it is there at all, what was done with it.
//
//   <template from="Events/StreetThing" name="BALL"><RoomThing id="BALL" name="ball"/><NASInteractableObject InteractableId="Balloon_BALL"
//   Adjective="wobbly"/></template>
//
// What it does when a sentence reaches it, its behaviours know: one component for each kind (Events/StreetThing has them all). They are
// routines, so whoever waits for one goes on when it has ended, however it ended.
#pragma once
#include "game/nas_1_5/Records.h"
#include <set>

class RoomThing;
namespace engine { class Sound; }

namespace Tarnwick::NAS_1_5 {

class NASInteractableObject;
class NASInteractableStateController;
class NASLiveDataHandler;

class INASBehaviour : public Component {
public:
    virtual NASBehaviour GetBehaviourId() const = 0;
    virtual void OnInitialise() {}                             // the hero comes into the event
    virtual void OnStartAction() {}                            // the verb is chosen, and nothing else yet
    virtual Routine OnSucceed(std::string value, TrackDegreeOfSuccess) = 0;
    virtual Routine OnFail() { co_return; }
    virtual void OnReset() {}                                  // the sentence is dropped

protected:
    NASInteractableObject& Self() const;
    DESCRIBED(INASBehaviour);
};

using TraitRecord = std::shared_ptr<const Trait>;

class NASInteractableObject : public Component {
public:
    Text InteractableId_;                  // of its record
    List<Text> Adjective_ = EMPTY;         // what it is like
    List<Text> FailTargets_ = EMPTY;       // of the event's things: what is hit when somebody misses this one
    bool IsHidden_ = false;                // until somebody finds it

    Ref<NASLiveDataHandler> Event() const;                     // that it is part of
    const std::string& InstanceId() const;                     // within its event
    NASInteractableStateController& StateController() const;
    const std::string& State() const;
    bool IsIn(std::string_view state) const;                   // its own, or the one that lies over it
    const std::string& Name() const;
    RoomThing& Thing() const;
    std::shared_ptr<const Interactable> Data() const { return NASDataHandler::GetObjectByID<Interactable>(InteractableId_.str()); }
    std::shared_ptr<const Adjective> GetAdjective(const Trait&) const;         // that counts when this is done; or none
    Vector3 PlayerPosition(Vector3 from) const;                // beside it
    Ref<NASInteractableObject> FailTarget(Vector3 from) const; // the nearest that is there; or none
    Vector3 Middle() const;
    void Enable();                         // it has been found
    void Disable() { object().setActive(false); }              // not there yet, or not any more

    // ---- what can be done with it now
    std::vector<std::string> ActionIds() const;
    TraitRecord TraitFor(std::string_view action) const;       // or none
    void RememberAction(const std::string& action) { mSuccessfulActions.insert(action); }
    bool ActionIsBlockedByState(const List<Text>& states) const;               // it is in one of them
    void InitBehaviours();
    bool HidesSomething() const;                               // that nobody has found yet
    bool HearsAbout(NASIO) const;                              // from one thing or another
    TraitRecord AnswerTo(NASIO, const std::string& item) const;                // what comes of it, when it comes from this one; or none

    // Its answer to a verb, or to what it hears: one reaction after the other, each in its own time, and then what it does to all around.
    Routine React(TraitRecord trait, NASIO input, TrackDegreeOfSuccess degree);
    Ref<INASBehaviour> BehaviourFor(const Trait&) const;       // that begins with the verb; or none

    void Say(const std::string& words);    // in a bubble over its head, for as long as it takes to read
    void EnableSFX();                      // its own noise, if it makes one
    void DisableSFX();

private:
    void Created() override { if (IsHidden_) Disable(); }
    std::vector<TraitRecord> Traits() const;                   // that it has in its state
    bool IsMeant(const NASReaction&, NASIO input) const;
    Ref<INASBehaviour> BehaviourOf(NASBehaviour) const;
    Routine ApplyBehaviour(NASBehaviour, std::string value, TrackDegreeOfSuccess);
    std::set<std::string> mSuccessfulActions;
    DESCRIBED(NASInteractableObject);
};

}
