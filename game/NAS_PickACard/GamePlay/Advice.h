// For who has lost the same encounter before: a sentence that works, made of the cards that were dealt.
#pragma once
#include "game/NAS_PickACard/GamePlay/RoundData.h"

namespace Tarnwick::NASPickACard::GamePlay {

// The verb, whom it is for, and no more words than it takes. None, when nothing in this hand will do.
CardList SentenceThatWorks(const ActiveEventHand&);

}
