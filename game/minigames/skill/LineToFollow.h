// A dotted line across the board. Its dots change colour when a present has passed them.
//
//   <LineToFollow Through="-6 2, -3 0, 0 2, 3 0"/>            in board units
#pragma once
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
