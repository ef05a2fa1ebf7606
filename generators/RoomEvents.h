// Generates the rules of rooms from <room> elements: the records of all things in all their states, the effects of each sentence, and an
// event for each room.
//
// The first thing of a room is its main thing, which the code calls the star. Its state decides whether the player wins. Sentences with the
// main thing change it directly. For other sentences, the thing that they name has a rule with the main thing as its `Object`.
#pragma once
#include "generators/Writing.h"

// A visible trace that a verb leaves on a thing: after "Eat", a bun lacks a bite. `drawn` is the trace's row in Things/Traces.xml.
struct Trace { std::string name; std::vector<std::string> verbs; pugi::xml_node drawn; };

struct RoomThingKind {
    std::string id, name;
    std::string rig;                           // id of the person in the cast; empty for things
    std::set<std::string> states = {};         // ids of the states that have a picture
    // Settings of the drawing. isNoTarget: the thing can't be the second thing of a sentence. isLarge: the drawing is wide.
    bool isNoTarget = false, isLarge = false;
    // Traces that verbs can leave on the thing; only for things without states of their own. Each trace is a state of the thing, with the
    // names of the room and the trace, such as "PierFound". So the thing shows the trace of the latest verb.
    std::vector<Trace> traces = {};
};

class RoomEvents {
public:
    explicit RoomEvents(std::filesystem::path to);

    // Finds out which things are containers. Call this for all rooms before the first Add, because a thing that is a container in one room
    // is a container in all rooms.
    void Learn(pugi::xml_node room);
    void LearnVerbs(pugi::xml_node verbs);
    Trace ReadTrace(pugi::xml_node element) const;             // throws if the trace's name or verbs are missing or unknown
    // `stage` is the template of the room. It must already contain the things.
    void Add(pugi::xml_node room, pugi::xml_node stage, const std::vector<RoomThingKind>& things);
    void AddTale(pugi::xml_node tale) const;   // adds an event that is only a comic
    void Write();

    // One of the things that <thing id="FOUND" oneOf="Umbrella, Kettle"/> can be. The game chooses one at random.
    struct Choice { std::string id, looks, name; };
    static std::vector<Choice> ChoicesOf(pugi::xml_node thing);
    static std::string HeroOf(pugi::xml_node room);            // the hero's role in the room's comics and pictures: HERO or AlterEgo
    // True if this person wears something on the head, and has no states. If this person is the host, the comic panel in which the host
    // asks for help shows these clothes, too. A host who only holds something looks as usual in this panel: the host has another pose
    // there, so the thing would hang in the air.
    static bool IsDressed(pugi::xml_node thing);

    // The effect of a sentence on the room's main thing. `state` is its new state. `from` is the state that it must have before; empty: any
    // state. `nearly` is its new state if the player loses the game that follows the sentence; empty: unchanged. `target` is empty for
    // verbs with one thing.
    struct Rule { std::string verb, thing, target, state, from, nearly; };
    // `star`: the id of the room's main thing.
    struct Room { pugi::xml_node xml; std::string name, star; std::vector<Rule> rules = {}; };

protected:
    static constexpr std::size_t maxVerbs = 6; // more don't fit into the bar with the verbs (Prefabs/UI/NAS/SideBar)
    // Throws if players could use more than `maxVerbs` verbs with a thing.
    static void CheckVerbCount(const std::string& thing, const std::vector<std::string>& verbs);
    // Splits a text that has different versions for verbs into pairs of a verb and a text. In "Mind my wool. | Hug: Not so tight!", the
    // first version is for all verbs, so its verb is empty. The second version is for "Hug".
    std::vector<std::pair<std::string, std::string>> ByVerb(const std::string& versions) const;
    static std::map<std::string, std::string> VerbsIn(pugi::xml_node thing, const char* attribute);
    // True if the verb needs a second thing. Throws if the verb doesn't exist.
    bool TakesTwo(const std::string& verb, const std::string& where) const;

    // ---- comics
    // Returns the comics' background for the place and time of day, such as "Park:Chimney". With the room's name, the sky, the houses and
    // the trees look the same in all comics of the room.
    static std::string BackdropOf(const Room&);
    static void CheckFirstThing(const RoomThingKind&);         // throws if it has no state "Default", which the comics show first
    static void ShowOutcome(const Room&, pugi::xml_node panels, const std::string& picture, pugi::xml_node state, const std::string& host,
        const std::string& tells);
    struct Bubble { int column, row; std::string words, kind; };
    static void AddPanel(const Room&, pugi::xml_node sequence, const std::string& panel, const std::string& characters,
        const std::string& props, const std::vector<Bubble>&);
    // Returns the name of a thing's picture. Without a `state`, the picture shows the thing as it is when the event begins.
    static std::string PictureOf(const Room&, const std::string& thing, const std::string& state = "");
    // Returns the name of the picture of what stands beside the main thing, as `drawn` says in `beside`. `picture` is that of the main thing.
    static std::string Beside(const Room&, pugi::xml_node drawn, const std::string& picture);
    // Adds the first panel: the room's main thing with its problem, a caption, and beside it the host. The element that describes the
    // picture, such as the state Default, can name others who stand there: in `beside`.
    static void ShowTrouble(const Room&, pugi::xml_node panels, const std::string& state, const std::string& tells);
    // Returns the character who speaks as the host at the beginning. If a <first> describes the host, the host looks like that.
    static std::string AskingHost(const Room&, const std::string& begins);
    // Adds a panel in which the hero and the host talk about the room's main thing. It stands between them, in the given state, so that players
    // see what "it" is. If the main thing is the host, what is `beside` it stands there.
    static void AddExchange(const Room&, pugi::xml_node panels, const std::string& panel, const std::string& characters,
        const std::string& state, const std::vector<Bubble>&);
    // Converts a comic that has an element for each panel. Replaces HERO by the role that the hero has in this event (see HeroOf).
    static pugi::xml_document Panels(
        const std::string& event, const std::string& name, pugi::xml_node element, const std::string& backdrop);
    std::string Save(const std::string& name, const pugi::xml_document& sequence) const;       // returns the path of the saved sequence

    std::filesystem::path mTo;
    // mContainers: by the thing's id, true if the thing is a container. mTakesTwo: by verb, true if the verb needs a second thing, as in
    // "give the bun to the duck".
    std::map<std::string, bool> mContainers, mTakesTwo;

private:
    void CheckSentence(const Rule&, const std::string& sentence) const;
    void Describe(const Room&, pugi::xml_node thing, const RoomThingKind&, pugi::xml_node placed, pugi::xml_node manager);
    void AddAnswers(pugi::xml_node state, const std::string& says) const;
    void AddLines(pugi::xml_node object, const std::string& lines) const;
    void AddVerbs(const Room&, pugi::xml_node thing, const RoomThingKind&, pugi::xml_node to) const;
    void AddSequence(const Room&, pugi::xml_node state, pugi::xml_node record) const;

    struct Visit;
    static std::vector<Visit> VisitsOf(const Room&);
    void WriteEvent(const Room&) const;
    void WriteVisit(const Room&, const Visit&) const;
    void AddTurns(const Room&, pugi::xml_node event) const;
    void AddComics(const Room&, const Visit&, pugi::xml_node event) const;

    std::set<std::string> mKinds;              // categories of verbs
    pugi::xml_document mObjectFile, mUniqueFile;
    pugi::xml_node mObjects, mUniques;
};
