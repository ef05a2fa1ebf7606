// An object in the city to which the player can send the hero with one touch, such as a coin or the picture above an event. Everywhere
// else, the hero only runs while the finger is down (see VelmoPlayerController). Players can touch the object's pictures, such as a speech
// bubble above it, and the area that Size and Centre describe.
//
//   <object name="Coin"><HeroGoal Size="1 1.1" Centre="0 0.6"/></object>
#pragma once
#include "game/Game.h"

class HeroGoal : public Component {
public:
    Vector2 Size{1.2f, 2};                     // size of the area that can be touched besides the pictures, in metres
    Vector2 Centre{0, 1};                      // centre of this area, relative to the object, in metres
    float StopDistance = 0;                    // the hero stops so many metres beside the object; 0: at the object itself
    bool IsEvent = false;                      // true for events: hints lead to them
    bool ComesFirst = false;                   // hints lead to this event before all others

    Vector3 StandPoint(Vector3 from) const;    // returns the point where a hero who comes from `from` stops

    // Returns the goal that a finger at this point means. Null if it means none, or something in front of a goal, such as a button.
    static Ref<HeroGoal> FindUnder(Vector2 finger);
    // Returns the event nearest to `from`, but prefers events with ComesFirst; null if there is no event.
    static Ref<HeroGoal> NearestEvent(Vector3 from);

private:
    // Returns how far the finger is from the centre of the area. 1: at its edge; more: outside.
    float DistanceFrom(Vector2 finger) const;
    DESCRIBED(HeroGoal);
};
