// Turns an SVG drawing into pixels, when the game is built: bake FROM.svg TO.drawing
//
// One unit of the SVG is one unit of the screen. `data-borders="40"` on its <svg> sets the borders that keep their size when the drawing is
// stretched. If it has four numbers, they are the left, bottom, right and top border.
#include "engine/core/Handle.h"
#include "engine/screen/Pixels.h"
#include "generators/Drawing.h"
#include <algorithm>
#include <cmath>
#include <librsvg/rsvg.h>
#include <sstream>
#include <stdexcept>

using namespace engine;

namespace {

Borders bordersOf(const char* file) {
    std::istringstream words(readDrawing(file).document_element().attribute("data-borders").value());
    std::vector<float> all;
    for (float width; words >> width;) all.push_back(width);
    if (all.empty()) return {};
    if (all.size() == 1) return {all[0], all[0], all[0], all[0]};
    if (all.size() == 4) return {all[0], all[1], all[2], all[3]};
    throw std::runtime_error("data-borders takes one width, or four: left bottom right top");
}

// Returns how many pixels wide a unit of the drawing becomes: two, so that the drawing is sharp on fine displays. Large drawings have
// fewer, because they need less detail.
double finenessOf(double width, double height) { return std::clamp(2048 / std::max(width, height), 1., 2.); }

void bake(const char* from, const char* to) {
    GError* error = nullptr;
    Handle<RsvgHandle, g_object_unref> svg(rsvg_handle_new_from_file(from, &error));
    if (!svg) throw std::runtime_error(error->message);
    double width = 0, height = 0;
    if (!rsvg_handle_get_intrinsic_size_in_pixels(svg.get(), &width, &height)) {
        gboolean hasBox = false;
        RsvgRectangle box{};
        rsvg_handle_get_intrinsic_dimensions(svg.get(), nullptr, nullptr, nullptr, nullptr, &hasBox, &box);
        if (!hasBox) throw std::runtime_error("needs a width and a height, or a viewBox");
        width = box.width;
        height = box.height;
    }
    if (!(width >= 1 && height >= 1 && width <= 4096 && height <= 4096))
        throw std::runtime_error("is not between 1 and 4096 units wide and high");
    auto fineness = finenessOf(width, height), across = std::ceil(width * fineness), down = std::ceil(height * fineness);
    auto picture = drawings::draw(from, svg.get(), int(across), int(down), {0, 0, across, down});
    for (std::size_t i = 0; i < picture.bytes.size(); i += 4) std::swap(picture.bytes[i], picture.bytes[i + 2]);
    auto file = engine::bake({float(width), float(height)}, bordersOf(from), picture);
    write(to, std::string(file.begin(), file.end()));
}

}

int main(int count, char** arguments) {
    return run("bake FROM.svg TO.drawing", count, [&] {
        try {
            bake(arguments[1], arguments[2]);
        } catch (LocatedError&) {
            throw;
        } catch (std::exception& e) {
            throw std::runtime_error(std::string(arguments[1]) + ": " + e.what());
        }
    });
}
