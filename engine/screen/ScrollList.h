// Shows a part of some larger content, which the player can drag. Add a Mask to the same object to hide the rest of the content.
#pragma once
#include "engine/screen/Input.h"

namespace engine {

ENUM(ScrollMovement, Elastic, Clamped, Unrestricted)           // beyond the ends: Elastic pulls back, Clamped stops, Unrestricted goes on

class ScrollList : public Component, public DragHandler, public ScrollHandler {
public:
    Ref<Object> content;                       // the scrolled object, a descendant of this one; this object's rectangle shows a part of it
    bool isHorizontal = false, isVertical = true;
    bool isCentred = false;                    // centres content that is narrower than this object, instead of aligning it left
    ScrollMovement movement = ScrollMovement::Elastic;
    bool hasInertia = true;
    float wheelStep = 90;

    // How far the content is scrolled: 0 to 1, from left to right and from bottom to top; 0 if all of it is visible. While the content is
    // beyond its ends, the position is below 0 or above 1.
    Vector2 position() const;
    void setPosition(Vector2);
    Vector2 velocity{};                        // scrolling speed in units per second
    void stop() { velocity = {}; }
    bool isDragging() const { return mIsDragging; }

    Event<Vector2> OnMove;                     // called with the new position when it has changed
    Event<> OnDragStarted, OnDragged, OnDragEnded;

    bool canScroll() const;                    // true if the content is too large to be visible completely
    bool bringIntoSight(const Object& item, float seconds);    // scrolls a step towards the item; call it each frame until it returns true

    bool WantsDrag(const Pointer&) const override;         // true for drags along the list; a list around this one can take all others
    void DragStarted(const Pointer&) override;
    void Dragged(const Pointer&) override;
    void DragEnded(const Pointer&) override;
    void Scrolled(Vector2) override;

private:
    void Disabled() override { mIsDragging = false; }
    void LateStep(float) override;
    Vector2 offsetIntoLimits() const;          // offset that would bring the content back within its limits
    Vector2 scrollRange() const;               // how much larger the content is than this object
    void moveBy(Vector2);
    bool mIsDragging = false;
    Vector2 mDragDistance;                     // how far the content was dragged since the last frame
    Vector2 mLastPosition{-1, -1};
    DESCRIBED(ScrollList);
};

}
