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

bool solves(const EventRoundChainDataContainer& sentence, ActionResult result) {
    auto reactions = sentence.SelectedTargetCards[0]->ReactionBundle.GetReactionSet(sentence.SelectedAcionCard->ActionCardType(), result);
    return std::ranges::any_of(reactions, [](auto& reaction) {
        auto* defeat = dynamic_cast<RuntimeReactionTargetDefets*>(reaction.get());
        return defeat && defeat->IsTargetDefets;
    });
}

ActionResult expectedResult(const EventRoundChainDataContainer& sentence) {
    return sentence.IsActionSuccess() ? ActionResult::Success : ActionResult::Fail;
}

void setAdverbs(EventRoundChainDataContainer& sentence, AdverbList adverbs) {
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

// Returns how many hearts the hero loses if this sentence has this result.
int heartsLost(const EventRoundChainDataContainer& sentence, ActionResult result) {
    int hearts = 0;
    for (auto& reaction :
        sentence.SelectedTargetCards[0]->ReactionBundle.GetReactionSet(sentence.SelectedAcionCard->ActionCardType(), result)) {
        auto* damage = dynamic_cast<RuntimeReactionPlayerTakeDamage*>(reaction.get());
        if (damage && !damage->IsTemporarlyDisabled) hearts = std::max(hearts, int(damage->DamageAmount));
    }
    return hearts;
}

// True if the hero loses all remaining health when this sentence fails. Then the encounter is lost, even if all targets are defeated.
bool costsTheLastHeart(const EventRoundChainDataContainer& sentence) {
    auto encounter = VARORAEventManager::Get();
    auto* event = encounter ? encounter->Event() : nullptr;
    return event && heartsLost(sentence, ActionResult::Fail) >= event->ActiveHeroHealth();
}

// Calls `each` for the sentence with every combination of matching adverbs, with and without each finisher that fits.
template<class Each> void forEachAdverbCombination(EventRoundChainDataContainer& sentence, Each each) {
    auto action = sentence.SelectedAcionCard;
    auto adverbs = as<RunTimeAdverbCard>(sentence.ActiveHand.GetAdverbCardsMatchingColors(action->ColorList()));
    for (unsigned mask = 0; mask < 1u << adverbs.size(); ++mask) {
        AdverbList chosenAdverbs;
        for (std::size_t i = 0; i < adverbs.size(); ++i) if (mask >> i & 1) chosenAdverbs.push_back(adverbs[i]);
        setAdverbs(sentence, chosenAdverbs);
        each(sentence);
        for (auto& finisher : as<RunTimeHeroFinisherCard>(sentence.ActiveHand.GetListOfCards(NASCardType::HeroFinisher))) {
            if (!finisher->CanSupportAction(action->ActionCardType()) || int(chosenAdverbs.size()) < finisher->AdverbChainCost) continue;
            sentence.SelectedHeroFinishers = {finisher};
            each(sentence);
        }
        sentence.SelectedHeroFinishers.clear();
    }
}

// Calls `each` for sentences that this hand allows: each action with each target that it fits, in all combinations with adverbs and
// finishers. If the action needs a second target, only the first suitable one is tried. Wild cards, narrative cards and mastermind cards
// aren't tried.
template<class Each> void forEachSentence(const ActiveEventHand& hand, Each each) {
    auto targets = as<RunTimeCardNASTarget>(hand.GetListOfCards(NASCardType::Target));
    for (auto& action : as<RunTimeActionCard>(hand.GetListOfCards(NASCardType::Action)))
        for (auto& target : targets) {
            auto verb = action->ActionCardType();
            if (!target->CanBePrimaryTarget(verb)) continue;
            EventRoundChainDataContainer sentence(0, hand, 0);
            sentence.SelectedAcionCard = action;
            sentence.SelectedTargetCards = {target};
            auto secondary = std::ranges::find_if(
                targets, [&](auto& other) { return other != target && other->CanBeSecondaryTarget(verb); });
            if (action->NumberOfTargetsRequire() > 1 && secondary != targets.end()) sentence.SelectedTargetCards.push_back(*secondary);
            if (sentence.IsValidChain()) forEachAdverbCombination(sentence, each);
        }
}

}

CardList SentenceThatWorks(const EventRoundChainDataContainer& partialSentence) {
    CardList shortest;
    forEachSentence(partialSentence.ActiveHand, [&](auto& sentence) {
        auto cards = cardsOf(sentence);
        if (!shortest.empty() && cards.size() >= shortest.size()) return;
        if (solves(sentence, expectedResult(sentence)) && RemainingCards(cards, partialSentence)) shortest = cards;
    });
    return shortest;
}

CardList BestSentence(const EventRoundChainDataContainer& partialSentence) {
    if (auto works = SentenceThatWorks(partialSentence); !works.empty()) return works;
    CardList safest;
    std::pair<int, float> bestRank;
    forEachSentence(partialSentence.ActiveHand, [&](auto& sentence) {
        auto needed = PowerNeeded(sentence);
        std::pair rank{-heartsLost(sentence, expectedResult(sentence)), needed ? *sentence.TryGetCurrentHeroPower() / *needed : 0};
        auto cards = cardsOf(sentence);
        if ((!safest.empty() && rank <= bestRank) || !RemainingCards(cards, partialSentence)) return;
        bestRank = rank;
        safest = cards;
    });
    return safest;
}

std::optional<float> PowerNeeded(const EventRoundChainDataContainer& sentence) {
    auto needed = sentence.TryGetPassThreholdValue();
    if (!needed || !solves(sentence, ActionResult::Success) || solves(sentence, ActionResult::Fail)) return {};
    bool damageAddsUp = sentence.SelectedAcionCard->BehaviourType() == ActionCardBehaviourType::Physical && !costsTheLastHeart(sentence);
    return damageAddsUp ? std::min(*needed, sentence.SelectedTargetCards[0]->CurrentHealth) : *needed;
}

std::string AdviceTextKey(const EventRoundChainDataContainer& lostSentence) {
    if (!lostSentence.IsValidChain() || lostSentence.IsActionSuccess()) return "";
    if (!solves(lostSentence, ActionResult::Success)) return "NEARLY_OTHER_CARD";
    bool isPair = std::ranges::any_of(lostSentence.ActiveAdverbChains, [](auto& chain) { return chain->ChainComplete; });
    return lostSentence.SelectedAdverbCards.empty() ? "NEARLY_SAY_HOW" : isPair ? "NEARLY_MORE" : "NEARLY_PAIR";
}

std::optional<CardList> RemainingCards(const CardList& advice, const EventRoundChainDataContainer& chosen) {
    auto remaining = advice;
    for (auto& card : cardsOf(chosen)) if (!std::erase(remaining, card)) return {};
    // Both sentences must have the same first target. Otherwise, "give the cake to the baker" would match "give the baker to the cake".
    auto& targets = chosen.SelectedTargetCards;
    if (!targets.empty() && targets[0] != advice.at(1)) return {};
    return remaining;
}

}
