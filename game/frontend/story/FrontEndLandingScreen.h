// The landing page of the stories. Its buttons continue the last story or start a new one, and open the menu of the story pages, the news
// and the parents' corner.
#pragma once
#include "game/frontend/hub/HubScreen.h"

namespace engine { class Button; class Image; class Label; class Puppet; }
class LogoAnimation;
class UIWidgetBase;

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
