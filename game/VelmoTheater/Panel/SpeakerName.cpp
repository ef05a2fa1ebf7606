#include "game/VelmoTheater/Panel/SpeakerName.h"
#include "engine/core/Describe.h"
#include "engine/screen/Ease.h"
#include "engine/screen/Label.h"
#include "game/VelmoTheater/Panel/TheaterPanelSpeechBubble.h"
#include <algorithm>

DESCRIBE(SpeakerName)

void SpeakerName::SetName(const std::string& name) {
    object().setActive(!name.empty());
    object().findBelow<Label>(Find::All)->text = name;
}

void SpeakerName::LateStep(float seconds) {
    constexpr float slides = 0.3f, way = 90, in = -90;
    auto bubble = object().findAbove<TheaterPanelSpeechBubble>();
    if (!bubble) return;
    mSeen = std::min(mSeen + seconds, slides);
    auto body = bubble->Body();
    Vector2 corner{body.min.x + in + transform().size().x / 2 - way * (1 - eased(Ease::OutBack, mSeen / slides)), body.min.y - 18};
    transform().setPosition(corner - bubble->transform().rectangle().centre());
}
