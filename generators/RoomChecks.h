// What rooms, streets and tales can't do without, and what nobody would understand in them. Each mistake throws, and tells what to write.
#pragma once
#include "generators/Components.h"
#include "generators/RoomPictures.h"
#include "generators/StreetEvents.h"

class RoomChecks {
public:
    // `to` has what was made before; `rules` learn their words later.
    RoomChecks(
        std::filesystem::path resources, const std::filesystem::path& to, const RoomPictures& pictures, const StreetEvents& rules);

    void needWhole(const std::filesystem::path& file, pugi::xml_node told);    // before anything is made of it
    // Afterwards, as what is made of it asks for all that it may have: of each element of it
    void needSense(pugi::xml_node told) const;
    void needKnownComponents(pugi::xml_node part) const;       // of each that stands in a thing

private:
    void needToBeAlone(const std::filesystem::path& file, pugi::xml_node told);
    void needAllOfRoom(pugi::xml_node room) const;
    void needKnownLooks(pugi::xml_node told) const;
    static void needKnownStates(pugi::xml_node told);

    std::filesystem::path mResources;
    const RoomPictures& mPictures;
    const StreetEvents& mRules;
    Components mComponents;
    std::map<std::string, std::string> mTaken; // names and events: by whom
    std::set<std::string> mPoses, mFaces, mThingFaces, mAdjectives;
};
