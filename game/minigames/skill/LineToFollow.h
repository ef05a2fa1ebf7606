// A dotted line across the board. Its dots change colour when a present has passed them.
//
//   <LineToFollow Through="-6 2, -3 0, 0 2, 3 0"/>            in board units
#pragma once
#include "engine/screen/Input.h"
#include "game/Game.h"

class LineToFollow : public Component {
public:
    static constexpr float Step = 0.28f;       // minimum distance between neighbouring points, in board units

    const std::vector<Vector2>& Points();
    void ShowPassed(std::size_t point);        // colours the dots up to this point

private:
    void Draw();

    List<Vector2> Through_;
    Ref<Object> Paper_, Dot_;                  // Paper_: template of the background at each point of the line; Dot_: template of a dot
    std::vector<Vector2> mPoints;
    std::vector<Ref<Object>> mDots;            // one dot for every second point
    std::size_t mLastPassedPoint = 0;
    DESCRIBED(LineToFollow);
};

// A present that the player drags along a line. It can't leave the line, nor take short cuts. With AutoMove it moves by itself and can't be
// touched.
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
