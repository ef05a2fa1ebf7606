// An object in the city to which the player can send the hero with one touch, such as a coin or the picture above an event. Everywhere
// else, the hero only runs while the finger is down (see VelmoPlayerController).
//
//   <object name="Coin"><HeroGoal Size="1 1.1" CentreHeight="0.6"/></object>
#pragma once
#include "game/Game.h"

class HeroGoal : public Component {
public:
    Vector2 Size{1.2f, 2};                     // size of the touchable area, in metres
    float CentreHeight = 1;                    // height of this area's centre above the ground, in metres
    float StopDistance = 0;                    // the hero stops so many metres beside the object; 0: at the object itself
    bool IsEvent = false;                      // true for events: hints lead to them
    bool IsRequired = false;                   // the story can't go on without this event

    bool IsUnder(Vector2 finger) const;
    Vector3 StandPoint(Vector3 from) const;    // returns the point where a hero who comes from `from` stops

    static Ref<HeroGoal> FindUnder(Vector2 finger);            // returns the goal nearest to the camera; null if the finger touches none
    // Returns the event nearest to `from`, but prefers events with IsRequired; null if there is no event.
    static Ref<HeroGoal> NearestEvent(Vector3 from);

private:
    DESCRIBED(HeroGoal);
};
