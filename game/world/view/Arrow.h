// A band of arrows on the ground, which run along it, and are gone after a while. It looks the way that its object does.
//
//   <object name="Arrow"><Arrow textureSpeed="0.35" lifeSpan="9"/><object name="Band" rotation="90 0 0">... its arrows</object></object>
#pragma once
#include "game/Game.h"

class Arrow : public Component {
public:
    float textureSpeed = 0.35f;                // of the band's length, each second
    float lifeSpan = 9;                        // seconds
    float Length = 3.2f;                       // metres

private:
    void LateStep(float seconds) override;
    float mTime = 0;
    DESCRIBED(Arrow);
};
