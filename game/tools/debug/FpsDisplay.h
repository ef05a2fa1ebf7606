// How fast frames come: "16.7 ms (60 fps) (1)", with the quality that is drawn.
#pragma once
#include "game/Game.h"

namespace engine { class Label; }

class FpsDisplay : public Component {
public:
    void Enable();
    void Disable();

private:
    static constexpr int RUN_EVERY_X_FRAMES = 3;
    void Started() override { Enable(); }
    void Step(float) override;

    Ref<Label> FPSText_;
    float mDeltaTime = 0;                      // of late
    bool mIsActive = false;
    DESCRIBED(FpsDisplay);
};

// More of it: the longest of the last frames, what there is in the scenes, and the memory that all of it takes.
class PerformanceOverlay : public Component {
    void Enabled() override { mSeconds = mLongest = 0; }
    void Step(float) override;
    float mSeconds = 0, mLongest = 0;
    DESCRIBED(PerformanceOverlay);
};
