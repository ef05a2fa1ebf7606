#include "game/tools/debug/FpsDisplay.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Label.h"
#include <cstdio>
#include <fstream>
#include <unistd.h>

DESCRIBE(FpsDisplay, REQUIRED(FPSText_))
DESCRIBE(PerformanceOverlay)

void FpsDisplay::Enable() {
    mIsActive = true;
    FPSText_->object().setActive(true);
}

void FpsDisplay::Disable() {
    mIsActive = false;
    FPSText_->object().setActive(false);
}

void FpsDisplay::Step(float) {
    if (!mIsActive || host().clock.frame() % RUN_EVERY_X_FRAMES) return;
    mDeltaTime += (host().clock.realFrameSeconds() - mDeltaTime) * 0.1f;
    char text[64];
    std::snprintf(text, sizeof text, "%.1f ms (%.0f fps) (%d)", double(mDeltaTime * 1000), mDeltaTime > 0 ? 1 / double(mDeltaTime) : 0,
        int(engine::gpu::quality()));
    FPSText_->text = text;
}

void PerformanceOverlay::Step(float) {
    constexpr float period = 1;
    float seconds = host().clock.realFrameSeconds();
    mLongest = std::max(mLongest, seconds);
    mSeconds += seconds;
    if (mSeconds < period) return;
    std::ifstream file("/proc/self/statm");
    double all = 0, resident = 0;              // memory of the program, in pages
    file >> all >> resident;
    auto count = world().findAll<Component>().size();
    char text[120];
    std::snprintf(text, sizeof text, "longest frame %.1f ms\n%zu components\n%.0f MB", double(mLongest * 1000), count,
        resident * double(sysconf(_SC_PAGESIZE)) / 1e6);
    object().findBelow<Label>()->text = text;
    mSeconds = mLongest = 0;
}
