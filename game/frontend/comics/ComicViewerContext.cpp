#include "game/frontend/comics/ComicViewerContext.h"
#include "engine/core/Describe.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/VelmoTheater/ComicBooks/ComicRecorderManager.h"
#include "game/VelmoTheater/ComicBooks/QuenorComicViewerManager.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/content/SavedComics.h"
#include "game/frontend/comics/FrontEndNoSpaceLeftPopup.h"
#include "game/frontend/hub/BackButtonFrontEndWidgets.h"
#include "game/frontend/hub/FrontEndContext.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/Manager.h"
#include "game/ui/BackKey.h"
#include "game/ui/PageTurnBook.h"
#include "game/ui/UIPopupCollection.h"
#include "game/ui/UIWidgetCollection.h"

DESCRIBE(ComicViewerContext, BASE(ViewContext))
DESCRIBE(ComicViewerScreen, BASE(UIOverlayScreenBase))
DESCRIBE(ComicSaveOrReplaceOrNoPopup, BASE(UIPopupBase), REQUIRED(SpaceLeft_), REQUIRED(NoSpaceLeft_),
    OPERATION(OnClickSaveOrReplaceButton), OPERATION(OnClickNoSave))

Routine ComicViewerContext::OnEnterContextIEnu() {
    auto recorder = ComicRecorderManager::Get();
    auto comic = recorder->SelectedComic;
    if (auto cover = LoadingScreen::Get()) cover->ShowHeroSpecificScreen(comic.HeroID);
    auto hero = HeroSettingsManager::Get()->GetHeroSettingsByID(comic.HeroID.str());
    if (auto sounds = GameAudio()) sounds->PlayIntroPanelMusic(hero ? hero->OverrideIntroMusic.str() : "");
    co_await ViewContext::OnEnterContextIEnu();
    if (auto viewer = QuenorComicViewerManager::Get()) viewer->InitialiseComicViewer(comic);
    if (auto cover = LoadingScreen::Get()) cover->Hide();
    co_await nextFrame();
}

void ComicViewerContext::ChooseForShortcut(std::vector<std::string>&) {
    for (auto& folder : SavedComics::GetAllComicFolders())
        if (auto all = SavedComics::ComicsInFolder(folder); !all.empty()) return void(ComicRecorderManager::Get()->SelectedComic = all[0]);
}

// Completes the act that has just ended, unless this was done when its comic was saved (ComicRecorderManager::KeepStory). If the comic
// couldn't be saved, for example because the player already has the highest possible number of comics of this act, the act is completed
// here, when the player leaves the comic. So players who close the game while reading find the end of the act and the comic again.
Routine ComicViewerContext::OnExitContextIEnu(EnumName nextContext) {
    auto saves = UserSaveDataManager::Get();
    // If the next mode isn't the front end, the next act has started already, and the old one was completed before that.
    bool isOver = GameContextManager::Get()->ComesFrom(GameContextId::Explore) && nextContext == GameContextId::FrontEnd;
    if (isOver && saves->ActiveUserActData()->IsActCompleted) saves->CompleteIssue();
    ComicRecorderManager::Get()->IsSpaceNeeded = false;
    co_await ViewContext::OnExitContextIEnu(nextContext);
}

void ComicViewerScreen::Show() {
    UIOverlayScreenBase::Show();
    auto view = mViewBaseContainer.as<UIOverlayViewBase>();
    auto back = view ? view->WidgetsCollection().GetWidget<BackButtonFrontEndWidgets>(Widgets::BackButtonFrontEndWidgets) : nullptr;
    if (back) back->SetText(ComicRecorderManager::Get()->SelectedComic.SeriesTitle);
    auto viewer = QuenorComicViewerManager::Get();
    if (!viewer) return;
    // Removes the old listener first, because Show() can be called several times
    viewer->Book()->OnFlip.remove(this, &ComicViewerScreen::PointAtNextButton);
    viewer->Book()->OnFlip.add(this, &ComicViewerScreen::PointAtNextButton);
    PointAtNextButton();
}

void ComicViewerScreen::PointAtNextButton() {
    auto book = QuenorComicViewerManager::Get()->Book();
    bool isRead = book->CurrentPaper() >= book->LastPaper(), isSpaceNeeded = ComicRecorderManager::Get()->IsSpaceNeeded;
    Ref<Object> back = &mViewBaseContainer->object().findBelow<BackKey>()->object();
    mHint = PointAt({.tap = isRead || isSpaceNeeded ? back : book->object().parent()->find("Next"), .after = isSpaceNeeded ? 0.f : 8.f});
}

void ComicViewerScreen::Back() {
    auto modes = GameContextManager::Get();
    if (modes->PreviousContexts().Count() == 0 || modes->ComesFrom(GameContextId::FrontEnd))
        return FrontEndContext::OpenFrontEnd(FrontEndUIViewScreens::FrontEndMyComicBrowser);
    auto popup = FindPopup<ComicSaveOrReplaceOrNoPopup>(ComicViewerUIViewPopups::ComicSaveOrReplaceOrNoPopup);
    if (!manager<IMissions>() || !popup) return LeaveStory();
    Action leave(this, &ComicViewerScreen::LeaveStory);
    popup->SetUpActions(leave, leave);
    popup->Show();
}

void ComicViewerScreen::LeaveStory() {
    auto missions = manager<IMissions>();
    if (!missions || !missions->GoOnToNextIssue()) GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
}

// ---- the question whether to keep the comic

void ComicSaveOrReplaceOrNoPopup::Show() {
    auto story = manager<IMissions>();
    if (auto series = story ? story->ActiveSeries() : nullptr) {
        mCurrentSeriesId = series->UniqueID;
        mCurrentIssueNumber = story->ActiveIssueNumber();
        SpaceLeft_->setActive(HasSpace());
        NoSpaceLeft_->setActive(!HasSpace());
    }
    UIPopupBase::Show();
}

bool ComicSaveOrReplaceOrNoPopup::HasSpace() const {
    auto story = manager<IMissions>();
    bool isKept = story && story->ComicGeneratedForCurrentIssue;
    return isKept || ComicRecorderManager::Get()->HaveFreeComicSpace(mCurrentSeriesId, mCurrentIssueNumber);
}

void ComicSaveOrReplaceOrNoPopup::OnClickSaveOrReplaceButton() {
    if (HasSpace()) SaveCurrentComicAndCloseThePopup();
    else OpenReplaceComicPopUp();
}

// If the comic can't be written to the disk, the popup stays open.
void ComicSaveOrReplaceOrNoPopup::SaveCurrentComicAndCloseThePopup() {
    ComicRecorderManager::Get()->AddStoryToLibrary();
    auto story = manager<IMissions>();
    if (story && !story->ComicGeneratedForCurrentIssue) return;
    Answer(OnPressOption01Action);
}

void ComicSaveOrReplaceOrNoPopup::OpenReplaceComicPopUp() {
    auto popup = FindPopup<FrontEndDeleteSavedComicPopup>(FrontEndUIViewPopups::FrontEndDeleteCommicPopUp);
    if (!popup) return;
    popup->SetUp(mCurrentSeriesId, mCurrentIssueNumber);
    popup->OnClose.add(this, &ComicSaveOrReplaceOrNoPopup::DeleteCommicPopupInterface_OnClose);
    popup->Show();
}

void ComicSaveOrReplaceOrNoPopup::DeleteCommicPopupInterface_OnClose(Ref<UIPopupBase> popup) {
    popup->OnClose.remove(this, &ComicSaveOrReplaceOrNoPopup::DeleteCommicPopupInterface_OnClose);
    if (ComicRecorderManager::Get()->HaveFreeComicSpace(mCurrentSeriesId, mCurrentIssueNumber)) SaveCurrentComicAndCloseThePopup();
}

void ComicSaveOrReplaceOrNoPopup::OnClickNoSave() {
    auto recorder = ComicRecorderManager::Get();
    auto story = manager<IMissions>();
    if (story && std::exchange(story->ComicGeneratedForCurrentIssue, false)) recorder->DeleteComic(recorder->SelectedComic);
    Answer(OnPressOption02Action);
}
