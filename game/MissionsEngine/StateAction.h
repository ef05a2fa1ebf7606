// A verb that the player can use on an object of a room, when the hero is good enough at it.
#pragma once
#include "game/Game.h"

namespace Tarnwick::NAS {

ENUM(MinigameLevel, Level1, Level2, Level3, Level4)

struct StateAction {
    Text Action;
    NAS::MinigameLevel MinigameLevel{};
    bool UseCategoryLevel = false;         // it takes a hero whose stat of this category has this level
    int Level = 0;
    Text Category;

    explicit StateAction(Text action = {}) : Action(std::move(action)) {}
    DESCRIBED(StateAction);
};

}
