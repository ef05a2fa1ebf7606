// The player's own comics. The first shelf shows one comic for each act (a part of a story) of which the player has comics. A touch on this
// comic opens a second shelf, with all comics of the same act. A touch there opens the comic in the comic viewer, whose back button leads
// back to this page.
#pragma once
#include "game/frontend/comics/ShelfScreen.h"

struct Comic;

class FrontEndMyComicBrowserScreen : public ShelfScreen {
public:
    EnumName GetScreenId() const override { return FrontEndUIViewScreens::FrontEndMyComicBrowser; }

private:
    const char* PageName() const override { return "My comics"; }
    Ref<FrontEndMyComicBrowserIssueSelectSubScreen> Shelf() const override { return SubScreenRootIssueSelect_; }
    Ref<Object> Titles() const override { return SubScreenRootCoverSelect_; }
    void FillTitles() override;
    // The comic that the player has just made, until the player opens it. On the second shelf, any comic that the player hasn't opened yet.
    Ref<Object> HintTarget() const override;
    void OnClickCoverPageScreenItem(const Comic& comic);   // shows all comics of the same act

    Ref<Object> SubScreenRootCoverSelect_, Row_;
    Ref<FrontEndMyComicBrowserIssueSelectSubScreen> SubScreenRootIssueSelect_;
    Ref<Object> NothingYet_;                   // shown while there are no comics
    Ref<Object> StoryTile_, EmptySlot_;        // templates of an act's tile, and of an empty place
    DESCRIBED(FrontEndMyComicBrowserScreen);
};
