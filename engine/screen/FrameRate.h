// How many frames a second the window draws at most. As a display shows no more of them than it can, there may be fewer.
#pragma once
#include <algorithm>
#include <utility>

namespace engine {

class World;

struct FrameRate {
    explicit FrameRate(World&) {}
    int most = 0;                              // 0: as many as the display shows
    int atRest = 0;                            // where nobody has touched anything for a while, which spares batteries; 0: as ever

    static constexpr int looks = 10;           // where nothing moves either: only to see whether anything begins to

    int mostAfter(double untouchedSeconds) const {
        constexpr double patience = 10;
        int isStill = untouchedSeconds < minute ? 30 : 5;      // frames: what nobody watches needn't go on evenly
        int rest = untouchedSeconds < patience || !atRest ? 0 : mSame < isStill ? atRest : looks;
        int least = 0;
        for (int limit : {most, rest, mIsSlow ? even : 0})
            if (limit && (!least || limit < least)) least = limit;
        return least;
    }

    // Whether the next frame may look different. To find out, all of a page is gone through: with nobody there, when decorations rest, too,
    // that is done once a second, and at once when something comes or goes.
    bool mayDiffer(double untouchedSeconds, long hierarchyVersion) {
        bool isAsItWas = std::exchange(mVersion, hierarchyVersion) == hierarchyVersion;
        return !isAsItWas || mostAfter(untouchedSeconds) != looks || mSame % looks == 0;
    }

    void showed(bool isNew) { mSame = isNew ? 0 : mSame + 1; }             // or the last frame as it was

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
    static constexpr double minute = 60;
    int mSame = 0;                             // frames in a row
    long mVersion = 0;                         // of the hierarchy, when it was last asked
    float mUsual = 0;
    bool mIsSlow = false;
};

}
