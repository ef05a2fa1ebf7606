// A window onto something larger, which is dragged. Put a Mask beside it, so that what is outside isn't seen.
#pragma once
#include "engine/screen/Input.h"

namespace engine {

ENUM(ScrollMovement, Elastic, Clamped, Unrestricted)           // pulls back beyond the ends; stops there; goes anywhere

class ScrollList : public Component, public DragHandler, public ScrollHandler {
public:
    Ref<Object> content;                       // below this object, which is the window
    bool isHorizontal = false, isVertical = true;
    bool isCentred = false;                    // a row that fits in stands in the middle, not at the left
    ScrollMovement movement = ScrollMovement::Elastic;
    bool hasInertia = true;
    float wheelStep = 90;

    // 0 to 1, from left to right and from bottom to top; 0 where everything fits in.
    Vector2 position() const;
    void setPosition(Vector2);
    Vector2 velocity{};                        // units a second
    void stop() { velocity = {}; }
    bool isDragging() const { return mIsDragging; }

    Event<Vector2> OnMove;                     // the position, whenever it changed
    Event<> OnDragStarted, OnDragged, OnDragEnded;

    bool hasMore() const;                      // than its window shows at once
    bool bringIntoSight(const Object& item, float seconds);    // a step of the way, asked for in each frame; true: it is seen

    bool WantsDrag(const Pointer&) const override;         // along it; those across go to a list around it
    void DragStarted(const Pointer&) override;
    void Dragged(const Pointer&) override;
    void DragEnded(const Pointer&) override;
    void Scrolled(Vector2) override;

private:
    void Disabled() override { mIsDragging = false; }
    void LateStep(float) override;
    Vector2 beyond() const;                    // how far the content would have to move to be within the window
    Vector2 room() const;                      // how much larger the content is
    void moveBy(Vector2);
    bool mIsDragging = false;
    Vector2 mDragged;                          // since the last frame
    Vector2 mLastPosition{-1, -1};
    DESCRIBED(ScrollList);
};

}
