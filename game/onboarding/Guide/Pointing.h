// Shows players what to touch, with a hand or an arrow instead of text. All tutorials use it. Views contain a Pointing in front of their
// screens and behind their popups:
//   <template from="Prefabs/UI/Guide/Pointing"/>
//
//   pointing->Tap(card);                a hand taps the card, and rings spread from the card
//   pointing->Hold(card);               a hand stays on the card while a ring fills
//   pointing->Drag(word, place);        a hand drags the word to the place
//   pointing->Look(meter);              an arrow, for something to look at, not to touch
//   pointing->Look(meter, otherMeter);  the arrow alternates between both
//   pointing->Off();                    hides the hand or arrow
//
// The hand or arrow follows its target, also in the city, and disappears with it. The hand also disappears while a popup covers the target.
// If the target of an arrow is out of sight, the arrow is at the screen's edge. The hand is hidden while the player touches the screen,
// and comes back after a pause. For hints that only some players need, `waits` delays the first appearance, too.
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
    void DragTo(Ref<Object> place) { Drag(target, place); }                // shows how to drag the current target to this place
    void Off() { Show(Gesture::Nothing, {}); }

    Ref<Object> target, to;                    // to: where the target is dragged, or a second target
    Gesture gesture{};
    float waits = 0;                           // seconds until the hand or arrow appears for the first time
    bool isDark = false;                       // true: everything except the targets is dark
    bool blocks = false;                       // true: nothing except the targets can be touched

private:
    void Started() override { Show(gesture, target, to); }
    void LateStep(float seconds) override;
    void Show(Gesture, Ref<Object> target, Ref<Object> to = {});
    bool IsHandResting() const;
    bool IsCovered() const;
    Rectangle AreaOf(const Object&) const;     // the object's area on the screen, in local coordinates
    Vector2 ClampToScreen(Vector2 point) const;                // returns the nearest point that isn't too close to the screen's edge
    float HandAngle(const Rectangle& place) const;             // direction in which the hand points at `place`, in degrees
    void MoveSpotlight(const Rectangle& place, const Rectangle& goal, float seconds);
    void MoveHand(const Rectangle& place, const Rectangle& goal);
    void MoveRing(const Rectangle& place);
    void MoveArrow(const Rectangle& place);

    Ref<Spotlight> Light_;
    Ref<Object> Hand_, Touch_, Arrow_, Ring_, Carried_;
    float BackAfter_ = 2.5f;                   // seconds without a touch until the hand comes back
    // If the player's last touch was during a hint, the next hint appears after at most this many seconds.
    float NextAfter_ = 60;
    float mTime = 0;                           // seconds since the hand or arrow appeared; negative: seconds until it appears
    float mSpotlightProgress = 0;              // from 0 to 1; 1: only the targets are lit
    bool mWasHintFollowed = false;
    DESCRIBED(Pointing);
};

// Shows a tapping hand at the target, or hides it again. Uses the first active Pointing. Does nothing if there is none.
void PointAt(Ref<Object> target, bool isOn = true);
