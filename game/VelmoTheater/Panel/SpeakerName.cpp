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
    constexpr float slideTime = 0.3f, slide = 90, inset = -90;
    auto bubble = object().findAbove<TheaterPanelSpeechBubble>();
    if (!bubble) return;
    mAge = std::min(mAge + seconds, slideTime);
    auto body = bubble->Body();
    Vector2 corner{body.min.x + inset + transform().size().x / 2 - slide * (1 - eased(Ease::OutBack, mAge / slideTime)), body.min.y - 18};
    transform().setPosition(corner - bubble->transform().rectangle().centre());
}
