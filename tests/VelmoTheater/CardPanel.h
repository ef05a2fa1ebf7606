// A panel of the card game, as its table tells it: for pictures of a single one.
#pragma once
#include "game/VelmoTheater/ComicPanelSequence.h"

// Who and what take part are names as in the cast and in VelmoTheater/Props; the hero comes first.
Tarnwick::MissionSystem::ComicPanel cardPanel(const std::string& panelId, const std::vector<std::string>& actors);
