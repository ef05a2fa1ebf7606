// The front end's view: all pages between two stories. It is built anew at every visit, so what must last is in the saves.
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
    EnumName GetLandingScreenId() const override;              // where the mode was told to land, or the default screen
    void Construct() override;
    void OpenUiView() override;
    void ShowScreen(const EnumName& screenId) override;        // and shows in the row of buttons where the player is
    void OnFinishLoadAllSecondaryViews() override;

    void ShowNavButtons();
    void ShowNavBarNoButtons();                                // a prompt to choose a hero instead
    void OnClickClickHero();                                   // the first hero was chosen; later ones change nothing

private:
    Ref<FrontEndNavigationButtonsWidget> mNavButtonsWidget;
    DESCRIBED(FrontEndUIView);
};

Ref<FrontEndUIView> LoadedFrontEnd();                          // none while another mode is on
