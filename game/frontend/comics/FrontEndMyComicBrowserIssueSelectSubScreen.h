// A shelf with the player's comics of one act of a story, and with empty places for more comics. A touch on a comic opens it in the comic
// viewer. The player can delete each comic; a popup asks for confirmation.
#pragma once
#include "game/Game.h"
#include <string>

struct Comic;

class FrontEndMyComicBrowserIssueSelectSubScreen : public Component {
public:
    void Show(const std::string& folderName);  // `folderName`: see SavedComics::GetAllComicFolders()
    void Hide();
    bool IsShown() const { return object().isSwitchedOn(); }

private:
    void LoadComics();
    void OnClickPlayComic(const Comic&);

    Ref<Object> Row_, Tile_, EmptySlot_;
    Ref<Object> NothingYet_;                   // shown while there are no comics
    std::string mFolder;
    DESCRIBED(FrontEndMyComicBrowserIssueSelectSubScreen);
};
