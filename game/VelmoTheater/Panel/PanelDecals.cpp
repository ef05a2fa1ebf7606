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
    constexpr float grows = 4, fades = 6;      // a second
    auto size = transform().scale();
    auto image = object().get<Graphic>();
    if (mAnimFinished && image) image->colour.a = std::max(0.f, image->colour.a - fades * seconds);
    else transform().setScale({std::min(size.x + grows * seconds, 1.f), std::min(size.y + grows * seconds, 1.f), 1});
    mAnimFinished = size.x >= 1 && size.y >= 1;
}

// By its place in the rainbow: 0 red, a third green, two thirds blue.
static Colour rainbow(float place) {
    auto part = [place](float shift) { return std::clamp(std::abs(std::fmod(place + shift, 1.f) * 6 - 3) - 1, 0.f, 1.f); };
    return {part(0), part(2 / 3.f), part(1 / 3.f)};
}

void ChangeDecalMaterialColour::Change(Chance& chance) {
    constexpr float touch = 0.25f;
    auto colour = mix(OverrideColor_, rainbow(chance.real()), touch);
    if (auto image = object().get<Graphic>()) image->colour = colour.withAlpha(OverrideColor_.a);
}
