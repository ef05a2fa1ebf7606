#include "game/frontend/news/LayoutBlockPopup.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "game/frontend/news/NewsPage.h"
#include "game/kernel/VelmoUtils.h"
#include "game/services/news/NewsUserSaveDataController.h"
#include <algorithm>
#include <cmath>

using namespace Tarnwick::NewsAndPollSystem;

DESCRIBE(FullscreenPopupElement, REQUIRED(Text_), REQUIRED(TitleText_), REQUIRED(DescriptionText_), REQUIRED(FooterText_),
    REQUIRED(NewsImage_), REQUIRED(FrogroundImage_), REQUIRED(NewContentBannerRoot_))
DESCRIBE(LayoutBlockPopup, BASE(UIPopupBase), REQUIRED(Pages), REQUIRED(PageTemplate), REQUIRED(Pips), REQUIRED(PipTemplate),
    REQUIRED(NextButton), REQUIRED(PreviousButton), OPERATION(Next), OPERATION(Previous))

// ---- a page

void FullscreenPopupElement::Initialize(const VelmoNewsPopUpContent& content, const Colour& theme) {
    auto seen = NewsUserSaveDataController::Get();
    mUniqueContentId = content.UUID;
    TitleText_->text = content.Title;
    DescriptionText_->text = content.Description;
    FooterText_->text = content.FooterNote;
    FrogroundImage_->colour = theme;
    NewContentBannerRoot_->setActive(
        seen && (seen->IsAllNewDebugCheatActive || (!mUniqueContentId.empty() && seen->IsNewContent(mUniqueContentId))));
    bool hasPicture = !content.SideImage.ImageUniqueId.empty();
    FrogroundImage_->object().setActive(hasPicture);
    if (hasPicture) ReadersNewsDataController::Get()->Pictures()->ShowImage(content.SideImage.ImageUniqueId, NewsImage_);
    else Text_->transform.setOffsetMin({180, 0});              // behind the mark of what is new
}

void FullscreenPopupElement::OnSettlePopup() {
    if (!NewContentBannerRoot_->isSwitchedOn() || mHidesIn > 0) return;
    mHidesIn = 2;
    NewsUserSaveDataController::Get()->MarkContentNotNew(mUniqueContentId);
}

void FullscreenPopupElement::Step(float seconds) {
    if (mHidesIn <= 0) return;
    mHidesIn -= seconds;
    if (mHidesIn <= 0) NewContentBannerRoot_->setActive(false);
}

// ---- all of them

EnumName LayoutBlockPopup::GetPopupId() const { return VelmoNewsViewPopups::LayoutBlockPopup; }
float LayoutBlockPopup::Width() const { return Pages->transform.rectangle().size.x; }

void LayoutBlockPopup::SetUpPopup(Row row, const Colour& theme) {
    for (auto& root : {Pages, Pips}) ClearChildObjects(*root);
    mElements.clear();
    mPips.clear();
    auto pages = PagesOf(*row);
    auto seen = NewsUserSaveDataController::Get();
    auto firstNew = std::ranges::find_if(pages, [&](auto* page) { return seen && !page->UUID.empty() && seen->IsNewContent(page->UUID); });
    for (auto* page : pages) {
        mElements.push_back(instantiate(PageTemplate, Pages)->get<FullscreenPopupElement>());
        mElements.back()->Initialize(*page, theme);
        if (pages.size() > 1) mPips.push_back(instantiate(PipTemplate, Pips)->get<Image>());
    }
    GoTo(firstNew == pages.end() ? 0 : int(firstNew - pages.begin()));
    mAt = float(mPage);
}

void LayoutBlockPopup::GoTo(int page) {
    int last = std::max(0, int(mElements.size()) - 1);
    mPage = std::clamp(page, 0, last);
    mHasSettled = false;
    NextButton->setActive(mPage < last);
    PreviousButton->setActive(mPage > 0);
    for (std::size_t i = 0; i < mPips.size(); ++i) mPips[i]->colour.a = int(i) == mPage ? 1 : 0.3f;
}

void LayoutBlockPopup::DragEnded(const Pointer&) {
    constexpr float isMeant = 120;
    float dragged = std::exchange(mDragged, 0.f);
    mAt -= dragged / Width();
    if (std::abs(dragged) > isMeant) GoTo(mPage + (dragged < 0 ? 1 : -1));
}

void LayoutBlockPopup::Step(float seconds) {
    if (mElements.empty()) return;
    if (mDragged == 0) mAt += (float(mPage) - mAt) * std::min(1.f, seconds * 11);
    float width = Width();
    for (std::size_t i = 0; i < mElements.size(); ++i)
        mElements[i]->transform().setPosition(Vector2{(float(i) - mAt) * width + mDragged, 0});
    if (mHasSettled || std::abs(float(mPage) - mAt) > 0.02f || mDragged != 0) return;
    mHasSettled = true;
    mElements[std::size_t(mPage)]->OnSettlePopup();
}
