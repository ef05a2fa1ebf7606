// Beside a ScrollList that moves up and down: glides to one of its items. A touch stops it.
#pragma once
#include "game/Game.h"

class ScrollToItem : public Component {
public:
    void CenterOnItem(Ref<Object> item);
    bool IsMoving() const { return mIsDragging; }

private:
    void Step(float seconds) override;
    float AnchorOf(const Object&) const;       // its height in our own coordinates
    float wordPivotOffset = 0.75f;             // the part of an item's height, from below, that comes to the same part of the window
    float mDragTargetPostion = 0;
    bool mIsDragging = false;
    DESCRIBED(ScrollToItem);
};
