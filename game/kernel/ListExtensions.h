// Chance among the items of a list.
#pragma once
#include "engine/core/Host.h"
#include <algorithm>
#include <functional>
#include <string>
#include <vector>

template<class L> typename L::value_type RandomItem(const L& list) {           // of an empty list: a new item
    if (list.empty()) return {};
    return list[std::size_t(engine::host().chance.between(0, int(list.size())))];
}

template<class L> L RandomNItems(L list, int count) {                          // each at most once; fewer when there are no more
    engine::host().shuffles.shuffle(list);
    if (int(list.size()) > count) list.resize(std::size_t(std::max(count, 0)));
    return list;
}

// What players read often: one of the lines that came up least since the game was started, and never the same one twice running.
// So with nine lines each is met once before any comes again.
// Which comes first of those that came up equally often. Advice is in order, too, but isn't taken back: who needs more of it soon
// after the last line hears that one again.
enum class Lines { ByChance, InOrder, Advice };
std::size_t FreshLine(const std::vector<std::string>& lines, Lines which = Lines::ByChance);   // its place; there has to be one

template<class L, class F = std::identity> typename L::value_type FreshItem(const L& list, F lineOf = {}) {
    if (list.empty()) return {};
    std::vector<std::string> lines;
    for (auto& each : list) lines.emplace_back(std::invoke(lineOf, each));
    return list[FreshLine(lines)];
}
