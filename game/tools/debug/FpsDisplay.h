// Shows the frame time, the frame rate and the quality level: "16.7 ms (60 fps) (1)".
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
    float mDeltaTime = 0;                      // moving average of the frame time, in seconds
    bool mIsActive = false;
    DESCRIBED(FpsDisplay);
};

// Shows the longest frame time of the last second, the number of components on active objects, and the memory that the program uses.
class PerformanceOverlay : public Component {
    void Enabled() override { mSeconds = mLongest = 0; }
    void Step(float) override;
    float mSeconds = 0, mLongest = 0;
    DESCRIBED(PerformanceOverlay);
};
