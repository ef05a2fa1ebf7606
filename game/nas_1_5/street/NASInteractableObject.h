// A thing or a person in the street that sentences act on. It stands beside the RoomThing that shows it, as in the rooms, and is its own
// live record: what state it is in, whether it is there at all.
//
//   <template from="Events/Thing" name="BALL"><RoomThing id="BALL" name="ball"/><NASInteractableObject InteractableId="Balloon_BALL" Adjective="wobbly"/>
//     <NASThrowBehaviour/></template>
//
// What it does when a sentence reaches it, its behaviours know: one component for each kind. They are routines, so whoever waits for one
// goes on when it has ended, however it ended.
#pragma once
#include "game/nas_1_5/Records.h"

class RoomThing;

namespace Tarnwick::NAS_1_5 {

class NASInteractableObject;

class NASBehaviourBase : public Component {
public:
    virtual NASBehaviour GetBehaviourId() const = 0;
    virtual Routine OnStartAction() { co_return; }             // the verb is chosen, and nothing else yet
    virtual Routine OnSucceed(std::string value, TrackDegreeOfSuccess) = 0;
    virtual Routine OnFail() { co_return; }
    virtual void OnReset() {}                                  // the sentence is dropped

protected:
    NASInteractableObject& Self() const;
    DESCRIBED(NASBehaviourBase);
};

class NASInteractableObject : public Component {
public:
    Text InteractableId_;                  // of its record
    List<Text> Adjective_;                 // what it is like
    bool IsHidden_ = false;                // until somebody finds it
    Ref<Object> Ring_;                     // around its feet while it can be chosen

    const std::string& InstanceId() const;                     // within its event
    const std::string& State() const;
    const std::string& Name() const;
    RoomThing& Thing() const;
    std::shared_ptr<const Interactable> Data() const { return NASDataHandler::Find<Interactable>(InteractableId_.str()); }
    std::vector<std::shared_ptr<const Trait>> Traits() const;  // that it has in its state
    std::shared_ptr<const Trait> TraitFor(std::string_view action) const;      // or none
    std::vector<std::string> ActionIds() const;
    bool HearsAbout(NASIO) const;          // something would come of it
    std::shared_ptr<const Adjective> GetAdjective() const;     // the first of its own that has a record; or none

    Vector3 PlayerPosition(Vector3 from) const;                // beside it, on the side of whoever comes
    Vector3 Middle() const;

    // Its answers to what it hears: one after the other, each in its own time.
    Routine React(std::vector<NASReaction> reactions, TrackDegreeOfSuccess degree);
    std::vector<NASReaction> ReactionsTo(NASIO) const;
    Ref<NASBehaviourBase> BehaviourFor(const Trait&) const;    // that begins with the verb; or none
    void ShowRing(bool isShown) { if (Ring_) Ring_->setActive(isShown); }
    void Say(const std::string& words);    // in a bubble over its head, for as long as it takes to read

private:
    void Created() override { if (IsHidden_) object().setActive(false); }
    Ref<NASBehaviourBase> BehaviourOf(NASBehaviour) const;
    DESCRIBED(NASInteractableObject);
};

}
