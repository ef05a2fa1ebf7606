// Pieces of comics that lie along a run, for the hero to pick up. Its children are the places; chance and the run decide which of them
// have one today.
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
    void TrySpawnCollectable(QuenorHeroID);                    // after four runs without any, the next one has some
    void SetUpCollectables(QuenorHeroID);
    void OnPickUpCollectable(const std::string& collectableId);        // shows it, counts the piece, and saves
    std::vector<Ref<VARORACollectible>> collectablesInRun;

private:
    void Created() override;
    void Started() override;
    void ChoosePlaces(int count);
    DESCRIBED(VARORACollectibleManager);
};

}
