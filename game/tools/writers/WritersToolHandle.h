// A handle that can be dragged with the mouse. It only reports the position of the mouse: the listeners of OnMove move the handle.
//
//   <object name="Tip" size="44 44"><Image drawing="Makers/Handle"/><WritersToolHandle/></object>
#pragma once
#include "engine/screen/Input.h"
#include "game/Game.h"

class WritersToolHandle : public Component, public ClickHandler, public DragHandler {
public:
    Event<Vector2> OnMove;                     // raised with the mouse's position on the screen
    Event<> OnRelease, OnDoubleClick;

    void Clicked(const Pointer&) override;
    void DragStarted(const Pointer&) override { mIsDragged = true; }
    void Dragged(const Pointer& pointer) override { OnMove(pointer.position); }
    void DragEnded(const Pointer&) override;

private:
    void Step(float seconds) override { mSinceClick += seconds; }
    float mSinceClick = 1;
    bool mIsDragged = false;                   // true during a drag: if the drag ends over the handle, it doesn't count as a click
    DESCRIBED(WritersToolHandle);
};
