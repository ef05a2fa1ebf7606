#include "tests/Pace.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/screen/CachedPicture.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Pixels.h"
#include "engine/screen/Screen.h"
#include "game/Launch.h"
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <vector>

using namespace engine;

namespace {

constexpr double maxStep = 0.1;                // seconds; game time advances at most this far in a frame, as in the real game

double settingOr(const char* name, double usual) {
    auto* value = std::getenv(name);
    return value ? std::atof(value) : usual;
}

double seconds(clockid_t clock) {
    timespec t{};
    clock_gettime(clock, &t);
    return double(t.tv_sec) + double(t.tv_nsec) * 1e-9;
}

// pass() runs frames until the requested time is over. If the last frame ends later, the next call runs for a shorter time.
struct Waiting {
    explicit Waiting(World&) {}
    double due = 0;
    template<class F> void pass(double seconds, const F& frame) { for (due += seconds; due > 1e-6;) due -= frame(); }
};

class SlowMachine {
public:
    explicit SlowMachine(World& world) : mWorld(world) {}

    double frame() {
        forgetLines();
        double began = seconds(CLOCK_MONOTONIC);
        Work start;
        mWorld.step(float(std::min(mLast, maxStep)), float(mLast));
        Work stepped;
        int width = int(screen().size().x), height = int(screen().size().y);
        constexpr int displayHeight = 768;     // rows of pixels on the laptop's display
        if (height > displayHeight) width = width * displayHeight / height, height = displayHeight;
        if (!mPicture || mSession != gpu::session() || mPicture->width() != width) mPicture.emplace(width, height, gpu::Format::Colour, 1);
        mSession = gpu::session();
        {
            CachedPicture::FrameBudget budget;
            screen().draw(*mPicture);
        }
        gpu::wait();
        Work end;
        mLast = std::max(start.until(end) * mSlowness, double(usualFrame));
        // Gives background threads as much time as they would have on the laptop.
        std::this_thread::sleep_for(std::chrono::duration<double>(mLast / mSlowness - (seconds(CLOCK_MONOTONIC) - began)));
        mAll += mLast;
        ++mFrames;
        if (mLast >= mStop) tell(start.until(stepped) * mSlowness, began);
        if (mFilm)
            writePng(
                std::filesystem::path(mFilm) / (std::to_string(100000 + mFrames) + ".png"), halved({width, height, mPicture->pixels()}));
        return std::min(mLast, maxStep);       // returns game time, because players wait for what they see in the game
    }

private:
    // Measures processor time as on the laptop: the threads that draw share two cores, and everything else runs on one.
    struct Work {
        double main = seconds(CLOCK_THREAD_CPUTIME_ID), all = seconds(CLOCK_PROCESS_CPUTIME_ID);
        double until(const Work& end) const { return (end.main - main) + (end.all - all - (end.main - main)) / 2; }
    };

    void forgetLines() {
        std::lock_guard lock(mLock);
        mLines.clear();
    }

    void tell(double step, double began) {
        std::fprintf(stderr, "STOP %.0f ms, %.0f of them before it was drawn; at %.1f s, frame %d, in %s [%.4f %.4f]\n", mLast * 1000,
            step * 1000, mAll, mFrames, currentMode().c_str(), began, seconds(CLOCK_MONOTONIC));
        std::lock_guard lock(mLock);
        for (auto& line : mLines) std::fprintf(stderr, "     %s\n", line.c_str());
    }

    World& mWorld;
    std::optional<gpu::Surface> mPicture;
    int mSession = 0, mFrames = 0;
    double mLast = double(usualFrame), mAll = 0;
    double mSlowness = settingOr("LAPTOP", 3), mStop = settingOr("STOPS", 150) / 1000;
    const char* mFilm = std::getenv("FILM");
    std::mutex mLock;                          // any thread may log
    std::vector<std::string> mLines;           // log lines of this frame
    LogListener mListener{[this](const LogLine& line) { std::lock_guard lock(mLock); mLines.push_back(line.text); }};
};

}

void passTime(World& world, double seconds, float frame) {
    static const bool isLaptop = std::getenv("LAPTOP");
    static const double rate = settingOr("FRAMES", 0);
    if (isLaptop && gpu::isReady()) return world.part<Waiting>().pass(seconds, [&] { return world.part<SlowMachine>().frame(); });
    if (rate > 0) {
        double step = std::min(1 / rate, maxStep);
        return world.part<Waiting>().pass(seconds, [&] { return world.step(float(step), float(1 / rate)), step; });
    }
    for (double t = 0; t < seconds - 1e-6; t += double(frame)) world.step(frame);
}
