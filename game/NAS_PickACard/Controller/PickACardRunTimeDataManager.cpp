#include "game/NAS_PickACard/Controller/PickACardRunTimeDataManager.h"
#include "engine/core/Describe.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/kernel/GlobalData.h"

namespace Tarnwick::NASPickACard::Controller {

DESCRIBE(PickACardRunTimeDataManager)

namespace {

using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;
using Quenor_2_0::PlayerData::Model::PlayerHeroDeck;

PickACardDesignerDataManager& tables() { return *PickACardDesignerDataManager::Get(); }
PlayerHeroDeck* savedDeck(const std::string& id) { return PickACardPlayerSaveDataManager::Get()->ActiveData.GetHeroDeck(id); }

template<class Card, class Record> InPlay<Card> cardOf(const DesignedMap<Record>& table, const std::string& id) {
    auto record = lookUp(table, id);
    return record ? std::make_shared<Card>(record) : nullptr;
}

// What to do with a card whose saved level is higher than the last one in the table.
enum class AboveMaxLevel { LeaveOut, UseMaxLevel };

template<class Card, class Record>
std::vector<InPlay<Card>> cardsAtSavedLevels(const std::string& deckId, Map<std::string, int> PlayerHeroDeck::*savedLevels,
    const DesignedMap<Record>& table, NASCardType type, AboveMaxLevel aboveMaxLevel = AboveMaxLevel::LeaveOut) {
    std::vector<InPlay<Card>> cards;
    auto* deck = savedDeck(deckId);
    auto* levels = tables().CardLevelingDataCollection.GetCardLevelingInfo(type);
    if (!deck || !levels) return cards;
    int maxLevel = std::max(int(levels->Levels.size()) - 1, 0);
    for (auto& [id, savedLevel] : deck->*savedLevels) {
        auto record = lookUp(table, id);
        auto level = levels->GetLevel(aboveMaxLevel == AboveMaxLevel::UseMaxLevel ? std::clamp(savedLevel, 0, maxLevel) : savedLevel);
        if (record && level) cards.push_back(std::make_shared<Card>(record, *level));
    }
    return cards;
}

std::vector<InPlay<RunTimeActionCard>> ActionCards(const std::string& deck, AboveMaxLevel aboveMaxLevel) {
    return cardsAtSavedLevels<RunTimeActionCard>(
        deck, &PlayerHeroDeck::ActionLevels, tables().ActionCardsCollection.CardCollection, NASCardType::Action, aboveMaxLevel);
}

}

// ---- decks

InPlay<RuntimePlayerHeroDeck> PickACardRunTimeDataManager::LoadPlayerHeroDeck(const std::string& id) const {
    auto record = tables().HeroDecksCollection.GetHeroDeck(id);
    auto* saved = savedDeck(id);
    if (!record || !saved) {
        logError("There is no hero deck '" + id + "'");
        return nullptr;
    }
    auto deck = std::make_shared<RuntimePlayerHeroDeck>(id, record->HeroActionAdjectivesData);
    auto actions = GetRuntimeActionCardsList(id);
    if (actions.empty()) actions = ActionCards(id, AboveMaxLevel::UseMaxLevel);    // without action cards, no encounter could end
    for (auto& card : actions) deck->AddRuntimeCard(NASCardType::Action, card);
    for (auto& card : GetRuntimeAdverbCardsList(id)) deck->AddRuntimeCard(NASCardType::AdverbMultiplier, card);
    for (auto& card : GetRuntimeHeroFinisherCardsList(id)) deck->AddRuntimeCard(NASCardType::HeroFinisher, card);
    deck->SetHeroFinisherSpawnRatio(record->HeroFinisherSpawnRatio01);
    deck->SetSelectedHeroFinisherCards(saved->SelectedHeroFinisherCard);
    return deck;
}

std::vector<InPlay<RunTimeActionCard>> PickACardRunTimeDataManager::GetRuntimeActionCardsList(const std::string& deck) const {
    return ActionCards(deck, AboveMaxLevel::LeaveOut);
}

std::vector<InPlay<RunTimeAdverbCard>> PickACardRunTimeDataManager::GetRuntimeAdverbCardsList(const std::string& deck) const {
    return cardsAtSavedLevels<RunTimeAdverbCard>(
        deck, &PlayerHeroDeck::AdverbLevels, tables().AdverbMultipilerCardsCollection.CardCollection, NASCardType::AdverbMultiplier);
}

std::vector<InPlay<RunTimeHeroFinisherCard>> PickACardRunTimeDataManager::GetRuntimeHeroFinisherCardsList(const std::string& deck) const {
    return cardsAtSavedLevels<RunTimeHeroFinisherCard>(
        deck, &PlayerHeroDeck::HeroFinisherCardsLevels, tables().HeroFinisherCardsCollection.CardCollection, NASCardType::HeroFinisher);
}

Text PickACardRunTimeDataManager::GetSelectedHerDeckHeroFinisherCard(const std::string& id) const {
    auto* deck = savedDeck(id);
    return deck ? deck->SelectedHeroFinisherCard : Text();
}

void PickACardRunTimeDataManager::OnSelectHeroFinisher(const Text& cardId) {
    if (auto* deck = savedDeck(GlobalData::Get()->ActiveSelectedDeckId)) deck->SelectedHeroFinisherCard = cardId;
}

// ---- the dictionary

std::vector<InPlay<RunTimeAdverbCard>> PickACardRunTimeDataManager::GetRunTimeAdverbsCardList() const {
    std::vector<InPlay<RunTimeAdverbCard>> cards;
    for (auto& [id, record] : tables().AdverbMultipilerCardsCollection.CardCollection)
        if (!record->AvailableToEndUsers) cards.push_back(std::make_shared<RunTimeAdverbCard>(record, CardLevel{}));
    return cards;
}

std::vector<InPlay<RunTimeAdjectiveCard>> PickACardRunTimeDataManager::GetRuntimeAdjectiveList(bool includeDesingerCards) const {
    std::vector<InPlay<RunTimeAdjectiveCard>> cards;
    for (auto& [id, record] : tables().AdjectiveCardsCollection.CardCollection)
        if (record->AvailableToEndUsers || includeDesingerCards) cards.push_back(std::make_shared<RunTimeAdjectiveCard>(record));
    return cards;
}

std::vector<InPlay<RunTimeCardNASTarget>> PickACardRunTimeDataManager::GetRuntimeNASTargetList() const {
    std::vector<InPlay<RunTimeCardNASTarget>> cards;
    for (auto& [id, record] : tables().TargetsCollection.CardCollection) cards.push_back(PopulateNasTargetData(id, {}, {}));
    return cards;
}

// ---- single cards

InPlay<RunTimeCardNASTarget> PickACardRunTimeDataManager::PopulateNasTargetData(
    const std::string& id, const Text& reactionBundleId, const Text& adjectiveId) const {
    auto record = lookUp(tables().TargetsCollection.CardCollection, id);
    if (!record) return nullptr;
    auto reactions = reactionBundleId.isNone() ? nullptr : tables().CustomReactionsCollection.GetReactionById(reactionBundleId);
    return std::make_shared<RunTimeCardNASTarget>(record, reactions, adjectiveId, 0);
}

InPlay<RuntimeMastermindCard> PickACardRunTimeDataManager::CreateRunTimeMastermindCardInstance(const std::string& id) const {
    return cardOf<RuntimeMastermindCard>(tables().MastermindCardsCollection.CardCollection, id);
}

InPlay<RunTimeWildCard> PickACardRunTimeDataManager::CreateRunTimeWildCardInstance(const std::string& id) const {
    return cardOf<RunTimeWildCard>(tables().WildMultilierCollection.CardCollection, id);
}

InPlay<RuntimeHeroEffectCard> PickACardRunTimeDataManager::CreateRunTimeActionAddonCardInstance(const std::string& id) const {
    return cardOf<RuntimeHeroEffectCard>(tables().HeroEffectCardCollection.CardCollection, id);
}

std::vector<InPlay<RuntimeNarativeCard>> PickACardRunTimeDataManager::LoadRuntimeNarativeCards(const MastermindRun& run) const {
    std::vector<InPlay<RuntimeNarativeCard>> cards;
    auto record = tables().NarrativeCardsCollection.GetNarativeCardById(run.NarativeCardId);
    if (!record && run.NarativeCardAmount > 0) logWarning("Faild to load designer data for narative card " + run.NarativeCardId);
    for (int i = 0; record && i < run.NarativeCardAmount; ++i) cards.push_back(std::make_shared<RuntimeNarativeCard>(record));
    return cards;
}

}
