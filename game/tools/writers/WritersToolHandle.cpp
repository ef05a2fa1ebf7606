#include "game/tools/writers/WritersToolHandle.h"
#include "engine/core/Describe.h"

DESCRIBE(WritersToolHandle)

void WritersToolHandle::Clicked(const Pointer&) {
    if (mIsDragged) return;
    constexpr float doubleClick = 0.4f;
    bool isSecond = mSinceClick < doubleClick;
    mSinceClick = isSecond ? 1 : 0;
    if (isSecond) OnDoubleClick();
}

void WritersToolHandle::DragEnded(const Pointer&) {
    mIsDragged = false;
    OnRelease();
}
