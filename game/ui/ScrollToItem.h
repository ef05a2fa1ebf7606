// Beside a ScrollList that moves up and down: glides to one of its items, which nods, so that the eye finds it. A touch stops it.
#pragma once
#include "game/Game.h"

class ScrollToItem : public Component {
public:
    void CenterOnItem(Ref<Object> item);

private:
    void Step(float seconds) override;
    void Nod(Ref<Object> item);
    void KeepNodding(float seconds);
    float AnchorOf(const Object&) const;       // its height in our own coordinates
    float wordPivotOffset = 0.75f;             // the part of an item's height, from below, that comes to the same part of the window
    float mDragTargetPostion = 0;
    bool mIsDragging = false;
    Ref<Object> mNodding;
    Vector3 mOwnScale;                         // the nodding one's
    float mNodded = 0;                         // seconds
    DESCRIBED(ScrollToItem);
};
