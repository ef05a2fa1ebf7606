// Makes events that are played in the street itself of what a <street> tells: the template that stands there, with its things and what they
// do, the records of what sentences make of them, what is said, and the comic at the end. docs/street.md tells how one is written.
#pragma once
#include "generators/RoomEvents.h"
#include <array>

class StreetEvents : public RoomEvents {
public:
    explicit StreetEvents(std::filesystem::path to);
    void LearnAdjectives(pugi::xml_node words, pugi::xml_node decks);          // which words suit whom

    // `stage` is its template; its things are in it already.
    void AddStreet(pugi::xml_node street, pugi::xml_node stage, const std::vector<RoomThingKind>& things);
    void Write();
    // "wobbly | Throw: heavy": what it is like, and what counts when it is thrown, or when something is thrown at it
    std::string AdjectivesOf(pugi::xml_node thing) const;

private:
    const RoomThingKind& Find(const std::string& id) const;
    std::string AdjectiveFor(const std::string& verb, pugi::xml_node noun) const;
    std::string AdjectivesFor(const std::string& verb, pugi::xml_node thing) const;
    void AddDecks(pugi::xml_node kind, pugi::xml_node thing) const;

    struct Thing;
    struct Answer;
    using Settings = std::vector<std::pair<std::string, std::string>>;         // reactions: what is done, and the value for it
    void Describe(const std::string& id, pugi::xml_node thing, const RoomThingKind&, pugi::xml_node placed);
    void AddState(Thing&, pugi::xml_node state);
    void AddWay(Thing&, pugi::xml_node state, const std::string& sentence, int number, const Settings&);
    void AddTrait(Thing&, const std::string& what, const Answer&, const Settings&, const Settings& reactions);

    void AddQuest(pugi::xml_node quest, pugi::xml_node to) const;
    std::string AddTalk(const std::string& id, const std::string& lines, const RoomThingKind& speaker);        // its id; empty: none
    void WriteEvent(pugi::xml_node street, const std::vector<RoomThingKind>& things) const;

    pugi::xml_document mThingFile, mTraitFile, mStateFile, mTalkFile;
    pugi::xml_node mThings, mTraits, mStates, mTalks;
    pugi::xml_node mSaid;                      // when something has come about, in the event that is made
    std::map<std::string, std::array<std::string, 3>> mDecks;  // of adverbs, by adjective: those that miss, pass and are perfect
    std::vector<RoomThingKind> mCast;          // of the event that is made
};
