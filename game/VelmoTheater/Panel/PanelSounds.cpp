#include "game/VelmoTheater/Panel/PanelSounds.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/sound/Sound.h"
#include <algorithm>

DESCRIBE(TheaterActiveComicPanelAudioHandler, MEMBER(BackgroundSource_), MEMBER(BackgroundLoopFadeInLengthInSeconds_))

void TheaterActiveComicPanelAudioHandler::PlayAudioClip(std::shared_ptr<const Clip> clip) {
    auto sound = object().get<Sound>();
    if (!clip || !sound) return;
    sound->clip = std::move(clip);
    sound->loops = false;
    sound->play();
}

void TheaterActiveComicPanelAudioHandler::PlayAmbientLoop(std::shared_ptr<const Clip> clip) {
    if (!clip || !BackgroundSource_) return;
    BackgroundSource_->clip = std::move(clip);
    BackgroundSource_->volume = 0;
    BackgroundSource_->play();
    mFadeIn = start(PlayAudioFadeIn());
}

Routine TheaterActiveComicPanelAudioHandler::PlayAudioFadeIn() {
    while (BackgroundSource_ && BackgroundSource_->volume < 1) {
        float step = clock().frameSeconds() * BackgroundLoopFadeInLengthInSeconds_;
        BackgroundSource_->volume = std::min(1.f, BackgroundSource_->volume + step);
        co_await endOfFrame();
    }
}

Routine TheaterActiveComicPanelAudioHandler::PlayAudioFadeOut() {
    stop(mFadeIn);
    for (float maxVolume = 1; maxVolume > 0; maxVolume -= clock().frameSeconds() * BackgroundLoopFadeInLengthInSeconds_) {
        for (auto& sound : object().findAllBelow<Sound>()) sound->volume = std::min(sound->volume, maxVolume);
        co_await endOfFrame();
    }
}

void TheaterActiveComicPanelAudioHandler::Disabled() {
    for (auto& sound : object().findAllBelow<Sound>(Find::All)) sound->stop();
}
