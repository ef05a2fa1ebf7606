#include "game/VelmoTheater/ComicBooks/ComicRecorderManager.h"
#include "engine/core/Describe.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/content/SavedComics.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/Manager.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include <algorithm>

DESCRIBE(ComicRecorderManager, MEMBER(NumComicSlotsSubscription_))

using Tarnwick::MissionSystem::ComicPanelSequence;

namespace {

bool haveSameContent(const ComicPanelSequence& a, const ComicPanelSequence& b) {
    auto hasSameText = [](auto& one, auto& other) { return one.Text == other.Text; };
    return std::ranges::equal(a.ComicPanels, b.ComicPanels, [&](auto& one, auto& other) {
        return one.TypeOfPanel == other.TypeOfPanel && one.Characters == other.Characters && one.Props == other.Props
            && std::ranges::equal(one.ComicPanelDialogCollection, other.ComicPanelDialogCollection, hasSameText);
    });
}

// Removes strips from the middle of a very long comic, so that saving stays fast. A comic can only become so long while the event that
// continues the story waits for the player, who can go on helping people for as long as they like. At other times, nothing is removed.
void shorten(UserIssueProfile& act) {
    constexpr std::ptrdiff_t firstStrips = 8, latestStrips = 400;
    bool isNextEventWaiting = act.AlterEgoEvenCompleted ? act.StoryBeatSpawned : act.AlterEgoEventSpawned;
    auto& story = act.ComicProgress;
    auto excess = std::ssize(story) - firstStrips - latestStrips;
    if (isNextEventWaiting && excess > 0) story.erase(story.begin() + firstStrips, story.begin() + firstStrips + excess);
}

bool isOnShelf(const UserIssueProfile& act, const Series& series, int issue) {
    auto all = SavedComics::GetSavedComics(series.UniqueID, issue);
    return act.ComicID != Guid() && std::ranges::find(all, act.ComicID, &Comic::UniqueID) != all.end();
}

}

void ComicRecorderManager::LoadStory() {
    mAct = UserSaveDataManager::Get()->ActiveUserActData();
    mSavedComic = {};
    mTempStory = {};
}

void ComicRecorderManager::ResetStory() {
    LoadStory();
    if (mAct) mAct->ComicProgress = {};
}

const ComicRecorderManager::Strips& ComicRecorderManager::Story() const {
    static const Strips none;
    return mAct ? mAct->ComicProgress : none;
}

void ComicRecorderManager::AddSequenceToStory(Strip strip) {
    auto story = manager<IMissions>();
    if (!strip || !mAct || !story || story->IsSandboxModeOn()) return;
    auto& all = story->IsPlayingEvent() ? mTempStory : mAct->ComicProgress;
    if (all.empty() || !haveSameContent(*all.back(), *strip)) all.push_back(std::move(strip));
}

void ComicRecorderManager::SaveTempStory(EventExitResult result, bool needSaveIfFailed) {
    auto story = manager<IMissions>();
    bool isKept = (result == EventExitResult::Success || needSaveIfFailed) && story && !story->IsSandboxModeOn();
    if (isKept && mAct) {
        mAct->ComicProgress.insert(mAct->ComicProgress.end(), mTempStory.begin(), mTempStory.end());
        shorten(*mAct);
    }
    mTempStory = {};
}

ComicPanelSequence ComicRecorderManager::GetFullStorySequence() const {
    ComicPanelSequence whole;
    for (auto& strip : Story())
        if (strip) whole.ComicPanels.insert(whole.ComicPanels.end(), strip->ComicPanels.begin(), strip->ComicPanels.end());
    return whole;
}

void ComicRecorderManager::ShowCurrentStoryInComicViewer() {
    auto story = manager<IMissions>();
    auto series = story ? story->ActiveSeries() : nullptr;
    if (!series) return;
    KeepStory();
    SelectedComic = mSavedComic;
    if (!story->ComicGeneratedForCurrentIssue) {
        SelectedComic.Sequence = GetFullStorySequence();
        SelectedComic.SeriesTitle = series->Title;
        SelectedComic.HeroID = story->ActiveHeroId();
        SelectedComic.IssueNumber = story->ActiveIssueNumber();
    }
    GameContextManager::Get()->ChangeContext(GameContextId::ComicViewer);
}

void ComicRecorderManager::MakeSpaceInComicViewer() {
    IsSpaceNeeded = true;
    ShowCurrentStoryInComicViewer();
}

void ComicRecorderManager::AddStoryToLibrary() {
    auto story = manager<IMissions>();
    auto series = story ? story->ActiveSeries() : nullptr;
    if (!series || story->ComicGeneratedForCurrentIssue) return;
    auto whole = GetFullStorySequence();
    // Saves the comic's id before the comic itself. If the game is closed in between, the comic is saved with the same id later, and not
    // twice.
    if (mAct && mAct->ComicID == Guid() && !whole.ComicPanels.empty()) {
        mAct->ComicID = Guid::random();
        UserSaveDataManager::Get()->Save();
    }
    auto saved = SavedComics::SaveCompletedComic(
        whole, *series, story->ActiveHeroId(), story->ActiveIssueNumber(), mAct ? mAct->ComicID : Guid::random());
    if (saved) mSavedComic = *saved;
    story->ComicGeneratedForCurrentIssue = saved || whole.ComicPanels.empty();
}

bool ComicRecorderManager::KeepStory() {
    auto story = manager<IMissions>();
    auto series = story ? story->ActiveSeries() : nullptr;
    if (!series) return true;
    if (HaveFreeComicSpace(series->UniqueID, story->ActiveIssueNumber()) || (mAct && isOnShelf(*mAct, *series, story->ActiveIssueNumber())))
        AddStoryToLibrary();
    auto saves = UserSaveDataManager::Get();
    bool isKept = story->ComicGeneratedForCurrentIssue;
    if (isKept && saves->ActiveUserActData()->IsActCompleted) saves->CompleteIssue();
    return isKept;
}

bool ComicRecorderManager::HaveFreeComicSpace(const Guid& seriesId, int issueNumber) const {
    return int(SavedComics::GetSavedComics(seriesId, issueNumber).size()) < NumComicSlotsSubscription_;
}

void ComicRecorderManager::DeleteComic(const Comic& comic) { SavedComics::DeleteComic(comic); }
