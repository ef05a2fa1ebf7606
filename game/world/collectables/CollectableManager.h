// Hides pieces of old comic covers in the city, five new ones a day, while it is day there. The places stand in the map:
//
//   <object name="Covers"><CollectablesLocation/>
//     <object position="4 0 2"><CollectableSpawnLocation/></object> ...
//
// Who comes back on the same day finds those that are left.
#pragma once
#include "engine/space/Collider.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/world/collectables/CollectableDataManager.h"

class CollectableSpawnLocation : public Component { DESCRIBED(CollectableSpawnLocation); };

class CollectablesLocation : public Component {                // around them
    void Created() override;
    DESCRIBED(CollectablesLocation);
};

class CollectableObject : public Component, public ZoneHandler {       // a piece, until the hero walks over it
public:
    void SetUpCollectable(const std::string& id);          // and shows which cover it belongs to
private:
    Ref<Object> ComicCoverImage_;
    void ZoneEntered(Collider&) override;
    void ZoneLeft(Collider&) override {}
    std::string mId;
    DESCRIBED(CollectableObject);
};

class CollectableManager : public VelmoSingleton<CollectableManager> {
public:
    static constexpr int TOTAL_SPAWN_PER_DAY = 5;

    void InitialiseCollectables();
    void SpawnCollectables();

    void CollectSpawnLocations(std::vector<Ref<CollectableSpawnLocation>> locations) { mSpawnLocations = std::move(locations); }
    void PickUpCollectable(const std::string& id);
    bool HasInitialised = false;

private:
    void Started() override { CollectableDataManager::Initialise(); }
    bool IsOpen() const;
    void SpawnNewDay();
    void SpawnCollectable(const std::string& id);
    void UpdateSlider() const;

    int StartHour_ = 8, EndHour_ = 20;
    std::vector<Ref<CollectableSpawnLocation>> mSpawnLocations;        // still free
    std::vector<CollectableDataManager::Cover> mSpawnableCollectables; // those of today's groups
    DESCRIBED(CollectableManager);
};
