// A panel of the card game, as its table tells it: for pictures of a single one.
#pragma once
#include "game/VelmoTheater/ComicPanelSequence.h"

// Who and what take part are names as in the cast and in VelmoTheater/Props; the hero comes first.
Tarnwick::MissionSystem::ComicPanel cardPanel(const std::string& panelId, const std::vector<std::string>& actors);

// Panel_Grandma_Chat_2 has other words for Panel_Grandma_Chat, and plays on its stage.
std::string stageOf(const std::string& panelId);
