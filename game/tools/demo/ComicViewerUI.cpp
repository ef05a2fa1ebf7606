// Shows testers the comics that were saved on this device: first a list of folders, then the comics in the chosen folder. Tapping a comic
// plays it. ./play development ComicViewer
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/content/SavedComics.h"
#include "game/kernel/HiddenCopy.h"

class ComicFolderListObject : public Component {
public:
    void SetFolderTitle(const std::string& title) { FolderTitle_->text = title; }
    ActionOf<const std::string&> OnComicFolderSelect;
    void OnClick() { OnComicFolderSelect(FolderTitle_->text); }

private:
    Ref<Label> FolderTitle_;
    DESCRIBED(ComicFolderListObject);
};

class ComicListObject : public Component {
public:
    void SetAssociatedComic(const Comic& comic) {
        mAssociatedComic = comic;
        TitleText_->text = comic.SeriesTitle.str() + " starring " + comic.HeroID.str();
    }
    ActionOf<const Comic&> OnComicSelect;
    void OnClick() { OnComicSelect(mAssociatedComic); }

private:
    Ref<Label> TitleText_;
    Comic mAssociatedComic;
    DESCRIBED(ComicListObject);
};

class ComicViewerUI : public Component {
public:
    // Lists the folders that aren't empty.
    void SpawnFolderObjects() {
        auto folders = SavedComics::GetAllComicFolders();
        std::erase_if(folders, [](auto& folder) { return !SavedComics::GetNumComicsOfTitle(folder); });
        Hint_->setActive(folders.empty());
        fill(ListRoot_, ComicFolderObject_, folders, [this](Object& row, const std::string& folder) {
            auto entry = row.get<ComicFolderListObject>();
            entry->SetFolderTitle(folder);
            entry->OnComicFolderSelect = {this, &ComicViewerUI::OnFolderButtonClick};
        });
    }

private:
    void Started() override { SpawnFolderObjects(); }
    void SpawnComicObjects(const std::string& folder) {
        fill(ListRoot_, ComicIssueObject_, SavedComics::ComicsInFolder(folder), [this](Object& row, const Comic& comic) {
            auto entry = row.get<ComicListObject>();
            entry->SetAssociatedComic(comic);
            entry->OnComicSelect = {this, &ComicViewerUI::OnComicButtonClick};
        });
    }
    void OnFolderButtonClick(const std::string& folder) { SpawnComicObjects(folder); }
    void OnComicButtonClick(const Comic& comic) {
        Canvas_->setActive(false);
        auto strip = std::make_shared<Tarnwick::MissionSystem::ComicPanelSequence>(comic.Sequence);
        TheaterSession::Get()->Play({.strip = strip}, {this, &ComicViewerUI::OnFinish});
    }
    void OnFinish() { Canvas_->setActive(true); }

    Ref<Object> Canvas_;                       // hidden while a comic plays
    Ref<Object> ListRoot_, ComicFolderObject_, ComicIssueObject_;
    Ref<Object> Hint_;                         // visible if there are no saved comics
    DESCRIBED(ComicViewerUI);
};

DESCRIBE(ComicFolderListObject, REQUIRED(FolderTitle_), OPERATION(OnClick))
DESCRIBE(ComicListObject, REQUIRED(TitleText_), OPERATION(OnClick))
DESCRIBE(ComicViewerUI, REQUIRED(Canvas_), REQUIRED(ListRoot_), REQUIRED(ComicFolderObject_), REQUIRED(ComicIssueObject_),
    REQUIRED(Hint_), OPERATION(SpawnFolderObjects))
