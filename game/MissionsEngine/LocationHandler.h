// The place in the city where the story is set, and the previous place. A place and its time of day determine the names of the scene, of
// the music, and of the group of markers for events.
#pragma once
#include "game/MissionsEngine/MapData.h"
#include "game/MissionsEngine/MissionEvents.h"
#include "game/kernel/VelmoSingleton.h"

class LocationHandler : public VelmoSingleton<LocationHandler> {
public:
    // Both functions log an error, change nothing and return false if the region or the location doesn't exist.
    bool SetCurrentRegion(std::string_view regionId, std::string_view locationId, TimeOfDay);
    // `timeOfDay` is the name of a TimeOfDay, in upper or lower case. If it is unknown, the time of day doesn't change.
    bool SetCurrentRegion(std::string_view regionId, std::string_view locationId, std::string_view timeOfDay);
    // `place` is the name of the EventLocation where the player has started an event in a room.
    void SetCurrentSubLocation(Text place) { mCurrentSubLocation = std::move(place); }

    // This function and the next one return null until a region is set.
    const MapData* GetCurrentRegion() const { return mCurrent.region.get(); }
    const MapLocation* GetCurrentLocation() const { return mCurrent.location; }
    static const MapLocation* GetLocationFromRegion(const MapData&, std::string_view locationId);
    const Text& GetCurrentSubLocation() const { return mCurrentSubLocation; }
    TimeOfDay CurrentTimeofDay() const { return mCurrent.time; }

    // These functions return an empty text if there is no current or previous place yet.
    std::string CurrentRegionID() const { return mCurrent.region ? mCurrent.region->RegionID.str() : ""; }
    std::string CurrentLocationID() const;
    std::string CurrentMapSceneName() const { return mCurrent.scene(); }
    std::string PreviousMapSceneName() const { return mPrevious.scene(); }

    Vector3 PlayerSpawnPoint;                                  // where the hero first appears in the place

    // The start location for developers who test a single street.
    Text TestRegion_, TestLocation_;
    bool UseTestLocation_ = false;

private:
    void Created() override;
    struct Place {
        std::shared_ptr<const MapData> region;
        const MapLocation* location = nullptr;                 // the location, which is one of those in `region`
        TimeOfDay time{};
        std::string scene() const { return location ? location->GetSceneName(time) : ""; }
    };

    Place mCurrent, mPrevious;
    Text mCurrentSubLocation;
    DESCRIBED(LocationHandler);
};
