// How serious it is: a row of pips that light up one after the other, each with its sound. Set while nobody sees it, it waits.
#pragma once
#include "game/Game.h"

namespace engine { class Sound; }

namespace Tarnwick::NAS {

class NASThreatLevelUI : public Component {
public:
    void SetThreatLevel(int level);            // 0: no pip

private:
    void Started() override;
    void Enabled() override;
    void Step(float seconds) override;
    Routine Reveal();
    void HidePips();
    void Activate(int pip);

    List<Ref<Object>> Pips_;                   // each with an Animator
    List<Ref<Sound>> PipActivateAudioClips_;
    int mNewLevel = 0, mPreviousLevel = 0;
    bool mIsWaiting = false;
    Ref<Run> mReveal;
    DESCRIBED(NASThreatLevelUI);
};

}
