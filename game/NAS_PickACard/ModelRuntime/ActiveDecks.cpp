#include "game/NAS_PickACard/ModelRuntime/ActiveDecks.h"
#include "engine/core/Host.h"

namespace Tarnwick::NASPickACard::Model {

namespace {

constexpr std::size_t HandSize = 3;                // maximum number of actions in a hand, and also of adverbs and wild cards together

CardList pick(CardList cards, std::size_t count) {
    if (cards.size() < count) return cards;
    host().shuffles.shuffle(cards);
    cards.resize(count);
    return cards;
}

InPlay<RunTimeActionCard> actionIn(const CardList& cards, ActionCardType type) {
    for (auto& card : cards)
        if (auto action = std::static_pointer_cast<RunTimeActionCard>(card); action->ActionCardType() == type) return action;
    return nullptr;
}

}

// ---- the hand that is dealt for a round

CardList ActiveEventHand::GetListOfCards() const {
    CardList all;
    for (auto& [type, cards] : CardsByType) all.insert(all.end(), cards.begin(), cards.end());
    return all;
}

const CardList& ActiveEventHand::GetListOfCards(NASCardType type) const {
    static const CardList none;
    auto* cards = CardsByType.find(type);
    return cards ? *cards : none;
}

CardList ActiveEventHand::GetListOfCardsExcept(NASCardType type, const std::vector<std::string>& runtimeIds) const {
    auto cards = GetListOfCards(type);
    std::erase_if(cards, [&](auto& card) { return std::ranges::count(runtimeIds, card->UniqueRuntimeId); });
    return cards;
}

CardList ActiveEventHand::GetAdverbCardsMatchingColors(const List<NASCardColor>& colours) const {
    return RuntimeCardBase::GetColordCardThatMachingGivenColorList(GetListOfCards(NASCardType::AdverbMultiplier), colours);
}

InPlay<RunTimeActionCard> ActiveEventHand::GetActionCard(ActionCardType type) const {
    return actionIn(GetListOfCards(NASCardType::Action), type);
}

InPlay<RuntimeCardBase> ActiveEventHand::find(NASCardType type, const Text& cardId) const {
    for (auto& card : GetListOfCards(type)) if (card->CardId() == cardId) return card;
    return nullptr;
}

// ---- the deck of an encounter

ActiveEventDeck::ActiveEventDeck(ActiveRunDeck& run, const std::vector<InPlay<RunTimeCardNASTarget>>& targets)
    : GuranteeWildcard(std::exchange(run.GuranteeWildcard, nullptr)) {
    for (auto& target : targets) AddRuntimeCard(NASCardType::Target, target);
    for (auto type : {NASCardType::Narrative, NASCardType::Mastermind, NASCardType::WildMultiplierCard})
        setCards(type, run.GetCardList(type));
}

void ActiveEventDeck::LoadNewHeroDeck(const RuntimePlayerHeroDeck& hero, const std::vector<std::string>& eventSpecificActionCards) {
    auto actions = hero.GetCardList(NASCardType::Action);
    std::erase_if(actions, [&](auto& card) { return !std::ranges::count(eventSpecificActionCards, card->CardId().str()); });
    setCards(NASCardType::Action, actions);
    setCards(NASCardType::AdverbMultiplier, hero.GetCardList(NASCardType::AdverbMultiplier));
    auto finisher = hero.GetSelectedHeroFinisherCard();
    setCards(NASCardType::HeroFinisher, finisher ? CardList{finisher} : CardList{});
    mHeroFinisherDrawRatio01 = hero.HeroFinisherDrawChance01;
}

ActiveEventHand ActiveEventDeck::GetNewEventHand(std::optional<ActionCardType> hintedAction) {
    auto actions = pickActions(mGaranteedActionCard ? mGaranteedActionCard : hintedAction);
    auto adverbs = pickAdverbsAndWildCards(actions);
    auto finisher = pickFinisher();
    auto masterminds = pickByDrawRate<RuntimeMastermindCard>(
        NASCardType::Mastermind, poolSize(NASCardType::Mastermind, NASCardType::Narrative));
    int maxNarratives = MASTERMIND_AND_NARATIVE_HAND_POOL_SIZE - int(masterminds.size());
    auto narratives = pickByDrawRate<RuntimeNarativeCard>(
        NASCardType::Narrative, std::min(maxNarratives, poolSize(NASCardType::Narrative, NASCardType::Mastermind)));
    auto targets = GetCardList(NASCardType::Target);
    std::erase_if(targets, [](auto& card) { return static_cast<RunTimeCardNASTarget&>(*card).IsDefeted; });

    ActiveEventHand hand;
    hand.AddCardList(NASCardType::Action, std::move(actions));
    hand.AddCardList(NASCardType::Target, std::move(targets));
    hand.AddCardList(NASCardType::Narrative, std::move(narratives));
    for (auto& card : adverbs) hand.AddCard(card->CardType(), card);
    hand.AddCardList(NASCardType::HeroFinisher, std::move(finisher));
    hand.AddCardList(NASCardType::Mastermind, std::move(masterminds));
    return hand;
}

CardList ActiveEventDeck::pickActions(std::optional<ActionCardType> guaranteed) const {
    auto actions = GetCardList(NASCardType::Action);
    auto guaranteedCard = guaranteed ? actionIn(actions, *guaranteed) : nullptr;
    if (!guaranteedCard) return pick(std::move(actions), HandSize);
    std::erase(actions, guaranteedCard);
    auto picked = pick(std::move(actions), HandSize - 1);
    picked.push_back(guaranteedCard);
    return picked;
}

CardList ActiveEventDeck::pickAdverbsAndWildCards(const CardList& actions) {
    auto candidates = RuntimeCardBase::GetColordCardThatMachingGivenColorList(GetCardList(NASCardType::AdverbMultiplier),
        RuntimeCardBase::GetColorListOfCards(actions));
    for (auto& [id, card] : GetRuntimeCardList(NASCardType::WildMultiplierCard)) candidates.push_back(card);
    auto picked = pick(std::move(candidates), HandSize);
    if (!GuranteeWildcard || std::ranges::count(picked, GuranteeWildcard)) return picked;
    if (picked.size() == HandSize) picked.pop_back();
    picked.push_back(std::exchange(GuranteeWildcard, nullptr));
    return picked;
}

CardList ActiveEventDeck::pickFinisher() const {
    auto finishers = GetCardList(NASCardType::HeroFinisher);
    if (!finishers.empty() && !DEBUG_use_locked_hero_finishers && host().chance.real() > mHeroFinisherDrawRatio01) finishers.clear();
    finishers.resize(std::min(finishers.size(), MAX_HERO_FINISHERS_PER_HAND));
    return finishers;
}

template<class Card> CardList ActiveEventDeck::pickByDrawRate(NASCardType type, int count) const {
    auto cards = GetCardList(type);
    std::erase_if(cards, [](auto& card) { return host().chance.real() > static_cast<Card&>(*card).DrawRate01; });
    return pick(std::move(cards), std::size_t(count));
}

// Mastermind and narrative cards share one limit for each hand. If the deck has both types, a hand gets at most one card of each.
int ActiveEventDeck::poolSize(NASCardType primary, NASCardType secondary) const {
    if (GetRuntimeCardList(primary).empty()) return 0;
    return GetRuntimeCardList(secondary).empty() ? MASTERMIND_AND_NARATIVE_HAND_POOL_SIZE : 1;
}

// ---- changes to the deck after a round

void ActiveEventDeck::RemoveCardList(NASCardType type, const std::vector<std::string>& runtimeIds) {
    for (auto& id : runtimeIds) CardDb[type].erase(id);
}

void ActiveEventDeck::AddNewlyUnlockedCard(const InPlay<RuntimeCardBase>& card) {
    if (card->CardType() == NASCardType::WildMultiplierCard) GuranteeWildcard = card;
    AddRuntimeCard(card->CardType(), card);
}

void ActiveEventDeck::RemoveBoomCard() {
    for (auto& card : GetCardList(NASCardType::Narrative))
        if (static_cast<RuntimeNarativeCard&>(*card).IsCountDownOver()) CardDb[NASCardType::Narrative].erase(card->UniqueRuntimeId);
}

InPlay<RunTimeCardNASTarget> ActiveEventDeck::GetTargetByIndex(int index) const {
    for (auto& [id, card] : GetRuntimeCardList(NASCardType::Target))
        if (auto target = std::static_pointer_cast<RunTimeCardNASTarget>(card); target->EventTargetIndex == index) return target;
    return nullptr;
}

InPlay<RunTimeActionCard> ActiveEventDeck::GetActionCard(ActionCardType type) const {
    return actionIn(GetCardList(NASCardType::Action), type);
}

void ActiveEventDeck::SetGaranteedActionCard(bool enable, ActionCardType type) {
    mGaranteedActionCard = enable ? std::optional(type) : std::nullopt;
}

}
