// The album: a place for every comic that there is to make, with how many of it the player has made. A touched one shows them.
//
// Every act of every story has its place by itself. Those that XML/UI/ComicScreenLayout names come first, each with a tile of its own
// design, which says for which act it stands. The screen is called like its object, so that a view can have it beside the other one,
// or in its place.
#pragma once
#include "engine/core/Guid.h"
#include "game/frontend/comics/ShelfScreen.h"

namespace engine { class Label; }
struct SeriesIssue;

struct ComicSeriesIssueLayOutBlock {
    Text PrefabPath;
    DESCRIBED(ComicSeriesIssueLayOutBlock);
};
struct ComicScreenLayOutData {
    List<ComicSeriesIssueLayOutBlock> LayOutBlocks = EMPTY;
    DESCRIBED(ComicScreenLayOutData);
};

class FrontEndMyNewComicBrowserCoverSubScreenGridItem : public Component {    // an act's place in the album
public:
    void SetUp(const Guid& seriesId, int issueNumber);
    bool RefreshData();                        // false: nobody can play it yet
    bool IsOf(const SeriesIssue& act, const Guid& seriesId) const;
    ActionOf<Ref<FrontEndMyNewComicBrowserCoverSubScreenGridItem>> OnTouched;
    void OnClickButton() { OnTouched(this); }
    std::string FolderName() const;
    std::string Title() const;
    void Play() const;

private:
    std::string SeriesGUID_;
    int ZeroBasedIssueIndex_ = 0;
    Ref<Label> ComicsCountLabel;
    Ref<Object> NotYet_;                       // thin paper over the picture of a comic that is still to be made
    Ref<Object> Sticker_;                      // an invitation to make it, if its design has one
    DESCRIBED(FrontEndMyNewComicBrowserCoverSubScreenGridItem);
};

class FrontEndMyNewComicBrowserScreen : public ShelfScreen {
public:
    static constexpr std::size_t cMaxGridDimension = 8;        // with fewer, the album shows that more are to come
    static constexpr auto cLayOutDataPath = "XML/UI/ComicScreenLayout";

    void PlayIt();                             // the act that is open, so that there is a comic of it

private:
    using Tile = FrontEndMyNewComicBrowserCoverSubScreenGridItem;
    const char* Title() const override { return "Album"; }
    Ref<FrontEndMyComicBrowserIssueSelectSubScreen> Shelf() const override { return ComicSelectSubScreen_; }
    Ref<Object> Titles() const override { return CoverSelectSubScreen_; }
    void FillTitles() override;
    void Keep(Ref<Tile> tile);                 // unless nobody can play it
    void OpenComicIssuesSubScreen(Ref<Tile> tile);

    Ref<Object> CoverSelectSubScreen_, Content_;
    Ref<FrontEndMyComicBrowserIssueSelectSubScreen> ComicSelectSubScreen_;
    Ref<Object> Tile_, PlayStoryPlaceholder_;  // templates
    std::vector<Ref<Tile>> mGridItemList;
    Ref<Tile> mOpen;
    DESCRIBED(FrontEndMyNewComicBrowserScreen);
};
