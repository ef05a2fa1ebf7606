#include "game/frontend/comics/FrontEndMyComicBrowserScreen.h"
#include "engine/core/Describe.h"
#include "game/content/SavedComics.h"
#include "game/frontend/comics/SavedComicTile.h"
#include "game/frontend/comics/ShelfScreen.h"
#include "game/kernel/HiddenCopy.h"

DESCRIBE(FrontEndMyComicBrowserScreen, BASE(ShelfScreen), REQUIRED(SubScreenRootCoverSelect_), REQUIRED(Row_),
    REQUIRED(SubScreenRootIssueSelect_), REQUIRED(StoryTile_), REQUIRED(EmptySlot_), REQUIRED(NothingYet_))

void FrontEndMyComicBrowserScreen::FillTitles() {
    constexpr std::size_t minimumSlots = 3;
    std::vector<std::pair<Comic, int>> acts;                   // one comic of each act, and the number of the act's comics
    for (auto& folder : SavedComics::GetAllComicFolders())
        if (auto comic = SavedComics::CoverInFolder(folder)) {
            comic->Opened = !SavedComics::HasUnreadComicsInFolder(folder);     // marks the tile as new if any comic of the act is unread
            acts.emplace_back(std::move(*comic), SavedComics::GetNumComicsOfTitle(folder));
        }
    fill(Row_, StoryTile_, acts, [this](Object& row, const std::pair<Comic, int>& act) {
        auto tile = row.get<SavedComicTile>();
        tile->SetupComic(act.first, false);
        tile->SetLabel(completedStories(act.second));
        tile->OnClick = {this, &FrontEndMyComicBrowserScreen::OnClickCoverPageScreenItem};
    });
    NothingYet_->setActive(acts.empty());
    for (auto i = acts.size(); i < minimumSlots; ++i) instantiate(EmptySlot_, Row_);
    // Players who have just made a comic see soon where it is, also on a long shelf.
    auto newest = SavedComics::FolderOfNewestComic();
    mSecondsUntilHint = !newest.empty() && SavedComics::HasUnreadComicsInFolder(newest) ? 4 : usualSecondsUntilHint;
}

Ref<Object> FrontEndMyComicBrowserScreen::HintTarget() const {
    auto newest = SavedComics::FolderOfNewestComic();
    bool hasChosenAct = Shelf()->IsShown();
    for (auto& tile : object().findAllBelow<SavedComicTile>())
        if (tile->IsUnread() && (hasChosenAct || SavedComics::FolderOf(tile->ShownComic()) == newest)) return tile->object().find("Cover");
    return ShelfScreen::HintTarget();
}

void FrontEndMyComicBrowserScreen::OnClickCoverPageScreenItem(const Comic& comic) {
    ShowShelf(SavedComics::FolderOf(comic), comic.SeriesTitle.str());
}
