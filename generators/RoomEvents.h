// Makes the rules of the sentence mode's rooms from what a <room> tells: the records of all things in all their states, what each
// sentence makes of them, and an event for each room.
//
// A sentence that names the star changes it at once. One that doesn't changes nothing but the room, and the room changes the star.
#pragma once
#include "generators/Writing.h"

// What a deed leaves on a thing: a bun that was eaten lacks a bite. `drawn` is its row in Things/Traces.xml.
struct Trace { std::string name; std::vector<std::string> verbs; pugi::xml_node drawn; };

struct RoomThingKind {
    std::string id, name;
    std::string rig;                           // of the cast; empty: it is a thing
    std::map<std::string, double> heights = {};                // by state: how far up its picture reaches, as people are 1000 high
    bool isNoTarget = false, isLarge = false;  // as it is drawn
    std::vector<Trace> traces = {};            // that can be left on it; only on what has no states of its own

    // In this room it has a state for each choice of them, a bit for each: "PierFound". 0 is how it begins: "Pier".
    std::size_t StateCount() const { return std::size_t(1) << traces.size(); }
    std::string StateWith(std::size_t choice, const std::string& room) const;
};

class RoomEvents {
public:
    explicit RoomEvents(std::filesystem::path to);

    // Before all others: whether things go into a thing, or onto it, is the same in all rooms.
    void Learn(pugi::xml_node room);
    void LearnVerbs(pugi::xml_node verbs);
    Trace ReadTrace(pugi::xml_node told) const;                // throws when it can't come
    // `stage` is the room's template; its things are in it already.
    void Add(pugi::xml_node room, pugi::xml_node stage, const std::vector<RoomThingKind>& things);
    void AddTale(pugi::xml_node tale) const;   // an event that is only read: the hero comes by, and sees it
    void Write();

    // A thing that is another one each time: <thing id="FOUND" oneOf="Umbrella, Kettle"/>
    struct Choice { std::string id, looks, name; };
    static std::vector<Choice> ChoicesOf(pugi::xml_node thing);
    static std::string HeroOf(pugi::xml_node room);            // who plays there, in its comics and pictures
    // Somebody wears something in this room, and so in its comics; what others hold may hang anywhere there.
    static bool IsDressed(pugi::xml_node thing);

    // The target may be empty; the states are the star's. From none: from any; nearly none: as it was
    struct Rule { std::string verb, thing, target, state, from, nearly; };
    // Of the star
    struct Room { pugi::xml_node xml; std::string name, star; std::map<std::string, double> heights; std::vector<Rule> rules; };

protected:
    // "Mind my wool. | Hug: Not so tight!": for whatever is done, which has an empty verb, and for one verb
    std::vector<std::pair<std::string, std::string>> ByVerb(const std::string& told) const;
    static std::map<std::string, std::string> VerbsIn(pugi::xml_node thing, const char* attribute);
    bool TakesTwo(const std::string& verb, const std::string& where) const;    // throws when nobody knows it

    // ---- comics
    static std::string BackdropOf(const Room&);                // a story's act knows when it plays
    static std::string StarPanel(const Room&, const std::string& state);                   // as large as it fits below the caption
    struct Bubble { int column, row; std::string words, kind; };
    static void AddPanel(const Room&, pugi::xml_node sequence, const std::string& panel, const std::string& characters,
        const std::string& props, const std::vector<Bubble>&);
    // Panels that are told one by one, with the hero as this event has them.
    static pugi::xml_document Panels(
        const std::string& event, const std::string& name, pugi::xml_node told, const std::string& backdrop, const std::string& look);
    std::string Save(const std::string& name, const pugi::xml_document& sequence) const;   // where it lies

    std::filesystem::path mTo;
    std::map<std::string, bool> mContainers, mTakesTwo;        // things; verbs: "give the bun to the duck"

private:
    void CheckSentence(const Rule&, const std::string& sentence) const;
    void Describe(const Room&, pugi::xml_node thing, const RoomThingKind&, pugi::xml_node placed, pugi::xml_node manager);
    void AddAnswers(pugi::xml_node state, const std::string& says) const;
    void AddLines(pugi::xml_node object, const std::string& lines) const;
    void AddVerbs(const Room&, pugi::xml_node thing, const RoomThingKind&, pugi::xml_node to) const;
    static void ShowStar(const Room&, pugi::xml_node panels, const std::string& state, const std::string& tells);
    void AddSequence(const Room&, pugi::xml_node state, pugi::xml_node record) const;

    struct Visit;
    static std::vector<Visit> VisitsOf(const Room&);
    void WriteEvent(const Room&) const;
    void WriteVisit(const Room&, const Visit&) const;
    void AddTurns(const Room&, pugi::xml_node event) const;
    void AddComics(const Room&, const Visit&, pugi::xml_node event) const;

    std::set<std::string> mKinds;              // of verbs
    pugi::xml_document mObjectFile, mUniqueFile;
    pugi::xml_node mObjects, mUniques;
};
