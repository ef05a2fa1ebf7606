#include "game/frontend/hub/HubScreen.h"
#include "engine/core/Describe.h"
#include "engine/screen/Input.h"
#include "engine/screen/ScrollList.h"
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/frontend/hub/BackButtonFrontEndWidgets.h"
#include "game/frontend/map/FrontEndMapScreen.h"
#include "game/kernel/IAnalytics.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "game/ui/BackKey.h"
#include "game/ui/UIScreenCollection.h"
#include "game/ui/UIWidgetCollection.h"

DESCRIBE(HubScreen, BASE(UIOverlayScreenBase), MEMBER(BackButtonColor), MEMBER(BackButtonTextGlowColor), MEMBER(WayOn_), MEMBER(WayUp_),
    OPERATION_WITH(ShowPage, EnumName))

void HubScreen::Show() {
    auto& shown = mViewBaseContainer->ScreenCollection().ActiveScreenHistory();            // begins with this one
    auto before = shown.Count() > 1 ? mViewBaseContainer->GetScreen(shown.GetElementAt(1)).as<HubScreen>() : nullptr;
    bool comesBack = !before || before == this || before->WayUp_ == GetScreenId();
    if (!comesBack) mIsFromMap = before->GetScreenId() == FrontEndUIViewScreens::MapScreen;
    UIOverlayScreenBase::Show();
    ReportScreen(object().name, PACScreenClass::UIScreen);
}

void HubScreen::Hide() {
    PointAtWayOn(nullptr);
    UIOverlayScreenBase::Hide();
}

// The tower's mission room is there once the tower is.
void HubScreen::Back() {
    bool isThere = WayUp_ != FrontEndUIViewScreens::PACMissionHubScreen || IsOnboardingDone(OnBoardingEventUniqueId::ThirdGeneralRun);
    ShowPage(isThere && !mIsFromMap ? WayUp_ : EnumName(FrontEndUIViewScreens::MapScreen));
}

void HubScreen::Step(float seconds) {
    if (input().untouchedSeconds() < mPatience) return PointAtWayOn(nullptr);
    bool isGameOn = object().findBelow<Pointing>() != nullptr;                 // it has a hand of its own
    if (mShown || isGameOn) return;
    auto next = WayOn();
    auto row = next ? next->findAbove<ScrollList>() : nullptr;
    if (!row || row->bringIntoSight(*next, seconds)) PointAtWayOn(next);
}

Ref<Object> HubScreen::WayOn() const {
    auto ways = object().findAllBelow<BackKey>();              // the last lies over the others: a popup's
    if (WayOn_ && ways.size() < 2) return WayOn_;
    if (ways.empty() && WayBack()) ways = WayBack()->object().findAllBelow<BackKey>();
    return ways.empty() ? nullptr : Ref<Object>(&ways.back()->object());
}

void HubScreen::PointAtWayOn(Ref<Object> next) {
    if (next == mShown) return;
    PointAt(mShown, false);
    mShown = next;
    if (next) PointAt(next);
}

// What is spoken of lies in the light, and nothing else does.
void HubScreen::Explain(
    Ref<Object> what, const std::string& dialog, Action goOn, Tarnwick::NASPickACard::GamePlay::NarratorLocation location) {
    auto arrow = manager<Pointing>();
    arrow->isDark = true;
    arrow->Look(what);
    auto end = [arrow, goOn] {
        arrow->isDark = false;
        goOn();
    };
    Tarnwick::NASPickACard::GamePlay::Narrate(dialog, {.location = location, .hasTransparentBlocker = true, .onHide = end});
}

Ref<FrontEndMapScreen> HubScreen::Map() const {
    return mViewBaseContainer->GetScreen(FrontEndUIViewScreens::MapScreen).as<FrontEndMapScreen>();
}

Ref<BackButtonFrontEndWidgets> HubScreen::WayBack() const {
    auto view = mViewBaseContainer.as<UIOverlayViewBase>();
    return view ? view->WidgetsCollection().GetWidget<BackButtonFrontEndWidgets>(Widgets::BackButtonFrontEndWidgets) : nullptr;
}

void HubScreen::ShowWayBack(const std::string& title) {
    auto back = WayBack();
    if (!back) return;
    back->SetText(title);
    back->SetCustomColor(BackButtonColor);
    back->SetTextGlowColor(BackButtonTextGlowColor);
    back->Show();
}
