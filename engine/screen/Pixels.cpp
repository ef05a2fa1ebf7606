#include "engine/screen/Pixels.h"
#include <algorithm>
#include <array>
#include <cairo.h>
#include <cstring>
#include <memory>
#include <numeric>
#include <stdexcept>
#include <zstd.h>

namespace engine {
namespace {

struct Header {
    char kind[4] = {'d', 'r', 'w', '2'};
    std::int32_t width = 0, height = 0;
    float size[2] = {}, borders[4] = {};
};
static_assert(sizeof(Header) <= BakedDrawing::headerSize);
// Sizes in bytes of the packed picture and of its packed halved versions. In the file, they follow the header.
using Sizes = std::array<std::uint32_t, BakedDrawing::maxHalvings + 1>;

[[noreturn]] void fail(const char* what) { throw std::runtime_error(what); }

bool isSize(int width, int height) { return width > 0 && height > 0 && width <= largestPicture && height <= largestPicture; }

using Surface = std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)>;

// Cairo stores a pixel as one number with blue in the lowest byte, where our pixels have red.
void swapRedAndBlue(std::uint8_t* to, const std::uint8_t* from, int count, bool isOpaque) {
    for (int i = 0; i < count; ++i, to += 4, from += 4) {
        std::uint8_t blue = from[0];
        to[0] = from[2];
        to[1] = from[1];
        to[2] = blue;
        to[3] = isOpaque ? 255 : from[3];
    }
}

}

Pixels halved(const Pixels& p) {
    Pixels half{std::max(p.width / 2, 1), std::max(p.height / 2, 1), {}};
    half.bytes.resize(std::size_t(half.width) * half.height * 4);
    std::size_t row = std::size_t(p.width) * 4, right = p.width > 1 ? 4 : 0, below = p.height > 1 ? row : 0;
    auto* to = half.bytes.data();
    for (int y = 0; y < half.height; ++y) {
        auto* from = &p.bytes[2 * std::size_t(y) * row];
        for (int x = 0; x < half.width; ++x, from += 8)
            for (int part = 0; part < 4; ++part)
                *to++ = std::uint8_t((from[part] + from[part + right] + from[part + below] + from[part + right + below] + 2) / 4);
    }
    return half;
}

Pixels halved(Pixels p, int times) {
    for (; times > 0 && p.width > 1 && p.height > 1; --times) p = halved(p);
    return p;
}

BakedDrawing BakedDrawing::read(std::span<const std::uint8_t> file) {
    Header h;
    if (file.size() < sizeof h || std::memcmp(file.data(), h.kind, 4) != 0) fail("isn't a baked drawing");
    std::memcpy(&h, file.data(), sizeof h);
    if (!isSize(h.width, h.height)) fail("is empty or too large");
    return {{h.size[0], h.size[1]}, {h.borders[0], h.borders[1], h.borders[2], h.borders[3]}, h.width, h.height, file.subspan(sizeof h)};
}

Pixels BakedDrawing::unpack() const {
    Sizes sizes;
    if (packed.size() < sizeof sizes) fail("ends too early");
    std::memcpy(sizes.data(), packed.data(), sizeof sizes);
    if (std::accumulate(sizes.begin(), sizes.end(), sizeof sizes) != packed.size()) fail("has the wrong length");
    Pixels p{width, height, {}};
    p.bytes.resize(std::size_t(p.width) * p.height * 4);
    if (ZSTD_decompress(p.bytes.data(), p.bytes.size(), &packed[sizeof sizes], sizes[0]) != p.bytes.size()) fail("is damaged");
    return p;
}

std::vector<std::uint8_t> bake(Vector2 size, const Borders& b, const Pixels& p) {
    Header h;
    h.width = p.width;
    h.height = p.height;
    h.size[0] = size.x;
    h.size[1] = size.y;
    std::memcpy(h.borders, &b, sizeof h.borders);
    Sizes sizes{};
    std::vector<std::uint8_t> file(sizeof h + sizeof sizes);
    std::memcpy(file.data(), &h, sizeof h);
    Pixels half = p;
    for (auto& packed : sizes) {
        auto start = file.size();
        file.resize(start + ZSTD_compressBound(half.bytes.size()));
        auto count = ZSTD_compress(&file[start], file.size() - start, half.bytes.data(), half.bytes.size(), 6);
        if (ZSTD_isError(count)) fail(ZSTD_getErrorName(count));
        packed = std::uint32_t(count);
        file.resize(start + count);
        if (half.width == 1 || half.height == 1) break;
        half = halved(half);
    }
    std::memcpy(&file[sizeof h], sizes.data(), sizeof sizes);
    return file;
}

static int numberAt(std::span<const std::uint8_t> file, std::size_t at) {
    return int(file[at] << 24 | file[at + 1] << 16 | file[at + 2] << 8 | file[at + 3]);
}

// Removes comments and colour profiles from a PNG file. They can be compressed, and could need gigabytes when they are unpacked.
static std::vector<std::uint8_t> withoutMetadata(std::span<const std::uint8_t> file) {
    constexpr std::size_t signatureSize = 8, chunkOverhead = 12;               // chunkOverhead: size of a chunk without its data
    std::vector<std::uint8_t> picture(file.begin(), file.begin() + signatureSize);
    for (auto rest = file.subspan(signatureSize); rest.size() >= chunkOverhead;) {
        auto size = std::size_t(std::uint32_t(numberAt(rest, 0))) + chunkOverhead;
        if (size > rest.size()) fail("is cut off");
        std::string_view name(reinterpret_cast<const char*>(&rest[4]), 4);
        for (auto* needed : {"IHDR", "PLTE", "tRNS", "IDAT", "IEND"})
            if (name == needed) picture.insert(picture.end(), rest.begin(), rest.begin() + std::ptrdiff_t(size));
        rest = rest.subspan(size);
    }
    return picture;
}

Pixels readPng(std::span<const std::uint8_t> whole, int largest) {
    // The size is checked first, so that a huge picture doesn't take time and memory.
    if (whole.size() < 24 || std::memcmp(whole.data(), "\x89PNG", 4) != 0 || std::memcmp(&whole[12], "IHDR", 4) != 0) fail("isn't a PNG");
    if (auto width = numberAt(whole, 16), height = numberAt(whole, 20); !isSize(width, height) || std::max(width, height) > largest)
        fail("is empty or too large");
    auto picture = withoutMetadata(whole);
    std::span<const std::uint8_t> file = picture;

    auto read = [](void* rest, unsigned char* to, unsigned count) {
        auto& bytes = *static_cast<std::span<const std::uint8_t>*>(rest);
        if (count > bytes.size()) return CAIRO_STATUS_READ_ERROR;
        std::memcpy(to, bytes.data(), count);
        bytes = bytes.subspan(count);
        return CAIRO_STATUS_SUCCESS;
    };
    Surface surface(cairo_image_surface_create_from_png_stream(read, &file), &cairo_surface_destroy);
    if (cairo_surface_status(surface.get())) fail("is damaged");
    auto* s = surface.get();
    auto format = cairo_image_surface_get_format(s);
    if (format != CAIRO_FORMAT_ARGB32 && format != CAIRO_FORMAT_RGB24) fail("has more than 8 bits per colour channel");
    Pixels p{cairo_image_surface_get_width(s), cairo_image_surface_get_height(s), {}};
    p.bytes.resize(std::size_t(p.width) * p.height * 4);
    auto* row = cairo_image_surface_get_data(s);
    for (int y = 0; y < p.height; ++y, row += cairo_image_surface_get_stride(s))
        swapRedAndBlue(&p.bytes[std::size_t(y) * p.width * 4], row, p.width, format == CAIRO_FORMAT_RGB24);
    return p;
}

void writePng(const std::filesystem::path& path, const Pixels& p) {
    std::vector<std::uint8_t> swapped(p.bytes.size());
    swapRedAndBlue(swapped.data(), p.bytes.data(), p.width * p.height, false);
    Surface surface(
        cairo_image_surface_create_for_data(swapped.data(), CAIRO_FORMAT_ARGB32, p.width, p.height, p.width * 4), &cairo_surface_destroy);
    if (auto status = cairo_surface_write_to_png(surface.get(), path.c_str()))
        throw std::runtime_error(path.string() + " can't be written: " + cairo_status_to_string(status));
}

}
