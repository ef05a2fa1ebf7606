// A present that the player drags along a line. It can't leave the line, nor take short cuts. With AutoMove it moves by itself and can't be
// touched.
#pragma once
#include "engine/screen/Input.h"
#include "game/Game.h"

class LineToFollow;

class CircleSpriteFollowLine : public Component, public PressHandler, public DragHandler {
public:
    void SetLineToFollow(Ref<LineToFollow> line) { LineToFollow_ = line; }
    void StartToFollow();                      // puts the present at the beginning of the line; with AutoMove, the present then moves
    Ref<LineToFollow> Line() const { return LineToFollow_; }
    Vector2 Position() const;                  // position of the present, in board units
    Vector2 PositionAhead() const;             // the farthest position to which the present can move in one step
    bool AutoMove = false;

private:
    bool AllowsOtherPresses() const override { return true; }                  // players drag two presents at the same time
    void Pressed(const Pointer&) override;
    void Released(const Pointer&) override;
    void DragStarted(const Pointer& pointer) override { Follow(pointer); }
    void Dragged(const Pointer& pointer) override { Follow(pointer); }
    void DragEnded(const Pointer&) override {}
    void Follow(const Pointer&);
    Routine FollowAlone();
    std::size_t Nearest(Vector2 from) const;   // index of the line's nearest point, ignoring the last point
    void MoveTo(std::size_t point);

    Ref<LineToFollow> LineToFollow_;
    Ref<Object> Halo_;
    float CircleSpeed_ = 0.01f;                // a time, not a speed: with AutoMove, the seconds from one point of the line to the next
    DESCRIBED(CircleSpriteFollowLine);
};
