// The city's regions and the places in them where stories are set.
#pragma once
#include "game/Game.h"
#include <memory>

ENUM(TimeOfDay, Day, Night, Winter)

struct MapLocation {
    Text LocationID;                       // id by which issues (the parts of a story) name this place
    Text OverrideID;                       // if not empty, CurrentLocationID() returns this id instead of LocationID
    Text LocationName;
    Text SceneName, MarkerGroup;           // names without the time of day, which GetSceneName() and GetMarkerGroupFilePath() add
    bool HasDayMap = false, HasNightMap = false, HasWinterMap = false;
    Text MusicOverrideDay, MusicOverrideNight, MusicOverrideWinter;

    bool UseOverrideID() const { return !OverrideID.empty(); }
    std::string GetSceneName(TimeOfDay) const;
    std::string GetMarkerGroupFilePath(TimeOfDay) const;
    const std::string& GetMusic(TimeOfDay) const;              // empty if the hero's own music, or else the default music, is to be played
    DESCRIBED(MapLocation);
};

struct MapData {
    Text RegionID, RegionName;
    List<MapLocation> MapLocations;

    // Returns all regions, in the order of their files, which are read only once.
    static const std::vector<std::shared_ptr<const MapData>>& All();
    static std::shared_ptr<const MapData> Find(std::string_view regionId); // returns null if there is no such region
    DESCRIBED(MapData);
};
const engine::Type& describe(engine::Tag<std::shared_ptr<const MapData>>);
