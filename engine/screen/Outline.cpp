#include "engine/screen/Outline.h"
#include "engine/core/Log.h"
#include "engine/resources/Resources.h"
#include "engine/screen/BakedFile.h"
#include <string>
#include <unordered_map>
#include <utility>

namespace engine {

// Follows 40 rows and 40 columns of pixels from each side until they meet the outline.
static std::vector<Vector2> edgeOf(const Pixels& picture) {
    constexpr int lines = 40;
    std::vector<Vector2> points;
    auto isInk = [&](int x, int y) {
        auto* pixel = &picture.bytes[(std::size_t(y) * std::size_t(picture.width) + std::size_t(x)) * 4];
        return pixel[3] > 128 && pixel[0] + pixel[1] + pixel[2] < 300;
    };
    auto isOpaque = [&](int x, int y) {
        return picture.bytes[(std::size_t(y) * std::size_t(picture.width) + std::size_t(x)) * 4 + 3] > 128;
    };
    auto follow = [&](int length, const auto& at) {            // `at` returns the pixel at this distance from the side
        for (auto step : {false, true})
            for (int i = 0; i < length; ++i) {
                auto [x, y] = at(i);
                if (!(step ? isOpaque(x, y) : isInk(x, y))) continue;
                points.push_back({(float(x) + 0.5f) / float(picture.width), 1 - (float(y) + 0.5f) / float(picture.height)});
                return;
            }
    };
    using Pixel = std::pair<int, int>;
    int width = picture.width, height = picture.height;
    for (int line = 0; line < lines; ++line) {
        int x = (2 * line + 1) * width / (2 * lines), y = (2 * line + 1) * height / (2 * lines);
        follow(width, [=](int i) { return Pixel(i, y); });
        follow(width, [=](int i) { return Pixel(width - 1 - i, y); });
        follow(height, [=](int i) { return Pixel(x, i); });
        follow(height, [=](int i) { return Pixel(x, height - 1 - i); });
    }
    return points;
}

const std::vector<Vector2>& outlineOf(const Drawing& drawing) {
    static std::unordered_map<std::string, std::vector<Vector2>> known;
    std::string path(pathOf(drawing));
    auto [entry, isNew] = known.try_emplace(path);
    constexpr int halvings = 2;                // a coarse picture is precise enough
    if (std::string file = isNew && !path.empty() ? findResource(path, ".drawing") : ""; !file.empty())
        guarded("the outline of " + entry->first, [&] { entry->second = edgeOf(readBaked(file, 0, halvings)); });
    return entry->second;
}

}
