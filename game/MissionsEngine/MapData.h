// The city's regions and the places in them where stories are set.
#pragma once
#include "game/Game.h"
#include <memory>

ENUM(TimeOfDay, Day, Night, Winter)

struct MapLocation {
    Text LocationID;                       // what an issue calls it
    Text OverrideID;                       // what it is called once it is the current one; empty: the same
    Text LocationName;
    Text SceneName, MarkerGroup;           // without the time of day
    bool HasDayMap = false, HasNightMap = false, HasWinterMap = false;
    Text MusicOverrideDay, MusicOverrideNight, MusicOverrideWinter;

    bool UseOverrideID() const { return !OverrideID.empty(); }
    std::string GetSceneName(TimeOfDay) const;
    std::string GetMarkerGroupFilePath(TimeOfDay) const;
    const std::string& GetMusic(TimeOfDay) const;              // empty: none of its own
    DESCRIBED(MapLocation);
};

struct MapData {
    Text RegionID, RegionName;
    List<MapLocation> MapLocations = EMPTY;

    static const std::vector<std::shared_ptr<const MapData>>& All();       // read once, in the order of their files
    static std::shared_ptr<const MapData> Find(std::string_view regionId); // or none
    DESCRIBED(MapData);
};
const engine::Type& describe(engine::Tag<std::shared_ptr<const MapData>>);
