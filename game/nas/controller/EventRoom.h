// The people and things in a room where an event is played, their states, and the rules for what a sentence changes. NASController uses
// this class, and is itself responsible for turns and screens.
//
//   if (auto* kettle = room.Find("KETTLE_1")) room.CanBeTarget(*kettle, sentence) ...
//
// Other classes store an object's key ("KETTLE_1"), not a pointer to its RoomObject: each change of a state can add objects to the
// room, which invalidates pointers.
#pragma once
#include "game/nas/EventData.h"
#include "game/nas/EventDialogue.h"
#include "game/nas/RoomObjects.h"
#include "game/nas/Words.h"
#include <optional>
#include <set>
#include <span>

namespace Tarnwick::NAS {

class NASObject;
struct PanelActor;

class EventRoom {
public:
    // Returns the rig (the figure in comics) that shows a character in this state, such as in the bath or on the swing. If there is no rig
    // for the state, returns the character's usual rig.
    static std::string RigIn(const std::string& uniqueId, const std::string& state);

    struct RoomObject {
        std::string key;                   // identifies the object in the room: "KETTLE_1"
        Ref<NASObject> object;
        GenericObject data;                // the room's own copy of the object's record, with the current state
        std::string uniqueName, uniqueId;  // name and id of the UniqueObject that represents the object
        bool isLeaving = false;
        bool hasChanged = false;           // true: the object changed while a comic hid the room
        bool isGivenAway = false;          // true: the object was given away while a comic hid the room
        // The object's state before the last sentence set a state (which can be the same one); empty: that sentence set none.
        std::string stateBefore;

        std::string State() const { return data.CurrentState ? data.CurrentState->StateID : ""; }
        Ref<Object> PictureIn(const std::string& state) const;                 // template for comics, or null
        // True if the last sentence's trace, such as a stripe of paint, is still visible on the object. Things without states of their own
        // show such traces themselves (Things/Traces.xml), and some states replace the whole drawing: dough becomes a bun.
        bool KeepsTrace() const;
        PanelActor InPanel() const;        // as a sentence's panel shows the object now
    };

    struct Sentence {
        std::string object, target;        // keys of the chosen objects (RoomObject::key)
        std::shared_ptr<const Action> action;
        std::string verbSynonym, adverb, adverbSynonym;
        std::shared_ptr<const DialogueData> dialogue;
        bool usesHeroAction = false;

        std::string AdverbCategory() const;                    // category of the adverb; may be empty
    };

    // ---- objects, in the order in which they joined the room
    // Adds the object and gives it a key (RoomObject::key). If the object is in the room already, this only undoes RemoveObject.
    void SetObject(const std::string& id, const std::string& state, Ref<NASObject>);
    void RemoveObject(const std::string& key); // players can't choose the object any more
    void RemoveAllObjectsFromRemovalList();    // deletes all objects marked by RemoveObject
    RoomObject* Find(const std::string& key);  // null if the room has no object with this key
    const RoomObject* Find(const std::string& key) const { return const_cast<EventRoom*>(this)->Find(key); }
    std::vector<RoomObject>& Objects() { return mObjects; }
    const std::vector<RoomObject>& Objects() const { return mObjects; }
    std::vector<std::string> Keys() const;

    // ---- states
    // Changes the state of the object with this key. `isUnseen`: a comic hides the room at the moment. "None" or an empty state changes
    // nothing.
    void SetState(const std::string& state, const std::string& key, bool isUnseen);
    void ClearChanges();                   // forgets what the last sentence changed; call this before the next one takes effect
    bool HasChangedSomething() const;          // true if the last sentence set a state, even if it is the same as before
    const EventWinCondition* FindMetCondition(const List<EventWinCondition>&) const; // the first condition that is met, or null

    // ---- possible sentences
    bool CanBeTarget(const RoomObject&, const Sentence&) const;
    bool HasTarget(const Sentence&) const;     // true if the verb needs no target, or if the room contains a possible one
    // Returns the settings of the verb for the sentence's object. Returns null if the object doesn't offer the verb, or if the sentence
    // would change nothing.
    const StateAction* StateActionFor(const Sentence&) const;

    // ---- effects of a sentence
    struct Rules { std::optional<Behaviours> object, target; };
    Rules RulesFor(const Sentence&) const;
    // Returns the object that gets the rule's new state, or null if it isn't in the room. `key` is the key of the object that has the rule.
    const RoomObject* ChangedBy(const Behaviours&, const std::string& key) const;

    struct PossibleSentence { std::string object, verb, target; };             // keys of the objects, and a verb; target may be empty
    using EarlierSentences = std::span<const Sentence>;        // earlier sentences of this turn, assumed to succeed
    // Returns sentences after which an object is in one of these states.
    std::vector<PossibleSentence> SentencesToReach(const std::vector<std::string>& states, EarlierSentences = {}) const;
    // The goal is the state in the first rule of the event's first win condition. Returns sentences that reach it. If there are none,
    // returns sentences that lead to a state from which the next sentence can reach it.
    std::vector<PossibleSentence> SentencesToGoal(const EventData&, EarlierSentences) const;

    // ---- dialogue
    // Returns the thing's lines for this verb in its current state. If the state has no lines for the verb, returns the first lines of the
    // state. If the state has no lines at all, returns null.
    const DialogueData* DialogueOf(const RoomObject&, const std::string& verb) const;
    const DefaultDialogueData* OwnLinesFor(const Sentence&) const;                         // the object's own lines for the verb, or null
    // For sentences that change nothing: returns an answer of the sentence's target or object. Each answer is given only once. Returns an
    // empty text if all answers were given already.
    std::string OwnAnswer(const Sentence&);

private:
    std::shared_ptr<const UniqueObject> ChooseUniqueObject(const GenericObject&, const std::string& overrideId) const;
    const GenericObjectState* StateAfter(EarlierSentences, const RoomObject&) const;
    // If the verb needs a target and none is chosen yet: true if the sentence would change something with at least one target.
    bool WouldChangeSomething(const Sentence&) const;

    std::vector<RoomObject> mObjects;
    int mObjectCounter = 0;
    std::set<std::string> mAnswers;            // answers that were already given
};

}
