#include "game/frontend/hub/HubScreen.h"
#include "engine/core/Describe.h"
#include "engine/screen/Input.h"
#include "engine/screen/ScrollList.h"
#include "game/frontend/hub/BackButtonFrontEndWidgets.h"
#include "game/frontend/map/FrontEndMapScreen.h"
#include "game/kernel/IAnalytics.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/ui/BackKey.h"
#include "game/ui/UIScreenCollection.h"
#include "game/ui/UIWidgetCollection.h"

DESCRIBE(HubScreen, BASE(UIOverlayScreenBase), MEMBER(BackButtonColor), MEMBER(BackButtonTextGlowColor), MEMBER(WayOn_),
    OPERATION_WITH(ShowPage, EnumName))

static bool LeadsToMany(EnumName page) {
    using Page = FrontEndUIViewScreens;
    for (auto each : {Page::MapScreen, Page::PACMissionHubScreen, Page::FrontEndLandingScreen, Page::StartStoryScreen})
        if (page == each) return true;
    return false;
}

void HubScreen::Show() {
    auto& shown = mViewBaseContainer->ScreenCollection().ActiveScreenHistory();            // begins with this one
    auto before = shown.Count() > 1 ? mViewBaseContainer->GetScreen(shown.GetElementAt(1)).as<HubScreen>() : nullptr;
    bool comesBack = before && before->WayUp() == GetScreenId();               // and goes on from there as before
    if (before && before != this && !comesBack)
        mComesFrom = LeadsToMany(before->GetScreenId()) ? before->GetScreenId() : EnumName(FrontEndUIViewScreens::MapScreen);
    UIOverlayScreenBase::Show();
    ReportScreen(object().name, PACScreenClass::UIScreen);
}

void HubScreen::Hide() {
    PointAtWayOn(nullptr);
    UIOverlayScreenBase::Hide();
}

void HubScreen::Step(float seconds) {
    if (input().untouchedSeconds() < mPatience) return PointAtWayOn(nullptr);
    if (mShown) return;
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
