// A row of icons that show how close an event is to being lost. They light up one after the other, each with its own sound. If the level
// changes while the row is hidden, the icons light up when the row is visible again. So far, no event raises the level.
#pragma once
#include "game/Game.h"

namespace engine { class Sound; }

namespace Tarnwick::NAS {

class NASThreatLevelUI : public Component {
public:
    void SetThreatLevel(int level);            // `level`: how many icons light up; 0 hides the row of icons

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
