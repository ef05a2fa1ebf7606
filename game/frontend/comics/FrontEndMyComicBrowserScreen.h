// The player's own comics. The first shelf shows one comic for each finished story. A touch on this comic opens a second shelf, with all
// comics of the same story. A touch there opens the comic in the comic viewer, whose back button leads back to this page.
#pragma once
#include "game/frontend/comics/ShelfScreen.h"

struct Comic;

class FrontEndMyComicBrowserScreen : public ShelfScreen {
public:
    EnumName GetScreenId() const override { return FrontEndUIViewScreens::FrontEndMyComicBrowser; }
    void Construct(Ref<UIViewBase> view) override;

private:
    const char* Title() const override { return "My comics"; }
    Ref<FrontEndMyComicBrowserIssueSelectSubScreen> Shelf() const override { return SubScreenRootIssueSelect_; }
    Ref<Object> Titles() const override { return SubScreenRootCoverSelect_; }
    void FillTitles() override;
    void OnClickCoverPageScreenItem(const Comic& comic);   // shows all comics that the player has of this issue

    Ref<Object> SubScreenRootCoverSelect_, Row_;
    Ref<FrontEndMyComicBrowserIssueSelectSubScreen> SubScreenRootIssueSelect_;
    Ref<Object> NothingYet_;                   // shown while there are no comics
    Ref<Object> StoryTile_, EmptySlot_;        // templates
    DESCRIBED(FrontEndMyComicBrowserScreen);
};
