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
#include <sys/mman.h>
#include <sys/resource.h>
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

long newPages(int who) {                       // number of memory pages that this process or thread has received from the system so far
    rusage use{};
    getrusage(who, &use);
    return use.ru_minflt;
}

// In a virtual machine, the system can need 50 times longer to provide a new page of memory. Returns the additional seconds for each page.
double delayOfNewPage() {
    constexpr double usual = 0.3e-6;
    constexpr std::size_t pageSize = 4096, bytes = 4096 * pageSize;
    double shortest = 1;
    for (int i = 0; i < 3; ++i) {
        auto* memory = static_cast<char*>(mmap(nullptr, bytes, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0));
        if (memory == MAP_FAILED) return 0;
        double began = seconds(CLOCK_THREAD_CPUTIME_ID);
        for (std::size_t at = 0; at < bytes; at += pageSize) memory[at] = 1;
        shortest = std::min(shortest, (seconds(CLOCK_THREAD_CPUTIME_ID) - began) / (bytes / pageSize));
        munmap(memory, bytes);
    }
    return std::max(shortest - usual, 0.);
}

// pass() runs frames until the requested time is over. If the last frame ends later, the next call runs for a shorter time.
struct Waiting {
    explicit Waiting(World&) {}
    double due = 0;
    template<class F> void pass(double seconds, const F& frame) { for (due += seconds; due > 1e-6;) due -= frame(); }
};

class SlowMachine {
public:
    explicit SlowMachine(World& world) : mWorld(world) { Work::delay = delayOfNewPage(); }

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
        inline static double delay = 0;
        double main = seconds(CLOCK_THREAD_CPUTIME_ID) - double(newPages(RUSAGE_THREAD)) * delay;
        double all = seconds(CLOCK_PROCESS_CPUTIME_ID) - double(newPages(RUSAGE_SELF)) * delay;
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
