// A world with a hidden window. It only draws when a test asks for a picture.
#pragma once
#include "engine/screen/Screen.h"
#include "engine/screen/Window.h"
#include "tests/engine/core/TestWorld.h"
#include <fstream>
#include <iterator>

namespace engine {

// Returns a screenshot, and saves it in build/pictures/.
inline Pixels keepPicture(const std::string& name) {
    auto file = std::filesystem::path(SOURCE_FOLDER "/build/pictures") / (name + ".png");
    std::filesystem::create_directories(file.parent_path());
    auto pixels = screen().picture();
    writePng(file, pixels);
    return pixels;
}

class TestScreen : public TestWorld {
public:
    explicit TestScreen(int width = 1920, int height = 1080) : window(*this, {.width = width, .height = height, .isHidden = true}) {
        host.resourceFolders = {SOURCE_FOLDER "/resources", BUILD_FOLDER "/resources"};
        setPalette(read(SOURCE_FOLDER "/resources/Palette.txt"));
    }

    Window window;

    static std::string read(const std::filesystem::path& path) {
        std::ifstream file(path, std::ios::binary);
        return {std::istreambuf_iterator<char>(file), {}};
    }

    Pixels picture(const std::string& name) { return keepPicture(name); }
};

// Returns the colour at a point of a screenshot, as "#rrggbb". The point is in screen units.
inline std::string colourAt(const Pixels& p, Vector2 point) {
    float unit = float(p.height) / Screen::height;
    auto x = std::size_t(point.x * unit), y = std::size_t(float(p.height) - 1 - point.y * unit);
    char text[8];
    auto* at = &p.bytes[(y * std::size_t(p.width) + x) * 4];
    std::snprintf(text, sizeof text, "#%02x%02x%02x", at[0], at[1], at[2]);
    return text;
}

}
