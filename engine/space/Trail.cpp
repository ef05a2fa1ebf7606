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
    for (auto& p : mWay) p.age += passed;
    std::erase_if(mWay, [&](auto& p) { return p.age >= seconds; });
    Vector3 here = transform().worldPosition();
    if (!mWay.empty() && (here - mWay.back().at).length() > jump) mWay.clear();
    mWay.push_back({here, 0});
}

void Trail::draw(Painter& painter) const {
    if (mWay.size() < 3 || stripes.empty()) return;
    Matrix toHere = painter.moment().toWorld.inverse();
    auto& white = painter.plain();
    float stripe = width / float(stripes.size());
    std::vector<Vector2> way;
    for (auto& p : mWay) way.push_back(toHere.point(p.at).xy() + Vector2{0, height});
    auto across = [&](std::size_t i) {
        Vector2 ahead = way[std::min(i + 1, way.size() - 1)] - way[i ? i - 1 : 0];
        return turns && ahead.length() > 0 ? Vector2{-ahead.y, ahead.x} * (1 / ahead.length()) : Vector2{0, 1};
    };
    for (std::size_t s = 0; s < stripes.size(); ++s) {
        std::vector<Painter::Corner> corners;
        std::vector<std::uint32_t> indices;
        for (std::size_t i = 0; i < way.size(); ++i) {
            float left = 1 - mWay[i].age / seconds, top = (width / 2 - stripe * float(s)) * left;
            corners.push_back({way[i] + across(i) * top, white.from});
            corners.push_back({way[i] + across(i) * (top - stripe * left), white.from});
        }
        for (std::uint32_t i = 0; i + 3 < corners.size(); i += 2)
            for (std::uint32_t corner : {0, 1, 2, 1, 3, 2}) indices.push_back(i + corner);
        painter.triangles(*white.texture, corners, indices, stripes[s] * colour);
    }
}

DESCRIBE(Trail, BASE(Graphic), MEMBER(stripes), MEMBER(width), MEMBER(height), MEMBER(seconds), MEMBER(jump), MEMBER(turns))

}
