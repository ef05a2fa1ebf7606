// What players do with their sentences counts towards their achievements.
#pragma once
#include "game/NAS_PickACard/GamePlay/RoundData.h"

namespace Tarnwick::NASPickACard::GamePlay {

void ReportSentence(const EventRoundChainDataContainer& played);               // words that begin alike, a hero's own trick, a good throw
void ReportSolvedEvent(const EventRoundDataContainer& lastRound);              // by kindness, a close look, a thing, or standing up to them

}
