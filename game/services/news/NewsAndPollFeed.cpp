#include "game/services/news/NewsAndPollFeed.h"
#include "engine/core/Describe.h"

namespace Tarnwick::NewsAndPollSystem {

DESCRIBE(VelmoNewsImage, MEMBER(ImageUniqueId), MEMBER(ImageUrl))
DESCRIBE(VelmoNewsPopUpContent, MEMBER(UUID), MEMBER(Title), MEMBER(Description), MEMBER(FooterNote), MEMBER(SideImage))
DESCRIBE(VelmoNewsPopUp, MEMBER(HasGoLiveDate), MEMBER(GoLiveDate), MEMBER(NotAvailableToPublic), MEMBER(ListOfPopUps))
DESCRIBE(VelmoNewsBlockContentBase, MEMBER(UUID), MEMBER(HasExpirationDate), MEMBER(ExpirationDate), MEMBER(IsInteractable), MEMBER(BlockPopups))
DESCRIBE(NewsTextAndImageRow, BASE(VelmoNewsBlockContentBase), MEMBER(NewsTitle), MEMBER(ImageUniqueId), MEMBER(ImageUrl))
DESCRIBE(VelmoNewsBlockLayoutBase, MEMBER(UUID), MEMBER(HasBottomBarTextOverlay), MEMBER(BottomBarOverlayText), MEMBER(FrameTheme), MEMBER(IsNotAvailbleToPublic),
    MEMBER(HasGoLiveDate), MEMBER(GoLiveDate), DERIVED(VelmoNewsFullBlockImageRectangleBlockLayout))
DESCRIBE(VelmoNewsFullBlockImageRectangleBlockLayout, BASE(VelmoNewsBlockLayoutBase), MEMBER(ImageBlockContent))
DESCRIBE(NewsAndPollFeed, MEMBER(Version), MEMBER(BlockLayoutVersion), MEMBER(LayoutBlocks), MEMBER(FlashNewsList))

std::vector<const VelmoNewsPopUpContent*> PagesOf(const VelmoNewsBlockContentBase& row) {
    std::vector<const VelmoNewsPopUpContent*> pages;
    for (auto& chapter : row.BlockPopups) for (auto& page : chapter.ListOfPopUps) pages.push_back(&page);
    return pages;
}

void AddRequiredImages(const VelmoNewsBlockLayoutBase& block, ImageList& to) {
    auto add = [&](const std::string& id, const std::string& address) { if (!id.empty() && !to.contains(id)) to[id] = address; };
    for (auto* row : block.GetBlockContents()) {
        add(row->ImageUniqueId, row->ImageUrl);
        for (auto* page : PagesOf(*row)) add(page->SideImage.ImageUniqueId, page->SideImage.ImageUrl);
    }
}

}
