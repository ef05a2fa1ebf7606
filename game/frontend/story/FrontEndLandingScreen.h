// The landing page of the stories. Its buttons continue the last story or start a new one, and open the menu of the story pages, the news
// and the parents' corner.
#pragma once
#include "game/frontend/hub/HubScreen.h"

namespace engine { class Button; class Image; class Label; class Puppet; }
class LogoAnimation;
class UIWidgetBase;

ENUM(CharactorAnimationState, Off, AnimateIn, idle, AnimateOut, Finished)

// One of the paper heroes. After running in, the hero has the position and the pose from the scene file. If the figure has a MirrorLook
// component, that component sets the pose instead.
class FrontEndLandingWorldSpaceCharactor : public Component {
public:
    void InjectHandlerDependancy(Ref<LogoAnimation> handler) { mHandler = handler; }
    void ResetMe();                            // hides the hero
    void Enter(float delay);
    void Leave();
    CharactorAnimationState CurrentState = CharactorAnimationState::Off;

private:
    void Run(bool isEntering, float delay, std::function<void()> then);
    void OnFinishedAnimation();
    bool mHasScenePose = false, mIsMirrored = false;
    Vector3 mPosition;
    std::string mPose;
    Ref<LogoAnimation> mHandler;
    DESCRIBED(FrontEndLandingWorldSpaceCharactor);
};

// The paper heroes on the stories' landing page. They run in from the sides when the page is visible. StartAnimationOutro() lets them
// run out again, and calls its action when the last one has disappeared.
class LogoAnimation : public Component {
public:
    void ResetMe();
    void EnabelAnimationIntro() { mStartMethod = true; }       // the heroes run in as soon as no loading page covers the screen
    void StartAnimationOutro(Action onFinish);
    void OnFinishAnimateOut();

private:
    void Step(float seconds) override;
    List<Ref<FrontEndLandingWorldSpaceCharactor>> AnimatedCharactors_;
    bool mStartMethod = false;
    Action mOnFinishAnimateOutAction;
    DESCRIBED(LogoAnimation);
};

class FrontEndLandingScreen : public HubScreen {
public:
    EnumName GetScreenId() const override { return FrontEndUIViewScreens::FrontEndLandingScreen; }
    void Show() override;
    void Hide() override;
    void OnClickStartStory();
    void OnClickMenu();
    void OnClickViewHub();                     // opens the news
    void OnPressParentsCornerButton();

private:
    Ref<UIWidgetBase> EventBanner() const;     // null if the view has no event banner
    void SetActiveButtons(bool areActive);
    void ExecuteStartButtonActions();

    Ref<Button> ButtonStartStory, ButtonMenu, ButtonNewsStory;
    Ref<Label> StartText;
    Ref<engine::Image> StartPicture;
    Ref<Puppet> Hero;                          // hero of the story to continue; without such a story, the hero who would start a new one
    Ref<LogoAnimation> Stage;
    DESCRIBED(FrontEndLandingScreen);
};
