#include "game/kernel/MeshCreator.h"
#include "engine/core/Describe.h"
#include "engine/screen/Painter.h"
#include <array>

DESCRIBE(MeshCreator, BASE(Graphic), MEMBER(drawing))

void MeshCreator::draw(Painter& painter) const {
    static constexpr Painter::Corner strip[] = {           // from: parts of the drawing, from its lower left
        {{0, 0}, {1, 0}}, {{-42.24f, 31.68f}, {0.33f, 0.33f}}, {{-16, 31.68f}, {0.75f, 0.33f}}, {{-64, 63.36f}, {0, 0.66f}},
        {{-21.12f, 63.36f}, {0.66f, 0.66f}}, {{-64, 96}, {0, 1}}, {{-21.12f, 96}, {0.66f, 1}}};
    static constexpr std::uint32_t triangles[] = {0, 1, 2, 1, 3, 2, 2, 3, 4, 3, 5, 4, 4, 5, 6};

    auto patch = drawing ? drawing->patch(painter.moment().pixelsInUnit) : painter.plain();
    auto corners = std::to_array(strip);
    for (auto& c : corners)
        c.from = {patch.from.x + (patch.to.x - patch.from.x) * c.from.x, patch.to.y + (patch.from.y - patch.to.y) * c.from.y};
    painter.triangles(*patch.texture, corners, triangles, colour);
}
