#include "game/frontend/comics/FrontEndMyComicBrowserScreen.h"
#include "engine/core/Describe.h"
#include "game/VelmoTheater/ComicBooks/ComicRecorderManager.h"
#include "game/content/SavedComics.h"
#include "game/frontend/comics/SavedComicTile.h"
#include "game/frontend/hub/BackButtonFrontEndWidgets.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/HiddenCopy.h"

DESCRIBE(FrontEndMyComicBrowserScreen, BASE(HubScreen), MEMBER(SubScreenRootCoverSelect_), MEMBER(SubScreenRootIssueSelect_), MEMBER(StoryTile_), MEMBER(Tile_), MEMBER(EmptySlot_), REQUIRED(NothingYet_))

EnumName FrontEndMyComicBrowserScreen::GetScreenId() const { return FrontEndUIViewScreens::FrontEndMyComicBrowser; }

void FrontEndMyComicBrowserScreen::Show() {
    HubScreen::Show();
    if (auto back = WayBack()) {
        back->Show();
        back->SetText("My comics");
    }
    ShowCoverSelect();
}

void FrontEndMyComicBrowserScreen::Hide() {
    HubScreen::Hide();
    if (auto back = WayBack()) back->Hide();
}

void FrontEndMyComicBrowserScreen::Back() {
    if (!mFolder.empty()) ShowCoverSelect();
    else HubScreen::Back();
}

void FrontEndMyComicBrowserScreen::ShowCoverSelect() {
    mFolder.clear();
    std::vector<Comic> stories;                // the first comic stands for all of its story
    for (auto& folder : SavedComics::GetAllComicFolders())
        if (auto comics = SavedComics::ComicsInFolder(folder); !comics.empty()) stories.push_back(comics.front());
    Fill(*SubScreenRootCoverSelect_, stories, mFewestTiles, true);
    NothingYet_->setActive(stories.empty());
    SubScreenRootCoverSelect_->setActive(true);
    SubScreenRootIssueSelect_->setActive(false);
}

void FrontEndMyComicBrowserScreen::ShowIssueSelect(const std::string& folder) {
    auto comics = SavedComics::ComicsInFolder(folder);
    if (comics.empty()) return ShowCoverSelect();              // the last one was thrown away
    mFolder = folder;
    Fill(*SubScreenRootIssueSelect_, comics, std::size_t(ComicRecorderManager::Get()->NumComicSlots()), false);
    SubScreenRootCoverSelect_->setActive(false);
    SubScreenRootIssueSelect_->setActive(true);
}

void FrontEndMyComicBrowserScreen::Fill(Object& page, const std::vector<Comic>& comics, std::size_t places, bool areStories) {
    auto row = page.find("Shelf/Row");
    for (auto& old : row->children()) old->destroy();
    for (auto& comic : comics) {
        auto tile = copyHidden(areStories ? StoryTile_ : Tile_, row)->get<SavedComicTile>();
        auto folder = comic.SeriesTitle.str() + "_" + std::to_string(comic.IssueNumber);
        tile->Show(comic, !areStories);
        if (auto count = SavedComics::GetNumComicsOfTitle(folder); areStories) tile->SetLabel(std::to_string(count) + (count == 1 ? " completed story." : " completed stories."));
        tile->OnClick = {this, [this, areStories, folder](const Comic& chosen) { areStories ? ShowIssueSelect(folder) : OnClickPlayComic(chosen); }};
        tile->OnRemoved = {this, [this, folder] { ShowIssueSelect(folder); }};
        tile->object().setActive(true);
    }
    for (auto i = comics.size(); i < places; ++i) instantiate(EmptySlot_, row);
}

void FrontEndMyComicBrowserScreen::OnClickPlayComic(const Comic& comic) {
    ReportEvent("Issue_Complete_ComicSelect");
    ComicRecorderManager::Get()->SelectedComic = comic;
    GameContextManager::Get()->ChangeContext(GameContextId::ComicViewer);
}
