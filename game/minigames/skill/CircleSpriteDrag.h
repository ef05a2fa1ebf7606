// An egg on a spoon. It comes to the finger, wherever that touches, and lies above it, so that it is seen. Its trail has the hero's
// colours.
#pragma once
#include "engine/screen/Input.h"
#include "game/Game.h"

namespace engine { class Trail; }

class CircleSpriteDrag : public Component, public PressHandler {
public:
    Vector2 Position() const;                  // the egg's, on the board
    void Hatch();                              // somebody bumped into it: hello!
    bool IsHeld() const { return mFinger != none; }

private:
    static constexpr int none = -1;

    void Started() override;
    void Step(float seconds) override;
    void Pressed(const Pointer&) override;
    void Released(const Pointer&) override;

    Ref<Object> Egg_, Chick_, Spoon_;          // the spoon carries the others
    Ref<Trail> Trail_;
    int mFinger = none;                        // that carries it: another one may rest on the screen
    DESCRIBED(CircleSpriteDrag);
};
