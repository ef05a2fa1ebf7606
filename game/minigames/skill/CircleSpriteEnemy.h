// A pigeon that is in the way. It goes straight on, and turns at the board's edges.
#pragma once
#include "game/Game.h"

class CircleSpriteEnemy : public Component {
public:
    void Push(Vector2 speed) { mSpeed = speed; }               // in units of the board, a second; none: it rests
    Vector2 Position() const;
    bool IsNearEgg = false;

private:
    void Step(float seconds) override;
    Vector2 mSpeed;
    DESCRIBED(CircleSpriteEnemy);
};
