#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "engine/core/Describe.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/kernel/GlobalData.h"
#include "game/kernel/Manager.h"
#include "game/kernel/QuenorHeroID.h"

namespace Quenor_2_0::PlayerData::Controller {

using namespace Tarnwick::NASPickACard::Controller;
using Model::PickACardPlayerSaveData;

DESCRIBE(PickACardPlayerSaveDataManager)

namespace {

// The designer data manager's tables, or our own when we are created before it.
template<class Use> void withTables(Use use) {
    if (auto designed = PickACardDesignerDataManager::Get())
        return use({designed->HeroDecksCollection, designed->CardLevelingDataCollection, designed->CollectableCollection,
            designed->PlayerProgressionCollection});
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
    HeroSettingsManager::OnSetHero.add(this, &PickACardPlayerSaveDataManager::TakeHero);
}

QuenorHeroID PickACardPlayerSaveDataManager::WhoPlays() const {
    auto heroes = HeroSettingsManager::Get();
    QuenorHeroID hero{};
    return heroes && heroes->GetActiveHero() && valueOf(heroes->GetActiveHeroID(), hero) ? hero : ActiveData.CurrentSelectHero;
}

QuenorHeroID PickACardPlayerSaveDataManager::WhoBeginsAStory() const {
    auto newOne = ActiveData.HeroNewlyUnlocked;
    return newOne == ActiveData.cStartingHeroId ? WhoPlays() : newOne;
}

void PickACardPlayerSaveDataManager::NoteBegunStory() {
    ActiveData.HeroNewlyUnlocked = ActiveData.cStartingHeroId;
    Save();
}

void PickACardPlayerSaveDataManager::TakeHero(std::string heroId) {
    if (isTutorial()) return;    // it has a hero of its own, and may be closed in the middle
    QuenorHeroID hero{};
    auto designed = PickACardDesignerDataManager::Get();
    auto chosen = GlobalData::Get();
    auto deck = designed && valueOf(heroId, hero) ? designed->HeroDecksCollection.GetNoneFTUHeroDeck(hero) : nullptr;
    if (!deck || !chosen || !ActiveData.HeroUnlockedStatus[hero]) return;
    ActiveData.CurrentSelectHero = chosen->ActiveSelectedHero = hero;
    chosen->ActiveSelectedDeckId = deck->UniqueDeckId;
}

void PickACardPlayerSaveDataManager::LoadSaveData() {
    bool isKnown = mFile.Load([this](bool isFresh) {
        withTables([&](const Model::SaveTables& tables) {
            if (isFresh) ActiveData = PickACardPlayerSaveData::CreateFreshData(tables);
            else ActiveData.CrossCheckWithLatestDesigherData(tables);
        });
    });
    if (!isKnown) mFile.Save();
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
