#include "game/NAS_PickACard/View/World/VARORACollectibleManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/Log.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/kernel/IAchievements.h"
#include "game/kernel/ListExtensions.h"
#include "game/kernel/QuenorHeroID.h"

namespace Tarnwick::NASPickACard::GamePlay {

using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;

DESCRIBE(VARORACollectible)
DESCRIBE(VARORACollectibleManager)

void VARORACollectible::SetUp(bool isValidPickUpLocation, const std::string& collectableId) {
    if (!isValidPickUpLocation) return object().destroy();
    mUniqueId = collectableId;
    object().setActive(true);
}

void VARORACollectible::ZoneEntered(Collider& collider) {
    if (collider.object().tag != "Player") return;
    if (auto pieces = VARORACollectibleManager::Get()) pieces->OnPickUpCollectable(mUniqueId);
    object().setActive(false);
}

void VARORACollectibleManager::Created() {
    VelmoSingleton::Created();
    for (auto& place : object().children()) place->setActive(false);
}

void VARORACollectibleManager::Started() {
    auto runs = VARORARunManager::Get();
    if (!runs || runs->IsOnboardingRun || !runs->ActiveRun) return;
    ChoosePlaces(runs->ActiveRun->NumberOfCollectibles);
    TrySpawnCollectable(runs->ActiveHeroId);
}

// False for places behind the last encounter: the run ends there, so the player would never find a piece behind it.
static bool IsReachable(const Object& place) {
    auto& events = VARORARunManager::Get()->EventSpawned;
    for (auto& [id, event] : events) if (place.transform.worldPosition().x < event->transform.worldPosition().x) return true;
    return events.empty();
}

void VARORACollectibleManager::ChoosePlaces(int count) {
    auto places = object().findAllBelow<VARORACollectible>(Find::All);
    if (count > int(places.size()))
        logWarning("number of collectibles > collectible locations Count - Create more collectible points or reduce the number of "
                   "collectibles in the run");
    std::erase_if(places, [](auto& place) { return !IsReachable(place->object()); });
    collectablesInRun = RandomNItems(places, count);
}

void VARORACollectibleManager::TrySpawnCollectable(QuenorHeroID hero) {
    int& runsWithout = PickACardPlayerSaveDataManager::Get()->ActiveData.PlayerCollectableController.RunsWithoutCollectable;
    bool isGuaranteed = runsWithout != 0 && runsWithout % 4 == 0;
    if ((isGuaranteed ? 100 : VARORARunManager::Get()->DesignerData_.CollectableSpawnChance) < host().chance.between(0, 101)) {
        ++runsWithout;
        return;
    }
    SetUpCollectables(hero);
    runsWithout = 0;
}

void VARORACollectibleManager::SetUpCollectables(QuenorHeroID hero) {
    auto runs = VARORARunManager::Get();
    auto saves = PickACardPlayerSaveDataManager::Get();
    auto type = runs->ActiveRun ? runs->ActiveRun->CollectableType : CollectableTypes{};
    auto pieces = saves->ActiveData.PlayerCollectableController.GetNAvailableCollectableByHero(hero, int(collectablesInRun.size()), type);
    for (std::size_t i = 0; i < pieces.size(); ++i) if (collectablesInRun[i]) collectablesInRun[i]->SetUp(true, pieces[i].UniqueID);
}

void VARORACollectibleManager::OnPickUpCollectable(const std::string& collectableId) {
    auto saves = PickACardPlayerSaveDataManager::Get();
    auto* collectable = saves->ActiveData.PlayerCollectableController.GetCollectableInfo(collectableId);
    if (!collectable) return;
    if (auto popup = manager<ICollectableFound>()) popup->ShowFoundCollectable(collectableId);
    collectable->PieceCollected();
    ReportProgress(AchievementIDS::COLLECTED_TOKEN_5);
    saves->Save();
}

}
