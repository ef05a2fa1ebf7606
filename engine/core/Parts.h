// Splits texts into parts, and joins parts to lists.
#pragma once
#include "engine/core/Letters.h"
#include <algorithm>
#include <vector>

namespace engine {

// Splits a text: "Grab; Ask" at ';' becomes Grab and Ask. Parts are trimmed, and empty ones are left out.
inline std::vector<std::string> split(std::string_view text, char by) {
    std::vector<std::string> parts;
    while (!text.empty()) {
        auto end = std::min(text.find(by), text.size());
        if (auto part = trimmed(text.substr(0, end)); !part.empty()) parts.emplace_back(part);
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return parts;
}

// Joins parts with commas: addTo adds one part to a list, `listed` joins all of them.
inline void addTo(std::string& list, std::string_view part) {
    if (!part.empty()) (list += list.empty() ? "" : ", ") += part;
}
template<class Parts> std::string listed(const Parts& parts) {
    std::string list;
    for (auto& part : parts) addTo(list, part);
    return list;
}

}
