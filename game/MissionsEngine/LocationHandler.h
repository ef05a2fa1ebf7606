// Where in the city the story plays, and where it played before: names of scenes, marker groups and music follow from it.
#pragma once
#include "game/MissionsEngine/MapData.h"
#include "game/MissionsEngine/MissionEvents.h"
#include "game/kernel/VelmoSingleton.h"

class LocationHandler : public VelmoSingleton<LocationHandler> {
public:
    // A region or place that isn't there is reported, and everything stays as it was.
    bool SetCurrentRegion(std::string_view regionId, std::string_view locationId, TimeOfDay);
    bool SetCurrentRegion(std::string_view regionId, std::string_view locationId, std::string_view timeOfDay);     // in any case
    void SetCurrentSubLocation(Text place) { mCurrentSubLocation = std::move(place); }

    const MapData* GetCurrentRegion() const { return mCurrent.region.get(); }              // each none at first
    const MapLocation* GetCurrentLocation() const { return mCurrent.location; }
    static const MapLocation* GetLocationFromRegion(const MapData&, std::string_view locationId);
    const Text& GetCurrentSubLocation() const { return mCurrentSubLocation; }
    TimeOfDay CurrentTimeofDay() const { return mCurrent.time; }

    // Empty without a place.
    std::string CurrentRegionID() const { return mCurrent.region ? mCurrent.region->RegionID.str() : ""; }
    std::string CurrentLocationID() const;
    std::string CurrentMapSceneName() const { return mCurrent.scene(); }
    std::string PreviousMapSceneName() const { return mPrevious.scene(); }

    Vector3 PlayerSpawnPoint;                                  // where the hero comes into the place

    // Where everything begins for makers who try one street for a while
    Text TestRegion_, TestLocation_;
    bool UseTestLocation_ = false;

private:
    void Created() override;
    struct Place {
        std::shared_ptr<const MapData> region;
        const MapLocation* location = nullptr;                 // of the region
        TimeOfDay time{};
        std::string scene() const { return location ? location->GetSceneName(time) : ""; }
    };

    Place mCurrent, mPrevious;
    Text mCurrentSubLocation;
    DESCRIBED(LocationHandler);
};
