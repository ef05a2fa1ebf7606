#include "game/persistence/DateAndTime.h"
#include "engine/core/Describe.h"
#include <cstdio>
#include <ctime>

namespace {

bool Read(void* to, std::string_view text) {
    std::tm t{};
    char end = 0;
    if (std::sscanf(std::string(text).c_str(), "%4d-%2d-%2dT%2d:%2d:%2d%c", &t.tm_year, &t.tm_mon, &t.tm_mday, &t.tm_hour, &t.tm_min, &t.tm_sec, &end) != 7 || end != 'Z') return false;
    t.tm_year -= 1900;
    t.tm_mon -= 1;
    static_cast<DateAndTime*>(to)->date = engine::Clock::Date(std::chrono::seconds(timegm(&t)));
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

const engine::Type& describe(engine::Tag<DateAndTime>) {
    static const engine::Type type = [] {
        auto t = engine::record<DateAndTime>("dateTime", {}, &Read);
        t.text = &Write;
        return t;
    }();
    return type;
}
