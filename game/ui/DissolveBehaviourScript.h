// Dissolves its object's picture: back and forth for ever, or once when it is asked to. The picture's material needs "_Amount".
#pragma once
#include "game/Game.h"

namespace engine { class Image; }

class DissolveBehaviourScript : public Component {
public:
    bool CanDissolveOnce_ = false;                         // asks for it; taken back when it is heard

private:
    void Started() override;
    void Step(float seconds) override;
    Routine DissolveOnce();
    void SetAmount(float amount);

    float DissolvePower_ = 0, PingPongTimeMultiplier_ = 1; // how far and how fast back and forth
    bool CanPingPong_ = false;
    float DissolveOnceTimeMultiplier_ = 0.3f, DissolveOnceDelay_ = 1;
    Ref<Image> mRend;
    bool mRunning = false;
    float mTime = 0;
    DESCRIBED(DissolveBehaviourScript);
};
