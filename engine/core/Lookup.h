// Short forms of searches that may find nothing.
#pragma once
#include <algorithm>
#include <type_traits>

namespace engine {

// Returns the first item for which `fits` is true, or null.
template<class Items, class F> auto* firstIn(Items& items, const F& fits) {
    auto found = std::ranges::find_if(items, fits);
    return found == std::ranges::end(items) ? nullptr : &*found;
}

// Returns the value that a map has for this key, or `fallback`. Works with Map, and with the maps of the standard library.
template<class M, class K> typename M::mapped_type valueOr(const M& map, const K& key, typename M::mapped_type fallback = {}) {
    auto found = map.find(key);
    if constexpr (std::is_pointer_v<decltype(found)>) return found ? *found : fallback;
    else return found == map.end() ? fallback : found->second;
}

}
