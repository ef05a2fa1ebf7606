// Lays buttons on a circle, each a copy of its template: three and more from the top on, against the clock; two beside each other. What is
// new comes rolling in. All go round with the wheel that they lie on.
#pragma once
#include "game/Game.h"

class WordWheelController : public Component {
public:
    void SpawnButtons(int number);             // in place of those that lie there
    void Roll() { mTurn = 1; }

private:
    void LateStep(float seconds) override;
    void SetUpButtonPositions();

    int NumberOfButtons_ = 4;
    Ref<Object> ButtonObject_;                 // the template
    float WheelRadius_ = 10;
    float Wider_ = 0;                          // by such a part of it for each piece after the third
    float Offset_ = -90;                       // degrees from the right to the first one, with the clock
    bool IsClockwise_ = false;
    bool KeepsBottomFree_ = false;             // four stand as a window's panes do, not as a star's points
    Ref<Object> Wheel_;                        // or none, and they rest
    float mTurn = 0;                           // how far it is from rest: 1 at first
    DESCRIBED(WordWheelController);
};
