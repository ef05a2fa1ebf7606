// In the parents' corner: how loud music and sounds are, for the car and the classroom.
#pragma once
#include "game/services/parents/ParentCornerLanding.h"

namespace engine { class Slider; }

class ParentsCornerSound : public ParentsCornerSectionBase {
public:
    void OnActive() override { ShowLevels(); }
    void ChooseMusic(float level);
    void ChooseSounds(float level);            // and lets one be heard
    void MuteMusic();                          // or brings it back
    void MuteSounds();

private:
    void Step(float seconds) override;
    void ShowLevels();
    Ref<Slider> Music, Sounds;
    float mSample = 0;                         // seconds until it is heard; 0: none
    DESCRIBED(ParentsCornerSound);
};
