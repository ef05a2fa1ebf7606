// A shelf with the player's comics of one issue, and places for more. A touched one is read in the comic viewer; each can be thrown
// away, once that was confirmed.
#pragma once
#include "game/Game.h"
#include <string>

struct Comic;

class FrontEndMyComicBrowserIssueSelectSubScreen : public Component {
public:
    void Show(const std::string& folderName);  // as SavedComics calls it
    void Hide();
    bool IsShown() const { return object().isSwitchedOn(); }
    Event<> OnEmpty;                           // the last one was thrown away

private:
    void LoadComics();
    void OnRemoved();
    void OnClickPlayComic(const Comic&);

    Ref<Object> Row_, Tile_, EmptySlot_;
    Ref<Object> NothingYet_;                   // is seen while there are no comics
    std::string mFolder;
    DESCRIBED(FrontEndMyComicBrowserIssueSelectSubScreen);
};
