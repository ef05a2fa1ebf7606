#include "engine/screen/BakedFile.h"
#include <array>
#include <cstring>
#include <fstream>
#include <numeric>
#include <stdexcept>

namespace engine {

// Reads one version of a drawing. The packed data starts with the sizes in bytes of the packed drawing and of its halved versions.
Pixels readBaked(const std::filesystem::path& path, std::size_t offset, int halvings) {
    std::ifstream file(path, std::ios::binary);
    auto read = [&](std::size_t from, std::size_t count, std::uint8_t* to) {
        file.seekg(std::streamoff(from)).read(reinterpret_cast<char*>(to), std::streamsize(count));
        if (!file) throw std::runtime_error("ends too early");
    };
    std::array<std::uint32_t, BakedDrawing::maxHalvings + 1> sizes;
    std::vector<std::uint8_t> bytes(BakedDrawing::headerSize + sizeof sizes);
    read(offset, bytes.size(), bytes.data());
    auto drawing = BakedDrawing::read(bytes);
    offset += bytes.size() - drawing.packed.size();
    std::memcpy(sizes.data(), drawing.packed.data(), sizeof sizes);
    auto size = std::filesystem::file_size(path) - offset;
    if (std::accumulate(sizes.begin(), sizes.end(), sizeof sizes) != size) throw std::runtime_error("has the wrong length");

    std::size_t level = 0, from = offset + sizeof sizes;
    for (; halvings > 0 && drawing.width > 1 && drawing.height > 1 && level + 1 < sizes.size(); --halvings) {
        drawing.width /= 2;
        drawing.height /= 2;
        from += sizes[level++];
    }
    sizes = {sizes[level]};                    // keeps only the size of this version, as if the file contained no others
    bytes.resize(sizeof sizes + sizes[0]);
    std::memcpy(bytes.data(), sizes.data(), sizeof sizes);
    read(from, sizes[0], bytes.data() + sizeof sizes);
    drawing.packed = bytes;
    return drawing.unpack();
}

}
