// The player's own comics: a shelf with a comic for each story that was finished, and behind it one with all comics of that story.
// They are read in the comic viewer, which leads back here.
#pragma once
#include "game/VelmoTheater/Comic.h"
#include "game/frontend/hub/HubScreen.h"

class FrontEndMyComicBrowserScreen : public HubScreen {
public:
    EnumName GetScreenId() const override;
    void Show() override;
    void Hide() override;
    void Back() override;

private:
    static constexpr std::size_t mFewestTiles = 3;
    void ShowCoverSelect();
    void ShowIssueSelect(const std::string& folder);
    void OnClickPlayComic(const Comic& comic);
    void Fill(Object& page, const std::vector<Comic>& comics, std::size_t places, bool areStories);

    Ref<Object> SubScreenRootCoverSelect_, SubScreenRootIssueSelect_;
    Ref<Object> NothingYet_;                   // is seen while there are no comics
    Ref<Object> StoryTile_, Tile_, EmptySlot_; // templates
    std::string mFolder;                       // whose comics are shown; none: all stories
    DESCRIBED(FrontEndMyComicBrowserScreen);
};
