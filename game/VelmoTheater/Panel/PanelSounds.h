// The sounds of a comic panel: its own clip, and the background sound of the place that it shows.
#pragma once
#include "game/Game.h"

namespace engine { class Clip; class Sound; }

// Plays the sounds of one panel. The same object must have a Sound component, which is used for the panel's clip.
class TheaterActiveComicPanelAudioHandler : public Component {
public:
    void PlayAudioClip(std::shared_ptr<const Clip> clip);      // plays the clip once; null: does nothing
    void PlayAmbientLoop(std::shared_ptr<const Clip> clip);
    void StopAudioClip() { start(PlayAudioFadeOut()); }        // fades out the clip and the ambience

private:
    void Disabled() override;
    Routine PlayAudioFadeIn();
    Routine PlayAudioFadeOut();
    Ref<Sound> BackgroundSource_;
    float BackgroundLoopFadeInLengthInSeconds_ = 1;            // not a duration, but the speed of fading in and out: 2 takes half a second
    Ref<Run> mFadeIn;
    DESCRIBED(TheaterActiveComicPanelAudioHandler);
};
