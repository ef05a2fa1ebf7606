// What the game runs on: kind of build, time, chance, folders. Handed in when it starts, so that a test chooses all of it.
#pragma once
#include <chrono>
#include <cstdint>
#include <filesystem>
#include <random>
#include <string>
#include <vector>

namespace engine {

enum class Build { Development, Release };

// Game time goes on with the frames; the date is the device's, or what a test sets.
class Clock {
public:
    double now() const { return mNow; }                    // seconds of game time since the start
    float frameSeconds() const { return mFrameSeconds; }   // of game time
    float realFrameSeconds() const { return mRealFrameSeconds; }
    double realNow() const { return mRealNow; }            // seconds since the start, whatever the time scale
    long frame() const { return mFrame; }
    float timeScale = 1;

    using Date = std::chrono::system_clock::time_point;
    Date date() const;                                     // now, in UTC
    std::tm local() const;                                 // now, in the device's zone
    void setDate(Date);                                    // goes on from there with game time

    void step(float seconds, float realSeconds);           // the first moves the game on; a long frame is longer than what it moves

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
    int between(int first, int end);                       // first to end - 1; first when they are equal
    float real(float low = 0, float high = 1);             // both ends included
    std::string guid();                                    // "0f8fad5b-d9cb-469f-a165-70867728950e"
    template<class L> void shuffle(L& list) {
        for (int n = int(list.size()); n > 1; --n) std::swap(list[between(0, n)], list[n - 1]);
    }
private:
    std::mt19937_64 mEngine;
};

struct Host {
    Build build = Build::Release;
    std::filesystem::path dataFolder;                      // private to this program; its own folder
    std::vector<std::filesystem::path> resourceFolders;    // seen as one tree, the first holds
    Clock clock;
    Chance chance;
    Chance shuffles;                                       // its own stream, so that shuffling disturbs no draw

    bool isDevelopment() const { return build == Build::Development; }
    std::filesystem::path dataFile(const std::string& name) const {
        return dataFolder.empty() ? std::filesystem::path() : dataFolder / name;
    }
};

// The running game's. There is always one; without a World it is a plain one of its own.
Host& host();

}
