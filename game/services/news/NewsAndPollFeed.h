// The news as the makers publish them: one document, whose blocks hang on the news page. Each has a picture, and pages to read behind it.
// It comes from outside, so whoever shows it trusts none of its names. How it is written: docs/news.md. Its dates are kept for the makers'
// own lists: a piece is there from the moment it is published until the document no longer has it.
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

struct VelmoNewsBlockContentBase {             // what a block shows, and the chapters behind it
    virtual ~VelmoNewsBlockContentBase() = default;
    virtual VelmoNewsBlockContentId GetBlockContentType() const = 0;

    Text UUID;
    bool HasExpirationDate = false;
    DateAndTime ExpirationDate;
    bool IsInteractable = false;               // can be touched, and opens its pages
    List<VelmoNewsPopUp> BlockPopups = EMPTY;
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

// Kinds of rows that documents may come to have. No page shows them yet.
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
    List<Text> PollOptions = EMPTY;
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
    bool IsNotAvailbleToPublic = false;        // never shown
    bool HasGoLiveDate = false;
    DateAndTime GoLiveDate;
    DESCRIBED(VelmoNewsBlockLayoutBase);
};

struct VelmoNewsFullBlockImageRectangleBlockLayout : VelmoNewsBlockLayoutBase {
    NewsTextAndImageRow ImageBlockContent;
    VelmoNewsFullBlockImageRectangleBlockLayout() = default;
    // With a new UUID
    VelmoNewsFullBlockImageRectangleBlockLayout(const std::string& title, const std::string& imageId, const std::string& imageUrl);
    VelmoNewsBlockLayoutId GetVelmoNewsBlockType() const override { return VelmoNewsBlockLayoutId::BlockLayout_FullBlock_Image_Rectangle; }
    std::vector<const VelmoNewsBlockContentBase*> GetBlockContents() const override { return {&ImageBlockContent}; }
    DESCRIBED(VelmoNewsFullBlockImageRectangleBlockLayout);
};

struct VelmoNewsBlockLayoutFactory {
    static Own<VelmoNewsBlockLayoutBase> CreateObject(VelmoNewsBlockLayoutId);             // an empty one, or none
};

struct NewsAndPollFeed {
    int Version = 0, BlockLayoutVersion = VelmoNewsBlockLayoutBase::CURRENT_BLOCK_LAYOUT_VERSION;
    List<Own<VelmoNewsBlockLayoutBase>> LayoutBlocks = EMPTY;
    List<Text> FlashNewsList = EMPTY;          // short ones, a line each
    NewsAndPollFeed Clone() const { return *this; }            // with all that it holds
    DESCRIBED(NewsAndPollFeed);
};

// Where its pictures come from, by their ids. One without an id isn't among them.
using ImageList = Map<std::string, std::string>;
void AddRequiredImages(const VelmoNewsBlockLayoutBase&, ImageList& to);
std::vector<const VelmoNewsPopUpContent*> PagesOf(const VelmoNewsBlockContentBase&);       // all chapters, one after the other

}
