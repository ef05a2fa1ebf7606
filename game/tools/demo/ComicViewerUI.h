// Shows testers the comics that were saved on this device: first a list of folders, then the comics in the chosen folder. Tapping a comic
// plays it. ./play development ComicViewer
#pragma once
#include "game/VelmoTheater/Comic.h"

namespace engine { class Label; }

class ComicFolderListObject : public Component {
public:
    void SetFolderTitle(const std::string& title);
    ActionOf<const std::string&> OnComicFolderSelect;
    void OnClick();

private:
    Ref<Label> FolderTitle_;
    DESCRIBED(ComicFolderListObject);
};

class ComicListObject : public Component {
public:
    void SetAssociatedComic(const Comic&);
    ActionOf<const Comic&> OnComicSelect;
    void OnClick() { OnComicSelect(mAssociatedComic); }

private:
    Ref<Label> TitleText_;
    Comic mAssociatedComic;
    DESCRIBED(ComicListObject);
};

class ComicViewerUI : public Component {
public:
    void SpawnFolderObjects();                 // lists the folders that aren't empty

private:
    void Started() override { SpawnFolderObjects(); }
    void SpawnComicObjects(const std::string& folder);
    void OnFolderButtonClick(const std::string& folder) { SpawnComicObjects(folder); }
    void OnComicButtonClick(const Comic&);
    void OnFinish();

    Ref<Object> Canvas_;                       // hidden while a comic plays
    Ref<Object> ListRoot_, ComicFolderObject_, ComicIssueObject_;
    Ref<Object> Hint_;                         // visible if there are no saved comics
    DESCRIBED(ComicViewerUI);
};
