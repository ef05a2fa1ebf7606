// Whoever stands about in the city for a while is shown who waits for them: a hand touches the nearest event, or the button that starts it.
// Where the event is far, or behind a button, arrows run along the pavement towards it.
// On the city walk's screen.
#pragma once
#include "game/Game.h"

class WayToEvent : public Component {
public:
    float Patience = 9;                        // seconds

private:
    void Step(float seconds) override;
    void Disabled() override { Forget(); }
    Ref<Object> Next() const;                  // to be touched; none while there is something else to do
    void Forget();
    bool CanBeTouched(const Object&) const;
    void ShowWay(Vector3 from, Vector3 to, bool isNear);

    Vector3 mPlace;                            // about which the hero has been for mRest seconds
    float mRest = 0;
    Ref<Object> mShown, mArrow;
    DESCRIBED(WayToEvent);
};
