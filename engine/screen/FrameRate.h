// How many frames a second the window draws at most. As a display shows no more of them than it can, there may be fewer.
#pragma once
#include <algorithm>

namespace engine {

class World;

struct FrameRate {
    explicit FrameRate(World&) {}
    int most = 0;                              // 0: as many as the display shows
    int atRest = 0;                            // where nobody has touched anything for a while, which spares batteries; 0: as ever

    int mostAfter(double untouchedSeconds) const {
        constexpr double patience = 10;
        if (!atRest || untouchedSeconds < patience) return most;
        return most ? std::min(most, atRest) : atRest;
    }
};

}
