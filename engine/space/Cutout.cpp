#include "engine/space/Cutout.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Painter.h"
#include <cmath>
#include <utility>

namespace engine {
namespace {
constexpr float drawnUnits = 100;              // units of the drawing per unit in space
}

Cutout::Cutout() {
    facesCamera = true;
    isTouchable = false;
}

Vector2 Cutout::naturalSize(float) const { return drawing ? drawing->size * (1 / drawnUnits) : Vector2{}; }

void Cutout::draw(Painter& painter) const {
    if (!drawing) return;
    auto patch = drawing->patch(painter.context().pixelsInUnit / drawnUnits);
    auto& context = painter.context();
    if (canFaceLeft && context.isFacingCamera) {
        Vector3 ahead = transform().worldRotation() * Vector3(0, 0, 1),
                right = context.camera->transform().worldRotation() * Vector3(1, 0, 0);
        if (dot(ahead, right) < -0.1f) std::swap(patch.from.x, patch.to.x);
    }
    Vector2 size = naturalSize(0);
    float half = size.x / 2, low = -belowGround / drawnUnits, high = low + size.y, lean = 0;
    // If the drawing sways in the wind, the phase depends on the position, so that neighbours don't sway in sync.
    if (sway != 0) {
        auto at = transform().worldPosition();
        lean = sway * float(std::sin(clock().now() * 1.3 + double(at.x) * 0.7 + double(at.z) * 0.4));
    }
    const Painter::Corner corners[] = {{{-half, low}, {patch.from.x, patch.to.y}}, {{half, low}, patch.to},
        {{half + lean, high}, {patch.to.x, patch.from.y}}, {{-half + lean, high}, patch.from}};
    static const std::uint32_t indices[] = {0, 1, 2, 0, 2, 3};
    painter.triangles(*patch.texture, corners, indices, colour.withAlpha(colour.a * opacity));
}

DESCRIBE(Cutout, BASE(Graphic), MEMBER(drawing), MEMBER(belowGround), MEMBER(sway), MEMBER(canFaceLeft))

}
