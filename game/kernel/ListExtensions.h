// Random choices from a list.
#pragma once
#include "engine/core/Host.h"
#include <algorithm>
#include <functional>
#include <string>
#include <vector>

template<class L> typename L::value_type RandomItem(const L& list) {           // returns a default value if the list is empty
    if (list.empty()) return {};
    return list[std::size_t(engine::host().chance.between(0, int(list.size())))];
}

// Returns `count` items of the list in random order, and no item twice. If the list has fewer than `count` items, returns all of them.
template<class L> L RandomNItems(L list, int count) {
    engine::host().shuffles.shuffle(list);
    if (int(list.size()) > count) list.resize(std::size_t(std::max(count, 0)));
    return list;
}

// Several texts can say the same in different words, so that players don't always read the same one. FreshLine returns the index of a text
// that was shown least often since the game started. If there are several such texts, it leaves out the one that was shown last. If more
// than one text remains, `order` decides which one is returned:
//   ByChance   a random one
//   Advice     the first of them. But if the last text of the list was shown recently, that text is always returned again
// `lines` must not be empty.
enum class LineOrder { ByChance, Advice };
std::size_t FreshLine(const std::vector<std::string>& lines, LineOrder order = LineOrder::ByChance);

template<class L, class F = std::identity> typename L::value_type FreshItem(const L& list, F lineOf = {}) {
    if (list.empty()) return {};
    std::vector<std::string> lines;
    for (auto& each : list) lines.emplace_back(std::invoke(lineOf, each));
    return list[FreshLine(lines)];
}
