// Something that is taken with the mouse and put elsewhere: it only tells where the mouse is, and who listens moves it.
//
//   <object name="Tip" size="44 44"><Image drawing="Makers/Handle"/><WritersToolHandle/></object>
#pragma once
#include "engine/screen/Input.h"
#include "game/Game.h"

class WritersToolHandle : public Component, public ClickHandler, public DragHandler {
public:
    Event<Vector2> OnMove;                     // a point of the screen
    Event<> OnRelease, OnDoubleClick;

    void Clicked(const Pointer&) override;
    void DragStarted(const Pointer&) override { mIsDragged = true; }
    void Dragged(const Pointer& pointer) override { OnMove(pointer.position); }
    void DragEnded(const Pointer&) override;

private:
    void Step(float seconds) override { mSinceClick += seconds; }
    float mSinceClick = 1;
    bool mIsDragged = false;                   // a drag that ends over its own handle is no click
    DESCRIBED(WritersToolHandle);
};
