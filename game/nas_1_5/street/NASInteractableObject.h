// A thing or a person in the street that sentences act on. It stands beside the RoomThing that shows it, as in the rooms. What has become
// of it, its event knows (LiveInteractable).
//
//   <template from="Events/StreetThing" name="BALL"><RoomThing id="BALL" name="ball"/><NASInteractableObject InteractableId="Balloon_BALL"
//   Adjective="wobbly"/></template>
//
// What it does when a sentence reaches it, its behaviours know: one component for each kind (Events/StreetThing has them all). They are
// routines, so whoever waits for one goes on when it has ended, however it ended.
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
    List<Text> Adjective_ = EMPTY;         // what it is like at first
    List<Text> FailTargets_ = EMPTY;       // where it lands when somebody misses this one: another thing, or a child of its own
    bool IsHidden_ = false;                // until somebody finds it

    Ref<NASLiveDataHandler> Event() const;                     // that it is part of
    const std::string& InstanceId() const;                     // within its event
    LiveInteractable& Live() const;
    bool IsIn(std::string_view state) const;                   // its own, or the one that lies over it
    const std::string& Name() const;
    RoomThing& Thing() const;
    NASInteractableStateController& StateController() const;
    std::shared_ptr<const Interactable> Data() const { return NASDataHandler::GetObjectByID<Interactable>(InteractableId_.str()); }
    std::shared_ptr<const State> StateData(const std::string& state) const {               // or none
        return NASDataHandler::GetObjectByID<State>(InteractableId_ + "_" + state);
    }
    Vector3 PlayerPosition(Vector3 from) const;                // beside it
    Ref<Object> FailTarget(Vector3 from) const;                // the nearest that is there; or else itself
    Vector3 Middle() const;
    void Enable() { object().setActive(true); }
    void Disable() { object().setActive(false); }              // not there yet, or not any more

    // ---- what can be done with it now
    std::vector<TraitRecord> Traits() const;                   // that it has in its state
    std::vector<std::string> ActionIds() const;
    bool ActionIsBlockedByState(const List<Text>& states) const;               // it is in one of them
    bool HidesSomething() const;                               // that nobody has found yet
    bool HearsAbout(NASIO, const std::string& item = "") const;                // from this thing; or from one or another

    // ---- what it does
    void InitBehaviours();
    Ref<INASBehaviour> BehaviourOf(NASBehaviour) const;        // or none
    Routine ApplyBehaviour(NASBehaviour, std::string value, TrackDegreeOfSuccess);
    Routine FailBehaviour(NASBehaviour);
    void ResetBehaviours();                // what was lifted is put back

    void Say(const std::string& words);    // in a bubble over its head, for as long as it takes to read
    void EnableSFX();                      // its own noise, if it makes one
    void DisableSFX();

private:
    void Created() override { if (IsHidden_) Disable(); }
    DESCRIBED(NASInteractableObject);
};

}
