#include "game/minigames/skill/MinigamesPlaygroundManager.h"
#include "engine/core/Describe.h"
#include "game/minigames/skill/MinigamesManager.h"
#include <sstream>

DESCRIBE(MinigamesPlaygroundManager, OPERATION_WITH(PlayMinigame, std::string))

void MinigamesPlaygroundManager::PlayMinigame(std::string what) {
    std::istringstream words(what);
    std::string category;
    int level = 1;
    words >> category >> level;
    if (auto games = MinigamesManager::Get()) games->ConfigMinigames(category, level - 1, true);
}
