#include "game/MissionsEngine/LocationHandler.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/core/Log.h"
#include <algorithm>
#include <utility>

DESCRIBE(LocationHandler, MEMBER(TestRegion_), MEMBER(TestLocation_), MEMBER(UseTestLocation_))

namespace {

// Compares two ids. Differences between upper and lower case don't matter.
bool isSame(std::string_view a, std::string_view b) { return lowerCase(std::string(a)) == lowerCase(std::string(b)); }

}

void LocationHandler::Created() {
    VelmoSingleton::Created();
    if (UseTestLocation_ && SetCurrentRegion(TestRegion_.str(), TestLocation_.str(), TimeOfDay::Day)) mPrevious = mCurrent;
}

bool LocationHandler::SetCurrentRegion(std::string_view regionId, std::string_view locationId, std::string_view timeOfDay) {
    for (auto time : valuesOf<TimeOfDay>()) if (isSame(nameOf(time), timeOfDay)) return SetCurrentRegion(regionId, locationId, time);
    logWarning("'" + std::string(timeOfDay) + "' is no time of day. It stays " + std::string(nameOf(mCurrent.time)) + ".");
    return SetCurrentRegion(regionId, locationId, mCurrent.time);
}

bool LocationHandler::SetCurrentRegion(std::string_view regionId, std::string_view locationId, TimeOfDay time) {
    auto region = MapData::Find(regionId);
    if (!region) logError("There is no region '" + std::string(regionId) + "' in Data/Maps/.");
    auto* location = region ? GetLocationFromRegion(*region, locationId) : nullptr;
    if (!location) return false;
    mPrevious = std::exchange(mCurrent, {region, location, time});
    return true;
}

const MapLocation* LocationHandler::GetLocationFromRegion(const MapData& region, std::string_view locationId) {
    auto found = std::ranges::find_if(region.MapLocations, [=](auto& place) { return place.LocationID == locationId; });
    if (found != region.MapLocations.end()) return &*found;
    logError("Can't find location in region data: " + region.RegionID.str() + " has no '" + std::string(locationId) + "'.");
    return nullptr;
}

std::string LocationHandler::CurrentLocationID() const {
    auto* place = mCurrent.location;
    return !place ? "" : place->UseOverrideID() ? place->OverrideID.str() : place->LocationID.str();
}
