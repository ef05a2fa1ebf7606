// Turns an SVG drawing into pixels, when the game is built: bake FROM.svg TO.drawing
//
// One unit of the SVG is one unit of the screen. `data-borders="40"` on its <svg> sets the borders that keep their size when the drawing is
// stretched. If it has four numbers, they are the left, bottom, right and top border.
#include "engine/core/Handle.h"
#include "engine/screen/Pixels.h"
#include "generators/Drawing.h"
#include <algorithm>
#include <cmath>
#include <fstream>
#include <iostream>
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

Pixels draw(RsvgHandle* svg, double width, double height, double fineness) {
    Pixels p{int(std::ceil(width * fineness)), int(std::ceil(height * fineness)), {}};
    p.bytes.resize(std::size_t(p.width) * p.height * 4);
    Handle<cairo_surface_t, cairo_surface_destroy> surface(
        cairo_image_surface_create_for_data(p.bytes.data(), CAIRO_FORMAT_ARGB32, p.width, p.height, p.width * 4));
    Handle<cairo_t, cairo_destroy> to(cairo_create(surface.get()));
    RsvgRectangle whole{0, 0, double(p.width), double(p.height)};
    GError* error = nullptr;
    if (!rsvg_handle_render_document(svg, to.get(), &whole, &error)) throw std::runtime_error(error->message);
    cairo_surface_flush(surface.get());
    for (std::size_t i = 0; i < p.bytes.size(); i += 4) std::swap(p.bytes[i], p.bytes[i + 2]);
    return p;
}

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
    auto file = engine::bake({float(width), float(height)}, bordersOf(from), draw(svg.get(), width, height, finenessOf(width, height)));
    std::ofstream out(to, std::ios::binary);
    out.write(reinterpret_cast<const char*>(file.data()), std::streamsize(file.size())).flush();
    if (!out) throw std::runtime_error(std::string("can't write ") + to);
}

}

int main(int count, char** arguments) {
    if (count != 3) {
        std::cerr << "usage: bake FROM.svg TO.drawing\n";
        return 2;
    }
    try {
        bake(arguments[1], arguments[2]);
        return 0;
    } catch (LocatedError& e) {
        std::cerr << e.what() << '\n';
    } catch (std::exception& e) {
        std::cerr << arguments[1] << ": " << e.what() << '\n';
    }
    return 1;
}
