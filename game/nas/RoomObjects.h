// What can stand in an event's room: kinds of objects with their states, and the props and characters that fill them. A room
// works on copies.
#pragma once
#include "game/MissionsEngine/Actor.h"
#include "game/MissionsEngine/StateAction.h"
#include "game/VelmoTheater/TheaterPanelSequence.h"
#include "game/VelmoTheater/TheaterPropSizes.h"

namespace Tarnwick::NAS {

ENUM(Determiner, THE, A, None)
ENUM(BehaviourTarget, Targeting, Self, ReactTo)                // the rule's side of the sentence

struct ObjectTag {
    Text ID, Name;
    DESCRIBED(ObjectTag);
};

struct ObjectStates {                      // the names that designers choose from
    List<Text> States = EMPTY;
    DESCRIBED(ObjectStates);
};

struct UniqueObject {                      // a prop or character of its own
    Text ID;                               // also its template
    Text Name;                             // in sentences
    List<Text> Tags = EMPTY;               // what it can stand for
    List<Text> Locations = EMPTY;
    DESCRIBED(UniqueObject);
};

struct Behaviours {                        // how an object reacts to a verb
    Text Action;
    Text Tag;                              // that the acting object must carry; empty: any
    int ChanceOfSuccess = 100;
    Text NewState, NewStateFail;           // after a won and a lost game; "None" or empty: no change
    BehaviourTarget Target{};
    DESCRIBED(Behaviours);
};

struct GenericObjectState {
    Text StateID;
    bool UseStatePanel = false;            // show its sequence when a reaction leads here
    DesignedSequence StateSequence;
    TheaterPropFootprint Footprint{};
    TheaterPropHeight Height{};
    List<Text> ObjectTags = EMPTY, Actions = EMPTY;
    List<StateAction> StateActions = EMPTY;                    // in the order of their buttons
    List<NAS::Behaviours> Behaviours = EMPTY;

    explicit GenericObjectState(Text id = {}) : StateID(std::move(id)) {}
    bool ActionExists(std::string_view actionId) const;
    DESCRIBED(GenericObjectState);
};

struct GenericObject {
    Text ID;
    List<GenericObjectState> States = EMPTY;
    bool IsCharacter = false;
    bool IsAntagonist = false;             // may be fought
    bool IsImportant = false;              // played by the story's actor of this role, not by a random one
    QuenorWritersToolTag ImportantTag{};
    NAS::Determiner Determiner{};
    Own<GenericObjectState> CurrentState;  // of a room's copy; never in a file

    const GenericObjectState* GetState(std::string_view id) const;         // or none
    bool IsContainer() const;              // others go into it
    GenericObject CopyForRoom() const;     // in no state yet
    DESCRIBED(GenericObject);
};

}
