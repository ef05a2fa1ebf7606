// A pigeon that is in the way. It goes straight on, and turns at the board's edges.
#pragma once
#include "game/Game.h"

class CircleSpriteEnemy : public Component {
public:
    void Push(Vector2 speed) { mSpeed = speed; }               // in units of the board, a second; it is off as soon as it may
    void Rest(bool rests) { mRests = rests; }
    Vector2 Position() const;
    Vector2 PositionIn(float seconds) const;   // once it is off
    bool IsNearEgg = false;

private:
    void Step(float seconds) override;
    Vector2 mSpeed;
    bool mRests = true;
    DESCRIBED(CircleSpriteEnemy);
};
