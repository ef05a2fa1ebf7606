#include "game/frontend/hub/FrontEndPopups.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "game/MissionsEngine/Series.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/frontend/hub/OpenOtherModes.h"
#include "game/frontend/story/FrontEndIssueSelectedPopup.h"
#include "game/kernel/IAnalytics.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "game/services/parents/ParentsCornerManager.h"
#include "game/services/parents/VelmoReviewManager.h"
#include "game/ui/UIPopupCollection.h"
#include "game/ui/UITween2DGroup.h"
#include "game/ui/VelmoUIManager.h"

DESCRIBE(TimesUpBlockerPopup, BASE(UIPopupBase), OPERATION(OnClickUnlock), OPERATION(OnClickLeave))
DESCRIBE(PlayTimeWatch)
DESCRIBE(FrontEndAnnouncementPopup, BASE(UIPopupBase), MEMBER(CurrentEvent), OPERATION(LoadMissionHub), OPERATION(OnClickCloseButton))
DESCRIBE(FrontEndRatemePopup, BASE(UIPopupBase), OPERATION(ShowRateme), OPERATION(OnClickCloseButton))
DESCRIBE(FrontEndNoInternetPopup, BASE(UIPopupBase), OPERATION(OnClickCloseButton))
DESCRIBE(FrontEndMarketingEventPopup, BASE(UIPopupBase), MEMBER(Bg), MEMBER(Tweener), REQUIRED(Title_), REQUIRED(About_),
    OPERATION(OnClickClose), OPERATION(OnClickRead))
DESCRIBE(FrontEndGenericTutorialPopup, BASE(UIPopupBase), OPERATION(OnClickOption01), OPERATION(OnClickCloseButton))

// ---- the end of the play time

void TimesUpBlockerPopup::OnClickUnlock() { AskForGrownUp({this, &TimesUpBlockerPopup::ShowParentsCorner}); }
void TimesUpBlockerPopup::OnClickLeave() { world().quit(); }
void TimesUpBlockerPopup::ShowParentsCorner() { ::ShowParentsCorner(); }

void PlayTimeWatch::Step(float) {
    if (mHasShown || !ParentsCornerManager::Get()->IsGameTimeUp()) return;
    auto view = LoadedFrontEnd();
    auto popup = view ? view->PopupLibrary().GetPopUp(FrontEndUIViewPopups::TimesUpBlockerPopup) : nullptr;
    if (!popup) return;
    mHasShown = true;
    popup->Show();
}

// ---- news and questions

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
