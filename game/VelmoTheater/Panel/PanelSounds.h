// What is heard of a comic panel once it has come: its own clip.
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
