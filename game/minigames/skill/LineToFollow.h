// A way across the board, dotted on paper. Its dots take colour where somebody has passed.
//
//   <LineToFollow Through="-6 2, -3 0, 0 2, 3 0"/>            in units of the board
#pragma once
#include "game/Game.h"

class LineToFollow : public Component {
public:
    static constexpr float Step = 0.28f;       // from one point to the next

    const std::vector<Vector2>& Points();
    void ShowPassed(std::size_t point);        // up to this one

private:
    void Draw();

    List<Vector2> Through_;
    Ref<Object> Paper_, Dot_;                  // of which the way is laid
    std::vector<Vector2> mPoints;
    std::vector<Ref<Object>> mDots;            // one for every second point
    std::size_t mPassed = 0;
    DESCRIBED(LineToFollow);
};
