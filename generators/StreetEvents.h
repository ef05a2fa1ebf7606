// Generates the rules of events that are played in the street itself, from <street> elements: the records of what sentences do to the
// event's things, the dialogue and the comics. See docs/street.md.
#pragma once
#include "generators/RoomEvents.h"
#include <array>

class StreetEvents : public RoomEvents {
public:
    explicit StreetEvents(std::filesystem::path to);
    void LearnAdjectives(pugi::xml_node words, pugi::xml_node decks);          // reads which adverbs suit each adjective

    // `stage` is the template of the event. It must already contain the things.
    void AddStreet(pugi::xml_node street, pugi::xml_node stage, const std::vector<RoomThingKind>& things);
    void Write();
    // Returns all adjectives of a thing. In is="wobbly | Throw: heavy", the second one only counts when something is thrown at the thing.
    std::string AdjectivesOf(pugi::xml_node thing) const;

private:
    // Returns a character or thing of the current event. If there is none, throws an error that names `setting`, which contains the id.
    const RoomThingKind& Find(const std::string& id, const std::string& setting = "") const;
    std::string AdjectiveFor(const std::string& verb, pugi::xml_node noun) const;
    std::string AdjectivesFor(const std::string& verb, pugi::xml_node thing) const;
    void AddDecks(pugi::xml_node kind, pugi::xml_node thing) const;

    struct Thing;
    struct Answer;
    using Settings = std::vector<std::pair<std::string, std::string>>; // names and values; for reactions: the behaviour and its value
    void Describe(const std::string& id, pugi::xml_node thing, const RoomThingKind&, pugi::xml_node placed);
    void AddState(Thing&, pugi::xml_node state);
    void AddWay(Thing&, pugi::xml_node state, const std::string& sentence, int number, const Settings&);
    void AddTrait(Thing&, const std::string& what, const Answer&, const Settings&, const Settings& reactions);

    void AddQuest(pugi::xml_node quest, pugi::xml_node to) const;
    // Returns the id of the dialogue, or an empty string if there is none.
    std::string AddTalk(const std::string& id, const std::string& lines, const RoomThingKind& speaker);
    void WriteEvent(pugi::xml_node street, const std::vector<RoomThingKind>& things) const;

    pugi::xml_document mThingFile, mTraitFile, mStateFile, mTalkFile;
    pugi::xml_node mThings, mTraits, mStates, mTalks;
    pugi::xml_node mDialogueEvents;                    // dialogue that follows changes of state, in the current event
    // For each adjective: adverbs that don't suit, adverbs that are good enough, and adverbs that suit perfectly.
    std::map<std::string, std::array<std::string, 3>> mDecks;
    std::vector<RoomThingKind> mCast;          // characters and things of the current event
};
