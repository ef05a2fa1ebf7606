// Creates single comic panels of the card game from the tables of that game, for tests and screenshots.
#pragma once
#include "game/VelmoTheater/ComicPanelSequence.h"

// `actors` are names of characters and things, as in VelmoTheater/Characters (without _Theatre_Rig) and VelmoTheater/Props. The first actor
// is the hero.
Tarnwick::MissionSystem::ComicPanel cardPanel(const std::string& panelId, const std::vector<std::string>& actors);

// Returns Panel_Grandma_Chat for Panel_Grandma_Chat_2, which has other words.
std::string withoutVersion(const std::string& panelId);

// Returns the id of the panel's stage, which is its picture without texts. Panel_Grandma_Chat_2, for example, has the same stage as
// Panel_Grandma_Chat, unless it has a <picture> of its own.
std::string stageOf(const std::string& panelId);
