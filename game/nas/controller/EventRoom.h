// Who and what is in the room of a sentence event, in which state each of them is, and what a sentence makes of them. NASController asks
// it, and knows the turns and the screens.
//
//   if (auto* kettle = room.Find("KETTLE_1")) room.CanBeTarget(*kettle, sentence) ...
//
// What leads out of here goes by room keys: more may join the room whenever somebody in it changes, and pointers don't outlive that.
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

class EventRoom {
public:
    // Who plays somebody in the comic: in the bath, on the swing
    static std::string RigIn(const std::string& uniqueId, const std::string& state);

    struct RoomObject {
        std::string key;                   // "KETTLE_1"
        Ref<NASObject> object;
        GenericObject data;                // the room's own copy, in its current state
        std::string uniqueName, uniqueId;  // of what fills it
        bool isLeaving = false;
        bool hasChanged = false;           // while nobody saw it
        bool isGivenAway = false;          // meanwhile, too
        std::string stateBefore;           // the sentence that changed it; empty: none has

        std::string State() const { return data.CurrentState ? data.CurrentState->StateID : ""; }
        std::string ShownState() const;    // in the comic of that sentence: what is told in panels of its own is first seen as it was
        std::string Rig(const std::string& state) const { return RigIn(uniqueId, state); }     // of somebody
    };

    struct Sentence {
        std::string object, target;        // room keys
        std::shared_ptr<const Action> action;
        std::string verbSynonym, adverb, adverbSynonym;
        std::shared_ptr<const DialogueData> dialogue;
        bool usesHeroAction = false;

        std::string AdverbCategory() const;                    // how it is done; may be empty
    };

    // ---- who is there, in the order in which they came
    void SetObject(const std::string& id, const std::string& state, Ref<NASObject>);       // gives it its room key, unless it is there
    void RemoveObject(const std::string& key); // not offered any more
    void RemoveAllObjectsFromRemovalList();    // gone
    RoomObject* Find(const std::string& key);  // or none
    const RoomObject* Find(const std::string& key) const { return const_cast<EventRoom*>(this)->Find(key); }
    std::vector<RoomObject>& Objects() { return mObjects; }
    const std::vector<RoomObject>& Objects() const { return mObjects; }
    std::vector<std::string> Keys() const;

    // ---- in which state
    void SetState(const std::string& state, const std::string& key, bool isUnseen);        // "None" or empty: nothing
    void ForgetWhatChanged();                  // a new sentence plays
    bool HasChangedSomething() const;          // the one that played last
    const EventWinCondition* FindMet(const List<EventWinCondition>&) const;                // the first; or none

    // ---- what can be said
    bool CanBeTarget(const RoomObject&, const Sentence&) const;
    bool HasTarget(const Sentence&) const;     // that its verb needs
    const StateAction* DeedOf(const Sentence&) const;          // its verb, as its object offers it, when something comes of it; or none

    // ---- what comes of it
    struct Rules { std::optional<Behaviours> object, target; };
    Rules RulesFor(const Sentence&) const;

    struct Way { std::string object, verb, target; };          // room keys; the target may be empty
    using Said = std::span<const Sentence>;    // sentences of this turn, which will have come true by then
    std::vector<Way> WaysTo(const std::vector<std::string>& states, Said = {}) const;      // sentences after which something is in one
    std::vector<Way> WaysToGoal(const EventData&, Said) const;                             // that win, or else lead nearer

    // ---- what they say
    const DialogueData* DialogueOf(const RoomObject&, const std::string& verb) const;      // in its state; or none
    const DefaultDialogueData* OwnLinesFor(const Sentence&) const;                         // of its object, for its verb; or none
    std::string OwnAnswer(const Sentence&);    // of whoever it turned to, each once; empty: they have said it all

private:
    std::shared_ptr<const UniqueObject> ChooseUniqueObject(const GenericObject&, const std::string& overrideId) const;
    const GenericObjectState* StateAfter(Said, const RoomObject&) const;
    bool ComesToSomething(const Sentence&) const;              // as long as it lacks a target: with one of them

    std::vector<RoomObject> mObjects;
    int mObjectCounter = 0;
    std::set<std::string> mAnswers;            // that were given
};

}
