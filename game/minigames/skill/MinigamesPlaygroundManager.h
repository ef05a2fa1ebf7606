// The gym: every game of skill, as hard as one likes, for nothing but the fun of it.
#pragma once
#include "game/Game.h"

class MinigamesPlaygroundManager : public Component {
public:
    void PlayMinigame(const std::string& category, int level); // from 1
    DESCRIBED(MinigamesPlaygroundManager);
};

// A game on its wall. The buttons below "Levels" start it, each in its own way, and its picture in the easiest one.
class GymGame : public Component {
    void Created() override;
    void LeadTo(Object& button, int level);
    std::string Category_;
    DESCRIBED(GymGame);
};
