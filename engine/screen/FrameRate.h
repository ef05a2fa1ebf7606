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
        int least = 0;
        for (int limit : {most, untouchedSeconds < patience ? 0 : atRest, mIsSlow ? even : 0})
            if (limit && (!least || limit < least)) least = limit;
        return least;
    }

    // An old laptop that needs long for a frame draws fewer, but evenly. Once frames have been easy for as long, it draws as many as it can
    // again.
    void took(float busySeconds) {
        constexpr float frames = 120, easy = 0.5f / even;
        mUsual += (std::min(busySeconds, 0.1f) - mUsual) / frames;             // one that stands still tells nothing
        if (mUsual > 1.f / even) mIsSlow = true;
        if (mUsual < easy) mIsSlow = false;
    }

    bool isSlow() const { return mIsSlow; }

private:
    static constexpr int even = 30;
    float mUsual = 0;
    bool mIsSlow = false;
};

}
