// Checks the rooms, streets and tales that writers have written: that nothing necessary is missing, and that the names in them exist. A
// check that finds a mistake throws an error.
#pragma once
#include "generators/RoomPictures.h"
#include "generators/StreetEvents.h"

class RoomChecks {
public:
    // `to` is the folder of generated files. The verbs and adjectives can be added to `rules` later.
    RoomChecks(
        std::filesystem::path resources, const std::filesystem::path& to, const RoomPictures& pictures, const StreetEvents& rules);

    // Checks that an element is complete, and that no other element has the same name. Call this before anything is generated from it.
    void checkStructure(const std::filesystem::path& file, pugi::xml_node element);
    // Checks the settings of one element. Call this after everything was generated, because a setting is valid if a generator has read it
    // (see knownSettingsOf in Writing.h).
    void checkContent(pugi::xml_node element) const;
    // Checks an element if it is a component; call this for all elements in a thing, a state or a `with`.
    static void needKnownComponent(pugi::xml_node part);

private:
    void checkUnique(const std::filesystem::path& file, pugi::xml_node element);
    void checkRoom(pugi::xml_node room) const;
    void needKnownLooks(pugi::xml_node element) const;
    static void needKnownStates(pugi::xml_node element);
    void needKnownEffects(pugi::xml_node element) const;
    static void checkWays(pugi::xml_node state);
    static void checkHidden(pugi::xml_node thing);

    std::filesystem::path mResources;
    const RoomPictures& mPictures;
    const StreetEvents& mRules;
    std::map<std::string, std::string> mTaken; // names and ids in use, and the room that uses them
    std::set<std::string> mPoses, mFaces, mThingFaces, mAdjectives, mColours, mEffects, mSounds, mSoundRecords;
};
