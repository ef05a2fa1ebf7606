// Pictures as pixels, and the files they come in.
#pragma once
#include "engine/core/Vector.h"
#include <cstdint>
#include <filesystem>
#include <span>
#include <string_view>
#include <vector>

namespace engine {

inline std::span<const std::uint8_t> bytesOf(std::string_view s) { return {reinterpret_cast<const std::uint8_t*>(s.data()), s.size()}; }

// Rows from the top; red, green, blue and alpha, multiplied by alpha.
struct Pixels {
    int width = 0, height = 0;
    std::vector<std::uint8_t> bytes;
};

Pixels halved(const Pixels&);                  // half as wide and high, for what is drawn small; an odd last column or row is left out
Pixels halved(Pixels, int times);              // until it is one pixel wide or high

struct Borders { float left = 0, bottom = 0, right = 0, top = 0; };

// A drawing that was baked when the game was built. Its pixels are finer than its size, for sharp displays; and it holds them halved
// as well, since most displays aren't.
struct BakedDrawing {
    Vector2 size;                              // in units
    Borders borders;
    int width = 0, height = 0;                 // in pixels
    std::span<const std::uint8_t> packed;      // within the file

    static BakedDrawing read(std::span<const std::uint8_t> file);         // throws when it is damaged
    static constexpr std::size_t startSize = 40;                          // bytes of a file that tell all but its pixels
    static constexpr int mostHalvings = 3;
    Pixels unpack(int halvings = 0) const;                                // likewise
};
std::vector<std::uint8_t> bake(Vector2 size, const Borders&, const Pixels&);

constexpr int largestPicture = 8192;           // pixels on a side; larger ones count as damaged

Pixels readPng(std::span<const std::uint8_t> file, int largest = largestPicture);          // throws when it is damaged, or larger
void writePng(const std::filesystem::path&, const Pixels&);               // likewise when it can't be written

}
