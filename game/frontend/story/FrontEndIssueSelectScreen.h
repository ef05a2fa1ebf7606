// Where a story begins. The player chooses a hero, then a series, then one of its acts; each choice is a tab of the way back.
#pragma once
#include "engine/core/Guid.h"
#include "game/frontend/hub/HubScreen.h"

class FrontEndIssueSelectActScrollViewHandler;
class FrontEndIssueSelectCharacterScrollViewHandler;
class FrontEndIssueSelectIssueScrollViewHandler;

ENUM(UserProgressionStates, Closed, Character, Issues, Acts)

class FrontEndIssueSelectScreen : public HubScreen {
public:
    int MinimumHeroCounter = 8;                // with fewer, the row shows that more are to come

    EnumName GetScreenId() const override { return FrontEndUIViewScreens::IssueSelectScreen; }
    void Construct(Ref<UIViewBase> view) override;
    void Show() override;
    void Hide() override;
    void Back() override;                      // one choice

    // Who is chosen already when it is shown next; and which story, if any
    void PreSetUp(const std::string& heroId, const Guid& seriesId = {});
    void OnSelectHero(const std::string& heroId);
    void OnSelectIssue(const Guid& seriesId);
    UserProgressionStates CurrentState() const { return mCurrentScreenState; }

private:
    void Step(float seconds) override;
    void SetUp(bool zoomed);
    Routine OpenPrePopulatedIssues();
    void ShowCharacters();                     // by the tabs
    void ShowIssues();
    void OnClickBackInIssueSelector();
    Ref<Object> WayOn() const override;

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
