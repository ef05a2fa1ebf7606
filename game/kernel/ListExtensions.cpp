#include "game/kernel/ListExtensions.h"
#include "engine/core/World.h"
#include <unordered_map>

namespace {

struct Met { int times = 0, last = 0; };       // last: it was the n-th line of all
struct MetLines {
    explicit MetLines(engine::World&) {}
    std::unordered_map<std::string, Met> all;
    int count = 0;
};

}

std::size_t FreshLine(const std::vector<std::string>& lines, Lines which) {
    auto* world = engine::World::find();
    if (!world) return which == Lines::ByChance ? std::size_t(engine::host().chance.between(0, int(lines.size()))) : 0;
    auto& met = world->part<MetLines>();
    int fewest = met.all[lines.front()].times, latest = 0;
    for (auto& line : lines) {
        fewest = std::min(fewest, met.all[line].times);
        latest = std::max(latest, met.all[line].last);
    }
    std::vector<std::size_t> fresh;
    for (std::size_t i = 0; i < lines.size(); ++i) if (met.all[lines[i]].times == fewest) fresh.push_back(i);
    if (fresh.size() > 1 && latest > 0) std::erase_if(fresh, [&](auto i) { return met.all[lines[i]].last == latest; });
    if (fresh.empty()) fresh = {0};            // the same line, several times
    auto chosen = which == Lines::ByChance ? RandomItem(fresh) : fresh.front();
    constexpr int soon = 8;                    // lines of anybody's
    if (int last = met.all[lines.back()].last; which == Lines::Advice && last > 0 && met.count - last < soon) chosen = lines.size() - 1;
    auto& line = met.all[lines[chosen]];
    ++line.times;
    line.last = ++met.count;
    return chosen;
}
