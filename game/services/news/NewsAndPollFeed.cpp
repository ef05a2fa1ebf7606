#include "game/services/news/NewsAndPollFeed.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"

namespace Tarnwick::NewsAndPollSystem {

DESCRIBE(VelmoNewsImage, MEMBER(ImageUniqueId), MEMBER(ImageUrl))
DESCRIBE(VelmoNewsPopUpContent, MEMBER(UUID), MEMBER(Title), MEMBER(Description), MEMBER(FooterNote), MEMBER(SideImage))
DESCRIBE(VelmoNewsPopUp, MEMBER(HasGoLiveDate), MEMBER(GoLiveDate), MEMBER(NotAvailableToPublic), MEMBER(ListOfPopUps))
DESCRIBE(
    VelmoNewsBlockContentBase, MEMBER(UUID), MEMBER(HasExpirationDate), MEMBER(ExpirationDate), MEMBER(IsInteractable), MEMBER(BlockPopups))
DESCRIBE(NewsTextAndImageRow, BASE(VelmoNewsBlockContentBase), MEMBER(NewsTitle), MEMBER(ImageUniqueId), MEMBER(ImageUrl))
DESCRIBE(NewsTextOnlyRow, BASE(VelmoNewsBlockContentBase), MEMBER(NewsText))
DESCRIBE(NewsTextAndVideoRow, BASE(VelmoNewsBlockContentBase), MEMBER(NewsTitle), MEMBER(VideoUniqueId), MEMBER(VideoUrl))
DESCRIBE(NewsTextAndPollRow, BASE(VelmoNewsBlockContentBase), MEMBER(NewsTitle), MEMBER(NewsDescription), MEMBER(PollOptions))
DESCRIBE(NewsDateAndTextRow, BASE(VelmoNewsBlockContentBase), MEMBER(NewsText), MEMBER(Month), MEMBER(Date), MEMBER(Year))
DESCRIBE(VelmoNewsBlockLayoutBase, MEMBER(UUID), MEMBER(HasBottomBarTextOverlay), MEMBER(BottomBarOverlayText), MEMBER(FrameTheme),
    MEMBER(IsNotAvailbleToPublic), MEMBER(HasGoLiveDate), MEMBER(GoLiveDate), DERIVED(VelmoNewsFullBlockImageRectangleBlockLayout))
DESCRIBE(VelmoNewsFullBlockImageRectangleBlockLayout, BASE(VelmoNewsBlockLayoutBase), MEMBER(ImageBlockContent))
DESCRIBE(NewsAndPollFeed, MEMBER(Version), MEMBER(BlockLayoutVersion), MEMBER(LayoutBlocks), MEMBER(FlashNewsList))

VelmoNewsFullBlockImageRectangleBlockLayout::VelmoNewsFullBlockImageRectangleBlockLayout(
    const std::string& title, const std::string& imageId, const std::string& imageUrl)
    : ImageBlockContent(title, imageId, imageUrl) {
    UUID = host().chance.guid();
}

Own<VelmoNewsBlockLayoutBase> VelmoNewsBlockLayoutFactory::CreateObject(VelmoNewsBlockLayoutId kind) {
    if (kind != VelmoNewsBlockLayoutId::BlockLayout_FullBlock_Image_Rectangle) return {};
    return own<VelmoNewsFullBlockImageRectangleBlockLayout>("", "", "");
}

std::vector<const VelmoNewsPopUpContent*> PagesOf(const VelmoNewsBlockContentBase& row) {
    std::vector<const VelmoNewsPopUpContent*> pages;
    for (auto& chapter : row.BlockPopups) for (auto& page : chapter.ListOfPopUps) pages.push_back(&page);
    return pages;
}

void AddRequiredImages(const VelmoNewsBlockLayoutBase& block, ImageList& to) {
    auto add = [&](const std::string& id, const std::string& address) { if (!id.empty() && !to.contains(id)) to[id] = address; };
    for (auto* row : block.GetBlockContents()) {
        if (auto* image = dynamic_cast<const NewsTextAndImageRow*>(row)) add(image->ImageUniqueId, image->ImageUrl);
        for (auto* page : PagesOf(*row)) add(page->SideImage.ImageUniqueId, page->SideImage.ImageUrl);
    }
}

}
