#include "game/frontend/comics/ShelfScreen.h"
#include "engine/core/Describe.h"
#include "engine/screen/Input.h"
#include "engine/screen/ScrollList.h"
#include "game/VelmoTheater/ComicBooks/ComicRecorderManager.h"
#include "game/content/SavedComics.h"
#include "game/frontend/comics/SavedComicTile.h"
#include "game/frontend/hub/BackButtonFrontEndWidgets.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/HiddenCopy.h"
#include "game/kernel/IAnalytics.h"

DESCRIBE(FrontEndMyComicBrowserIssueSelectSubScreen, REQUIRED(Row_), REQUIRED(Tile_), REQUIRED(EmptySlot_), REQUIRED(NothingYet_))
DESCRIBE(ShelfScreen, BASE(HubScreen))

// ---- the shelf

void FrontEndMyComicBrowserIssueSelectSubScreen::Show(const std::string& folderName) {
    mFolder = folderName;
    LoadComics();
    object().setActive(true);
    if (auto shelf = Row_->findAbove<ScrollList>()) {
        shelf->stop();
        shelf->setPosition({0, 0});
    }
}

void FrontEndMyComicBrowserIssueSelectSubScreen::Hide() { object().setActive(false); }

void FrontEndMyComicBrowserIssueSelectSubScreen::LoadComics() {
    auto comics = SavedComics::ComicsInFolder(mFolder);
    NothingYet_->setActive(comics.empty());
    fill(Row_, Tile_, comics, [this](Object& row, const Comic& comic) {
        auto tile = row.get<SavedComicTile>();
        tile->SetupComic(comic, true);
        tile->OnClick = {this, &FrontEndMyComicBrowserIssueSelectSubScreen::OnClickPlayComic};
        tile->OnRemoved = {this, &FrontEndMyComicBrowserIssueSelectSubScreen::LoadComics};
    });
    for (int i = int(comics.size()); i < ComicRecorderManager::Get()->NumComicSlots(); ++i) instantiate(EmptySlot_, Row_);
}

void FrontEndMyComicBrowserIssueSelectSubScreen::OnClickPlayComic(const Comic& comic) {
    ReportEvent("Issue_Complete_ComicSelect");
    ComicRecorderManager::Get()->SelectedComic = comic;
    GameContextManager::Get()->ChangeContext(GameContextId::ComicViewer);
}

// ---- the page

void ShelfScreen::Construct(Ref<UIViewBase> view) {
    HubScreen::Construct(view);
    auto toTitles = [this] { if (mViewBaseContainer->GetActiveScreen() == this) ShowTitles(); };
    if (auto back = BackButton()) back->OnTapFirstPanelEvent.add(this, toTitles);
}

void ShelfScreen::Show() {
    HubScreen::Show();
    ShowBackButton(PageName());
    ShowTitles();
}

void ShelfScreen::Hide() {
    bool wasShown = object().isSwitchedOn();
    HubScreen::Hide();
    if (auto back = BackButton(); back && wasShown) back->Hide();
}

void ShelfScreen::Back() {
    if (Shelf()->IsShown()) ShowTitles();
    else HubScreen::Back();
}

void ShelfScreen::ShowTitles() {
    FillTitles();
    Titles()->setActive(true);
    Shelf()->Hide();
    if (auto back = BackButton()) back->GoToPanel(ActivePanelEnum::First);
}

void ShelfScreen::ShowShelf(const std::string& folder, const std::string& title) {
    Shelf()->Show(folder);
    Titles()->setActive(false);
    input().ignoreSecondTouch();
    auto back = BackButton();
    if (!back) return;
    back->SetText(title, ActivePanelEnum::Second);
    back->GoToPanel(ActivePanelEnum::Second);
}
