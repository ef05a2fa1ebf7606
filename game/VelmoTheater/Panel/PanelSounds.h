// What is heard of a comic panel: its own clip, once the panel has come, and those of its decals.
#pragma once
#include "game/Game.h"

namespace engine { class Clip; class Sound; }

// Beside a Sound, which plays the panel's clip.
class TheaterActiveComicPanelAudioHandler : public Component {
public:
    void PlayAudioClip(std::shared_ptr<const Clip> clip);      // once; none: nothing
    void StopAudioClip() { start(PlayAudioFadeOut(BackgroundLoopFadeInLengthInSeconds_)); }
    void PlayAmbientLoop() { if (BackgroundSource_) start(PlayAudioFadeIn(BackgroundLoopFadeInLengthInSeconds_)); }
    Routine PlayAudioFadeIn(float speed);                      // of the background; volume a second
    Routine PlayAudioFadeOut(float speed);                     // of the clip

private:
    void Disabled() override;
    Ref<Sound> BackgroundSource_;
    float BackgroundLoopFadeInLengthInSeconds_ = 1;            // a speed, in spite of its name: 2 takes half a second
    DESCRIBED(TheaterActiveComicPanelAudioHandler);
};

// Beside a decal's Sound, which follows the panel's own clip, if it has one.
class TheaterPanelDecalAudioHandler : public Component {
public:
    void PlayAudioClip();
    Routine PlayAudioClipWithDelay();

private:
    void Started() override;
    void Disabled() override;
    float FadeInLengthInSeconds_ = 1;
    DESCRIBED(TheaterPanelDecalAudioHandler);
};
