#include "engine/screen/Jpeg.h"
#include <algorithm>
#include <csetjmp>
#include <cstdio>
#include <jpeglib.h>
#include <stdexcept>

namespace engine {
namespace {

struct Errors : jpeg_error_mgr { std::jmp_buf back; };

// Returns an error message, or null. The library uses longjmp if a file is damaged, so this function must not have local objects with
// destructors.
const char* read(std::span<const std::uint8_t> file, int largest, Pixels& to) {
    jpeg_decompress_struct picture{};
    Errors errors;
    picture.err = jpeg_std_error(&errors);
    errors.error_exit = [](j_common_ptr all) { std::longjmp(static_cast<Errors*>(all->err)->back, 1); };
    errors.output_message = [](j_common_ptr) {};
    if (setjmp(errors.back)) {
        jpeg_destroy_decompress(&picture);
        return "is damaged";
    }
    jpeg_create_decompress(&picture);
    jpeg_mem_src(&picture, file.data(), file.size());
    jpeg_read_header(&picture, TRUE);
    if (int(std::max(picture.image_width, picture.image_height)) > largest) {
        jpeg_destroy_decompress(&picture);
        return "is too large";
    }
    picture.out_color_space = JCS_RGB;
    jpeg_start_decompress(&picture);
    to.width = int(picture.output_width);
    to.height = int(picture.output_height);
    to.bytes.resize(std::size_t(to.width) * to.height * 4);
    while (picture.output_scanline < picture.output_height) {
        JSAMPROW row = &to.bytes[std::size_t(picture.output_scanline) * to.width * 4];
        jpeg_read_scanlines(&picture, &row, 1);
        for (int x = to.width - 1; x >= 0; --x) {              // converts RGB to RGBA in place, which works from right to left
            std::uint8_t red = row[3 * x], green = row[3 * x + 1], blue = row[3 * x + 2];
            row[4 * x] = red;
            row[4 * x + 1] = green;
            row[4 * x + 2] = blue;
            row[4 * x + 3] = 255;
        }
    }
    jpeg_finish_decompress(&picture);
    jpeg_destroy_decompress(&picture);
    return nullptr;
}

}

bool isJpeg(std::span<const std::uint8_t> file) { return file.size() > 3 && file[0] == 0xff && file[1] == 0xd8 && file[2] == 0xff; }

Pixels readJpeg(std::span<const std::uint8_t> file, int largest) {
    Pixels pixels;
    if (auto* problem = read(file, std::min(largest, largestPicture), pixels)) throw std::runtime_error(problem);
    return pixels;
}

}
