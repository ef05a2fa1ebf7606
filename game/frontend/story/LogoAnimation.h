// The paper heroes on the stories' front door. They run in from the wings when the page is really seen, and out again when the player
// has chosen something, which is done as soon as the last one is gone.
#pragma once
#include "game/Game.h"

class LogoAnimation;

ENUM(CharactorAnimationState, Off, AnimateIn, idle, AnimateOut, Finished)

// One of them. Its place and its pose in the scene are where it ends up, and how it waits.
class FrontEndLandingWorldSpaceCharactor : public Component {
public:
    void InjectHandlerDependancy(Ref<LogoAnimation> handler) { mHandler = handler; }
    void ResetMe();                            // into the wings
    void Enter(float delay);
    void Leave();
    CharactorAnimationState CurrentState = CharactorAnimationState::Off;

private:
    void Run(bool isEntering, float delay, std::function<void()> then);
    void OnFinishedAnimation();
    bool mIsKnown = false, mIsMirrored = false;
    Vector3 mPlace;
    std::string mPose;
    Ref<LogoAnimation> mHandler;
    DESCRIBED(FrontEndLandingWorldSpaceCharactor);
};

class LogoAnimation : public Component {
public:
    void ResetMe();
    void EnabelAnimationIntro() { mStartMethod = true; }       // as soon as no loading page is in front
    void StartAnimationOutro(Action onFinish);
    void OnFinishAnimateOut();

private:
    void Step(float seconds) override;
    List<Ref<FrontEndLandingWorldSpaceCharactor>> AnimatedCharactors_;
    float IntroDelay = 1;                      // seconds until the first one comes
    bool mStartMethod = false;
    Action mOnFinishAnimateOutAction;
    DESCRIBED(LogoAnimation);
};
