// Put this on a button that goes back or closes something. The key Escape, or a device's own back key, then presses the button. This
// doesn't work while a finger couldn't press the button either, for example because a popup covers it.
#pragma once
#include "game/Game.h"

class BackKey : public Component {
public:
    // True if the back key was pressed in this frame, and nothing has reacted yet. The caller must react then: further calls return false.
    // Only call this in LateStep or in a routine, after all buttons had their turn.
    static bool TakeUnhandled();

private:
    void Step(float) override;
    DESCRIBED(BackKey);
};
