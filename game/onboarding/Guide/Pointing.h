// Shows players what to touch, with a hand or an arrow instead of text. All tutorials use it. Views contain a Pointing in front of their
// screens and behind their popups:
//   <template from="Prefabs/UI/Guide/Pointing"/>
//
// A hint is shown until the returned object is destroyed, so keep it in a member:
//
//   mHint = PointAt({.tap = card});                   a hand taps the card, and rings spread from the card
//   mHint = PointAt({.tap = card, .after = 8});       the same, but the hand only appears after 8 seconds
//   mHint = PointAt({.hold = card});                  a hand stays on the card while a ring fills
//   mHint = PointAt({.drag = word, .to = place});     a hand drags the word to the place
//   mHint = PointAt({.look = meter});                 an arrow, for something to look at, not to touch
//   mHint = nullptr;                                  ends the hint
//
// If there are several hints, tutorials come before suggestions, and later hints before earlier ones. When a hint ends, or its target
// disappears, the next one is shown.
//
// The hand or arrow follows its target, also in the city, and disappears with it. The hand also disappears while a popup covers the target.
// If the target of an arrow is out of sight, the arrow is at the screen's edge. The hand is hidden while the player touches the screen,
// and comes back after a pause.
#pragma once
#include "game/Game.h"
#include <memory>

class Spotlight;

ENUM(Gesture, Nothing, Tap, Hold, Drag, Look)

struct HintSettings {
    Ref<Object> tap, hold, drag, look;         // the target; only one of them is set
    Ref<Object> to;                            // for `drag`: the place to which the target is dragged; otherwise a second target
    float after = 0;                           // seconds until the hand or arrow appears. Players who are faster don't see it
    bool isTutorial = false;                   // false: a suggestion
    bool isDark = false;                       // true: everything except the targets is dark
    bool blocks = false;                       // true: nothing except the targets can be touched
};
using Hint = std::shared_ptr<const HintSettings>;

class Pointing : public Component {
public:
    [[nodiscard]] Hint Show(const HintSettings&);              // returns null if the target is null

    // The hint that is shown now. If there is none, `gesture` is Nothing, and `target` is null.
    Ref<Object> target, to;
    Gesture gesture{};
    bool blocks = false;

private:
    void LateStep(float seconds) override;
    void ChooseHint();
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
    std::vector<std::weak_ptr<const HintSettings>> mHints;     // the latest hint is the last
    std::weak_ptr<const HintSettings> mShown;
    HintSettings mSettings;                    // of the shown hint
    float mTime = 0;                           // seconds since the hand or arrow appeared; negative: seconds until it appears
    float mSpotlightProgress = 0;              // from 0 to 1; 1: only the targets are lit
    bool mWasHintFollowed = false;
    DESCRIBED(Pointing);
};

// Shows the hint with the first active Pointing. Returns null if there is none.
[[nodiscard]] Hint PointAt(const HintSettings&);
