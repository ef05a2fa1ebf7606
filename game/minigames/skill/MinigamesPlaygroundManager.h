// The gym, where players can practise every skill game at any level.
#pragma once
#include "game/Game.h"

class MinigamesPlaygroundManager : public Component {
public:
    void PlayMinigame(const std::string& category, int level); // `level`: 1 to 4
    DESCRIBED(MinigamesPlaygroundManager);
};

// Starts one of the skill games in the gym. Each child of the object "Levels" is a button for one level; a click on the game's picture
// starts level 1.
class GymGame : public Component {
    void Created() override;
    void StartOnClick(Object& button, int level);
    std::string Category_;
    DESCRIBED(GymGame);
};
