#include "game/frontend/news/LayoutBlockPopup.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "game/kernel/VelmoUtils.h"
#include "game/services/news/NewsUserSaveDataController.h"
#include <algorithm>
#include <cmath>

using namespace Tarnwick::NewsAndPollSystem;

DESCRIBE(FullscreenPopupElement, REQUIRED(Text_), REQUIRED(TitleText_), REQUIRED(DescriptionText_), REQUIRED(FooterText_),
    REQUIRED(NewsImage_), REQUIRED(FrogroundImage_), REQUIRED(NewContentBannerRoot_))
DESCRIBE(LayoutBlockPopup, BASE(UIPopupBase), REQUIRED(Pages), REQUIRED(PageTemplate), REQUIRED(Pips), REQUIRED(PipTemplate),
    REQUIRED(NextButton), REQUIRED(PreviousButton), REQUIRED(UpButton), REQUIRED(DownButton), OPERATION(Next), OPERATION(Previous),
    OPERATION(Up), OPERATION(Down))

// ---- a page of the popup

void FullscreenPopupElement::Initialize(const VelmoNewsPopUpContent& content, const NewsFrameDesignerData& look) {
    auto save = NewsUserSaveDataController::Get();
    mUniqueContentId = content.UUID;
    TitleText_->text = content.Title;
    DescriptionText_->text = content.Description;
    FooterText_->text = content.FooterNote;
    if (look.FrameImage) FrogroundImage_->drawing = look.FrameImage;
    FrogroundImage_->colour = look.FrameColor;
    NewContentBannerRoot_->setActive(
        save->IsAllNewDebugCheatActive || (!mUniqueContentId.empty() && save->IsNewContent(mUniqueContentId)));
    bool hasPicture = !content.SideImage.ImageUniqueId.empty();
    FrogroundImage_->object().setActive(hasPicture);
    if (hasPicture) ReadersNewsDataController::Get()->Pictures()->ShowImage(content.SideImage.ImageUniqueId, NewsImage_);
    else Text_->transform.setOffsetMin({180, 0});              // leaves space for the banner "new"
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

// ---- the popup with all its pages

Vector2 LayoutBlockPopup::Size() const { return Pages->transform.rectangle().size; }

void LayoutBlockPopup::SetUpPopup(Row row, const NewsFrameDesignerData& look) {
    mRow = row;
    mLook = look;
    OpenChapter(std::max(0, int(row->BlockPopups.size()) - 1));
    mPosition.y = 0;
}

void LayoutBlockPopup::OpenChapter(int number) {
    int last = mRow ? std::max(0, int(mRow->BlockPopups.size()) - 1) : -1;
    if (number < 0 || number > last) return;                   // there is no such chapter
    int before = std::exchange(mChapter, number);
    for (auto& root : {Pages, Pips}) ClearChildObjects(*root);
    mElements.clear();
    mPips.clear();
    auto pages = mRow->BlockPopups.empty() ? List<VelmoNewsPopUpContent>() : mRow->BlockPopups[std::size_t(mChapter)].ListOfPopUps;
    auto save = NewsUserSaveDataController::Get();
    auto firstNew = std::ranges::find_if(pages, [&](auto& page) { return !page.UUID.empty() && save->IsNewContent(page.UUID); });
    for (auto& page : pages) {
        mElements.push_back(instantiate(PageTemplate, Pages)->get<FullscreenPopupElement>());
        mElements.back()->Initialize(page, mLook);
        if (pages.size() > 1) mPips.push_back(instantiate(PipTemplate, Pips)->get<Image>());
    }
    UpButton->setActive(mChapter > 0);
    DownButton->setActive(mChapter < last);
    GoTo(firstNew == pages.end() ? 0 : int(firstNew - pages.begin()));
    mPosition = {float(mPage), float(before - mChapter)};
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
    constexpr float minimumSwipe = 120;
    auto dragged = std::exchange(mDragged, {});
    mPosition.x -= dragged.x / Size().x;
    if (std::abs(dragged.y) > std::max(minimumSwipe, std::abs(dragged.x))) OpenChapter(mChapter + (dragged.y > 0 ? 1 : -1));
    else if (std::abs(dragged.x) > minimumSwipe) GoTo(mPage + (dragged.x < 0 ? 1 : -1));
}

void LayoutBlockPopup::Step(float seconds) {
    if (mElements.empty()) return;
    Vector2 distance = Vector2{float(mPage), 0} - mPosition, size = Size();
    if (mDragged == Vector2()) mPosition += distance * std::min(1.f, seconds * 11);
    for (std::size_t i = 0; i < mElements.size(); ++i)
        mElements[i]->transform().setPosition(Vector2{(float(i) - mPosition.x) * size.x + mDragged.x, mPosition.y * size.y});
    if (mHasSettled || distance.length() > 0.02f || mDragged != Vector2()) return;
    mHasSettled = true;
    mElements[std::size_t(mPage)]->OnSettlePopup();
}
