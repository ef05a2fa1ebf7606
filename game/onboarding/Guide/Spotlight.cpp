#include "game/onboarding/Guide/Spotlight.h"
#include "engine/core/Describe.h"
#include "engine/screen/Painter.h"
#include <algorithm>

DESCRIBE(Spotlight, BASE(Graphic), MEMBER(blocks))

bool Spotlight::isAt(Vector2 point) const {
    return blocks && std::none_of(litAreas.begin(), litAreas.end(), [&](const Rectangle& place) { return place.contains(point); });
}

void Spotlight::draw(Painter& painter) const {
    if (!mMaterial) mMaterial = Material::load("Effects/Spotlight");
    if (!mMaterial) return;
    auto room = transform().rectangle();
    mMaterial->set("_Room", room.size);
    for (int i = 0; i < 2; ++i) {
        std::string number = i ? "2" : "";
        bool isThere = i < int(litAreas.size());
        Vector2 middle = isThere ? litAreas[std::size_t(i)].centre() : Vector2{},
                half = isThere ? litAreas[std::size_t(i)].size * 0.5f : Vector2{-1, -1};
        mMaterial->set("_Middle" + number, Vector2{middle.x - room.min.x, room.max().y - middle.y});
        mMaterial->set("_Half" + number, half);
    }
    auto& whitePixel = painter.whitePixel();
    painter.effect(mMaterial.get(), room, whitePixel);
    painter.picture(*whitePixel.texture, room, whitePixel.from, whitePixel.to, colour);
    painter.effect(nullptr, {}, {});
}
