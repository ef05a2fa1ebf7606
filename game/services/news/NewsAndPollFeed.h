// The news as the makers publish them: one document, whose blocks hang on the news page. Each has a picture, and pages to read behind it.
// It comes from outside, so whoever shows it trusts none of its names. How it is written: docs/news.md.
#pragma once
#include "game/Game.h"
#include "game/persistence/DateAndTime.h"
#include <string>
#include <vector>

namespace Tarnwick::NewsAndPollSystem {

ENUM(VelmoNewsBlockLayoutId, NOT_DEFINED, BlockLayout_FullBlock_Image_Rectangle)
ENUM(VelmoNewsBlockContentTheme, Default, WroldOfQuenor, StudioUpdate, GuideToQuenor, WordOfTheWeek, ComingSoon)

struct VelmoNewsImage {
    Text ImageUniqueId, ImageUrl;              // its file on the device, and where it is fetched from; no id: no picture
    DESCRIBED(VelmoNewsImage);
};

struct VelmoNewsPopUpContent {                 // a page
    Text UUID;                                 // what the device remembers it by, once it was read
    Text Title, Description, FooterNote;
    VelmoNewsImage SideImage;
    DESCRIBED(VelmoNewsPopUpContent);
};

struct VelmoNewsPopUp {                        // a chapter
    bool HasGoLiveDate = false;
    DateAndTime GoLiveDate;
    bool NotAvailableToPublic = false;
    List<VelmoNewsPopUpContent> ListOfPopUps = EMPTY;
    DESCRIBED(VelmoNewsPopUp);
};

struct VelmoNewsBlockContentBase {
    Text UUID;
    bool HasExpirationDate = false;
    DateAndTime ExpirationDate;
    bool IsInteractable = false;               // can be touched, and opens its pages
    List<VelmoNewsPopUp> BlockPopups = EMPTY;
    DESCRIBED(VelmoNewsBlockContentBase);
};

struct NewsTextAndImageRow : VelmoNewsBlockContentBase {
    Text NewsTitle, ImageUniqueId, ImageUrl;
    DESCRIBED(NewsTextAndImageRow);
};

struct VelmoNewsBlockLayoutBase {
    static constexpr int CURRENT_BLOCK_LAYOUT_VERSION = 5;
    virtual ~VelmoNewsBlockLayoutBase() = default;
    virtual VelmoNewsBlockLayoutId GetVelmoNewsBlockType() const = 0;
    virtual std::vector<const NewsTextAndImageRow*> GetBlockContents() const = 0;

    Text UUID;
    bool HasBottomBarTextOverlay = false;
    Text BottomBarOverlayText;
    VelmoNewsBlockContentTheme FrameTheme{};
    bool IsNotAvailbleToPublic = false;        // never shown
    bool HasGoLiveDate = false;
    DateAndTime GoLiveDate;
    DESCRIBED(VelmoNewsBlockLayoutBase);
};

struct VelmoNewsFullBlockImageRectangleBlockLayout : VelmoNewsBlockLayoutBase {
    NewsTextAndImageRow ImageBlockContent;
    VelmoNewsBlockLayoutId GetVelmoNewsBlockType() const override { return VelmoNewsBlockLayoutId::BlockLayout_FullBlock_Image_Rectangle; }
    std::vector<const NewsTextAndImageRow*> GetBlockContents() const override { return {&ImageBlockContent}; }
    DESCRIBED(VelmoNewsFullBlockImageRectangleBlockLayout);
};

struct NewsAndPollFeed {
    int Version = 0, BlockLayoutVersion = VelmoNewsBlockLayoutBase::CURRENT_BLOCK_LAYOUT_VERSION;
    List<Own<VelmoNewsBlockLayoutBase>> LayoutBlocks = EMPTY;
    List<Text> FlashNewsList = EMPTY;          // short ones, a line each
    DESCRIBED(NewsAndPollFeed);
};

// Where its pictures come from, by their ids. One without an id isn't among them.
using ImageList = Map<std::string, std::string>;
void AddRequiredImages(const VelmoNewsBlockLayoutBase&, ImageList& to);
std::vector<const VelmoNewsPopUpContent*> PagesOf(const VelmoNewsBlockContentBase&);       // all chapters, one after the other

}
