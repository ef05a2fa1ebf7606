// Gives hints to a player who stands still in the city for a while. Belongs on the screen of city walks.
//
// A hand points at the nearest event, or at the button that starts it. If the event is far away, or hidden behind a button, arrows on the
// pavement lead towards the event. If the player has enough coins for a visit to the word shop, the hand points at the shop's button.
#pragma once
#include "game/onboarding/Guide/Pointing.h"
#include <optional>

class WayToEvent : public Component {
public:
    float Patience = 9;                        // seconds until the first hint
    float NextAfter = 2;                       // seconds until the next hint, if the player has followed the last one

private:
    void Step(float seconds) override;
    void Disabled() override { RemoveHint(); }
    void Enabled() override { mHasWordsToBuy.reset(); }
    Ref<Object> FindHintTarget();              // returns the object at which the hand should point; null while the player is busy
    Ref<Object> FindShopButton();
    float HintDelay() const { return mWasHintFollowed ? NextAfter : Patience; }
    void RemoveHint();
    bool CanBeTouched(const Object&) const;
    bool IsCovered(Vector3 place) const;
    void ShowArrows(Vector3 from, Vector3 to, bool isNear);

    Vector3 mPlace;                            // the hero has been near this point for mIdleSeconds
    float mIdleSeconds = 0;
    bool mWasHintFollowed = false;
    // Whether the word shop has words that the player can buy. Unknown until it is needed, because looking takes too long for every frame.
    std::optional<bool> mHasWordsToBuy;
    Ref<Object> mHintTarget, mArrow;
    Hint mHint;
    DESCRIBED(WayToEvent);
};
