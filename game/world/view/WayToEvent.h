// Gives hints to a player who stands still in the city for a while. A hand points at the nearest event, or at the button that starts it. If
// the event is far away, or hidden behind a button, arrows on the pavement lead towards the event. If an event of this part of the story
// was already played, the hand points at the button of the word shop instead, provided that the player has enough coins, a word is left to
// buy, and no event is needed to continue the story. It does this only once until the player leaves the story. Belongs on the screen of
// city walks.
#pragma once
#include "game/Game.h"

class WayToEvent : public Component {
public:
    float Patience = 9;                        // seconds until the first hint
    float NextAfter = 2;                       // seconds until the next hint, if the player has followed the last one

private:
    void Started() override;
    void Step(float seconds) override;
    void Disabled() override { RemoveHint(); }
    Ref<Object> FindHintTarget() const;        // object to point at; null while the player is busy
    Ref<Object> FindShopHint() const;          // button of the word shop; null if the player needs no hint to it
    float HintDelay() const { return mWasHintFollowed ? NextAfter : Patience; }
    void RemoveHint();
    bool CanBeTouched(const Object&) const;
    bool IsBelowButton(Vector3 place) const;
    void ShowArrows(Vector3 from, Vector3 to, bool isNear);

    Vector3 mPlace;                            // the hero has been near this point for mIdleSeconds
    float mIdleSeconds = 0;
    bool mWasHintFollowed = false, mIsShopEmpty = false;
    Ref<Object> mHintTarget, mArrow;
    DESCRIBED(WayToEvent);
};
