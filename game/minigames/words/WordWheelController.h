// Arranges copies of a button template on a circle. By default, three or more buttons are arranged anticlockwise from the top; two buttons
// are side by side. After a call of Roll(), the buttons roll to their places. If Wheel_ is set, the buttons turn with this object.
#pragma once
#include "game/Game.h"

class WordWheelController : public Component {
public:
    void SpawnButtons(int number);             // replaces the current buttons by `number` new ones
    void Roll() { mTurn = 1; }                 // starts the animation in which the buttons roll to their places

private:
    void LateStep(float seconds) override;
    void SetUpButtonPositions();

    int NumberOfButtons_ = 4;
    Ref<Object> ButtonObject_;                 // template of a button
    float WheelRadius_ = 10;
    float Wider_ = 0;                          // how much the radius grows for each button after the third, as a fraction
    float Offset_ = -90;                       // clockwise angle from the right to the first of three or more buttons, in degrees
    bool IsClockwise_ = false;
    bool KeepsBottomFree_ = false; // true: four buttons form a square, with two buttons above and two below, instead of one at the bottom
    Ref<Object> Wheel_;                        // object with which the buttons turn; null: they don't turn
    float mTurn = 0;                           // the part of the roll-in animation that is left, 1 to 0
    DESCRIBED(WordWheelController);
};
