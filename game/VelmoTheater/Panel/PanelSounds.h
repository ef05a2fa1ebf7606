// What is heard of a comic panel once it has come: its own clip.
#pragma once
#include "game/Game.h"

namespace engine { class Clip; }

// Beside a Sound, which plays the panel's clip.
class TheaterActiveComicPanelAudioHandler : public Component {
public:
    void PlayAudioClip(std::shared_ptr<const Clip> clip);      // once; none: nothing
    void StopAudioClip() { start(PlayAudioFadeOut()); }

private:
    void Disabled() override;
    Routine PlayAudioFadeOut();
    DESCRIBED(TheaterActiveComicPanelAudioHandler);
};
