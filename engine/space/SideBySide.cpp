#include "engine/space/SideBySide.h"
#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include "engine/screen/Graphic.h"
#include "engine/space/Solid.h"

namespace engine {
namespace {
struct Extent { float left, right; };          // left and right edge of a child, relative to its position

Extent extentOf(const Object& thing) {
    if (auto solid = thing.get<Solid>()) return {solid->bounds().min.x, solid->bounds().max.x};
    float width = thing.transform.size().x;
    if (auto graphic = thing.get<Graphic>(); graphic && width == 0) width = graphic->naturalSize(0).x;
    return {-width / 2, width / 2};
}
}

void SideBySide::Created() {
    float x = 0;
    for (auto& child : object().children()) {
        auto [left, right] = extentOf(*child);
        Vector3 at = child->transform.position();
        // `at`: the child's position in the scene file, which is added as an offset
        child->transform.setPosition(Vector3(x - left + at.x, at.y, at.z));
        x += right - left + gap;
    }
}

DESCRIBE(SideBySide, MEMBER(gap))

}
