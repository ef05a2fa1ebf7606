#include "engine/space/Trail.h"
#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include "engine/screen/Painter.h"

namespace engine {

Trail::Trail() {
    facesCamera = true;
    isTouchable = false;
}

void Trail::LateStep(float passed) {
    for (auto& p : mPath) p.age += passed;
    std::erase_if(mPath, [&](auto& p) { return p.age >= seconds; });
    Vector3 position = transform().worldPosition();
    if (!mPath.empty() && (position - mPath.back().at).length() > jump) mPath.clear();
    mPath.push_back({position, 0});
}

void Trail::draw(Painter& painter) const {
    if (mPath.size() < 3 || stripes.empty()) return;
    Matrix toLocal = painter.context().toWorld.inverse();
    auto& white = painter.whitePixel();
    float stripe = width / float(stripes.size());
    std::vector<Vector2> path;
    for (auto& p : mPath) path.push_back(toLocal.point(p.at).xy() + Vector2{0, height});
    auto across = [&](std::size_t i) {
        Vector2 ahead = path[std::min(i + 1, path.size() - 1)] - path[i ? i - 1 : 0];
        return tiltsWithPath && ahead.length() > 0 ? Vector2{-ahead.y, ahead.x} * (1 / ahead.length()) : Vector2{0, 1};
    };
    for (std::size_t s = 0; s < stripes.size(); ++s) {
        std::vector<Painter::Corner> corners;
        std::vector<std::uint32_t> indices;
        for (std::size_t i = 0; i < path.size(); ++i) {
            float timeLeft = 1 - mPath[i].age / seconds, top = (width / 2 - stripe * float(s)) * timeLeft;
            corners.push_back({path[i] + across(i) * top, white.from});
            corners.push_back({path[i] + across(i) * (top - stripe * timeLeft), white.from});
        }
        for (std::uint32_t i = 0; i + 3 < corners.size(); i += 2)
            for (std::uint32_t corner : {0, 1, 2, 1, 3, 2}) indices.push_back(i + corner);
        painter.triangles(*white.texture, corners, indices, stripes[s] * colour);
    }
}

DESCRIBE(Trail, BASE(Graphic), MEMBER(stripes), MEMBER(width), MEMBER(height), MEMBER(seconds), MEMBER(jump), MEMBER(tiltsWithPath))

}
