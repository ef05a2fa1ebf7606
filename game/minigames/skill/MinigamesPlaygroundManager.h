// The gym: every game of skill, as hard as one likes, for nothing but the fun of it.
#pragma once
#include "game/Game.h"

class MinigamesPlaygroundManager : public Component {
public:
    void PlayMinigame(std::string what);       // "Speed 2": the second level of the game for quick things
    DESCRIBED(MinigamesPlaygroundManager);
};
