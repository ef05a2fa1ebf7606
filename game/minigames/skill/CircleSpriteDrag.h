// An egg on a spoon. The player can touch any point of the board, and the egg moves to a place just above the finger, where it remains
// visible. The trail behind the egg has the hero's colours.
#pragma once
#include "engine/screen/Input.h"
#include "game/Game.h"

namespace engine { class Trail; }

class CircleSpriteDrag : public Component, public PressHandler {
public:
    Vector2 Position() const;                  // position of the egg, in board units
    void Hatch();                              // replaces the egg by a chick, after a pigeon has bumped into it

private:
    static constexpr int none = -1;

    void Started() override;
    void Step(float seconds) override;
    void Pressed(const Pointer&) override;
    void Released(const Pointer&) override {}

    Ref<Object> Egg_, Chick_, Spoon_, Halo_;   // Spoon_ is the parent of the others. Halo_ is visible while the player holds the egg
    Ref<Trail> Trail_;
    int mFinger = none;                        // number of the finger that carries the egg; other fingers may rest on the screen
    DESCRIBED(CircleSpriteDrag);
};
