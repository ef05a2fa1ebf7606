// A present on its way to somebody. The finger draws it along its line, and only along it: it can't be lost, and takes no short cuts.
// With AutoMove it goes by itself, and no finger holds it.
#pragma once
#include "engine/screen/Input.h"
#include "game/Game.h"

class LineToFollow;

class CircleSpriteFollowLine : public Component, public PressHandler, public DragHandler {
public:
    void SetLineToFollow(Ref<LineToFollow> line) { LineToFollow_ = line; }
    void StartToFollow();                      // from the line's beginning
    Vector2 Position() const;                  // on the board
    bool AutoMove = false;

private:
    void Pressed(const Pointer&) override;
    void Released(const Pointer&) override;
    void DragStarted(const Pointer& pointer) override { Follow(pointer); }
    void Dragged(const Pointer& pointer) override { Follow(pointer); }
    void DragEnded(const Pointer&) override {}
    void Follow(const Pointer&);
    Routine FollowAlone();
    std::size_t Nearest(Vector2 place) const;  // of the line's points, but for its last
    void MoveTo(std::size_t point);

    Ref<LineToFollow> LineToFollow_;
    Ref<Object> Halo_;
    float CircleSpeed_ = 0.01f;                // seconds from one of the line's points to the next, by itself
    DESCRIBED(CircleSpriteFollowLine);
};
