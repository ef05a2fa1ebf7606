#include "game/kernel/ListExtensions.h"
#include "engine/core/World.h"
#include <unordered_map>

namespace {

// `times` is how often a line was shown. `last` says when it was last shown: it is the value that ShownLines::count had then.
struct LineHistory { int times = 0, last = 0; };
struct ShownLines {
    explicit ShownLines(engine::World&) {}
    std::unordered_map<std::string, LineHistory> all;
    int count = 0;
};

}

std::size_t FreshLine(const std::vector<std::string>& lines, LineOrder order) {
    auto* world = engine::World::find();
    if (!world) return order == LineOrder::ByChance ? std::size_t(engine::host().chance.between(0, int(lines.size()))) : 0;
    auto& history = world->part<ShownLines>();
    int fewest = history.all[lines.front()].times, latest = 0;
    for (auto& line : lines) {
        fewest = std::min(fewest, history.all[line].times);
        latest = std::max(latest, history.all[line].last);
    }
    std::vector<std::size_t> candidates;
    for (std::size_t i = 0; i < lines.size(); ++i) if (history.all[lines[i]].times == fewest) candidates.push_back(i);
    if (candidates.size() > 1 && latest > 0) std::erase_if(candidates, [&](auto i) { return history.all[lines[i]].last == latest; });
    if (candidates.empty()) candidates = {0};  // all candidates were the same text, which was shown last
    auto chosen = order == LineOrder::ByChance ? RandomItem(candidates) : candidates.front();
    constexpr int recent = 8;                  // a line is recent until this many other lines were shown, from any list
    if (int last = history.all[lines.back()].last; order == LineOrder::Advice && last > 0 && history.count - last < recent)
        chosen = lines.size() - 1;
    auto& line = history.all[lines[chosen]];
    ++line.times;
    line.last = ++history.count;
    return chosen;
}
