// Put this beside a vertical ScrollList. CenterOnItem scrolls smoothly to an item of the list. The item grows and shrinks twice, so that
// players notice it. The scrolling stops when the player drags the list.
#pragma once
#include "game/Game.h"

class ScrollToItem : public Component {
public:
    void CenterOnItem(Ref<Object> item);
    void Stop() { mIsDragging = false; }       // stops the scrolling, for example because the player touches an item

private:
    void Step(float seconds) override;
    void StartPulse(Ref<Object> item);
    void KeepPulsing(float seconds);
    // Each item has an anchor point, and so has the visible part of the list. Scrolling brings these two points to the same height, if the
    // list can scroll that far. Returns the height of an anchor point, in the coordinates of this object.
    float AnchorOf(const Object&) const;
    float wordPivotOffset = 0.75f;             // height of the anchor points, from 0 (lower edge) to 1 (upper edge)
    float mDragTargetPostion = 0;
    bool mIsDragging = false;
    Ref<Object> mPulsingItem;
    Vector3 mScaleBefore;                      // the item's usual scale, which it gets back after it has grown and shrunk
    float mPulseSeconds = 0;                   // seconds since the item started to grow
    DESCRIBED(ScrollToItem);
};
