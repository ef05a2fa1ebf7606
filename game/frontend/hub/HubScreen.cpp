#include "game/frontend/hub/HubScreen.h"
#include "engine/core/Describe.h"
#include "game/frontend/hub/BackButtonFrontEndWidgets.h"
#include "game/frontend/map/FrontEndMapScreen.h"
#include "game/kernel/IAnalytics.h"
#include "game/ui/UIScreenCollection.h"
#include "game/ui/UIWidgetCollection.h"

DESCRIBE(HubScreen, BASE(UIOverlayScreenBase), MEMBER(BackButtonColor), MEMBER(BackButtonTextGlowColor), OPERATION_WITH(ShowPage, EnumName))

void HubScreen::Show() {
    using enum FrontEndUIViewScreens;
    auto& shown = mViewBaseContainer->ScreenCollection().ActiveScreenHistory();            // begins with this one
    auto before = shown.Count() > 1 ? mViewBaseContainer->GetScreen(shown.GetElementAt(1)).as<HubScreen>() : nullptr;
    bool comesBack = before && before->WayUp() == GetScreenId();               // and goes on from there as before
    if (before && before != this && !comesBack) {
        mComesFrom = MapScreen;
        for (auto page : {PACMissionHubScreen, FrontEndUIViewScreens::FrontEndLandingScreen, StartStoryScreen})
            if (before->GetScreenId() == page) mComesFrom = page;
    }
    UIOverlayScreenBase::Show();
    ReportScreen(object().name, PACScreenClass::UIScreen);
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
