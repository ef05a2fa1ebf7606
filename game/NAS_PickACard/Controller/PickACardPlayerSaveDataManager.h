// Owns the player's progress in the card game. The manager loads it when it is created. Code that changes the progress must call Save()
// afterwards. Even if the save files are missing or damaged, ActiveData and ActiveStoryData are always valid (see SaveFile.h).
#pragma once
#include "game/NAS_PickACard/Model/PickACardPlayerSaveData.h"
#include "game/kernel/GameSessionManager.h"
#include "game/persistence/SaveFile.h"

namespace Quenor_2_0::PlayerData::Controller {

class PickACardPlayerSaveDataManager : public VelmoSingleton<PickACardPlayerSaveDataManager>, public IPlayTimeTotal {
public:
    Model::PickACardPlayerSaveData ActiveData;
    Model::PickACardStoryData ActiveStoryData;

    void LoadSaveData();                   // creates a new save if there is none
    void Save();                           // writes both save files

    // Returns the hero who is played at the moment, in a story or in a card run. Pictures and texts that address the player use this hero.
    // Before a hero is chosen, returns the hero who is selected for card runs.
    QuenorHeroID CurrentHero() const;
    QuenorHeroID HeroForNewStory() const;  // the newly unlocked hero if there is one, otherwise CurrentHero()
    void OnStoryStarted();                 // call it when a story starts: from then on, no hero counts as newly unlocked

    int TotalSecondsPlayed() const override { return ActiveData.TotalPlayTime; }
    void AddSecondsPlayed(int seconds) override;

private:
    void Created() override;
    void SelectHeroForRuns(std::string heroId); // does nothing in the main game's tutorial, or if the hero isn't unlocked for card runs
    SaveFile<Model::PickACardPlayerSaveData, SerializationPersistent> mFile{
        ActiveData, ActiveData.FilePath, "PickACardPlayerSaveDataManager"};
    SaveFile<Model::PickACardStoryData, SerializationPersistent> mStoryFile{
        ActiveStoryData, ActiveStoryData.FilePath, "PickACardPlayerSaveDataManager"};
    DESCRIBED(PickACardPlayerSaveDataManager);
};

// The player's progress in the card game
inline Model::PickACardPlayerSaveData& CardGameProgress() { return PickACardPlayerSaveDataManager::Get()->ActiveData; }

}
