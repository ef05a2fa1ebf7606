// The player's progress in the card game, which is stored in two files.
#pragma once
#include "game/NAS_PickACard/Model/PlayerHeroDeck.h"
#include "game/NAS_PickACard/Model/Unlocks.h"

namespace Quenor_2_0::PlayerData::Model {

// ---- collectable comics

struct PlayerCollectableSaveData {
    Text UniqueID;
    int CollectedPieces = 0;
    bool IsNew = false;                    // true: the comic is complete, but the player hasn't looked at it yet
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
    Map<std::string, PlayerCollectableSaveData> CollectableProgress;
    bool FirstCollectable = false;

    void CrossCheckWithLatestDesignerData(const PACCollectableCollection&);      // adds collectables that are new in the tables
    PlayerCollectableSaveData* GetCollectableInfo(const std::string& id) { return CollectableProgress.find(id); }
    std::vector<PlayerCollectableSaveData> GetCollectableByHero(QuenorHeroID) const;
    // Returns up to `count` unfinished collectables, in random order.
    std::vector<PlayerCollectableSaveData> GetNAvailableCollectableByHero(QuenorHeroID, int count, CollectableTypes) const;
    bool IsAnyCollectableNew() const;
    bool CollectedAnyPieces() const;
    DESCRIBED(PlayerCollectableCollectionData);
};

// ---- the dictionary: the cards that the player has seen. In SeenCards, true means that the card is still marked as new

struct PlayerDictionaryProgressData {
    using SeenCards = Map<std::string, bool>;
    SeenCards ActionCardsSeen, AdverbCardsSeen, NounCardsSeen, AdjectiveCardsSeen;

    bool IsCardDiscoverd(NASCardType, const std::string& id) const;
    bool IsCardDiscoverdAndIsNewlyDiscoverdCard(NASCardType, const std::string& id) const;
    void TryRegisterNewlyDiscoverdCard(NASCardType, const std::string& id);
    void MarkCardNoLongerNewlyDiscoverdCard(NASCardType, const std::string& id);
    void MarkAvailableListOfCardsNewlyDiscoverd(NASCardType, bool isNew);

    bool CheckIfCardAnyNewCardInCardCollection(NASCardType) const;
    bool CheckIfCardAnyNewCardInCardCollection(HesoDecksScreenTab) const;
    bool CheckIfCardAnyNewCardAllCardCollections() const;
    // Returns true if the tab has cards that are marked as new. On the tab Adverbs, only adverbs in the given deck count; if the deck is
    // null, no adverb counts. On other tabs, the deck makes no difference.
    bool CheckIfCardAnyNewCardInCardCollectionByHero(HesoDecksScreenTab, const Designed<HeroDeck>&) const;
    bool CheckIfAnyHeroDeckCardsAreNew(const Designed<HeroDeck>&) const;
    DESCRIBED(PlayerDictionaryProgressData);

private:
    const SeenCards* GetCardCollection(NASCardType) const;     // null for types that the dictionary doesn't have
    SeenCards* GetCardCollection(NASCardType type) { return const_cast<SeenCards*>(std::as_const(*this).GetCardCollection(type)); }
};

// ---- the two save files

// The designer tables that are needed to create a new save, or to add new content to an older one.
struct SaveTables {
    const HeroDecksCollection& decks;
    const CardLevelingDataCollection& levels;
    const PACCollectableCollection& collectables;
    const PlayerProgressionCollection& heroes;
};

struct PickACardPlayerSaveData {
    static constexpr auto FilePath = "PickACardPlayerSaveData.xml";
    static constexpr QuenorHeroID cStartingHeroId{};           // the hero whom every player has at the start: tovira

    int HeroPoints = 0;
    int StoryProgressionStep = 0;          // number of general runs won on the way to the current mastermind, at most 3
    int MastermindFinished = 0;            // number of mastermind runs won since the last hero was unlocked
    int RunsWithoutCollectable = 0;
    Text CurrentStory, NextStory;
    MastermindId CurrentMasterMind = MastermindId::Mordrake;
    QuenorHeroID CurrentSelectHero = cStartingHeroId;
    PlayerCollectableCollectionData PlayerCollectableController;
    PlayerDictionaryProgressData DictionaryProgressData;
    List<Text> GeneralRunFinished;
    Map<std::string, PlayerHeroDeck> PlayerHeroDecks;
    Map<QuenorHeroID, bool> HeroUnlockedStatus;
    bool HerobarNeedAutoScroll = false;
    int TotalPlayTime = 0;                 // time that the player has played, in seconds
    Text DeckToUpgrade;                    // deck of the last won run, until its upgrade offer is over; empty: no upgrade is owed
    // The hero who was unlocked last, until the player chooses this hero or starts a story. cStartingHeroId means: none.
    QuenorHeroID HeroNewlyUnlocked = cStartingHeroId;

    static PickACardPlayerSaveData CreateFreshData(const SaveTables&);
    void CrossCheckWithLatestDesigherData(const SaveTables&);
    PlayerHeroDeck* GetHeroDeck(const std::string& id) { return PlayerHeroDecks.find(id); }
    DESCRIBED(PickACardPlayerSaveData);
};

struct PickACardStoryData {
    static constexpr auto FilePath = "PickACardStorySaveData.xml";

    Text CurrentStoryRun = "", NextStoryRun = "";
    List<Text> CompletedStoryRun;
    int BrevokRunPlayed = 0, CadrelRunPlayed = 0, SarnelPlaye = 0, VantorPlayed = 0;
    bool VantorStoryFinished = false;      // true: the run VantorStory3 is completed; until then, the mastermind Vantor is skipped
    DESCRIBED(PickACardStoryData);
};

}
