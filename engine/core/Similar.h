// Finds the names that a mistyped name could mean.
#pragma once
#include "engine/core/Letters.h"
#include <algorithm>
#include <cctype>
#include <numeric>
#include <utility>
#include <vector>

namespace engine {

// Returns the edit distance: how many letters must be added, removed or replaced to turn one word into the other.
inline std::size_t editDistance(std::string_view one, std::string_view other) {
    std::vector<std::size_t> row(other.size() + 1);
    std::iota(row.begin(), row.end(), std::size_t(0));
    for (char letter : one) {
        auto before = row[0]++;
        for (std::size_t i = 1; i < row.size(); ++i)
            before = std::exchange(row[i], std::min({row[i] + 1, row[i - 1] + 1, before + (letter != other[i - 1])}));
    }
    return row.back();
}

// True if `mistyped` could mean `name`. Ignores spaces, punctuation and case, so that "High Street" equals "HighStreet".
inline bool isSimilar(std::string_view mistyped, std::string_view name) {
    auto letters = [](std::string_view text) {
        std::string all(text);
        std::erase_if(all, [](unsigned char c) { return !std::isalnum(c); });
        return lowerCase(all);
    };
    auto wrong = letters(mistyped);
    return editDistance(wrong, letters(name)) <= 1 + wrong.size() / 6;
}

}
