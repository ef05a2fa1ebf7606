#include "game/frontend/hub/FrontEndPopups.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "game/MissionsEngine/Series.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/frontend/story/FrontEndIssueSelectedPopup.h"
#include "game/kernel/IAnalytics.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "game/services/parents/VelmoReviewManager.h"
#include "game/ui/UITween2DGroup.h"
#include "game/ui/VelmoUIManager.h"

DESCRIBE(FrontEndAnnouncementPopup, BASE(UIPopupBase), MEMBER(CurrentEvent), OPERATION(LoadMissionHub), OPERATION(OnClickCloseButton))
DESCRIBE(FrontEndRatemePopup, BASE(UIPopupBase), OPERATION(ShowRateme), OPERATION(OnClickCloseButton))
DESCRIBE(FrontEndNoInternetPopup, BASE(UIPopupBase), OPERATION(OnClickCloseButton))
DESCRIBE(FrontEndMarketingEventPopup, BASE(UIPopupBase), MEMBER(Bg), MEMBER(Tweener), REQUIRED(Title_), REQUIRED(About_),
    OPERATION(OnClickClose), OPERATION(OnClickRead))
DESCRIBE(FrontEndGenericTutorialPopup, BASE(UIPopupBase), OPERATION(OnClickOption01), OPERATION(OnClickCloseButton))

void FrontEndAnnouncementPopup::LoadMissionHub() {
    if (auto view = VelmoUIManager::ActiveOverlayView()) view->ShowScreen(FrontEndUIViewScreens::PACMissionHubScreen);
    ReportEvent("Announcement_Popup_Chosen", {{"event_name", CurrentEvent}});
    Hide();
}

void FrontEndRatemePopup::ShowRateme() {
    VelmoReviewManager::Get()->ShowReview();
    Hide();
}

void FrontEndRatemePopup::OnClickCloseButton() {
    MarkOnboardingDone(OnBoardingEventUniqueId::SkipRateMe);
    Hide();
    OnPressOk();
}

Routine FrontEndMarketingEventPopup::IEnuShow() {
    Tweener->ResetToBegining();
    co_await UIPopupBase::IEnuShow();
    Tweener->PlayForward();
}

Routine FrontEndMarketingEventPopup::IEnuHide() {
    Tweener->ResetToEnd();
    Tweener->PlayReverse();
    auto hasGone = [tweener = Tweener] { return !tweener->IsPlaying(); };
    co_await until(hasGone);
    if (IsVisible()) co_await UIPopupBase::IEnuHide();
}

void FrontEndMarketingEventPopup::Announce(const Series& story) {
    mStory = story.UniqueID;
    Title_->text = story.Title;
    About_->text = story.Synopsis;
    Bg->drawing = thingOnCover(story.Title);
}

void FrontEndMarketingEventPopup::OnClickRead() {
    Hide();
    AskHowToPlay(mStory, 0);
}
