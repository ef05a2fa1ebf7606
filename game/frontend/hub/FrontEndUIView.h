// The view of the front end, with all its pages. A new view is created each time the player comes to the front end, so it can't keep data:
// store data that must last in save files.
#pragma once
#include "game/ui/UIViewBase.h"

class FrontEndNavigationButtonsWidget;

ENUM(FrontEndUIViewScreens, FrontEndLandingScreen, StartStoryScreen, IssueSelectScreen, CharacterHistorySelectionScreen, AchievementScreen,
    CollectionScreen, NewsScreen, FrontEndMyComicBrowser, CardBrowser = 9, MapScreen, PACHeroDecksScreen, PACCharacterSelectionScreen,
    PACHeroDeckDictionaryScreen, PACMissionHubScreen)
ENUM(FrontEndMorePages, ComicAlbum)
ENUM(FrontEndUIViewPopups, FrontEndIssueSelectedPopup, FrontEndNoSpaceLeftPopup, FrontEndDeleteCommicPopUp = 4, AgeVerificationPopup,
    TimesUpBlockerPopup, ConfirmDeleteDataPopup, FrontEndPolicyPopup, NoInternetPopup, IssueSelectPickHeroFromPoolOfTwoPopup,
    FrontEndIssueSelectPickIssuePopup, IssueSelectOneShotSelectPopup, MultiIssueSeriesChronologicalOrderPopup, FrontEndMarketingEventPopup,
    IssueSelectFreeRoamSelectPopup, FrontEndIssuesByHeroPopup, FrontEndIssueSelectSandBoxHelpPopup, FrontEndGenericTutorialPopup,
    NarrativePopUp)

class FrontEndUIView : public UIOverlayViewBase {
public:
    EnumName GetLandingScreenId() const override; // the first page: the one that FrontEndContext asks for, or else DefaultScreen
    void Construct() override;
    void OpenUiView() override;
    void ShowScreen(const EnumName& screenId) override;        // also enlarges the button that leads to this screen
    void OnFinishLoadAllSecondaryViews() override;

    void ShowNavButtons();
    void ShowNavBarNoButtons();                                // shows a prompt to choose a hero, instead of the buttons
    void OnClickClickHero();                                   // call this when a hero was chosen; only the first choice has an effect

private:
    Ref<FrontEndNavigationButtonsWidget> mNavButtonsWidget;
    DESCRIBED(FrontEndUIView);
};

Ref<FrontEndUIView> LoadedFrontEnd();                          // null while the game is in another mode
