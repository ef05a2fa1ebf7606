// Lays what its object holds on a circle: three from the top on, two beside each other, more on a larger one. What is new comes rolling in.
// All go round with the wheel that they lie on.
#pragma once
#include "game/Game.h"

class WordWheelController : public Component {
public:
    void Roll() { mTurn = 1; }

private:
    void LateStep(float seconds) override;
    void SetUpButtonPositions();

    float WheelRadius_ = 10;
    Ref<Object> Wheel_;                        // or none, and they rest
    float mTurn = 0;                           // how far it is from rest: 1 at first
    DESCRIBED(WordWheelController);
};
