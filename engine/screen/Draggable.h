// Things to take with a finger, and places to drop them.
//
//   <object name="Word" size="200 100"><Draggable tile="Tile" slots="Gap" OnTap="Words.Next"/><object name="Tile"
//   at="fill"><Image/></object></object> <object name="Gap" size="200 100"><DropSlot OnDrop="Sentence.Say"/></object>
#pragma once
#include "engine/core/List.h"
#include "engine/screen/Input.h"
#include <optional>

namespace engine {

class DropSlot;

// It swells when it is touched, keeps above the finger so that it can be read, and is easy on small hands: near enough is right.
// Let go elsewhere it glides home, and from its slot it can be taken again. In a list that scrolls, a drag along the list scrolls it,
// and one across, or straight to one of its slots, takes the tile, which is seen outside of the list too.
//
// The object itself is the resting place, which lists and rows may move; what is seen is its tile.
class Draggable : public Component, public PressHandler, public ClickHandler, public DragHandler {
public:
    Ref<Object> tile;                          // its child
    List<Ref<DropSlot>> slots;                 // where it may go; empty: to any
    Ref<DropSlot> favourite;                   // of several that are near enough, this one
    bool isAvailable = true;

    Event<> OnPress, OnTap, OnLift;
    Event<Ref<DropSlot>> OnDrop;               // it lies in its place
    Event<> OnMiss;

    Ref<DropSlot> slot() const { return mSlot; }           // that it lies in, or glides to; none: at home, or held
    void goHome();                             // from its slot; it is there at once when nobody sees it
    void goTo(Ref<DropSlot>);                  // by itself, as if it had been dropped there

    void Pressed(const Pointer&) override;
    void Released(const Pointer&) override { mIsPressed = false; }
    void Clicked(const Pointer&) override;
    bool WantsDrag(const Pointer&) const override;
    void DragStarted(const Pointer&) override;
    void Dragged(const Pointer&) override;
    void DragEnded(const Pointer&) override;

private:
    void Started() override;
    void Disabled() override;
    void LateStep(float seconds) override;
    void leaveHome();
    void arriveHome();
    Ref<DropSlot> nearestSlot() const;
    bool leadsToSlot(const Pointer&) const;
    Vector2 wayTo(Vector3 worldPoint) const;   // of the tile, from its place at home
    Vector2 wayIntoHand() const;

    bool mIsPressed = false, mIsDragged = false, mIsAway = false, mHasArrived = false;
    Ref<DropSlot> mSlot;
    int mHand = 0;                             // the finger that drags it,
    Vector2 mFinger;                           // and where that is on the screen
    Vector2 mHome, mWay;                       // where the tile was in the object, and how far it is from there
    // While dragged: what is left of the way into the hand, and what trails behind, so that it leans
    Vector2 mLift, mTrail;
    DESCRIBED(Draggable);
};

class DropSlot : public Component {
public:
    float reach = 100;                         // so far from it is near enough
    Ref<Object> field;                         // anywhere over this counts too: the whole sentence, for instance
    float tileSize = 0.8f;                     // of what lies in it, compared with its size at home
    Event<Ref<Draggable>> OnDrop;

    // How far a point of the screen is from it, in its own units; none: too far.
    std::optional<float> distanceTo(Vector2 point) const;

private:
    DESCRIBED(DropSlot);
};

}
