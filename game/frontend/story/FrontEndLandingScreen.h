// The landing page of the stories. Its buttons continue the last story, start a new one, or open the menu of the story pages.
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
    void OnClickNewStory();                    // the button that calls this is only shown if there is a story to continue

private:
    Ref<UIWidgetBase> EventBanner() const;     // null if the view has no event banner
    void SetActiveButtons(bool areActive);
    void TriggerButtonClickAnimations(Action onFinish);
    void ExecuteStartButtonActions();
    void ChooseStory();
    void ExecuteMenuButtonActions() { ShowPage(FrontEndUIViewScreens::StartStoryScreen); }

    Ref<Button> ButtonStartStory, ButtonMenu, ButtonNewStory;
    Ref<Label> StartText;
    Ref<Puppet> Hero;                          // hero of the story to continue; without such a story, the hero who would start a new one
    Ref<LogoAnimation> Stage;
    // Title of the story that the banner is about. When the player has finished this story, the banner isn't shown any more.
    Text BannerStory;
    DESCRIBED(FrontEndLandingScreen);
};
