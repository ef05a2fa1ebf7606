// Something in the city that a finger may mean: a coin, the sign of an event, a girl who calls. One touch, and the hero runs there.
// Anywhere else a finger leads them for as long as it is down.
//
//   <object name="Coin"><HeroGoal Size="1 1.1" Over="0.6"/></object>
#pragma once
#include "game/Game.h"

class HeroGoal : public Component {
public:
    Vector2 Size{1.2f, 2};                     // of what can be touched, in metres
    float Over = 1;                            // the ground: its middle
    float Beside = 0;                          // metres that the hero keeps from it
    bool IsEvent = false;                      // somebody waits for the hero here
    bool LeadsOn = false;                      // and the story can't go on without it

    bool IsUnder(Vector2 finger) const;
    Vector3 StandPoint(Vector3 from) const;    // for whoever comes from there

    static Ref<HeroGoal> Touched(Vector2 finger);              // the nearest to the viewer; none when the finger means the street
    static Ref<HeroGoal> NearestEvent(Vector3 from);           // or none. What leads on comes before all others

private:
    DESCRIBED(HeroGoal);
};
