#include "game/NAS_PickACard/GamePlay/RoundData.h"
#include "engine/core/Letters.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/kernel/QuenorHeroID.h"
#include <cctype>

namespace Tarnwick::NASPickACard::GamePlay {

namespace {

template<class L> float GetSumOfDamageMultipicationValueOfCardList(const L& cards) {
    float sum = 0;
    for (auto& card : cards) sum += card->GetTargetAttributeValue(CardAttributeType::DamageMultipication);
    return sum;
}

float factor(float value) { return value > 0 ? value : 1; }

bool containsWord(const std::string& text, const std::string& word) {
    auto isLetter = [&](std::size_t at) { return at < text.size() && std::isalpha(static_cast<unsigned char>(text[at])); };
    for (auto at = text.find(word); at != text.npos; at = text.find(word, at + 1))
        if (!isLetter(at - 1) && !isLetter(at + word.size())) return true;
    return false;
}

bool isPlayable(ActionCardType verb, const TargetList& targets) {
    bool hasPrimaryTarget = std::ranges::any_of(targets, [=](auto& target) { return target->CanBePrimaryTarget(verb); });
    bool hasSecondaryTarget = std::ranges::any_of(targets, [=](auto& target) { return target->CanBeSecondaryTarget(verb); });
    return hasPrimaryTarget && (hasSecondaryTarget || verb != ActionCardType::Give);
}

}

bool EventRoundChainDataContainer::IsValidChain() const {
    return SelectedAcionCard && SelectedTargetCards.size() >= (SelectedAcionCard->ActionCardType() == ActionCardType::Give ? 2u : 1u);
}

std::optional<float> EventRoundChainDataContainer::TryGetPassThreholdValue() const {
    if (!SelectedAcionCard || SelectedTargetCards.empty()) return {};
    bool isPhysical = SelectedAcionCard->BehaviourType() == ActionCardBehaviourType::Physical;
    return SelectedTargetCards[0]->GetTargetAttributeValue(isPhysical ? CardAttributeType::Health : CardAttributeType::Resolve);
}

std::optional<float> EventRoundChainDataContainer::TryGetCurrentHeroPower() const {
    if (!SelectedAcionCard) return {};
    return GetAdverbChainPower()
        + SelectedAcionCard->GetActionCardPower() * factor(GetSumOfDamageMultipicationValueOfCardList(SelectedHeroFinishers))
            * factor(GetMultipicationPoolValue());
}

bool EventRoundChainDataContainer::IsActionSuccess() const {
    auto threshold = TryGetPassThreholdValue();
    return threshold && *threshold <= *TryGetCurrentHeroPower();
}

float EventRoundChainDataContainer::GetMultipicationPoolValue() const {
    return GetSumOfDamageMultipicationValueOfCardList(SelectedAdverbCards) + PreviousChainPower
        + GetSumOfDamageMultipicationValueOfCardList(SelectedWildCards) + GetSumOfDamageMultipicationValueOfCardList(SelectedNarativeCards)
        + GetSumOfDamageMultipicationValueOfCardList(SelectedMastermindCards);
}

float EventRoundChainDataContainer::GetAdverbChainPower() const {
    auto runs = VARORARunManager::Get();
    float power = 0;
    for (auto& chain : ActiveAdverbChains)
        if (runs && chain->ChainComplete) power += float(runs->GetAdverbChainDamage(int(chain->ChainingCards.size())));
    return power;
}

std::vector<EventResultPanelTarget> EventRoundChainDataContainer::GetSeletedTargetCards() const {
    std::vector<EventResultPanelTarget> all;
    for (auto& target : SelectedTargetCards) all.push_back({target->CardId(), target->TargetType});
    return all;
}

std::vector<InPlay<RuntimeNarativeCard>> EventRoundChainDataContainer::GetListOfUnPlayedNarativeCards() const {
    std::vector<InPlay<RuntimeNarativeCard>> all;
    for (auto& card : ActiveHand.GetListOfCards(NASCardType::Narrative))
        if (auto narrative = std::static_pointer_cast<RuntimeNarativeCard>(card); !std::ranges::count(SelectedNarativeCards, narrative))
            all.push_back(narrative);
    return all;
}

EventRoundDataContainer::EventRoundDataContainer(QuenorHeroID hero, int heroHealth, const ActiveEventHand& hand, bool useHeroFinisherPanels)
    : HeroId(hero), RoundResult(heroHealth, hand.GetListOfCards(NASCardType::Target)), mUseHeroFinisherPanels(useHeroFinisherPanels) {
    StartNewActiveChain(hand);
}

EventRoundChainDataContainer& EventRoundDataContainer::StartNewActiveChain(const ActiveEventHand& hand) {
    float pool = Chains.empty() ? 0 : ActiveChain().GetMultipicationPoolValue();
    return *Chains.emplace_back(std::make_unique<EventRoundChainDataContainer>(int(Chains.size()), hand, pool));
}

void EventRoundDataContainer::ComputeRoundResult() { for (auto& chain : Chains) RoundResult.Add(*chain, HeroId, mUseHeroFinisherPanels); }

ActiveEventDataContainer::ActiveEventDataContainer(
    Designed<NASPickACardEvent> event, Model::ActiveEventDeck deck, QuenorHeroID startingHero, EventHeroes heroes)
    : EventDesignerData(std::move(event)), ActiveEventDeck(std::move(deck)), ActiveHeroId(startingHero), EventHerosData(std::move(heroes)),
      EventObjectiveController(EventDesignerData->EventObjectives_V2, ActiveEventDeck) {
    for (auto& trigger : EventDesignerData->EventTriggers) AvailableEventTriggers.push_back({trigger});
    LoadSecondaryHeroDeck(startingHero);
}

void ActiveEventDataContainer::StartNewRound(std::optional<ActionCardType> hintedAction) {
    if (ActiveRoundData) HistoricalRoundResults.push_back(std::move(ActiveRoundData->RoundResult));
    LoadSecondaryHeroDeck(ActiveHeroId);       // loads the deck again, without the actions that no longer fit any target
    ActiveRoundData = std::make_unique<EventRoundDataContainer>(
        ActiveHeroId, ActiveHeroHealth(), ActiveEventDeck.GetNewEventHand(hintedAction), EventDesignerData->PlayHeroFinisherPanels);
}

std::optional<ActionCardType> ActiveEventDataContainer::GetHintedAction() const {
    if (!ActiveRoundData || !ActiveRoundData->ActiveChain().SelectedAcionCard) return {};
    auto playedAction = ActiveRoundData->ActiveChain().SelectedAcionCard->ActionCardType();
    std::string caption;
    for (auto& panel : ActiveRoundData->RoundResult.GetPanels())
        for (auto& line : panel.Dialogs) if (line.speechBubble == QuenorSpeechBubbleType::Caption) caption = line.DialogText;
    for (auto& card : ActiveEventDeck.GetCardList(NASCardType::Action)) {
        auto action = static_cast<RunTimeActionCard&>(*card).ActionCardType();
        auto name = card->CardName().str();
        // In lower case, the action that was just played is no hint: "It could talk about the weather all day. Try another card."
        if (containsWord(caption, name) || (action != playedAction && containsWord(caption, lowerCase(name)))) return action;
    }
    return {};
}

void ActiveEventDataContainer::LoadSecondaryHeroDeck(QuenorHeroID id) {
    auto* next = EventHerosData.find(id);
    if (!next || !next->RuntimeHeroDeck) return;
    ActiveHeroId = id;
    ActiveEventDeck.LoadNewHeroDeck(*next->RuntimeHeroDeck, GetPlayableActionIds());
}

std::vector<std::string> ActiveEventDataContainer::GetPlayableActionIds() {
    TargetList activeTargets;
    for (auto& card : ActiveEventDeck.GetCardList(NASCardType::Target))
        if (auto target = std::static_pointer_cast<RunTimeCardNASTarget>(card); !target->IsDefeted) activeTargets.push_back(target);
    auto actions = EventDesignerData->GetAvailableActionIds();
    if (activeTargets.empty()) return actions;
    for (auto& card : hero().RuntimeHeroDeck->GetCardList(NASCardType::Action))
        if (!isPlayable(static_cast<RunTimeActionCard&>(*card).ActionCardType(), activeTargets)) std::erase(actions, card->CardId().str());
    return actions;
}

}
