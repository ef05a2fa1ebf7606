// Moves the object that it is on to one of two positions on the screen, without animation.
#pragma once
#include "game/Game.h"

struct RectTransformState {
    Vector2 MinAnchors, MaxAnchors, AnchoredPosition;
    DESCRIBED(RectTransformState);
};

class DualStatesRectTransform : public Component {
public:
    enum States { State01, State02 };
    void SetValue(States state);

private:
    RectTransformState TransFormValue01, TransFormValue02;
    DESCRIBED(DualStatesRectTransform);
};
