// Chance among the items of a list.
#pragma once
#include "engine/core/Host.h"
#include <algorithm>

template<class L> typename L::value_type RandomItem(const L& list) {           // of an empty list: a new item
    if (list.empty()) return {};
    return list[std::size_t(engine::host().chance.between(0, int(list.size())))];
}

template<class L> L RandomNItems(L list, int count) {                          // each at most once; fewer when there are no more
    engine::host().shuffles.shuffle(list);
    if (int(list.size()) > count) list.resize(std::size_t(std::max(count, 0)));
    return list;
}
