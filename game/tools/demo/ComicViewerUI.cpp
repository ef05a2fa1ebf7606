#include "game/tools/demo/ComicViewerUI.h"
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/content/SavedComics.h"
#include "game/kernel/HiddenCopy.h"

DESCRIBE(ComicFolderListObject, REQUIRED(FolderTitle_), OPERATION(OnClick))
DESCRIBE(ComicListObject, REQUIRED(TitleText_), OPERATION(OnClick))
DESCRIBE(ComicViewerUI, REQUIRED(Canvas_), REQUIRED(ListRoot_), REQUIRED(ComicFolderObject_), REQUIRED(ComicIssueObject_),
    REQUIRED(Hint_), OPERATION(SpawnFolderObjects))

void ComicFolderListObject::SetFolderTitle(const std::string& title) { FolderTitle_->text = title; }
void ComicFolderListObject::OnClick() { OnComicFolderSelect(FolderTitle_->text); }

void ComicListObject::SetAssociatedComic(const Comic& comic) {
    mAssociatedComic = comic;
    TitleText_->text = comic.SeriesTitle.str() + " starring " + comic.HeroID.str();
}

void ComicViewerUI::SpawnFolderObjects() {
    auto folders = SavedComics::GetAllComicFolders();
    std::erase_if(folders, [](auto& folder) { return !SavedComics::GetNumComicsOfTitle(folder); });
    Hint_->setActive(folders.empty());
    fill(ListRoot_, ComicFolderObject_, folders, [this](Object& row, const std::string& folder) {
        auto entry = row.get<ComicFolderListObject>();
        entry->SetFolderTitle(folder);
        entry->OnComicFolderSelect = {this, &ComicViewerUI::OnFolderButtonClick};
    });
}

void ComicViewerUI::SpawnComicObjects(const std::string& folder) {
    fill(ListRoot_, ComicIssueObject_, SavedComics::ComicsInFolder(folder), [this](Object& row, const Comic& comic) {
        auto entry = row.get<ComicListObject>();
        entry->SetAssociatedComic(comic);
        entry->OnComicSelect = {this, &ComicViewerUI::OnComicButtonClick};
    });
}

void ComicViewerUI::OnComicButtonClick(const Comic& comic) {
    Canvas_->setActive(false);
    auto strip = std::make_shared<Tarnwick::MissionSystem::ComicPanelSequence>(comic.Sequence);
    TheaterSession::Get()->Play({.strip = strip}, {this, &ComicViewerUI::OnFinish});
}

void ComicViewerUI::OnFinish() { Canvas_->setActive(true); }
