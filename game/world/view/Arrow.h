// A row of arrows on the ground. The arrows move in the direction in which the object looks, and disappear after a while.
//
//   <object name="Arrow"><Arrow textureSpeed="0.35" lifeSpan="9"/><object name="Band" rotation="90 0 0">... its arrows</object></object>
#pragma once
#include "game/Game.h"

class Arrow : public Component {
public:
    float textureSpeed = 0.35f;                // speed at which the arrows move: fraction of the row's length per second
    float lifeSpan = 9;                        // seconds until the arrows disappear
    float Length = 3.2f;                       // length of the row in metres

private:
    void LateStep(float seconds) override;
    float mTime = 0;
    DESCRIBED(Arrow);
};
