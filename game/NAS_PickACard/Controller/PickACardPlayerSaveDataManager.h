// Owns the player's progress in the card game: reads it when it is created, and writes it when asked. Who changes something
// calls Save afterwards. There is always progress to play with, whatever happened to the files (SaveFile.h).
#pragma once
#include "game/NAS_PickACard/Model/PickACardPlayerSaveData.h"
#include "game/kernel/GameSessionManager.h"
#include "game/persistence/SaveFile.h"

namespace Quenor_2_0::PlayerData::Controller {

class PickACardPlayerSaveDataManager : public VelmoSingleton<PickACardPlayerSaveDataManager>, public IPlayTimeTotal {
public:
    Model::PickACardPlayerSaveData ActiveData;
    Model::PickACardStoryData ActiveStoryData;

    void LoadSaveData();                   // a fresh save where there is none
    void Save();                           // both files

    // Whoever plays now, in a story or with cards: pictures and texts of "you" are about them. Before anybody was chosen it is the hero of
    // the last card run.
    QuenorHeroID WhoPlays() const;
    QuenorHeroID WhoBeginsAStory() const;  // that one as well, but for the first story after somebody has joined: it is theirs
    void NoteBegunStory();

    int TotalSecondsPlayed() const override { return ActiveData.TotalPlayTime; }
    void AddSecondsPlayed(int seconds) override;

private:
    void Created() override;
    void TakeHero(std::string heroId);     // for card runs, too, once they have joined
    SaveFile<Model::PickACardPlayerSaveData, SerializationPersistent> mFile{
        ActiveData, ActiveData.FilePath, "PickACardPlayerSaveDataManager"};
    SaveFile<Model::PickACardStoryData, SerializationPersistent> mStoryFile{
        ActiveStoryData, ActiveStoryData.FilePath, "PickACardPlayerSaveDataManager"};
    DESCRIBED(PickACardPlayerSaveDataManager);
};

}
