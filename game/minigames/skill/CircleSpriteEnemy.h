// An enemy in the game Dexterity: a pigeon that mustn't touch the player's egg. The pigeon flies straight ahead, and bounces off the
// board's edges.
#pragma once
#include "game/Game.h"

class CircleSpriteEnemy : public Component {
public:
    void SetSpeed(Vector2 speed) { mSpeed = speed; }           // in board units per second; while the pigeon rests, it doesn't move
    void SetResting(bool rests) { mIsResting = rests; }
    Vector2 Position() const;
    bool IsNearEgg = false;

private:
    void Step(float seconds) override;
    Vector2 mSpeed;
    bool mIsResting = true;
    DESCRIBED(CircleSpriteEnemy);
};
