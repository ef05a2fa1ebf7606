// Generates the pictures of characters and things in rooms and streets: a template for each state, which is used in the place itself and in
// comics.
#pragma once
#include "generators/RoomEvents.h"
#include <set>

class RoomPictures {
public:
    RoomPictures(std::filesystem::path resources, const std::filesystem::path& to);

    // Returns what a thing looks like: a character's id in the cast, or the name of a drawing.
    std::string looksOf(pugi::xml_node thing) const;
    bool isPerson(const std::string& looks) const { return mCast.contains(looks); }
    bool isPerson(pugi::xml_node thing) const { return isPerson(looksOf(thing)); }
    bool isSmallPerson(const std::string& looks) const { return mSmallPeople.contains(looks); }
    std::string nameOf(pugi::xml_node thing) const;
    std::string similarNames(const std::string& looks) const;  // returns a hint with similar names, or an empty string

    // `box` is the drawing's view box: left, top, width, height. `face` is the place of its face (data-face).
    struct Drawing { std::string path; std::array<double, 4> box; std::string face; bool isNoTarget; };
    Drawing find(const std::string& name) const;               // throws if there is no such drawing

    // Writes the picture of a thing in one of its states, or of a thing without states (`state` is null). `others` is the pose and face of
    // the other people in the room, `hides` the things that this picture replaces (see thingsReplacedBy).
    void draw(const std::string& name, pugi::xml_node thing, pugi::xml_node state, const std::string& others = "",
        const std::string& hides = "", pugi::xml_node trace = {}) const;
    // Throws if the trace can't be drawn.
    void checkTrace(pugi::xml_node trace) const;
    void drawTraces(const std::string& prop, pugi::xml_node thing, const RoomThingKind&, const std::string& room) const;
    // Adds what a <with> element describes. The attribute `at` is the position of the addition's middle, relative to the feet of `to`, or
    // to the hand or head that the attribute `on` names. `below` is how far the drawing of `to` reaches below its feet.
    void addWith(pugi::xml_node to, pugi::xml_node with, double below) const;
    // Adds a rig with the id that a character has in the room, because comics use this id. `from` is the template that the rig is based on.
    void addRig(const std::string& id, const std::string& from) const;

    // Returns the ids of things that the picture of a state already contains, or that were given to the thing with this state. When the
    // thing gets this state, the room hides these things for a moment, so that players don't see them twice. `picturesOf` is only set for
    // events in the street: it is the prefix of their things' ids. In the street, things with states can be hidden, too.
    std::string thingsReplacedBy(pugi::xml_node state, const std::string& picturesOf = "") const;

private:
    // Writes the picture of what stands beside a thing in comics only. `beside` is a list such as "11 Duck, Mei Shocked".
    void drawBeside(const std::string& name, const std::string& beside) const;
    void addChildren(pugi::xml_node to, pugi::xml_node row, double below) const;
    void addTrace(pugi::xml_node prop, pugi::xml_node trace, const Drawing& on) const;

    std::filesystem::path mResources, mProps, mRigs;
    std::map<std::string, std::string> mCast;  // names of the characters, by id
    std::set<std::string> mSmallPeople;        // ids of the small characters
};
