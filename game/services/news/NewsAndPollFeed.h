// The news that the developers publish: one document with the blocks of the news page. Each block has a picture, and may open pages.
// The document comes from the web, so the file names in it must be checked before they are used. docs/news.md tells how to write the
// document. The game ignores the dates in it, which are for the developers' own lists.
#pragma once
#include "game/Game.h"
#include "game/persistence/DateAndTime.h"
#include <string>
#include <vector>

namespace Tarnwick::NewsAndPollSystem {

ENUM(VelmoNewsBlockLayoutId, NOT_DEFINED, BlockLayout_FullBlock_Image_Rectangle)
ENUM(VelmoNewsBlockContentId, Text, ImageAndText, VideoAndImage, Poll, DateMonthWithText)
ENUM(VelmoNewsBlockContentTheme, Default, WroldOfQuenor, StudioUpdate, GuideToQuenor, WordOfTheWeek, ComingSoon)

struct VelmoNewsImage {
    // ImageUniqueId: name of the picture's file on the device; empty: no picture. ImageUrl: the picture's path in the storage
    // bucket (VelmoCloudStorageClient.h).
    Text ImageUniqueId, ImageUrl;
    DESCRIBED(VelmoNewsImage);
};

struct VelmoNewsPopUpContent {                 // a page of news that the player can read
    Text UUID;                                 // the device stores this id when the page was read
    Text Title, Description, FooterNote;
    VelmoNewsImage SideImage;
    DESCRIBED(VelmoNewsPopUpContent);
};

struct VelmoNewsPopUp {                        // a chapter of the news, with several pages
    bool HasGoLiveDate = false;
    DateAndTime GoLiveDate;
    bool NotAvailableToPublic = false;
    List<VelmoNewsPopUpContent> ListOfPopUps;
    DESCRIBED(VelmoNewsPopUp);
};

struct VelmoNewsBlockContentBase {             // content of a block, and the chapters that it opens
    virtual ~VelmoNewsBlockContentBase() = default;
    virtual VelmoNewsBlockContentId GetBlockContentType() const = 0;

    Text UUID;
    bool HasExpirationDate = false;
    DateAndTime ExpirationDate;
    bool IsInteractable = false;               // true: if the player touches the block, its pages open
    List<VelmoNewsPopUp> BlockPopups;
    DESCRIBED(VelmoNewsBlockContentBase);
};

struct NewsTextAndImageRow : VelmoNewsBlockContentBase {
    Text NewsTitle, ImageUniqueId, ImageUrl;
    NewsTextAndImageRow() = default;
    NewsTextAndImageRow(const std::string& title, const std::string& imageId, const std::string& imageUrl)
        : NewsTitle(title), ImageUniqueId(imageId), ImageUrl(imageUrl) {}
    VelmoNewsBlockContentId GetBlockContentType() const override { return VelmoNewsBlockContentId::ImageAndText; }
    DESCRIBED(NewsTextAndImageRow);
};

// Kinds of content that future documents may use. No page shows them yet.
struct NewsTextOnlyRow : VelmoNewsBlockContentBase {
    Text NewsText;
    explicit NewsTextOnlyRow(const std::string& text = {}) : NewsText(text) {}
    VelmoNewsBlockContentId GetBlockContentType() const override { return VelmoNewsBlockContentId::Text; }
    DESCRIBED(NewsTextOnlyRow);
};
struct NewsTextAndVideoRow : VelmoNewsBlockContentBase {
    Text NewsTitle, VideoUniqueId, VideoUrl;
    NewsTextAndVideoRow() = default;
    NewsTextAndVideoRow(const std::string& title, const std::string& videoId, const std::string& videoUrl)
        : NewsTitle(title), VideoUniqueId(videoId), VideoUrl(videoUrl) {}
    VelmoNewsBlockContentId GetBlockContentType() const override { return VelmoNewsBlockContentId::VideoAndImage; }
    DESCRIBED(NewsTextAndVideoRow);
};
struct NewsTextAndPollRow : VelmoNewsBlockContentBase {
    Text NewsTitle, NewsDescription;
    List<Text> PollOptions;
    explicit NewsTextAndPollRow(const std::string& title = {}) : NewsTitle(title) {}
    VelmoNewsBlockContentId GetBlockContentType() const override { return VelmoNewsBlockContentId::Poll; }
    DESCRIBED(NewsTextAndPollRow);
};
struct NewsDateAndTextRow : VelmoNewsBlockContentBase {
    Text NewsText;
    int Month = 0, Date = 0, Year = 0;
    NewsDateAndTextRow() = default;
    NewsDateAndTextRow(const std::string& text, int date, int month, int year) : NewsText(text), Month(month), Date(date), Year(year) {}
    VelmoNewsBlockContentId GetBlockContentType() const override { return VelmoNewsBlockContentId::DateMonthWithText; }
    DESCRIBED(NewsDateAndTextRow);
};

struct VelmoNewsBlockLayoutBase {
    static constexpr int CURRENT_BLOCK_LAYOUT_VERSION = 5;
    virtual ~VelmoNewsBlockLayoutBase() = default;
    virtual VelmoNewsBlockLayoutId GetVelmoNewsBlockType() const = 0;
    virtual std::vector<const VelmoNewsBlockContentBase*> GetBlockContents() const = 0;

    Text UUID;
    bool HasBottomBarTextOverlay = false;
    Text BottomBarOverlayText;
    VelmoNewsBlockContentTheme FrameTheme{};
    bool IsNotAvailbleToPublic = false;        // true: the block is never shown
    bool HasGoLiveDate = false;
    DateAndTime GoLiveDate;
    DESCRIBED(VelmoNewsBlockLayoutBase);
};

struct VelmoNewsFullBlockImageRectangleBlockLayout : VelmoNewsBlockLayoutBase {
    NewsTextAndImageRow ImageBlockContent;
    VelmoNewsFullBlockImageRectangleBlockLayout() = default;
    // The new block gets a new UUID.
    VelmoNewsFullBlockImageRectangleBlockLayout(const std::string& title, const std::string& imageId, const std::string& imageUrl);
    VelmoNewsBlockLayoutId GetVelmoNewsBlockType() const override { return VelmoNewsBlockLayoutId::BlockLayout_FullBlock_Image_Rectangle; }
    std::vector<const VelmoNewsBlockContentBase*> GetBlockContents() const override { return {&ImageBlockContent}; }
    DESCRIBED(VelmoNewsFullBlockImageRectangleBlockLayout);
};

struct VelmoNewsBlockLayoutFactory {
    static Own<VelmoNewsBlockLayoutBase> CreateObject(VelmoNewsBlockLayoutId);             // returns an empty block; null for an unknown id
};

struct NewsAndPollFeed {
    int Version = 0, BlockLayoutVersion = VelmoNewsBlockLayoutBase::CURRENT_BLOCK_LAYOUT_VERSION;
    List<Own<VelmoNewsBlockLayoutBase>> LayoutBlocks;
    List<Text> FlashNewsList;                  // short news, each with a single line
    NewsAndPollFeed Clone() const { return *this; }            // returns a deep copy
    DESCRIBED(NewsAndPollFeed);
};

// Paths of pictures in the bucket, by the ids of the pictures. AddRequiredImages() leaves out pictures without an id.
using ImageList = Map<std::string, std::string>;
void AddRequiredImages(const VelmoNewsBlockLayoutBase&, ImageList& to);
std::vector<const VelmoNewsPopUpContent*> PagesOf(const VelmoNewsBlockContentBase&);       // returns the pages of all chapters, in order

}
