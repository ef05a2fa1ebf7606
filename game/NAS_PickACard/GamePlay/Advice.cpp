#include "game/NAS_PickACard/GamePlay/Advice.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"

namespace Tarnwick::NASPickACard::GamePlay {

using namespace ModelRuntime;

namespace {

template<class Card> std::vector<InPlay<Card>> as(const CardList& cards) {
    std::vector<InPlay<Card>> all;
    for (auto& card : cards) all.push_back(std::static_pointer_cast<Card>(card));
    return all;
}

bool solves(const EventRoundChainDataContainer& sentence, ActionResult how) {
    auto reactions = sentence.SelectedTargetCards[0]->ReactionBundle.GetReactionSet(sentence.SelectedAcionCard->ActionCardType(), how);
    return std::ranges::any_of(reactions, [](auto& reaction) {
        auto* defeat = dynamic_cast<RuntimeReactionTargetDefets*>(reaction.get());
        return defeat && defeat->IsTargetDefets;
    });
}

bool solves(const EventRoundChainDataContainer& sentence) {
    return solves(sentence, sentence.IsActionSuccess() ? ActionResult::Success : ActionResult::Fail);
}

void sayHow(EventRoundChainDataContainer& sentence, AdverbList adverbs) {
    sentence.ActiveAdverbChains.clear();
    for (auto type : valuesOf<AdverbChainType>()) {
        if (adverbs.size() < 2 || !AdverbChainController::TryToCompleteChain(type, adverbs)) continue;
        sentence.ActiveAdverbChains.push_back(std::make_shared<RuntimeChainInfo>(type, adverbs));
        sentence.ActiveAdverbChains.back()->MoveNewCardsToChainingCards();
    }
    sentence.SelectedAdverbCards = std::move(adverbs);
}

CardList cardsOf(const EventRoundChainDataContainer& sentence) {
    CardList all;
    if (sentence.SelectedAcionCard) all.push_back(sentence.SelectedAcionCard);
    all.insert(all.end(), sentence.SelectedTargetCards.begin(), sentence.SelectedTargetCards.end());
    all.insert(all.end(), sentence.SelectedAdverbCards.begin(), sentence.SelectedAdverbCards.end());
    all.insert(all.end(), sentence.SelectedHeroFinishers.begin(), sentence.SelectedHeroFinishers.end());
    return all;
}

// Whoever has no heart left has lost, even if nobody stands there any more.
bool costsTheLastHeart(const EventRoundChainDataContainer& failing) {
    auto encounter = VARORAEventManager::Get();
    auto* event = encounter ? encounter->Event() : nullptr;
    auto reactions = failing.SelectedTargetCards[0]->ReactionBundle.GetReactionSet(
        failing.SelectedAcionCard->ActionCardType(), ActionResult::Fail);
    return event && std::ranges::any_of(reactions, [&](auto& reaction) {
        auto* damage = dynamic_cast<RuntimeReactionPlayerTakeDamage*>(reaction.get());
        return damage && !damage->IsTemporarlyDisabled && int(damage->DamageAmount) >= event->ActiveHeroHealth();
    });
}

// With each set of the adverbs that suit it, and each trick.
template<class Each> void sayInAllWays(EventRoundChainDataContainer& sentence, Each each) {
    auto action = sentence.SelectedAcionCard;
    auto adverbs = as<RunTimeAdverbCard>(sentence.ActiveHand.GetAdverbCardsMatchingColors(action->ColorList()));
    for (unsigned chosen = 0; chosen < 1u << adverbs.size(); ++chosen) {
        AdverbList some;
        for (std::size_t i = 0; i < adverbs.size(); ++i) if (chosen >> i & 1) some.push_back(adverbs[i]);
        sayHow(sentence, some);
        each(sentence);
        for (auto& trick : as<RunTimeHeroFinisherCard>(sentence.ActiveHand.GetListOfCards(NASCardType::HeroFinisher))) {
            if (!trick->CanSupportAction(action->ActionCardType()) || int(some.size()) < trick->AdverbChainCost) continue;
            sentence.SelectedHeroFinishers = {trick};
            each(sentence);
        }
        sentence.SelectedHeroFinishers.clear();
    }
}

// Each verb with each of those whom it suits.
template<class Each> void tryAll(const ActiveEventHand& hand, Each each) {
    auto targets = as<RunTimeCardNASTarget>(hand.GetListOfCards(NASCardType::Target));
    for (auto& action : as<RunTimeActionCard>(hand.GetListOfCards(NASCardType::Action)))
        for (auto& target : targets) {
            auto verb = action->ActionCardType();
            if (!target->GoesWith(verb)) continue;
            EventRoundChainDataContainer sentence(0, hand, 0);
            sentence.SelectedAcionCard = action;
            sentence.SelectedTargetCards = {target};
            auto taker = std::ranges::find_if(targets, [&](auto& other) { return other != target && other->CanTake(verb); });
            if (action->NumberOfTargetsRequire() > 1 && taker != targets.end()) sentence.SelectedTargetCards.push_back(*taker);
            if (sentence.IsValidChain()) sayInAllWays(sentence, each);
        }
}

}

CardList SentenceThatWorks(const EventRoundChainDataContainer& begun) {
    CardList shortest;
    tryAll(begun.ActiveHand, [&](auto& sentence) {
        auto cards = cardsOf(sentence);
        if (!shortest.empty() && cards.size() >= shortest.size()) return;
        if (solves(sentence) && StillMissing(cards, begun)) shortest = cards;
    });
    return shortest;
}

CardList StrongestSentence(const EventRoundChainDataContainer& begun) {
    CardList strongest;
    float most = 0;
    tryAll(begun.ActiveHand, [&](auto& sentence) {
        auto needed = PowerNeeded(sentence);
        float part = needed ? *sentence.TryGetCurrentHeroPower() / *needed : 0;
        auto cards = cardsOf(sentence);
        if ((!strongest.empty() && part <= most) || !StillMissing(cards, begun)) return;
        most = part;
        strongest = cards;
    });
    return strongest;
}

std::optional<float> PowerNeeded(const EventRoundChainDataContainer& chosen) {
    auto needed = chosen.TryGetPassThreholdValue();
    if (!needed || !solves(chosen, ActionResult::Success) || solves(chosen, ActionResult::Fail)) return {};
    bool wearsDown = chosen.SelectedAcionCard->BehaviourType() == ActionCardBehaviourType::Physical && !costsTheLastHeart(chosen);
    return wearsDown ? std::min(*needed, chosen.SelectedTargetCards[0]->CurrentHealth) : *needed;
}

std::string WhatWasMissing(const EventRoundChainDataContainer& lost) {
    if (!lost.IsValidChain() || lost.IsActionSuccess()) return "";
    if (!solves(lost, ActionResult::Success)) return "NEARLY_OTHER_CARD";
    bool isPair = std::ranges::any_of(lost.ActiveAdverbChains, [](auto& chain) { return chain->ChainComplete; });
    return lost.SelectedAdverbCards.empty() ? "NEARLY_SAY_HOW" : isPair ? "NEARLY_MORE" : "NEARLY_PAIR";
}

std::optional<CardList> StillMissing(const CardList& advice, const EventRoundChainDataContainer& chosen) {
    auto missing = advice;
    for (auto& card : cardsOf(chosen)) if (!std::erase(missing, card)) return {};
    auto& targets = chosen.SelectedTargetCards;                // whoever is given something must not be given away
    if (!targets.empty() && targets[0] != advice.at(1)) return {};
    return missing;
}

}
