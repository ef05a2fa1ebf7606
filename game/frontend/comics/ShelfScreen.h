// A page with comics: first a picture for each title, and behind each of them a shelf with all comics of it. The tabs of the way back say
// where one is.
#pragma once
#include "game/frontend/hub/HubScreen.h"

class FrontEndMyComicBrowserIssueSelectSubScreen;

class ShelfScreen : public HubScreen {
public:
    void Construct(Ref<UIViewBase> view) override;
    void Show() override;
    void Hide() override;
    void Back() override;                      // from one title's comics to all titles

protected:
    virtual const char* Title() const = 0;
    virtual Ref<FrontEndMyComicBrowserIssueSelectSubScreen> Shelf() const = 0;
    virtual Ref<Object> Titles() const = 0;    // what the shelf takes the place of
    virtual void FillTitles() = 0;             // each time they are shown

    void ShowTitles();
    void ShowShelf(const std::string& folder, const std::string& title);
    DESCRIBED(ShelfScreen);
};
