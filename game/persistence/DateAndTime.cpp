#include "game/persistence/DateAndTime.h"
#include "engine/core/Describe.h"
#include <algorithm>
#include <cstdio>
#include <cstring>
#include <ctime>

namespace {

// Reads a time zone: "Z", "+01:00", "-05:30" or an empty text. Sets `seconds` to the difference from UTC.
bool ReadZone(const char* text, int& seconds) {
    int hours = 0, minutes = 0, end = 0;
    char sign = 0;
    if (!*text || !std::strcmp(text, "Z")) return true;
    if (std::sscanf(text, "%c%2d:%2d%n", &sign, &hours, &minutes, &end) != 3 || text[end] || (sign != '+' && sign != '-')) return false;
    seconds = (sign == '+' ? 1 : -1) * (hours * 60 + minutes) * 60;
    return true;
}

bool Read(void* to, std::string_view text) {
    std::tm t{};
    int end = 0, zoneSeconds = 0;
    std::string all(text);
    if (std::sscanf(all.c_str(), "%4d-%2d-%2dT%2d:%2d:%2d%n", &t.tm_year, &t.tm_mon, &t.tm_mday, &t.tm_hour, &t.tm_min, &t.tm_sec, &end)
        != 6)
        return false;
    auto* rest = all.c_str() + end;
    if (*rest == '.') rest += 1 + std::strspn(rest + 1, "0123456789");
    if (!ReadZone(rest, zoneSeconds)) return false;
    t.tm_year -= 1900;
    t.tm_mon -= 1;
    static_cast<DateAndTime*>(to)->date = DateTimeExtensions::UnixTimestampToDateTime(double(timegm(&t) - zoneSeconds));
    return true;
}

std::string Write(const void* from) {
    auto seconds = std::chrono::floor<std::chrono::seconds>(static_cast<const DateAndTime*>(from)->date).time_since_epoch().count();
    std::time_t time = seconds;
    std::tm t{};
    gmtime_r(&time, &t);
    char text[40];
    std::strftime(text, sizeof text, "%Y-%m-%dT%H:%M:%SZ", &t);
    return text;
}

}

double DateTimeExtensions::DateTimeToUnixTimestamp(engine::Clock::Date date) {
    return std::chrono::duration<double>(date.time_since_epoch()).count();
}

// Ignores fractions below 0.1 microseconds, because a double isn't more precise.
engine::Clock::Date DateTimeExtensions::UnixTimestampToDateTime(double seconds) {
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
    constexpr double farthest = 9'223'372'036;
    auto since = std::chrono::duration<double>(std::clamp(seconds, -farthest, farthest));
    return engine::Clock::Date(std::chrono::duration_cast<Ticks>(since));
}

const engine::Type& describe(engine::Tag<DateAndTime>) {
    static const engine::Type type = engine::record<DateAndTime>("dateTime", {}, &Read, &Write);
    return type;
}
