// An action that the player can do with an object in a room, if the hero's level is high enough.
#pragma once
#include "game/Game.h"

namespace Tarnwick::NAS {

ENUM(MinigameLevel, Level1, Level2, Level3, Level4)

struct StateAction {
    Text Action;
    NAS::MinigameLevel MinigameLevel{};
    bool UseCategoryLevel = false;         // true: the hero needs this Level in this Category
    int Level = 0;
    Text Category;

    explicit StateAction(Text action = {}) : Action(std::move(action)) {}
    DESCRIBED(StateAction);
};

}
