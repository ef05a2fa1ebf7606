// The makers' logo and the film of the very first start. Both tell the scene manager when they are over.
#pragma once
#include "game/Game.h"

// Beside the animator that plays the logo.
class OnFinishLogoIntroAnimationState : public Component {
    void Created() override;
    void Started() override;
    void Entered(std::string name, float length);
    std::string State_ = "Finish";                         // that means the end
    DESCRIBED(OnFinishLogoIntroAnimationState);
};

// Beside the animator that plays the film. It is shown once on each device, also when the game was closed during it.
class IntroVideoController : public Component {
public:
    void OnClickSkip();

private:
    void Created() override;
    void Started() override;
    void Step(float seconds) override;
    void EndReached(std::string state);

    float SkipTime_ = 3;                                   // seconds until one may skip it
    Ref<Object> SkipButton_;
    float timeDisplaySkipButton = 0;
    DESCRIBED(IntroVideoController);
};
