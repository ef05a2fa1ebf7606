// Objects of an event's room. A GenericObject describes a kind of object and its states. A UniqueObject is a particular prop or character
// of this kind, which is used in the room. Each room works on its own copies of the GenericObjects.
#pragma once
#include "game/MissionsEngine/Actor.h"
#include "game/MissionsEngine/StateAction.h"
#include "game/VelmoTheater/TheaterPanelSequence.h"
#include "game/VelmoTheater/TheaterPropSizes.h"

namespace Tarnwick::NAS {

ENUM(Determiner, THE, A, None)
// ReactTo: the rule applies to the target of the sentence. Self and Targeting: it applies to the object of the sentence.
ENUM(BehaviourTarget, Targeting, Self, ReactTo)

struct ObjectTag {
    Text ID, Name;
    DESCRIBED(ObjectTag);
};

struct ObjectStates {                      // state names that designers can choose from
    List<Text> States;
    DESCRIBED(ObjectStates);
};

struct UniqueObject {                      // one specific prop or character
    Text ID;                               // the names of its templates for comics begin with this id
    Text Name;                             // name of the prop or character in sentences
    List<Text> Tags;                       // tags of the GenericObjects that this prop or character can represent
    List<Text> Locations;
    DESCRIBED(UniqueObject);
};

struct Behaviours {                        // a rule: how an object reacts to a verb
    Text Action;
    Text Tag;                              // tag that the sentence's object must have; empty: any object
    int ChanceOfSuccess = 100;
    Text NewState, NewStateFail;           // the object's state after a won game, and after a lost one; "None" or empty: no change
    BehaviourTarget Target{};
    Text Object;                           // id of the GenericObject that gets the new state; empty: the object that has this rule
    DESCRIBED(Behaviours);
};

struct GenericObjectState {
    Text StateID;
    bool UseStatePanel = false;            // true: show StateSequence when a sentence leads to this state
    DesignedSequence StateSequence;
    TheaterPropFootprint Footprint{};
    TheaterPropHeight Height{};
    List<Text> ObjectTags, Actions;
    List<StateAction> StateActions;                            // verbs that can be used on the object, in the order of their buttons
    List<NAS::Behaviours> Behaviours;

    explicit GenericObjectState(Text id = {}) : StateID(std::move(id)) {}
    bool ActionExists(std::string_view actionId) const;
    DESCRIBED(GenericObjectState);
};

struct GenericObject {
    Text ID;
    List<GenericObjectState> States;
    bool IsCharacter = false;
    bool IsAntagonist = false;             // true: this character can be the target of a fight; other characters can't
    // True: if possible, the story's actor with the role ImportantTag represents this object.
    bool IsImportant = false;
    QuenorWritersToolTag ImportantTag{};
    NAS::Determiner Determiner{};
    Own<GenericObjectState> CurrentState;  // set only in the copy that a room makes (CopyForRoom), never in files

    const GenericObjectState* GetState(std::string_view id) const;         // null if the object has no such state
    bool IsContainer() const;              // true: other things go into this object, not onto it
    GenericObject CopyForRoom() const;     // returns a copy that has no current state yet
    DESCRIBED(GenericObject);
};

}
