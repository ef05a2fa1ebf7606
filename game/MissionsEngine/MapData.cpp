#include "game/MissionsEngine/MapData.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/resources/Records.h"
#include "engine/resources/Resources.h"
#include <algorithm>

DESCRIBE(MapLocation, MEMBER(LocationID), MEMBER(OverrideID), MEMBER(LocationName), MEMBER(SceneName), MEMBER(MarkerGroup),
    MEMBER(HasDayMap), MEMBER(HasNightMap), MEMBER(HasWinterMap), MEMBER(MusicOverrideDay), MEMBER(MusicOverrideNight),
    MEMBER(MusicOverrideWinter))
DESCRIBE(MapData, MEMBER(RegionID), MEMBER(RegionName), MEMBER(MapLocations))
SHARED_RECORD(MapData)

std::string MapLocation::GetSceneName(TimeOfDay time) const { return SceneName.str() + "_" + std::string(nameOf(time)); }
std::string MapLocation::GetMarkerGroupFilePath(TimeOfDay time) const {
    return "Prefabs/EventGroup/" + MarkerGroup.str() + "_" + std::string(nameOf(time));
}
const std::string& MapLocation::GetMusic(TimeOfDay time) const {
    return time == TimeOfDay::Day ? MusicOverrideDay : time == TimeOfDay::Night ? MusicOverrideNight : MusicOverrideWinter;
}

namespace {

struct Regions {
    std::vector<std::shared_ptr<const MapData>> all;
    explicit Regions(World&) {
        for (auto* folder : {"Data/Maps/", "Maps/"})           // "Maps/" is an older folder, which developers may still use
            for (auto& path : resourcesIn(folder, ".xml")) if (auto region = sharedRecord<MapData>(path)) all.push_back(region);
    }
};

}

const std::vector<std::shared_ptr<const MapData>>& MapData::All() { return World::current().part<Regions>().all; }

std::shared_ptr<const MapData> MapData::Find(std::string_view regionId) {
    auto found = std::ranges::find_if(All(), [=](auto& region) { return region->RegionID == regionId; });
    return found == All().end() ? nullptr : *found;
}
