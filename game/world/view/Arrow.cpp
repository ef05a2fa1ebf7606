#include "game/world/view/Arrow.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include <algorithm>
#include <cmath>

DESCRIBE(Arrow, MEMBER(textureSpeed), MEMBER(lifeSpan), MEMBER(Length))

void Arrow::LateStep(float seconds) {
    mTime += seconds;
    if (mTime > lifeSpan) return object().destroy();
    auto& band = object().child(0);
    float ending = std::min(1.f, lifeSpan - mTime);
    for (std::size_t i = 0; i < band.childCount(); ++i) {
        float part = std::fmod(float(i) / float(band.childCount()) + mTime * textureSpeed, 1.f);
        band.child(i).transform.setPosition(Vector2{0, part * Length});
        band.child(i).get<Image>()->colour.a = ending * std::min(1.f, 2 * std::sin(part * 3.14159f));
    }
}
