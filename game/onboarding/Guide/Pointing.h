// Shows what to touch, without a word. All tutorials point with this one; each view has it once, over its screens and below its
// popups: <template from="Prefabs/UI/Guide/Pointing"/>.
//
//   pointing->Tap(card);                a hand taps it, and rings go out from it
//   pointing->Hold(card);               a hand stays on it while a ring fills
//   pointing->Drag(word, place);        a hand draws it there
//   pointing->Look(meter);              an arrow: there is something to see, and nothing to touch
//   pointing->Look(meter, otherMeter);  now this one, now that one
//   pointing->Off();
//
// It goes where its target goes, also in the city, and disappears with it, or while a popup keeps touches from it. What is out of sight
// has the arrow at the screen's edge.
// While a finger is down the hand is away; it comes back when the player has done nothing for a while. `waits` lets it stay away at
// first, for hints that only those need who don't find the way themselves.
#pragma once
#include "game/Game.h"

class Spotlight;

ENUM(Gesture, Nothing, Tap, Hold, Drag, Look)

class Pointing : public Component {
public:
    void Tap(Ref<Object> target) { Show(Gesture::Tap, target); }
    void Hold(Ref<Object> target) { Show(Gesture::Hold, target); }
    void Look(Ref<Object> target, Ref<Object> other = {}) { Show(Gesture::Look, target, other); }
    void Drag(Ref<Object> target, Ref<Object> to) { Show(Gesture::Drag, target, to); }
    void DragTo(Ref<Object> place) { Drag(target, place); }                // what it points at already
    void Off() { Show(Gesture::Nothing, {}); }

    Ref<Object> target, to;                    // to: where it is to be dragged
    Gesture gesture{};
    float waits = 0;                           // seconds until it shows itself
    bool isDark = false;                       // all else lies in the shade
    bool blocks = false;                       // and can't be touched

private:
    void Started() override { Show(gesture, target, to); }
    void LateStep(float seconds) override;
    void Show(Gesture, Ref<Object> target, Ref<Object> to = {});
    bool Rests() const;
    bool IsCovered() const;
    Rectangle PlaceOf(const Object&) const;                    // as it is seen, in our own coordinates
    Vector2 Inside(Vector2 point) const;                       // the nearest that is well on the screen
    float Reach(const Rectangle& place) const;                 // the angle at which the hand comes
    void MoveLight(const Rectangle& place, const Rectangle& goal, float seconds);
    void MoveHand(const Rectangle& place, const Rectangle& goal);
    void MoveRing(const Rectangle& place);
    void MoveArrow(const Rectangle& place);

    Ref<Spotlight> Light_;
    Ref<Object> Hand_, Touch_, Arrow_, Ring_, Carried_;
    float BackAfter_ = 2.5f;                   // seconds without a touch
    float NextAfter_ = 60;                     // seconds for who has just done what it showed, where it `waits` longer
    float mTime = 0, mLit = 0;
    bool mIsFollowed = false;
    DESCRIBED(Pointing);
};

// The view's own one taps there, or no longer does. A view without one shows nothing.
void PointAt(Ref<Object> target, bool isOn = true);
