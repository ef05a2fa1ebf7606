// Components for two scenes: the logo of the game's developers, and the film that is shown when the game starts for the first time. Both
// components tell VelmoSceneManager when their scene has ended.
#pragma once
#include "game/Game.h"

// Put this beside the animator that plays the logo.
class OnFinishLogoIntroAnimationState : public Component {
    void Created() override;
    void Started() override;
    void Entered(std::string name, float length);
    std::string State_ = "Finish";                         // animation state that means the end of the logo
    DESCRIBED(OnFinishLogoIntroAnimationState);
};

// Put this beside the animator that plays the film. The film is shown once on each device. If the player closes the game during the film,
// it isn't shown again.
class IntroVideoController : public Component {
public:
    void OnClickSkip();

private:
    void Created() override;
    void Started() override;
    void Step(float seconds) override;
    void EndReached(std::string state);

    float SkipTime_ = 3;                                   // seconds until the skip button appears
    Ref<Object> SkipButton_;
    float timeDisplaySkipButton = 0;
    DESCRIBED(IntroVideoController);
};
