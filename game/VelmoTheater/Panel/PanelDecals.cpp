#include "game/VelmoTheater/Panel/PanelDecals.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Graphic.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/audio/QuenorSpecificAudio.h"
#include <algorithm>
#include <cmath>

DESCRIBE(TheaterPanelDecalAudioHandler, MEMBER(FadeInLengthInSeconds_))
DESCRIBE(SucessDecal)
DESCRIBE(ChangeDecalMaterialColour, MEMBER(OverrideColor_))

void TheaterPanelDecalAudioHandler::Started() {
    auto panel = object().findAbove<TheaterActiveComicPanel>();
    if (panel && panel->HasAudioClip()) start(PlayAudioClipWithDelay());
    else PlayAudioClip();
}

void TheaterPanelDecalAudioHandler::PlayAudioClip() { if (auto sound = object().get<Sound>(); sound && sound->clip) PlayTake(*sound); }

Routine TheaterPanelDecalAudioHandler::PlayAudioClipWithDelay() {
    co_await seconds(FadeInLengthInSeconds_);
    PlayAudioClip();
}

void SucessDecal::Step(float seconds) {
    constexpr float growSpeed = 4, fadeSpeed = 6;              // change of the scale and of the opacity per second
    auto size = transform().scale();
    auto image = object().get<Graphic>();
    if (mAnimFinished && image) image->colour.a = std::max(0.f, image->colour.a - fadeSpeed * seconds);
    else transform().setScale({std::min(size.x + growSpeed * seconds, 1.f), std::min(size.y + growSpeed * seconds, 1.f), 1});
    mAnimFinished = size.x >= 1 && size.y >= 1;
}

// Returns a colour of the rainbow: 0 is red, 1/3 green, 2/3 blue.
static Colour rainbow(float hue) {
    auto part = [hue](float shift) { return std::clamp(std::abs(std::fmod(hue + shift, 1.f) * 6 - 3) - 1, 0.f, 1.f); };
    return {part(0), part(2 / 3.f), part(1 / 3.f)};
}

void ChangeDecalMaterialColour::Change(Chance& chance) {
    constexpr float blend = 0.25f;
    auto colour = mix(OverrideColor_, rainbow(chance.real()), blend);
    if (auto image = object().get<Graphic>()) image->colour = colour.withAlpha(OverrideColor_.a);
}
