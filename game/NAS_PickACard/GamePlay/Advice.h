// Finds out which sentences would defeat a target. The power bar shows the power that a sentence needs. If players hesitate, or have lost
// the encounter twice, a hand points at the cards of a good sentence, one after the other.
#pragma once
#include "game/NAS_PickACard/GamePlay/RoundData.h"

namespace Tarnwick::NASPickACard::GamePlay {

// SentenceThatWorks and BestSentence return all cards of a sentence: first the action, then the targets, the adverbs and the finisher.
// The sentence contains all cards of these types that are already chosen.

// Returns the shortest sentence that defeats its target even without damage from earlier rounds. Empty if none is found.
CardList SentenceThatWorks(const EventRoundChainDataContainer& partialSentence);
// Returns SentenceThatWorks() or, for hands without such a sentence, the one that costs the fewest hearts. If there are several, returns
// the one that comes nearest to the power it needs. Playing it still helps, because damage to strong targets adds up, and the next hand may
// be better. Empty if the chosen cards fit no sentence.
CardList BestSentence(const EventRoundChainDataContainer& partialSentence);

// Returns the power that this sentence needs to defeat its target. Returns nullopt if the sentence has no action or no target yet. Also
// returns nullopt if the sentence defeats the target with any power, or can't defeat it at all.
std::optional<float> PowerNeeded(const EventRoundChainDataContainer& sentence);

// Returns a key such as "NEARLY_PAIR". The texts NEARLY_PAIR_1 and NEARLY_PAIR_2 tell the player what the lost sentence lacked. Empty if
// the sentence was strong enough.
std::string AdviceTextKey(const EventRoundChainDataContainer& lostSentence);

// Returns the cards of `advice` that the player hasn't chosen yet, in the same order. Nullopt if the player has chosen an action, target,
// adverb or finisher that isn't part of `advice`, or a different first target. Other chosen cards make no difference.
std::optional<CardList> RemainingCards(const CardList& advice, const EventRoundChainDataContainer& chosen);

}
