// Limits how many frames the window draws per second. There can be fewer, for example if the display's refresh rate is lower.
#pragma once
#include <algorithm>
#include <utility>

namespace engine {

class World;

struct FrameRate {
    explicit FrameRate(World&) {}
    int maxPerSecond = 0;                      // maximum; 0: the display's refresh rate, or 60 in software rendering
    int maxAtRest = 0;                         // maximum after 10 seconds without input, to save power; 0: the same as with input

    // Maximum while nothing on the screen changes, if `maxAtRest` is set: enough to notice when something starts to move.
    static constexpr int maxIfUnchanged = 10;

    int maxAfter(double untouchedSeconds) const {
        constexpr double restAfterSeconds = 10;
        int stillAfter = untouchedSeconds < minute ? 30 : 5;   // unchanged frames until the rate drops; fewer if nobody seems to watch
        int rest = untouchedSeconds < restAfterSeconds || !maxAtRest ? 0 : mUnchangedFrames < stillAfter ? maxAtRest : maxIfUnchanged;
        int lowest = 0;
        for (int limit : {maxPerSecond, rest, mIsSlow ? maxIfSlow : 0})
            if (limit && (!lowest || limit < lowest)) lowest = limit;
        return lowest;
    }

    // True if the next frame has to be checked for changes, which means going through the whole page. At the rate `maxIfUnchanged`, this
    // is true only once a second, and when the object hierarchy has changed.
    bool mayDiffer(double untouchedSeconds, long hierarchyVersion) {
        bool isAsItWas = std::exchange(mVersion, hierarchyVersion) == hierarchyVersion;
        return !isAsItWas || maxAfter(untouchedSeconds) != maxIfUnchanged || mUnchangedFrames % maxIfUnchanged == 0;
    }

    void addFrame(bool isNew) { mUnchangedFrames = isNew ? 0 : mUnchangedFrames + 1; } // isNew: false if nothing had to be drawn

    // If frames usually take longer than 1/30 second, as on an old laptop, limits the rate to 30 frames per second, because an even rate
    // looks better. The limit ends when frames usually take less than half of that time.
    void addFrameTime(float busySeconds) {
        constexpr float frames = 120, fastSeconds = 0.5f / maxIfSlow;
        mAverageSeconds += (std::min(busySeconds, 0.1f) - mAverageSeconds) / frames;       // limited, so that one long pause changes little
        if (mAverageSeconds > 1.f / maxIfSlow) mIsSlow = true;
        if (mAverageSeconds < fastSeconds) mIsSlow = false;
    }

    bool isSlow() const { return mIsSlow; }

private:
    static constexpr int maxIfSlow = 30;
    static constexpr double minute = 60;
    int mUnchangedFrames = 0;                  // number of unchanged frames in a row
    long mVersion = 0;                         // hierarchy version at the last call of mayDiffer()
    float mAverageSeconds = 0;
    bool mIsSlow = false;
};

}
