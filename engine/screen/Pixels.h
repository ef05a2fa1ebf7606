// Pictures as pixels in memory, and functions that read and write picture files.
#pragma once
#include "engine/core/Vector.h"
#include <cstdint>
#include <filesystem>
#include <span>
#include <string_view>
#include <vector>

namespace engine {

inline std::span<const std::uint8_t> bytesOf(std::string_view s) { return {reinterpret_cast<const std::uint8_t*>(s.data()), s.size()}; }

// A picture in memory: RGBA with premultiplied alpha, 4 bytes per pixel, top row first.
struct Pixels {
    int width = 0, height = 0;
    std::vector<std::uint8_t> bytes;
};

Pixels halved(const Pixels&);                  // returns the picture half as wide and high; an odd last column or row is left out
Pixels halved(Pixels, int times);              // halves the picture `times` times, but stops when it is 1 pixel wide or high

struct Borders { float left = 0, bottom = 0, right = 0, top = 0; };

// A baked drawing: it was converted to pixels when the game was built. It has up to two pixels per unit, for high-resolution displays. The
// file also contains halved versions, because most displays need fewer pixels.
struct BakedDrawing {
    Vector2 size;                              // width and height in units
    Borders borders;
    int width = 0, height = 0;                 // of the full picture, in pixels
    std::span<const std::uint8_t> packed;      // the part of the file that contains the compressed pixels

    static BakedDrawing read(std::span<const std::uint8_t> file);         // throws if the file is damaged
    static constexpr std::size_t headerSize = 40;                         // this many bytes from the start of a file are enough for read()
    static constexpr int maxHalvings = 3;
    Pixels unpack() const;                                                // throws if the pixels are damaged
};
std::vector<std::uint8_t> bake(Vector2 size, const Borders&, const Pixels&);

constexpr int largestPicture = 8192;           // maximum width and height in pixels; larger pictures count as damaged

// Reads a PNG file. Throws if it is damaged, or if the picture is wider or higher than `largest`.
Pixels readPng(std::span<const std::uint8_t> file, int largest = largestPicture);
void writePng(const std::filesystem::path&, const Pixels&);               // throws if the file can't be written

}
