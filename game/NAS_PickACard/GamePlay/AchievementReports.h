// Reports what players do with their sentences, for the achievements.
#pragma once
#include "game/NAS_PickACard/GamePlay/RoundData.h"

namespace Tarnwick::NASPickACard::GamePlay {

void ReportSentence(const EventRoundChainDataContainer& sentence); // reports alliterations and finishers (special moves)
void ReportSolvedEvent(const EventRoundDataContainer& lastRound); // counts the win, both in general and for the last round's verb

}
