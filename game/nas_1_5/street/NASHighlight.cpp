#include "game/nas_1_5/street/NASHighlight.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "game/nas/room/RoomThing.h"
#include <cmath>

namespace Tarnwick::NAS_1_5 {

DESCRIBE(HighlightGradient, MEMBER(From), MEMBER(To))
DESCRIBE(NASHighlight)

void NASHighlight::Show(const HighlightGradient& gradient) {
    mGradient = gradient;
    mTime = 0;
    object().setActive(true);
    Step(0);
}

// Adapts the glow's size to the thing's picture, which can change after each sentence.
void NASHighlight::Step(float seconds) {
    constexpr float glowScale = 1.5f, pace = 4;
    mTime += seconds;
    object().get<Image>()->colour = mix(mGradient.From, mGradient.To, 0.5f - 0.5f * std::cos(mTime * pace));
    auto picture = object().findAbove<RoomThing>()->Picture();
    if (!picture) return;
    auto shown = picture->transform.rectangle();
    transform().setSize(shown.size * glowScale);
    transform().setPosition(picture->transform.position().xy() + shown.centre());
}

}
