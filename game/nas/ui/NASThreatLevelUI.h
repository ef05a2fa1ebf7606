// How near an event is to being lost: a row of pips that light up one after the other, each with its sound. Set while nobody sees the row,
// it waits.
#pragma once
#include "game/nas/controller/EventStage.h"

namespace engine { class Sound; }

namespace Tarnwick::NAS {

class NASThreatLevelUI : public Component, public IThreatLevel {
public:
    void SetThreatLevel(int level) override;   // 0: no pip, and no row

private:
    void Started() override { if (!mIsWaiting) HidePips(); }
    void Step(float seconds) override;
    Routine Reveal();
    void HidePips();

    Ref<Object> Row_;
    List<Ref<Object>> Pips_;                   // each with an Animator, or none
    List<Ref<Sound>> PipActivateAudioClips_;
    int mNewLevel = 0, mPreviousLevel = 0;
    bool mIsWaiting = false;
    Ref<Run> mReveal;
    DESCRIBED(NASThreatLevelUI);
};

}
