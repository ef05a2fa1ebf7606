#include "game/kernel/MeshCreator.h"
#include "engine/core/Describe.h"
#include "engine/screen/Painter.h"
#include <array>

DESCRIBE(MeshCreator, BASE(Graphic), MEMBER(drawing))

void MeshCreator::draw(Painter& painter) const {
    // The corners of the strip: first the position, then the point of the drawing that is shown there. In the drawing, 0, 0 is the lower
    // left corner, and 1, 1 the upper right one.
    static constexpr Painter::Corner strip[] = {
        {{0, 0}, {1, 0}}, {{-42.24f, 31.68f}, {0.33f, 0.33f}}, {{-16, 31.68f}, {0.75f, 0.33f}}, {{-64, 63.36f}, {0, 0.66f}},
        {{-21.12f, 63.36f}, {0.66f, 0.66f}}, {{-64, 96}, {0, 1}}, {{-21.12f, 96}, {0.66f, 1}}};
    static constexpr std::uint32_t triangles[] = {0, 1, 2, 1, 3, 2, 2, 3, 4, 3, 5, 4, 4, 5, 6};

    auto patch = drawing ? drawing->patch(painter.context().pixelsInUnit) : painter.whitePixel();
    auto corners = std::to_array(strip);
    for (auto& c : corners)
        c.uv = {patch.from.x + (patch.to.x - patch.from.x) * c.uv.x, patch.to.y + (patch.from.y - patch.to.y) * c.uv.y};
    painter.triangles(*patch.texture, corners, triangles, colour);
}
