// Reports what players do with their sentences, for the achievements.
#pragma once
#include "game/NAS_PickACard/GamePlay/RoundData.h"

namespace Tarnwick::NASPickACard::GamePlay {

void ReportSentence(const EventRoundChainDataContainer& sentence);             // reports alliterations, finishers and successful throws
void ReportSolvedEvent(const EventRoundDataContainer& lastRound); // the verb of the last round decides which achievement makes progress

}
