// The environment in which the game runs: kind of build, clock, random numbers, folders. A World receives it at its start, so that tests
// can control all of it.
#pragma once
#include <chrono>
#include <cstdint>
#include <filesystem>
#include <random>
#include <string>
#include <vector>

namespace engine {

enum class Build { Development, Release };

// Game time advances with the frames. The date is that of the device, unless a test sets it.
class Clock {
public:
    double now() const { return mNow; }                    // seconds of game time since the start
    float frameSeconds() const { return mFrameSeconds; }   // duration of this frame in game time
    float realFrameSeconds() const { return mRealFrameSeconds; }
    double realNow() const { return mRealNow; }            // real seconds since the start, without time in the background
    long frame() const { return mFrame; }
    float timeScale = 1;

    using Date = std::chrono::system_clock::time_point;
    Date date() const;                                     // the current date and time, in UTC
    std::tm local() const;                                 // the current date and time, in the device's time zone
    void setDate(Date);                                    // from then on, the date advances with realNow()

    void step(float seconds, float realSeconds);           // game time advances by `seconds` * timeScale

private:
    double mNow = 0, mRealNow = 0;
    float mFrameSeconds = 0, mRealFrameSeconds = 0;
    long mFrame = 0;
    bool mIsDateSet = false;
    Date mDate;
    double mDateSetAt = 0;
};

class Chance {
public:
    explicit Chance(std::uint64_t seed = std::random_device{}()) : mEngine(seed) {}
    void seed(std::uint64_t seed) { mEngine.seed(seed); }
    int between(int first, int end);                       // from `first` to `end` - 1; returns `first` if `end` isn't higher
    float real(float low = 0, float high = 1);             // from `low` to `high`, including both
    std::string guid();                                    // a random ID, such as "0f8fad5b-d9cb-469f-a165-70867728950e"
    template<class L> void shuffle(L& list) {
        for (int n = int(list.size()); n > 1; --n) std::swap(list[between(0, n)], list[n - 1]);
    }
private:
    std::mt19937_64 mEngine;
};

struct Host {
    Build build = Build::Release;
    std::filesystem::path dataFolder;                      // for the player's files, such as saves and comics
    std::vector<std::filesystem::path> resourceFolders;    // merged into one tree; if a file exists twice, the first folder wins
    Clock clock;
    Chance chance;
    Chance shuffles;                                       // separate random numbers: using them doesn't change the results of `chance`

    bool isDevelopment() const { return build == Build::Development; }
    std::filesystem::path dataFile(const std::string& name) const {
        return dataFolder.empty() ? std::filesystem::path() : dataFolder / name;
    }
};

// Returns the current world's host, or a default one if there is no World.
Host& host();

}
