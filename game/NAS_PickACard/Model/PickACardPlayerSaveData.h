// The player's progress in the card game, as two files hold it.
#pragma once
#include "game/NAS_PickACard/Model/PlayerHeroDeck.h"
#include "game/NAS_PickACard/Model/Unlocks.h"

namespace Quenor_2_0::PlayerData::Model {

// ---- collectable comics

struct PlayerCollectableSaveData {
    Text UniqueID;
    int CollectedPieces = 0;
    bool IsNew = false;                    // complete, and not looked at yet
    int NumberOfPieces = 0;
    bool Rare = false;
    QuenorHeroID HeroID{};

    PlayerCollectableSaveData() = default;
    explicit PlayerCollectableSaveData(const PACCollectable&);
    void PieceCollected();
    bool IsFullyCollected() const { return CollectedPieces >= NumberOfPieces; }
    void MarkCollectableNotNew() { IsNew = false; }
    DESCRIBED(PlayerCollectableSaveData);
};

struct PlayerCollectableCollectionData {
    int RunsWithoutCollectable = 0;
    Map<std::string, PlayerCollectableSaveData> CollectableProgress = EMPTY;
    bool FirstCollectable = false;

    void CrossCheckWithLatestDesignerData(const PACCollectableCollection&);      // adds the new ones
    PlayerCollectableSaveData* GetCollectableInfo(const std::string& id) { return CollectableProgress.find(id); }
    std::vector<PlayerCollectableSaveData> GetCollectableByHero(QuenorHeroID) const;
    // Unfinished, shuffled
    std::vector<PlayerCollectableSaveData> GetNAvailableCollectableByHero(QuenorHeroID, int count, CollectableTypes) const;
    bool IsAnyCollectableNew() const;
    bool CollectedAnyPieces() const;
    DESCRIBED(PlayerCollectableCollectionData);
};

// ---- the dictionary: the cards that the player has met, and whether each is still shown as new

struct PlayerDictionaryProgressData {
    using Seen = Map<std::string, bool>;
    Seen ActionCardsSeen = EMPTY, AdverbCardsSeen = EMPTY, NounCardsSeen = EMPTY, AdjectiveCardsSeen = EMPTY;

    bool IsCardDiscoverd(NASCardType, const std::string& id) const;
    bool IsCardDiscoverdAndIsNewlyDiscoverdCard(NASCardType, const std::string& id) const;
    void TryRegisterNewlyDiscoverdCard(NASCardType, const std::string& id);
    void MarkCardNoLongerNewlyDiscoverdCard(NASCardType, const std::string& id);
    void MarkAvailableListOfCardsNewlyDiscoverd(NASCardType, bool isNew);

    bool CheckIfCardAnyNewCardInCardCollection(NASCardType) const;
    bool CheckIfCardAnyNewCardInCardCollection(HesoDecksScreenTab) const;
    bool CheckIfCardAnyNewCardAllCardCollections() const;
    // Of adverbs, only those in the hero's normal deck; none: no adverbs.
    bool CheckIfCardAnyNewCardInCardCollectionByHero(HesoDecksScreenTab, const Designed<HeroDeck>&) const;
    bool CheckIfAnyHeroDeckCardsAreNew(const Designed<HeroDeck>&) const;
    DESCRIBED(PlayerDictionaryProgressData);

private:
    const Seen* GetCardCollection(NASCardType) const;          // none: of a type that isn't kept
    Seen* GetCardCollection(NASCardType type) { return const_cast<Seen*>(std::as_const(*this).GetCardCollection(type)); }
};

// ---- the two files

// The designed tables that a save is made from and brought up to date with.
struct SaveTables {
    const HeroDecksCollection& decks;
    const CardLevelingDataCollection& levels;
    const PACCollectableCollection& collectables;
    const PlayerProgressionCollection& heroes;
};

struct PickACardPlayerSaveData {
    static constexpr auto FilePath = "PickACardPlayerSaveData.xml";
    static constexpr QuenorHeroID cStartingHeroId{};           // tovira

    int HeroPoints = 0;
    int StoryProgressionStep = 0;          // general runs towards the current mastermind, up to 3
    int MastermindFinished = 0;            // mastermind runs since the last new hero
    int RunsWithoutCollectable = 0;
    Text CurrentStory, NextStory;
    MastermindId CurrentMasterMind = MastermindId::Mordrake;
    QuenorHeroID CurrentSelectHero = cStartingHeroId;
    PlayerCollectableCollectionData PlayerCollectableController;
    PlayerDictionaryProgressData DictionaryProgressData;
    List<Text> GeneralRunFinished = EMPTY;
    Map<std::string, PlayerHeroDeck> PlayerHeroDecks = EMPTY;
    Map<QuenorHeroID, bool> HeroUnlockedStatus = EMPTY;
    bool HerobarNeedAutoScroll = false;
    int TotalPlayTime = 0;                 // seconds
    List<Text> EventsMet = EMPTY;          // encounters, the latest last
    Text DeckToUpgrade;                    // a run was won, and none of its cards has grown yet
    QuenorHeroID HeroNewlyUnlocked = cStartingHeroId;          // joined last, and hasn't been chosen yet; the starting hero: nobody

    static PickACardPlayerSaveData CreateFreshData(const SaveTables&);
    void CrossCheckWithLatestDesigherData(const SaveTables&);
    PlayerHeroDeck* GetHeroDeck(const std::string& id) { return PlayerHeroDecks.find(id); }
    DESCRIBED(PickACardPlayerSaveData);
};

struct PickACardStoryData {
    static constexpr auto FilePath = "PickACardStorySaveData.xml";

    Text CurrentStoryRun = "", NextStoryRun = "";
    List<Text> CompletedStoryRun = EMPTY;
    int BrevokRunPlayed = 0, CadrelRunPlayed = 0, SarnelPlaye = 0, VantorPlayed = 0;
    bool VantorStoryFinished = false;      // until then the mastermind Vantor is skipped
    DESCRIBED(PickACardStoryData);
};

}
