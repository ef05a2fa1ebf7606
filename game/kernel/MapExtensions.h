// Random choices from a map.
#pragma once
#include "engine/core/Map.h"
#include "game/kernel/ListExtensions.h"

template<class K, class V> std::vector<V> Randomise(const engine::Map<K, V>& map) {        // returns all values in random order
    std::vector<V> values;
    for (auto& [key, value] : map) values.push_back(value);
    return RandomNItems(std::move(values), int(map.size()));
}
