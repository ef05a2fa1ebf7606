#include "game/minigames/skill/MinigamesPlaygroundManager.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "game/minigames/skill/MinigamesManager.h"

DESCRIBE(MinigamesPlaygroundManager)
DESCRIBE(GymGame, REQUIRED(Category_))

void MinigamesPlaygroundManager::PlayMinigame(const std::string& category, int level) {
    if (auto games = MinigamesManager::Get()) games->ConfigMinigames(category, level - 1, true);
}

void GymGame::Created() {
    int level = 0;
    for (auto& button : object().find("Levels")->children()) StartOnClick(*button, ++level);
    StartOnClick(*object().find("Window"), 1);
}

void GymGame::StartOnClick(Object& button, int level) {
    button.get<Button>()->OnClick.add(
        this, [this, level] { object().findAbove<MinigamesPlaygroundManager>()->PlayMinigame(Category_, level); });
}
