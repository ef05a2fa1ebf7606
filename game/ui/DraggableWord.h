// A word that is dragged to its place. It swells when it is touched, keeps above the finger so that it can be read, and is easy on small
// hands: near enough is right, and so is anywhere over the `Field`. Let go elsewhere, it glides home.
//
// The object itself is the resting place, which lists and rows may move; what is seen is its `Tile`.
#pragma once
#include "engine/screen/Input.h"
#include "game/Game.h"

class DraggableWord : public Component, public PressHandler, public ClickHandler, public DragHandler {
public:
    Ref<Object> Tile;
    Ref<Object> Target;                        // where it belongs
    Ref<Object> Field;                         // the whole sentence, for instance
    float Reach = 150;                         // so far from the target it is still caught
    bool IsAvailable = true;

    Event<> OnPress, OnTap;
    Event<> OnDrop;                            // it lies in its place
    Event<> OnMiss;

    void Pressed(const Pointer&) override;
    void Released(const Pointer&) override { mIsPressed = false; }
    void Clicked(const Pointer&) override;
    void DragStarted(const Pointer&) override;
    void Dragged(const Pointer&) override;
    void DragEnded(const Pointer&) override;

    void GoHome();                             // from its place, too
    bool IsDragged() const { return mIsDragged; }

protected:
    void LateStep(float seconds) override;

private:
    bool IsCaught() const;
    Vector2 TargetPlace() const;

    bool mIsPressed = false, mIsDragged = false, mIsCaught = false, mIsDropped = false;
    Vector2 mFinger;
    Vector2 mPlace;                            // of the tile, on the screen
    bool mIsAway = false;                      // from its resting place
    DESCRIBED(DraggableWord);
};
