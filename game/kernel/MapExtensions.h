// Chance among the values of a map.
#pragma once
#include "engine/core/Map.h"
#include "game/kernel/ListExtensions.h"

template<class K, class V> std::vector<V> Randomise(const engine::Map<K, V>& map) {        // all of them, in any order
    std::vector<V> values;
    for (auto& [key, value] : map) values.push_back(value);
    return RandomNItems(std::move(values), int(map.size()));
}
