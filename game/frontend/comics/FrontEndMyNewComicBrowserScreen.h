// The album of the player's comics. It has a place for each act of each story, because the player gets a comic for each act that they
// finish. The place says how many comics of the act the player has. A touch on the place shows these comics.
//
// Places are created automatically. The acts that are listed in XML/UI/ComicScreenLayout come first: each of them has its own tile
// template, which names the act. This class has no fixed screen id: the id is the name of the screen's object. So a view can have this
// screen beside FrontEndMyComicBrowserScreen, or instead of it.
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
    List<ComicSeriesIssueLayOutBlock> LayOutBlocks;
    DESCRIBED(ComicScreenLayOutData);
};

class FrontEndMyNewComicBrowserCoverSubScreenGridItem : public Component {    // an act's place in the album
public:
    void SetUp(const Guid& seriesId, int issueNumber);
    bool RefreshData();                        // updates the tile; returns false if the act doesn't exist, or is hidden from players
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
    Ref<Object> NoComicYet_;                   // covers the picture until the player has a comic of this act
    Ref<Object> Sticker_;                      // invites the player to play the act; can be null
    DESCRIBED(FrontEndMyNewComicBrowserCoverSubScreenGridItem);
};

class FrontEndMyNewComicBrowserScreen : public ShelfScreen {
public:
    static constexpr std::size_t cMaxGridDimension = 8;        // if the album has fewer places, placeholders show that more will come
    static constexpr auto cLayOutDataPath = "XML/UI/ComicScreenLayout";

    void PlayAct();                            // lets the player play the act whose comics are shown, to get another comic

private:
    using Tile = FrontEndMyNewComicBrowserCoverSubScreenGridItem;
    const char* PageName() const override { return "Album"; }
    Ref<FrontEndMyComicBrowserIssueSelectSubScreen> Shelf() const override { return ComicSelectSubScreen_; }
    Ref<Object> Titles() const override { return CoverSelectSubScreen_; }
    void FillTitles() override;
    void AddTile(Ref<Tile> tile);              // adds the tile to the album, or deletes it if RefreshData() returns false
    void OpenComicIssuesSubScreen(Ref<Tile> tile);

    Ref<Object> CoverSelectSubScreen_, Content_;
    Ref<FrontEndMyComicBrowserIssueSelectSubScreen> ComicSelectSubScreen_;
    Ref<Object> Tile_, PlayStoryPlaceholder_;  // templates of an act's place, and of a placeholder
    std::vector<Ref<Tile>> mGridItemList;
    Ref<Tile> mOpenTile;
    DESCRIBED(FrontEndMyNewComicBrowserScreen);
};
