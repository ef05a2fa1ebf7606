// What would work: for the power bar, and, for who has lost the same encounter before, a whole sentence of the cards that were dealt.
#pragma once
#include "game/NAS_PickACard/GamePlay/RoundData.h"

namespace Tarnwick::NASPickACard::GamePlay {

// Both go on from the cards that are chosen already.
// The verb, whom it is for, and no more words than it takes. None, when nothing in this hand will do.
CardList SentenceThatWorks(const EventRoundChainDataContainer& begun);
// When none works: tough ones are worn down, and the next hand may be better. None, when the verb suits nobody.
CardList StrongestSentence(const EventRoundChainDataContainer& begun);

// The power with which this verb solves it. None where it does so anyway, or never.
std::optional<float> PowerNeeded(const EventRoundChainDataContainer& chosen);

// For who has lost with this sentence: the key of a text that names what it lacked. Empty when it was strong enough.
std::string WhatWasMissing(const EventRoundChainDataContainer& lost);

// What has to be added to the chosen cards, in this order. Nullopt when they are the beginning of another sentence.
std::optional<CardList> StillMissing(const CardList& advice, const EventRoundChainDataContainer& chosen);

}
