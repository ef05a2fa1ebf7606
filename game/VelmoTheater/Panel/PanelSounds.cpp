#include "game/VelmoTheater/Panel/PanelSounds.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/sound/Sound.h"
#include <algorithm>

DESCRIBE(TheaterActiveComicPanelAudioHandler)

void TheaterActiveComicPanelAudioHandler::PlayAudioClip(std::shared_ptr<const Clip> clip) {
    auto sound = object().get<Sound>();
    if (!clip || !sound) return;
    sound->clip = std::move(clip);
    sound->loops = false;
    sound->play();
}

Routine TheaterActiveComicPanelAudioHandler::PlayAudioFadeOut() {
    constexpr float speed = 3;                 // the panel is gone soon
    auto sound = object().get<Sound>();
    while (sound && sound->volume > 0) {
        sound->volume = std::max(0.f, sound->volume - clock().frameSeconds() * speed);
        co_await endOfFrame();
    }
}

void TheaterActiveComicPanelAudioHandler::Disabled() { if (auto sound = object().get<Sound>()) sound->stop(); }
