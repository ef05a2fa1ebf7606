#include "game/frontend/hub/FrontEndEventBannerWidget.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Screen.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/frontend/hub/FrontEndPopups.h"
#include "game/frontend/story/StoryStart.h"
#include "game/kernel/VelmoUtils.h"
#include "game/ui/ScreenAspectRatio.h"
#include "game/ui/UIPopupCollection.h"
#include "game/ui/UITween2DGroup.h"

DESCRIBE(FrontEndEventBannerWidget, BASE(UIWidgetBase), REQUIRED(Banner4x3), REQUIRED(Banner))

void FrontEndEventBannerWidget::Created() {
    ChooseBanner();
    Hide();
    screen().OnResized.add(this, &FrontEndEventBannerWidget::ChooseBanner);
}

void FrontEndEventBannerWidget::ChooseBanner() {
    bool isNarrow = ScreenAspectRatioAlt::GetAspectRatio() == ScreenAspectRatioAlt::AspectRatio::AspectRatio_4x3;
    if (TweenGroup && isNarrow == mIsNarrow) return;
    mIsNarrow = isNarrow;
    ClearChildObjects(*RootObject_);
    auto banner = instantiate(isNarrow ? Banner4x3 : Banner, RootObject_);
    banner->get<Button>()->OnClick.add(this, &FrontEndEventBannerWidget::OnClickButton);
    TweenGroup = banner->get<UITween2DGroup>();
    mStory = AnnouncedStory();
    banner->setActive(mStory != nullptr);
    if (!mStory) return;
    banner->find("Picture")->get<Image>()->drawing = thingOnCover(mStory->Title);
    if (auto words = banner->find("Words")) words->get<Label>()->text = mStory->Title;
}

void FrontEndEventBannerWidget::Show() {
    TweenGroup->ResetToEnd();
    UIWidgetBase::Show();
}

Routine FrontEndEventBannerWidget::ShowIEnu() {
    TweenGroup->ResetToBegining();
    co_await UIWidgetBase::ShowIEnu();
    TweenGroup->PlayForward();
}

void FrontEndEventBannerWidget::Hide() {
    if (TweenGroup) TweenGroup->StopAllTweenAnimations();
    UIWidgetBase::Hide();
}

void FrontEndEventBannerWidget::OnClickButton() {
    auto popup = FindPopup<FrontEndMarketingEventPopup>(FrontEndUIViewPopups::FrontEndMarketingEventPopup);
    if (!popup || popup->IsVisible()) return;
    popup->Announce(*mStory);
    start(popup->IEnuShow());
}
