// The two lists on the shelf of the stories: the series that the chosen hero can play, then the acts of one series.
#pragma once
#include "game/MissionsEngine/Series.h"
#include "game/frontend/hub/NewBanners.h"
#include "game/frontend/story/IssueSelectLayout.h"

class FrontEndIssueSelectScreen;

// ---- the list of series

class SeriesSelectNewBanner : public UINewBannerBase {         // on a series' tile: marks it if an act is available and was never played
public:
    void InitIsNew(const Series& series);
    bool HasNew() const override { return mIsNew; }

private:
    bool mIsNew = false;
    DESCRIBED(SeriesSelectNewBanner);
};

class FrontEndIssueSelectIssueScrollViewItem : public Component {             // a place on the shelf, with a series or empty
public:
    void SetUpAsEmpty();
    void SetUp(const FrontEndIssueScreen::Data::PlaceOnShelf& place, const std::string& heroId);
    void OnSelectIssue();
    Guid SeriesId() const { return mGuid; }    // empty if there is no series in this place
    bool IsEmpty = true;

private:
    void SetUpWithIssue(Object& tile, const Series& series, const std::string& heroId);
    void SetUpWithout(Object& tile, const FrontEndIssueScreen::Data::PlaceOnShelf& place, const std::string& heroId);

    Ref<Object> Tile_, Comic_;                 // Tile_ is the template of a tile; Comic_ is the parent of its copy
    Guid mGuid;
    DESCRIBED(FrontEndIssueSelectIssueScrollViewItem);
};

class FrontEndIssueSelectIssueScrollViewHandler : public Component {
public:
    void ResetPanel();                         // empties the shelf
    void LoadIssuesForCharacterNew(const std::string& heroId);
    void Show() { object().setActive(true); }
    void Hide() { object().setActive(false); }
    // Returns the button of the series that the player should play again: a walk with new events, or else the series that was played
    // longest ago. Null if the player has started none of the series on the shelf.
    Ref<Object> BestToRepeat() const;

private:
    void LoadDummyIssues(int count);

    Ref<Object> IssueRoot_, IssueScrollableTemplate_;
    Ref<Object> NothingYet_;                   // this object is shown if the chosen hero has no story
    int DefaultNumberOfIssues = 3;
    std::vector<Ref<FrontEndIssueSelectIssueScrollViewItem>> mScrollViewItems;
    DESCRIBED(FrontEndIssueSelectIssueScrollViewHandler);
};

// ---- the list of acts

class FrontEndIssueSelectActScrollViewItem : public Component {
public:
    void Initialize(const Series& series, const SeriesIssue& act, const std::string& heroId, ActionOf<int> onSelectAct);
    void UpdateHeroImage(const std::string& heroId);
    void OnFinishOpenAnimation();              // called when the act's comic has landed on the shelf; shows whether the act can be played
    void OnClickButton();                      // does nothing if the act isn't available yet
    int ActIndex() const { return mActIndex; }
    bool IsNew() const { return mIsNew; }
    bool CanBeContinued() const;               // true if the act is unfinished, or if it is the next part of the story
    bool IsSuggested() const;                  // true if the pointing hand leads there; in walks, this is the next place

private:
    Guid mSeriesId;
    Text mSeriesTitle;
    std::string mHeroId;
    int mActIndex = 0;
    Availability mAvailabilityOfAct{};
    bool mIsNew = false;
    ActionOf<int> mOnSelectAct;
    DESCRIBED(FrontEndIssueSelectActScrollViewItem);
};

// Put this on the act's comic, beside the tween that moves the comic onto the shelf. Calls OnFinishOpenAnimation() when the tween ends.
class OnFlinishAnimationActOpen : public Component {
    void Created() override;
    DESCRIBED(OnFlinishAnimationActOpen);
};

// Put this on the same object as an act: it marks the act if it is available and was never played.
class IssueSelectNewBanner : public UINewBannerBase {
    bool HasNew() const override { return object().get<FrontEndIssueSelectActScrollViewItem>()->IsNew(); }
    DESCRIBED(IssueSelectNewBanner);
};

class FrontEndIssueSelectActScrollViewHandler : public Component {
public:
    void Show(const Guid& seriesId, const std::string& heroId);
    void Hide();
    void ResetPanel();
    void UpdateActsOnSelectHero(const std::string& heroId);
    bool CanHeroPlay(const std::string& heroId) const;         // true if the hero can play the series that is shown
    void OnSelectAct(int actIndex);            // asks whether to start or to continue the act

private:
    Routine IEnuOpenWithDelay();               // shows the acts one after the other

    Ref<Object> ActsRoot_, ActScrollableTemplate_;
    Guid mActiveIssueId;
    std::string mActiveHeroId;
    std::vector<Ref<FrontEndIssueSelectActScrollViewItem>> mActsActive;
    DESCRIBED(FrontEndIssueSelectActScrollViewHandler);
};
