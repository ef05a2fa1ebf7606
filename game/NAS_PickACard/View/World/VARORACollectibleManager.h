// Places pieces of collectable comics in the street of a run, where the hero can pick them up. The child objects of this object are the
// possible places. The run and chance decide which of these places have a piece.
#pragma once
#include "engine/space/Collider.h"
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/kernel/VelmoSingleton.h"

namespace Tarnwick::NASPickACard::GamePlay {

class VARORACollectible : public Component, public ZoneHandler {
public:
    void SetUp(bool isValidPickUpLocation, const std::string& collectableId);

private:
    void ZoneEntered(Collider&) override;
    void ZoneLeft(Collider&) override {}
    std::string mUniqueId;
    DESCRIBED(VARORACollectible);
};

class VARORACollectibleManager : public VelmoSingleton<VARORACollectibleManager> {
public:
    void TrySpawnCollectable(QuenorHeroID);                    // after four runs without pieces, the next run has some if any are left
    void SetUpCollectables(QuenorHeroID);
    void OnPickUpCollectable(const std::string& collectableId);        // shows the comic, counts the piece, and saves
    std::vector<Ref<VARORACollectible>> collectablesInRun;

private:
    void Created() override;
    void Started() override;
    void ChoosePlaces(int count);
    DESCRIBED(VARORACollectibleManager);
};

}
