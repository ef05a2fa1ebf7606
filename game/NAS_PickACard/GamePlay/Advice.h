// Finds out which sentences would defeat a target. The power bar shows the power that a sentence needs. Players who hesitate, or have lost
// the encounter twice, get complete sentences as hints.
#pragma once
#include "game/NAS_PickACard/GamePlay/RoundData.h"

namespace Tarnwick::NASPickACard::GamePlay {

// SentenceThatWorks and StrongestSentence return all cards of a sentence that contains the cards chosen so far: first the action, then the
// targets, the adverbs, and the finisher.

// Returns the shortest sentence that defeats its target. Empty if there is none.
CardList SentenceThatWorks(const EventRoundChainDataContainer& partialSentence);
// For hands without such a sentence: returns the sentence that comes nearest to the power it needs. Playing it still helps, because damage
// to strong targets adds up, and the next hand may be better. Empty if the chosen cards fit no sentence.
CardList StrongestSentence(const EventRoundChainDataContainer& partialSentence);

// Returns the power that this sentence needs to defeat its target. Nullopt if it has no action or target yet, always works, or never works.
std::optional<float> PowerNeeded(const EventRoundChainDataContainer& sentence);

// Returns the key of a text that tells the player what the lost sentence lacked. Empty if the sentence was strong enough.
std::string AdviceTextKey(const EventRoundChainDataContainer& lostSentence);

// Returns the cards of `advice` that the player hasn't chosen yet, in order. Nullopt if the player has chosen an action, target, adverb or
// finisher that isn't part of `advice`, or a different first target. Other chosen cards make no difference.
std::optional<CardList> RemainingCards(const CardList& advice, const EventRoundChainDataContainer& chosen);

}
