// In the parents' corner: the volume of music and sounds, for example to play in a car or a classroom.
#pragma once
#include "game/services/parents/ParentCornerLanding.h"

namespace engine { class Slider; }

class ParentsCornerSound : public ParentsCornerSectionBase {
public:
    void OnActive() override { ShowLevels(); }
    void ChooseMusic(float level);
    void ChooseSounds(float level);            // also plays a sound as an example
    void MuteMusic();                          // mutes the music or, if it is muted already, unmutes it
    void MuteSounds();

private:
    void Step(float seconds) override;
    void ShowLevels();
    Ref<Slider> Music, Sounds;
    float mSampleDelay = 0;                    // seconds until an example of the sounds is played; 0: no example is waiting
    DESCRIBED(ParentsCornerSound);
};
