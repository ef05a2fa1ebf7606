// Whoever stands about in the city for a while is shown who waits for them: a hand touches the nearest event, or the button that starts it.
// Where the event is far, or behind a button, arrows run along the pavement towards it. Once in each part of a story, after its first
// event, it leads to the word shop instead, if the pocket is full, a word is left to buy, and the story waits for nobody. Nobody has to
// go.
// On the city walk's screen.
#pragma once
#include "game/Game.h"

class WayToEvent : public Component {
public:
    float Patience = 9;                        // seconds
    float NextAfter = 2;                       // for who goes where it leads

private:
    void Started() override;
    void Step(float seconds) override;
    void Disabled() override { Forget(); }
    Ref<Object> Next() const;                  // to be touched; none while there is something else to do
    Ref<Object> Shop() const;                  // none when it was shown
    float Waits() const { return mIsFollowed ? NextAfter : Patience; }
    void Forget();
    bool CanBeTouched(const Object&) const;
    bool IsBelowButton(Vector3 place) const;
    void ShowWay(Vector3 from, Vector3 to, bool isNear);

    Vector3 mPlace;                            // about which the hero has been for mRest seconds
    float mRest = 0;
    bool mIsFollowed = false, mIsShopEmpty = false;
    Ref<Object> mShown, mArrow;
    DESCRIBED(WayToEvent);
};
