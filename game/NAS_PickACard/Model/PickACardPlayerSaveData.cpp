#include "game/NAS_PickACard/Model/PickACardPlayerSaveData.h"
#include "engine/core/Describe.h"
#include "game/kernel/ListExtensions.h"
#include "game/kernel/QuenorHeroID.h"

namespace Quenor_2_0::PlayerData::Model {

DESCRIBE(PlayerCollectableSaveData, MEMBER(UniqueID), MEMBER(CollectedPieces), MEMBER(IsNew), MEMBER(NumberOfPieces), MEMBER(Rare),
    MEMBER(HeroID))
DESCRIBE(PlayerCollectableCollectionData, MEMBER(RunsWithoutCollectable), MEMBER(CollectableProgress), MEMBER(FirstCollectable))
DESCRIBE(PlayerDictionaryProgressData, MEMBER(ActionCardsSeen), MEMBER(AdverbCardsSeen), MEMBER(NounCardsSeen), MEMBER(AdjectiveCardsSeen))
DESCRIBE(PickACardPlayerSaveData, MEMBER(HeroPoints), MEMBER(StoryProgressionStep), MEMBER(MastermindFinished),
    MEMBER(RunsWithoutCollectable), MEMBER(CurrentStory), MEMBER(NextStory), MEMBER(CurrentMasterMind), MEMBER(CurrentSelectHero),
    MEMBER(PlayerCollectableController), MEMBER(DictionaryProgressData), MEMBER(GeneralRunFinished), MEMBER(PlayerHeroDecks),
    MEMBER(HeroUnlockedStatus), MEMBER(HerobarNeedAutoScroll), MEMBER(TotalPlayTime), MEMBER(DeckToUpgrade),
    MEMBER(HeroNewlyUnlocked))
DESCRIBE(PickACardStoryData, MEMBER(CurrentStoryRun), MEMBER(NextStoryRun), MEMBER(CompletedStoryRun), MEMBER(BrevokRunPlayed),
    MEMBER(CadrelRunPlayed), MEMBER(SarnelPlaye), MEMBER(VantorPlayed), MEMBER(VantorStoryFinished))

// ---- collectable comics

PlayerCollectableSaveData::PlayerCollectableSaveData(const PACCollectable& c)
    : UniqueID(c.UniqueId), NumberOfPieces(c.AvailablePieces), Rare(c.Rare), HeroID(c.PrimaryId) {}

void PlayerCollectableSaveData::PieceCollected() { if (++CollectedPieces == NumberOfPieces) IsNew = true; }

void PlayerCollectableCollectionData::CrossCheckWithLatestDesignerData(const PACCollectableCollection& designed) {
    for (auto& [id, collectable] : designed.DataCollection)
        if (!CollectableProgress.contains(id)) CollectableProgress[id] = PlayerCollectableSaveData(*collectable);
}

std::vector<PlayerCollectableSaveData> PlayerCollectableCollectionData::GetCollectableByHero(QuenorHeroID hero) const {
    std::vector<PlayerCollectableSaveData> all;
    for (auto& [id, c] : CollectableProgress) if (c.HeroID == hero) all.push_back(c);
    return all;
}

std::vector<PlayerCollectableSaveData> PlayerCollectableCollectionData::GetNAvailableCollectableByHero(
    QuenorHeroID hero, int count, CollectableTypes type) const {
    auto all = GetCollectableByHero(hero);
    std::erase_if(all, [=](auto& c) { return c.Rare != (type == CollectableTypes::Rare) || c.IsFullyCollected(); });
    return RandomNItems(std::move(all), count);
}

bool PlayerCollectableCollectionData::IsAnyCollectableNew() const {
    for (auto& [id, c] : CollectableProgress) if (c.IsNew) return true;
    return false;
}

bool PlayerCollectableCollectionData::CollectedAnyPieces() const {
    for (auto& [id, c] : CollectableProgress) if (c.CollectedPieces > 0) return true;
    return false;
}

// ---- the dictionary

const PlayerDictionaryProgressData::SeenCards* PlayerDictionaryProgressData::GetCardCollection(NASCardType type) const {
    switch (type) {
    case NASCardType::Action: return &ActionCardsSeen;
    case NASCardType::Target: return &NounCardsSeen;
    case NASCardType::AdverbMultiplier: return &AdverbCardsSeen;
    case NASCardType::Adjective: return &AdjectiveCardsSeen;
    default: return nullptr;
    }
}

bool PlayerDictionaryProgressData::IsCardDiscoverd(NASCardType type, const std::string& id) const {
    auto* seenCards = GetCardCollection(type);
    return seenCards && seenCards->contains(id);
}

bool PlayerDictionaryProgressData::IsCardDiscoverdAndIsNewlyDiscoverdCard(NASCardType type, const std::string& id) const {
    auto* seenCards = GetCardCollection(type);
    auto* isNew = seenCards ? seenCards->find(id) : nullptr;
    return isNew && *isNew;
}

void PlayerDictionaryProgressData::TryRegisterNewlyDiscoverdCard(NASCardType type, const std::string& id) {
    if (auto* seenCards = GetCardCollection(type); seenCards && !seenCards->contains(id)) (*seenCards)[id] = true;
}

void PlayerDictionaryProgressData::MarkCardNoLongerNewlyDiscoverdCard(NASCardType type, const std::string& id) {
    auto* seenCards = GetCardCollection(type);
    if (auto* isNew = seenCards ? seenCards->find(id) : nullptr) *isNew = false;
}

void PlayerDictionaryProgressData::MarkAvailableListOfCardsNewlyDiscoverd(NASCardType type, bool isNew) {
    if (auto* seenCards = GetCardCollection(type)) for (auto& [id, flag] : *seenCards) flag = isNew;
}

bool PlayerDictionaryProgressData::CheckIfCardAnyNewCardInCardCollection(NASCardType type) const {
    if (auto* seenCards = GetCardCollection(type)) for (auto& [id, isNew] : *seenCards) if (isNew) return true;
    return false;
}

bool PlayerDictionaryProgressData::CheckIfCardAnyNewCardInCardCollection(HesoDecksScreenTab tab) const {
    using enum NASCardType;
    constexpr NASCardType types[] = {Action, Target, AdverbMultiplier, HeroFinisher, Adjective};           // in the order of the tabs
    auto index = std::size_t(tab);
    return index < std::size(types) && CheckIfCardAnyNewCardInCardCollection(types[index]);
}

bool PlayerDictionaryProgressData::CheckIfCardAnyNewCardAllCardCollections() const {
    return std::ranges::any_of(valuesOf<NASCardType>(), [&](auto type) { return CheckIfCardAnyNewCardInCardCollection(type); });
}

bool PlayerDictionaryProgressData::CheckIfCardAnyNewCardInCardCollectionByHero(
    HesoDecksScreenTab tab, const Designed<HeroDeck>& deck) const {
    if (tab != HesoDecksScreenTab::Adverbs) return CheckIfCardAnyNewCardInCardCollection(tab);
    return deck && std::ranges::any_of(deck->AdverbCards,
        [&](auto& id) { return IsCardDiscoverdAndIsNewlyDiscoverdCard(NASCardType::AdverbMultiplier, id); });
}

bool PlayerDictionaryProgressData::CheckIfAnyHeroDeckCardsAreNew(const Designed<HeroDeck>& deck) const {
    return CheckIfCardAnyNewCardInCardCollection(NASCardType::Action)
        || CheckIfCardAnyNewCardInCardCollectionByHero(HesoDecksScreenTab::Adverbs, deck);
}

// ---- the complete progress of the player

PickACardPlayerSaveData PickACardPlayerSaveData::CreateFreshData(const SaveTables& tables) {
    PickACardPlayerSaveData data;
    data.CurrentStory = "";
    data.CrossCheckWithLatestDesigherData(tables);
    data.HeroUnlockedStatus[cStartingHeroId] = true;
    return data;
}

void PickACardPlayerSaveData::CrossCheckWithLatestDesigherData(const SaveTables& tables) {
    for (auto& [id, deck] : tables.decks.QuenorHeroDecks) {
        if (auto* saved = GetHeroDeck(id)) saved->CrossCheckWithDesignerData(*deck, tables.levels);
        else PlayerHeroDecks[id] = PlayerHeroDeck(*deck, tables.levels);
    }
    if (HeroUnlockedStatus.empty()) for (auto& [hero, unlocking] : tables.heroes.HeroUnlockingData) HeroUnlockedStatus[hero] = false;
    PlayerCollectableController.CrossCheckWithLatestDesignerData(tables.collectables);
    // If GeneralRunFinished has more runs than StoryProgressionStep, these runs led to the previous mastermind, who is already defeated.
    constexpr int stepsToMastermind = 3;
    if (StoryProgressionStep < stepsToMastermind && int(GeneralRunFinished.size()) > StoryProgressionStep) GeneralRunFinished = {};
}

}
