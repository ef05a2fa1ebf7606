#include "engine/core/Host.h"
#include "engine/core/World.h"
#include <cstdio>
#include <ctime>

namespace engine {

void Clock::step(float seconds, float realSeconds) {
    ++mFrame;
    mRealFrameSeconds = realSeconds;
    mRealNow += realSeconds;
    mFrameSeconds = seconds * timeScale;
    mNow += double(seconds) * double(timeScale);
}

Clock::Date Clock::date() const {
    if (!mIsDateSet) return std::chrono::system_clock::now();
    return mDate + std::chrono::duration_cast<Date::duration>(std::chrono::duration<double>(mRealNow - mDateSetAt));
}

std::tm Clock::local() const {
    std::time_t t = std::chrono::system_clock::to_time_t(date());
    std::tm parts{};
    localtime_r(&t, &parts);
    return parts;
}

void Clock::setDate(Date date) {
    mIsDateSet = true;
    mDate = date;
    mDateSetAt = mRealNow;
}

int Chance::between(int first, int end) {
    if (end <= first) return first;
    return std::uniform_int_distribution<int>(first, end - 1)(mEngine);
}

float Chance::real(float low, float high) {
    constexpr std::uint32_t steps = 1u << 24;
    auto step = std::uniform_int_distribution<std::uint32_t>(0, steps)(mEngine);
    return low + (high - low) * (float(step) / float(steps));
}

std::string Chance::guid() {
    std::uint64_t a = mEngine(), b = mEngine();
    a = (a & ~0xf000ull) | 0x4000;                      // marks the ID as a random one (UUID version 4)
    b = (b & ~(3ull << 62)) | (2ull << 62);
    char text[37];
    std::snprintf(text, sizeof text, "%08x-%04x-%04x-%04x-%012llx", unsigned(a >> 32), unsigned(a >> 16 & 0xffff), unsigned(a & 0xffff),
        unsigned(b >> 48), static_cast<unsigned long long>(b & 0xffffffffffffull));
    return text;
}

Host& host() {
    if (auto* world = World::find()) return world->host;
    static Host plain;
    return plain;
}

}
