// The player's own comics: a shelf with a comic for each story that was finished, and behind it one with all comics of that story.
// They are read in the comic viewer, which leads back here.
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
    void OnClickCoverPageScreenItem(const Comic& one);    // all of the same issue

    Ref<Object> SubScreenRootCoverSelect_, Row_;
    Ref<FrontEndMyComicBrowserIssueSelectSubScreen> SubScreenRootIssueSelect_;
    Ref<Object> NothingYet_;                   // is seen while there are no comics
    Ref<Object> StoryTile_, EmptySlot_;        // templates
    DESCRIBED(FrontEndMyComicBrowserScreen);
};
