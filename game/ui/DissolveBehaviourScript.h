// Dissolves the image on its object. This can happen once, or again and again: then the image dissolves, comes back, dissolves, and so on.
// The image's material needs the parameter "_Amount".
#pragma once
#include "game/Game.h"

namespace engine { class Image; }

class DissolveBehaviourScript : public Component {
public:
    bool CanDissolveOnce_ = false;                         // set this to true to dissolve the image once; becomes false when that starts

private:
    void Started() override;
    void Step(float seconds) override;
    Routine DissolveOnce();
    void SetAmount(float amount);

    // For the repeated movement: DissolvePower_ is the largest amount, PingPongTimeMultiplier_ the speed.
    float DissolvePower_ = 0, PingPongTimeMultiplier_ = 1;
    bool CanPingPong_ = false;
    float DissolveOnceTimeMultiplier_ = 0.3f, DissolveOnceDelay_ = 1;
    Ref<Image> mRend;
    bool mRunning = false;
    float mTime = 0;
    DESCRIBED(DissolveBehaviourScript);
};
