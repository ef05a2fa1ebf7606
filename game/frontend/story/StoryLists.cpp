#include "game/frontend/story/StoryLists.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/content/ResourceContainer.h"
#include "game/frontend/hub/OpenOtherModes.h"
#include "game/frontend/story/FrontEndIssueSelectScreen.h"
#include "game/frontend/story/FrontEndIssueSelectedPopup.h"
#include "game/frontend/story/StoryStart.h"
#include "game/kernel/HiddenCopy.h"
#include "game/kernel/VelmoUtils.h"
#include "game/ui/VelmoUITweenBase.h"
#include <algorithm>

DESCRIBE(SeriesSelectNewBanner, BASE(UINewBannerBase))
DESCRIBE(IssueSelectNewBanner, BASE(UINewBannerBase))
DESCRIBE(FrontEndIssueSelectIssueScrollViewItem, REQUIRED(Tile_), REQUIRED(Comic_))
DESCRIBE(FrontEndIssueSelectIssueScrollViewHandler, REQUIRED(IssueRoot_), REQUIRED(IssueScrollableTemplate_), REQUIRED(NothingYet_),
    MEMBER(DefaultNumberOfIssues))
DESCRIBE(FrontEndIssueSelectActScrollViewItem, OPERATION(OnClickButton))
DESCRIBE(OnFlinishAnimationActOpen)
DESCRIBE(FrontEndIssueSelectActScrollViewHandler, REQUIRED(ActsRoot_), REQUIRED(ActScrollableTemplate_))

namespace Layout = FrontEndIssueScreen::Data;

static void SetLabel(Object& tile, const std::string& words) { tile.find("Label/Words")->get<Label>()->text = words; }
static void ShowPart(Object& tile, const char* part, bool isOn) { tile.find("Cover")->find(part)->setActive(isOn); }

// ---- a series on the shelf

void SeriesSelectNewBanner::InitIsNew(const Series& series) {
    mIsNew = IsNew(series);
    ShowBannerIfNew();
}

void FrontEndIssueSelectIssueScrollViewItem::SetUpAsEmpty() {
    ClearChildObjects(*Comic_);
    mGuid = {};
    IsEmpty = true;
}

void FrontEndIssueSelectIssueScrollViewItem::SetUp(const Layout::PlaceOnShelf& place, const std::string& heroId) {
    SetUpAsEmpty();
    IsEmpty = false;
    auto design = place.design.empty() ? nullptr : loadTemplate(place.design);
    auto tile = copyHidden(design ? design : Tile_, Comic_);
    if (place.series) SetUpWithIssue(*tile, *place.series, heroId);
    else SetUpWithout(*tile, place, heroId);
    tile->setActive(true);
}

void FrontEndIssueSelectIssueScrollViewItem::SetUpWithIssue(Object& tile, const Series& series, const std::string& heroId) {
    mGuid = series.UniqueID;
    dressSeriesCover(*tile.find("Cover"), series.Title, heroId);
    auto acts = series.IssuesList();
    bool isOpen = std::ranges::any_of(acts, [&](auto& act) { return IsActInProgress(series.UniqueID, act->IssueNumber, heroId); });
    SetLabel(tile, isOpen ? "Go on" : acts.size() == 1 ? "1 part" : std::to_string(acts.size()) + " parts");
    ShowPart(tile, "ComingSoon", !IsAnyActAvailable(series));
    if (auto mark = tile.findBelow<SeriesSelectNewBanner>(Find::All)) mark->InitIsNew(series);
    if (!ShownActs(series).empty())
        tile.find("Cover")->get<Button>()->OnClick.add(this, &FrontEndIssueSelectIssueScrollViewItem::OnSelectIssue);
}

void FrontEndIssueSelectIssueScrollViewItem::SetUpWithout(Object& tile, const Layout::PlaceOnShelf& place, const std::string& heroId) {
    bool isTutorial = place.type == Layout::LayOutSlotType::Tutorial;
    dressSeriesCover(*tile.find("Cover"), place.words, isTutorial ? "tovira" : heroId);
    SetLabel(tile, isTutorial ? "How it works" : "Not yet");
    ShowPart(tile, "ComingSoon", !isTutorial);
    if (isTutorial) tile.find("Cover")->get<Button>()->OnClick.add(this, [] { StartTutorial(); });
}

void FrontEndIssueSelectIssueScrollViewItem::OnSelectIssue() { object().findAbove<FrontEndIssueSelectScreen>()->OnSelectIssue(mGuid); }

// ---- the shelf of the series

void FrontEndIssueSelectIssueScrollViewHandler::LoadDummyIssues(int count) {
    for (int i = 0; i < count; ++i)
        mScrollViewItems.push_back(instantiate(IssueScrollableTemplate_, IssueRoot_)->get<FrontEndIssueSelectIssueScrollViewItem>());
}

void FrontEndIssueSelectIssueScrollViewHandler::ResetPanel() {
    ClearChildObjects(*IssueRoot_);
    mScrollViewItems.clear();
    LoadDummyIssues(DefaultNumberOfIssues);
    NothingYet_->setActive(false);
}

void FrontEndIssueSelectIssueScrollViewHandler::LoadIssuesForCharacterNew(const std::string& heroId) {
    auto shelf = Layout::ArrangeShelf(heroId);
    LoadDummyIssues(int(shelf.size()) - int(mScrollViewItems.size()));
    for (std::size_t i = 0; i < mScrollViewItems.size(); ++i) {
        if (i < shelf.size()) mScrollViewItems[i]->SetUp(shelf[i], heroId);
        else if (!mScrollViewItems[i]->IsEmpty) mScrollViewItems[i]->SetUpAsEmpty();
    }
    NothingYet_->setActive(shelf.empty());
}

Ref<Object> FrontEndIssueSelectIssueScrollViewHandler::BestToRepeat() const {
    Ref<Object> longestAgo;
    for (auto& played : UserSaveDataManager::Get()->ActiveProfile().PlayedIssues)              // the most recent series comes last
        for (auto& place : mScrollViewItems) {
            auto button = place->SeriesId() == played.Issue ? place->object().findBelow<Button>() : nullptr;
            if (!button) continue;
            if (!longestAgo) longestAgo = &button->object();
            auto series = ResourceContainer::GetISeries(played.Issue);
            if (series->IsFreeRoam && HasNewEvent(*series)) return &button->object();
        }
    return longestAgo;
}

// ---- an act on the shelf

void FrontEndIssueSelectActScrollViewItem::Initialize(
    const Series& series, const SeriesIssue& act, const std::string& heroId, ActionOf<int> onSelectAct) {
    mSeriesId = series.UniqueID;
    mSeriesTitle = series.Title;
    mActIndex = act.IssueNumber;
    mAvailabilityOfAct = act.Availability;
    mIsNew = ::IsNew(series, act);
    mOnSelectAct = onSelectAct;
    UpdateHeroImage(heroId);
}

void FrontEndIssueSelectActScrollViewItem::OnFinishOpenAnimation() {
    ShowPart(object(), "ComingSoon", mAvailabilityOfAct != Availability::Available);
    ShowPart(object(), "PlayButton", mAvailabilityOfAct == Availability::Available);
}

void OnFlinishAnimationActOpen::Created() {
    auto act = object().findAbove<FrontEndIssueSelectActScrollViewItem>();
    object().get<IVelmoUITweenBase>()->OnCompleteEvent.add(act.get(), &FrontEndIssueSelectActScrollViewItem::OnFinishOpenAnimation);
}

void FrontEndIssueSelectActScrollViewItem::UpdateHeroImage(const std::string& heroId) {
    Comic comic;
    comic.SeriesTitle = mSeriesTitle;
    comic.IssueNumber = mActIndex;
    comic.HeroID = mHeroId = heroId;
    dressComicCover(*object().find("Cover"), comic);
    SetLabel(object(), CanBeContinued() ? "Go on" : "Part " + std::to_string(mActIndex + 1));
}

bool FrontEndIssueSelectActScrollViewItem::IsSuggested() const {
    auto series = ResourceContainer::GetISeries(mSeriesId);
    return series && series->IsFreeRoam ? NextPlace(*series) == mActIndex : CanBeContinued();
}

bool FrontEndIssueSelectActScrollViewItem::CanBeContinued() const {
    auto nextPart = SuggestedPart();
    bool isNext = nextPart && nextPart->series == mSeriesId && nextPart->act == mActIndex && nextPart->hero == mHeroId;
    return isNext || IsActInProgress(mSeriesId, mActIndex, mHeroId);
}

void FrontEndIssueSelectActScrollViewItem::OnClickButton() { if (mAvailabilityOfAct == Availability::Available) mOnSelectAct(mActIndex); }

// ---- the shelf of the acts

void FrontEndIssueSelectActScrollViewHandler::ResetPanel() {
    ClearChildObjects(*ActsRoot_);
    mActsActive.clear();
}

void FrontEndIssueSelectActScrollViewHandler::Show(const Guid& seriesId, const std::string& heroId) {
    ResetPanel();
    mActiveIssueId = seriesId;
    mActiveHeroId = heroId;
    if (auto series = ResourceContainer::GetISeries(seriesId))
        for (auto& act : ShownActs(*series)) {
            if (act->Availability == Availability::UnAvailable) continue;
            auto tile = copyHidden(ActScrollableTemplate_, ActsRoot_)->get<FrontEndIssueSelectActScrollViewItem>();
            tile->Initialize(*series, *act, heroId, {this, &FrontEndIssueSelectActScrollViewHandler::OnSelectAct});
            mActsActive.push_back(tile);
        }
    object().setActive(true);
    start(IEnuOpenWithDelay());
}

Routine FrontEndIssueSelectActScrollViewHandler::IEnuOpenWithDelay() {
    auto tiles = mActsActive;
    co_await seconds(0.5);
    for (auto& tile : tiles) {
        co_await seconds(0.1);
        if (tile) tile->object().setActive(true);
    }
}

void FrontEndIssueSelectActScrollViewHandler::Hide() { object().setActive(false); }

void FrontEndIssueSelectActScrollViewHandler::UpdateActsOnSelectHero(const std::string& heroId) {
    mActiveHeroId = heroId;
    for (auto& tile : mActsActive) tile->UpdateHeroImage(heroId);
}

bool FrontEndIssueSelectActScrollViewHandler::CanHeroPlay(const std::string& heroId) const {
    auto series = ResourceContainer::GetISeries(mActiveIssueId);
    return series && series->ContainHero(heroId);
}

void FrontEndIssueSelectActScrollViewHandler::OnSelectAct(int actIndex) { AskHowToPlay(mActiveIssueId, actIndex, mActiveHeroId); }
