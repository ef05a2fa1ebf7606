#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "engine/core/Describe.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/persistence/Serialization.h"

namespace Quenor_2_0::PlayerData::Controller {

using namespace Tarnwick::NASPickACard::Controller;
using Model::PickACardPlayerSaveData;
using Model::PickACardStoryData;

DESCRIBE(PickACardPlayerSaveDataManager)

namespace {

template<class T> bool read(T& record) {
    auto found = SerializationPersistent::ReadOrSetAside<T>(T::FilePath);
    if (found) record = std::move(*found);
    return found.has_value();
}

template<class T> void write(const T& record) { SerializationPersistent::WriteFileToXML(record, T::FilePath, "PickACardPlayerSaveDataManager"); }

// The designer data manager's tables, or our own when we are created before it.
template<class Use> void withTables(Use use) {
    if (auto designed = PickACardDesignerDataManager::Get())
        return use({designed->HeroDecksCollection, designed->CardLevelingDataCollection, designed->CollectableCollection, designed->PlayerProgressionCollection});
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
}

void PickACardPlayerSaveDataManager::LoadSaveData() {
    withTables([this](const Model::SaveTables& tables) {
        if (read(ActiveData)) return ActiveData.CrossCheckWithLatestDesigherData(tables);
        ActiveData = PickACardPlayerSaveData::CreateFreshData(tables);
        write(ActiveData);
    });
    if (read(ActiveStoryData)) return;
    ActiveStoryData = {};
    write(ActiveStoryData);
}

void PickACardPlayerSaveDataManager::Save() {
    write(ActiveData);
    write(ActiveStoryData);
}

void PickACardPlayerSaveDataManager::AddSecondsPlayed(int seconds) {
    ActiveData.TotalPlayTime += seconds;
    Save();
}

}
