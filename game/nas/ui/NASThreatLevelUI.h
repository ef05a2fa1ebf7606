// Shows how close an event is to being lost: a row of icons that light up one after the other, each with its own sound. If the level
// changes while the row is hidden, the icons light up when the row is visible again.
#pragma once
#include "game/nas/controller/EventStage.h"

namespace engine { class Sound; }

namespace Tarnwick::NAS {

class NASThreatLevelUI : public Component, public IThreatLevel {
public:
    void SetThreatLevel(int level) override;   // `level`: how many icons light up; 0 hides the row of icons

private:
    void Started() override { if (!mIsWaiting) HidePips(); }
    void Step(float seconds) override;
    Routine Reveal();
    void HidePips();

    Ref<Object> Row_;
    List<Ref<Object>> Pips_;                   // the icons; each can have an Animator
    List<Ref<Sound>> PipActivateAudioClips_;
    int mNewLevel = 0, mPreviousLevel = 0;
    bool mIsWaiting = false;
    Ref<Run> mReveal;
    DESCRIBED(NASThreatLevelUI);
};

}
