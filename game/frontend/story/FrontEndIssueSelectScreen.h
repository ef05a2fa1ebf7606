// The page on which the player starts a story: they choose a hero, then a series, then one of its acts. For each choice, the back button
// gets another tab.
#pragma once
#include "engine/core/Guid.h"
#include "game/frontend/hub/HubScreen.h"

class FrontEndIssueSelectActScrollViewHandler;
class FrontEndIssueSelectCharacterScrollViewHandler;
class FrontEndIssueSelectIssueScrollViewHandler;

ENUM(UserProgressionStates, Closed, Character, Issues, Acts)

class FrontEndIssueSelectScreen : public HubScreen {
public:
    // If there are fewer heroes than this number minus 2, placeholders for future heroes fill the row up to there.
    int MinimumHeroCounter = 8;

    EnumName GetScreenId() const override { return FrontEndUIViewScreens::IssueSelectScreen; }
    void Construct(Ref<UIViewBase> view) override;
    void Show() override;
    void Hide() override;
    void Back() override;                      // undoes the last choice; if nothing was chosen yet, closes the page

    // Chooses a hero, and optionally a series, for the next time that the page is shown.
    void PreSetUp(const std::string& heroId, const Guid& seriesId = {});
    void OnSelectHero(const std::string& heroId);
    void OnSelectIssue(const Guid& seriesId);
    UserProgressionStates CurrentState() const { return mCurrentScreenState; }

private:
    using enum UserProgressionStates;

    void Step(float seconds) override;
    void SetUp(bool zoomed);
    Routine OpenPrePopulatedIssues();
    void ShowCharacters();                     // the first tab of the back button calls ShowCharacters, the second tab calls ShowIssues
    void ShowIssues();
    void OnClickBackInIssueSelector();
    Ref<Object> HintTarget() const override;

    Ref<FrontEndIssueSelectCharacterScrollViewHandler> CharactorScrollViewHandler;
    Ref<FrontEndIssueSelectIssueScrollViewHandler> IssueScrollView;
    Ref<FrontEndIssueSelectActScrollViewHandler> ActScrollView;
    Ref<Object> BlackBackground;
    Text BackButtonText = "New story";
    std::string mActiveHeroId;
    Guid mActiveIssueId;
    bool mIsPreSetup = false;
    UserProgressionStates mCurrentScreenState{};
    DESCRIBED(FrontEndIssueSelectScreen);
};
