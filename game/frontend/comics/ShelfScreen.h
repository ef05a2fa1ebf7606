// Base class of pages with the player's comics. Such a page first shows a tile for each title, that is, for each act of a story. A touch on
// a tile opens a shelf with all comics of that title. The tabs of the back button show which of the two is open.
#pragma once
#include "game/frontend/hub/HubScreen.h"

struct Comic;

// A shelf with the player's comics of one act of a story, and with empty places for more comics. A touch on a comic opens it in the comic
// viewer. The player can delete each comic; a popup asks for confirmation.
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

class ShelfScreen : public HubScreen {
public:
    void Construct(Ref<UIViewBase> view) override;
    void Show() override;
    void Hide() override;
    void Back() override;                      // if the comics of one title are shown, goes back to all titles; otherwise closes the page

protected:
    virtual const char* PageName() const = 0;  // shown beside the back button
    virtual Ref<FrontEndMyComicBrowserIssueSelectSubScreen> Shelf() const = 0;
    virtual Ref<Object> Titles() const = 0;    // parent of the titles' tiles; hidden while the shelf is shown
    virtual void FillTitles() = 0;             // creates the titles' tiles; called each time they are shown

    void ShowTitles();
    void ShowShelf(const std::string& folder, const std::string& title);
    DESCRIBED(ShelfScreen);
};
