// The stories' front door: on with the last one, or a new one; and the way to everything else about them.
#pragma once
#include "game/frontend/hub/HubScreen.h"

namespace engine { class Button; class Label; class Puppet; }
class LogoAnimation;
class UIWidgetBase;

class FrontEndLandingScreen : public HubScreen {
public:
    EnumName GetScreenId() const override { return FrontEndUIViewScreens::FrontEndLandingScreen; }
    void Show() override;
    void Hide() override;
    void OnClickStartStory();
    void OnClickMenu();
    void OnClickNewStory();                    // beside the one that could go on

private:
    Ref<UIWidgetBase> EventBanner() const;     // or none
    void SetActiveButtons(bool areActive);
    void TriggerButtonClickAnimations(Action onFinish);
    void ExecuteStartButtonActions();
    void ChooseStory();
    void ExecuteMenuButtonActions() { ShowPage(FrontEndUIViewScreens::StartStoryScreen); }

    Ref<Button> ButtonStartStory, ButtonMenu, ButtonNewStory;
    Ref<Label> StartText;
    Ref<Puppet> Hero;                          // of the story that goes on; otherwise who begins one
    Ref<LogoAnimation> Stage;
    Text AnsweredBy;                           // the story that answers the banner's question: who has read it needs no banner
    DESCRIBED(FrontEndLandingScreen);
};
