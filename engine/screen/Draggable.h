// Tiles that the player drags with a finger, and slots to drop them into.
//
//   <object name="Word" size="200 100">
//     <Draggable tile="Tile" slots="Gap" OnTap="Words.Next"/>
//     <object name="Tile" at="fill"><Image/></object>
//   </object>
//   <object name="Gap" size="200 100"><DropSlot OnDrop="Sentence.Say"/></object>
#pragma once
#include "engine/core/List.h"
#include "engine/screen/Input.h"
#include <optional>

namespace engine {

class DropSlot;

// The tile grows when it is touched, and stays above the finger so that it can be read. It doesn't have to be dropped exactly on a slot:
// near enough is accepted, which is easier for children. Dropped anywhere else, it glides home. It can also be taken out of its slot again.
// In a scrolling list, a drag along the list scrolls it; a drag across the list, or straight towards one of its `slots`, takes the tile,
// which is then visible outside the list, too.
//
// The object itself is the tile's home, and can be moved by lists and rows. What the player sees is the tile.
class Draggable : public Component, public PressHandler, public ClickHandler, public DragHandler {
public:
    Ref<Object> tile;                          // the visible child, which the player drags
    List<Ref<DropSlot>> slots;                 // slots that accept the tile; empty: all slots
    Ref<DropSlot> preferredSlot;               // gets the tile if it is near enough, even if another slot is nearer
    bool isAvailable = true;                   // false: the player can neither tap nor drag the tile

    Event<> OnPress, OnTap, OnLift;
    Event<Ref<DropSlot>> OnDrop;               // called when the tile has arrived in the slot
    Event<> OnMiss;                            // called when the tile was dropped, but not near enough to a slot

    // Returns the slot that the tile lies in or glides to. Null while the tile is dragged, at home, or on its way home.
    Ref<DropSlot> slot() const { return mSlot; }
    void goHome();                             // lets the tile glide home; if the object isn't active, the tile is there immediately
    void goTo(Ref<DropSlot>);                  // moves the tile to the slot, as if the player had dropped it there
    bool isDragged() const { return mIsDragged; }
    bool leadsToSlot(const Pointer&) const;    // true if the finger moves nearly straight towards one of the `slots`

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
    Vector2 offsetTo(Vector3 worldPoint) const;                // offset from home that would put the tile at this point
    Vector2 offsetToFinger() const;

    bool mIsPressed = false, mIsDragged = false, mIsAway = false, mHasArrived = false;
    Ref<DropSlot> mSlot;
    int mPointer = 0;                          // number of the pointer that drags the tile
    Vector2 mFingerPosition;                   // position of the dragging pointer on the screen
    Vector2 mHome, mOffset;                    // position of the tile at home, and its current offset from there
    // While the tile is dragged: mLift is how far it still has to move until it is at the finger. mTrail follows the finger with a delay,
    // and the distance between the two tilts the tile.
    Vector2 mLift, mTrail;
    DESCRIBED(Draggable);
};

class DropSlot : public Component {
public:
    float reach = 100;                         // largest distance from the slot at which a tile is accepted, in the slot's units
    Ref<Object> field;                         // tiles are also accepted anywhere over this object, for example the whole sentence
    float tileSize = 0.8f;                     // scale of a tile in this slot, relative to its size at home
    Event<Ref<Draggable>> OnDrop;

    // Returns the distance between the slot and a point on the screen, in the slot's own units. Null if a tile isn't accepted there.
    std::optional<float> distanceTo(Vector2 point) const;

private:
    DESCRIBED(DropSlot);
};

}
