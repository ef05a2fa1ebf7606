// The places that comic panels have for characters and things. A panel has three places: for the first character, for the second one or a
// thing, and for another thing.
#pragma once
#include <cstddef>
#include <string_view>

constexpr std::size_t placesForCharacters = 2;
constexpr std::size_t placesForThings(std::size_t characterCount) { return characterCount > 1 ? 1 : 2; }

// True if the second character stands in the place of the first thing. Then the first entry of the panel's things stays empty. In Give,
// Ahead, Throw_Success and Throw_Fail, there is a place for both.
inline bool isThingsPlaceTaken(std::string_view panel, std::size_t characterCount) {
    return characterCount > 1 && panel != "Give" && panel != "Ahead" && !panel.starts_with("Throw_");
}
