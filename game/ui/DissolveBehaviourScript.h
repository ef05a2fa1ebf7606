// Dissolves the image on its object. This can happen once, or again and again: then the image dissolves, comes back, dissolves, and so on.
// The image's material needs the parameter "_Amount".
#pragma once
#include "game/Game.h"

namespace engine { class Image; }

class DissolveBehaviourScript : public Component {
public:
    // Set this to true to dissolve the image once, after DissolveOnceDelay_ seconds. It becomes false again in the next frame.
    bool CanDissolveOnce_ = false;

private:
    void Started() override;
    void Step(float seconds) override;
    Routine DissolveOnce();
    void SetAmount(float amount);

    bool CanPingPong_ = false;                             // true: the image dissolves and comes back repeatedly
    float DissolvePower_ = 0, PingPongTimeMultiplier_ = 1; // for CanPingPong_: how far the image dissolves, and how fast
    float DissolveOnceTimeMultiplier_ = 0.3f, DissolveOnceDelay_ = 1;
    Ref<Image> mRend;
    bool mRunning = false;
    float mTime = 0;
    DESCRIBED(DissolveBehaviourScript);
};
