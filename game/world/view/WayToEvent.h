// Gives hints to a player who stands still in the city for a while. Belongs on the screen of city walks.
//
// A hand points at the nearest event, or at the button that starts it. If the event is far away, or hidden behind a button, arrows on the
// pavement lead towards the event. If the player has many coins, the hand points at the button of the word shop instead.
#pragma once
#include "game/onboarding/Guide/Pointing.h"

class WayToEvent : public Component {
public:
    float Patience = 9;                        // seconds until the first hint
    float NextAfter = 2;                       // seconds until the next hint, if the player has followed the last one

private:
    void Step(float seconds) override;
    void Disabled() override { RemoveHint(); }
    Ref<Object> FindHintTarget() const;        // returns the object at which the hand should point; null while the player is busy
    float HintDelay() const { return mWasHintFollowed ? NextAfter : Patience; }
    void RemoveHint();
    bool CanBeTouched(const Object&) const;
    bool IsCovered(Vector3 place) const;
    void ShowArrows(Vector3 from, Vector3 to, bool isNear);

    Vector3 mPlace;                            // the hero has been near this point for mIdleSeconds
    float mIdleSeconds = 0;
    bool mWasHintFollowed = false;
    Ref<Object> mHintTarget, mArrow;
    Hint mHint;
    DESCRIBED(WayToEvent);
};
