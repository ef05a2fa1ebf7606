// Places pieces of collectable comics in the street of a run, where the hero can pick them up. The child objects of this object are the
// possible places. Which of these places have a piece depends on the run and on chance.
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
    // Chance decides whether this run has pieces; after four runs without any, it has some if any are left
    void TrySpawnCollectable(QuenorHeroID);
    void SetUpCollectables(QuenorHeroID);
    void OnPickUpCollectable(const std::string& collectableId);        // shows the comic, counts the piece, and saves the player's progress
    std::vector<Ref<VARORACollectible>> collectablesInRun;

private:
    void Created() override;
    void Started() override;
    void ChoosePlaces(int count);
    DESCRIBED(VARORACollectibleManager);
};

}
