#include "game/frontend/comics/SavedComicsShelf.h"
#include "engine/core/Describe.h"
#include "game/VelmoTheater/ComicBooks/ComicRecorderManager.h"
#include "game/content/SavedComics.h"
#include "game/frontend/comics/SavedComicTile.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/HiddenCopy.h"
#include "game/kernel/IAnalytics.h"

DESCRIBE(SavedComicsShelf, REQUIRED(Row_), REQUIRED(Tile_), REQUIRED(EmptySlot_), REQUIRED(NothingYet_))

void SavedComicsShelf::Show(const std::string& folderName) {
    mFolder = folderName;
    Fill();
    object().setActive(true);
}

void SavedComicsShelf::Hide() { object().setActive(false); }

void SavedComicsShelf::Fill() {
    auto comics = SavedComics::ComicsInFolder(mFolder);
    NothingYet_->setActive(comics.empty());
    fill(Row_, Tile_, comics, [this](Object& row, const Comic& comic) {
        auto tile = row.get<SavedComicTile>();
        tile->Show(comic, true);
        tile->OnClick = {this, &SavedComicsShelf::Read};
        tile->OnRemoved = {this, &SavedComicsShelf::OnRemoved};
    });
    for (int i = int(comics.size()); i < ComicRecorderManager::Get()->NumComicSlots(); ++i) instantiate(EmptySlot_, Row_);
}

void SavedComicsShelf::OnRemoved() {
    Fill();
    if (!SavedComics::GetNumComicsOfTitle(mFolder)) OnEmpty();
}

void SavedComicsShelf::Read(const Comic& comic) {
    ReportEvent("Issue_Complete_ComicSelect");
    ComicRecorderManager::Get()->SelectedComic = comic;
    GameContextManager::Get()->ChangeContext(GameContextId::ComicViewer);
}
