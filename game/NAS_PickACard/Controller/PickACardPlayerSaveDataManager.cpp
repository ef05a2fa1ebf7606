#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "engine/core/Describe.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/kernel/GlobalData.h"
#include "game/kernel/QuenorHeroID.h"

namespace Quenor_2_0::PlayerData::Controller {

using namespace Tarnwick::NASPickACard::Controller;
using Model::PickACardPlayerSaveData;

DESCRIBE(PickACardPlayerSaveDataManager)

namespace {

// Calls `use` with the designer data manager's tables. If that manager doesn't exist yet, loads the tables from their files, except the
// table of the heroes who can be unlocked, which is then empty.
template<class Use> void withTables(Use use) {
    if (auto designerData = PickACardDesignerDataManager::Get())
        return use({designerData->HeroDecksCollection, designerData->CardLevelingDataCollection, designerData->CollectableCollection,
            designerData->PlayerProgressionCollection});
    auto decks = HeroDecksController::LoadData();
    auto levels = CardLevelingController::LoadData();
    auto collectables = PACCollectableDataController::LoadData();
    Model::PlayerProgressionCollection noHeroes;
    use({decks, levels, collectables, noHeroes});
}

}

void PickACardPlayerSaveDataManager::Created() {
    VelmoSingleton::Created();
    LoadSaveData();
    HeroSettingsManager::OnSetHero.add(this, &PickACardPlayerSaveDataManager::SelectHeroForRuns);
}

QuenorHeroID PickACardPlayerSaveDataManager::CurrentHero() const {
    auto heroes = HeroSettingsManager::Get();
    QuenorHeroID hero{};
    return heroes && heroes->GetActiveHero() && valueOf(heroes->GetActiveHeroID(), hero) ? hero : ActiveData.CurrentSelectHero;
}

QuenorHeroID PickACardPlayerSaveDataManager::HeroForNewStory() const {
    auto newHero = ActiveData.HeroNewlyUnlocked;
    return newHero == ActiveData.cStartingHeroId ? CurrentHero() : newHero;
}

void PickACardPlayerSaveDataManager::OnStoryStarted() {
    ActiveData.HeroNewlyUnlocked = ActiveData.cStartingHeroId;
    Save();
}

void PickACardPlayerSaveDataManager::SelectHeroForRuns(std::string heroId) {
    // The main game's tutorial is played with its own hero. This hero must not replace the selected one: if the player closes the game
    // during the tutorial, the tutorial's hero would stay selected.
    if (isTutorial()) return;
    QuenorHeroID hero{};
    auto& decks = PickACardDesignerDataManager::Get()->HeroDecksCollection;
    auto deck = valueOf(heroId, hero) ? decks.GetNoneFTUHeroDeck(hero) : nullptr;
    if (!deck || !ActiveData.HeroUnlockedStatus[hero]) return;
    ActiveData.CurrentSelectHero = GlobalData::Get()->ActiveSelectedHero = hero;
    GlobalData::Get()->ActiveSelectedDeckId = deck->UniqueDeckId;
}

void PickACardPlayerSaveDataManager::LoadSaveData() {
    bool hasSave = mFile.Load();
    withTables([&](const Model::SaveTables& tables) {
        if (hasSave) ActiveData.CrossCheckWithLatestDesigherData(tables);
        else ActiveData = PickACardPlayerSaveData::CreateFreshData(tables);
    });
    if (!hasSave) mFile.Save();
    if (!mStoryFile.Load()) mStoryFile.Save();
}

void PickACardPlayerSaveDataManager::Save() {
    mFile.Save();
    mStoryFile.Save();
}

void PickACardPlayerSaveDataManager::AddSecondsPlayed(int seconds) {
    ActiveData.TotalPlayTime += seconds;
    Save();
}

}
