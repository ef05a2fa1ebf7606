// Gives hints to a player who stands still in the city for a while. Belongs on the screen of city walks.
//
// A hand points at the nearest event, or at the button that starts it. If the event is far away, or hidden behind a button, arrows on the
// pavement lead towards the event.
//
// The hand can also point at the button of the word shop. This hint isn't repeated until the player has left the act. Its conditions are:
// the player has already played an event of this act, has enough coins for some words, and doesn't own all words yet, and none of the
// events in the city is needed to continue the story.
#pragma once
#include "game/onboarding/Guide/Pointing.h"

class WayToEvent : public Component {
public:
    float Patience = 9;                        // seconds until the first hint
    float NextAfter = 2;                       // seconds until the next hint, if the player has followed the last one

private:
    void Started() override;
    void Step(float seconds) override;
    void Disabled() override { RemoveHint(); }
    Ref<Object> FindHintTarget() const;        // returns the object at which the hand should point; null while the player is busy
    Ref<Object> FindShopHint() const;          // returns the button of the word shop; null if the player needs no hint to the shop
    float HintDelay() const { return mWasHintFollowed ? NextAfter : Patience; }
    void RemoveHint();
    bool CanBeTouched(const Object&) const;
    bool IsBelowButton(Vector3 place) const;
    void ShowArrows(Vector3 from, Vector3 to, bool isNear);

    Vector3 mPlace;                            // the hero has been near this point for mIdleSeconds
    float mIdleSeconds = 0;
    bool mWasHintFollowed = false, mIsShopEmpty = false;
    Ref<Object> mHintTarget, mArrow;
    Hint mHint;
    DESCRIBED(WayToEvent);
};
