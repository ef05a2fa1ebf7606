// Draws who and what stands in rooms and streets: a template for each thing in each of its states, which the place and its comics show.
#pragma once
#include "generators/RoomEvents.h"

class RoomPictures {
public:
    RoomPictures(std::filesystem::path resources, const std::filesystem::path& to);

    // Somebody in the cast, or a drawing
    std::string looksOf(pugi::xml_node thing) const;
    bool isPerson(const std::string& looks) const { return mCast.contains(looks); }
    bool isPerson(pugi::xml_node thing) const { return isPerson(looksOf(thing)); }
    std::string nameOf(pugi::xml_node thing) const;
    std::string almost(const std::string& looks) const;        // what may have been meant by it

    // The box: left, top, width, height
    struct Drawing { std::string path; std::array<double, 4> box; std::string face; bool isNoTarget; };
    Drawing find(const std::string& name) const;               // throws when there is none

    // A thing in one of its states, or as it always is. `others` is how people look on, `takes` what leaves its place.
    void draw(const std::string& name, pugi::xml_node thing, pugi::xml_node state, const std::string& others = "",
        const std::string& takes = "", const std::vector<pugi::xml_node>& traces = {}) const;
    void needTrace(pugi::xml_node trace) const;                // throws when it can't be drawn, once and not for each room
    void drawTraces(const std::string& prop, pugi::xml_node thing, const RoomThingKind&, const std::string& room) const;
    // A `with`: its middle is so far from the feet of what it is added to, which goes on `below` them, or from a hand or a head.
    void addMore(pugi::xml_node to, pugi::xml_node with, double below) const;
    // Comics know the people of a room by the names that they have there.
    void addRig(const std::string& id, const std::string& from) const;

    // What stands in the room, and in the picture of a state, or has gone into it: nobody shall see it twice.
    std::string takenBy(pugi::xml_node state, const std::string& picturesOf = "") const;               // in the street, people too
    // How far up it reaches, or how far aside, as that needs as much room; people are 1000 high.
    double heightOf(pugi::xml_node thing, pugi::xml_node state) const;

private:
    void addRest(pugi::xml_node to, pugi::xml_node row, double below) const;
    void addTrace(pugi::xml_node prop, pugi::xml_node trace, const Drawing& on) const;

    std::filesystem::path mResources, mProps, mRigs;
    std::map<std::string, std::string> mCast;  // names by id
};
