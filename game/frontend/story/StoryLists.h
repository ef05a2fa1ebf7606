// What stands on the shelf of the stories: first the series that the chosen hero can play, then the acts of one of them.
#pragma once
#include "game/MissionsEngine/Series.h"
#include "game/frontend/hub/NewBanners.h"
#include "game/frontend/story/IssueSelectLayout.h"

class FrontEndIssueSelectScreen;

// ---- series

class SeriesSelectNewBanner : public UINewBannerBase {         // on its tile: some of it can be played, and never was
public:
    void InitIsNew(const Series& series);
    bool HasNew() const override { return mIsNew; }

private:
    bool mIsNew = false;
    DESCRIBED(SeriesSelectNewBanner);
};

class FrontEndIssueSelectIssueScrollViewItem : public Component {             // room for one, or the one that stands there
public:
    void SetUpAsEmpty();
    void SetUp(const FrontEndIssueScreen::Data::PlaceOnShelf& place, const std::string& heroId);
    void OnSelectIssue();
    bool IsEmpty = true;

private:
    void SetUpWithIssue(Object& tile, const Series& series, const std::string& heroId);
    void SetUpWithout(Object& tile, const FrontEndIssueScreen::Data::PlaceOnShelf& place, const std::string& heroId);

    Ref<Object> Tile_, Comic_;                 // a template; where its copy stands
    Guid mGuid;
    DESCRIBED(FrontEndIssueSelectIssueScrollViewItem);
};

class FrontEndIssueSelectIssueScrollViewHandler : public Component {
public:
    void ResetPanel();                         // an empty shelf
    void LoadIssuesForCharacterNew(const std::string& heroId);
    void Show() { object().setActive(true); }
    void Hide() { object().setActive(false); }

private:
    void LoadDummyIssues(int count);

    Ref<Object> IssueRoot_, IssueScrollableTemplate_;
    Ref<Object> NothingYet_;                   // is seen when the hero has no story
    int DefaultNumberOfIssues = 3;
    std::vector<Ref<FrontEndIssueSelectIssueScrollViewItem>> mScrollViewItems;
    DESCRIBED(FrontEndIssueSelectIssueScrollViewHandler);
};

// ---- acts

class FrontEndIssueSelectActScrollViewItem : public Component {
public:
    void Initialize(const Series& series, const SeriesIssue& act, const std::string& heroId, ActionOf<int> onSelectAct);
    void UpdateHeroImage(const std::string& heroId);
    void OnFinishOpenAnimation();              // it has come to rest: now one sees whether it can be played
    void OnClickButton();                      // nothing yet, while it is still to come
    int ActIndex() const { return mActIndex; }
    bool IsNew() const { return mIsNew; }
    bool GoesOn() const;                       // the hero is in the middle of it, or has finished the one before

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

class OnFlinishAnimationActOpen : public Component {           // on its comic, beside the tween that lets it fall onto the shelf
    void Created() override;
    DESCRIBED(OnFlinishAnimationActOpen);
};

class IssueSelectNewBanner : public UINewBannerBase {          // beside it
    bool HasNew() const override { return object().get<FrontEndIssueSelectActScrollViewItem>()->IsNew(); }
    DESCRIBED(IssueSelectNewBanner);
};

class FrontEndIssueSelectActScrollViewHandler : public Component {
public:
    void Show(const Guid& seriesId, const std::string& heroId);
    void Hide();
    void ResetPanel();
    void UpdateActsOnSelectHero(const std::string& heroId);
    bool IsFor(const std::string& heroId) const;               // may play the series that is shown
    void OnSelectAct(int actIndex);            // asks how to play it

private:
    Routine IEnuOpenWithDelay();               // one falls onto the shelf after the other

    Ref<Object> ActsRoot_, ActScrollableTemplate_;
    Guid mActiveIssueId;
    std::string mActiveHeroId;
    std::vector<Ref<FrontEndIssueSelectActScrollViewItem>> mActsActive;
    DESCRIBED(FrontEndIssueSelectActScrollViewHandler);
};
