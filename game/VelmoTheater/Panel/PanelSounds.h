// What is heard of a comic panel once it has come: its own clip, and behind it the place.
#pragma once
#include "game/Game.h"

namespace engine { class Clip; class Sound; }

// Beside a Sound, which plays the panel's clip.
class TheaterActiveComicPanelAudioHandler : public Component {
public:
    void PlayAudioClip(std::shared_ptr<const Clip> clip);      // once; none: nothing
    void PlayAmbientLoop(std::shared_ptr<const Clip> clip);
    void StopAudioClip() { start(PlayAudioFadeOut()); }        // and the place's

private:
    void Disabled() override;
    Routine PlayAudioFadeIn();
    Routine PlayAudioFadeOut();
    Ref<Sound> BackgroundSource_;
    float BackgroundLoopFadeInLengthInSeconds_ = 1;            // careful: how fast it fades, in and out. 2 takes half a second
    Ref<Run> mFadeIn;
    DESCRIBED(TheaterActiveComicPanelAudioHandler);
};
