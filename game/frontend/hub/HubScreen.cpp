#include "game/frontend/hub/HubScreen.h"
#include "engine/core/Describe.h"
#include "game/frontend/hub/BackButtonFrontEndWidgets.h"
#include "game/frontend/map/FrontEndMapScreen.h"
#include "game/kernel/IAnalytics.h"
#include "game/ui/UIWidgetCollection.h"

DESCRIBE(HubScreen, BASE(UIOverlayScreenBase))

void HubScreen::Show() {
    auto before = mViewBaseContainer->GetActiveScreen();
    mComesFromMissions = before && before->GetScreenId() == FrontEndUIViewScreens::PACMissionHubScreen && before != this;
    UIOverlayScreenBase::Show();
    ReportScreen(object().name, PACScreenClass::UIScreen);
}

void HubScreen::Back() { ShowPage(mComesFromMissions ? FrontEndUIViewScreens::PACMissionHubScreen : FrontEndUIViewScreens::MapScreen); }

Ref<FrontEndMapScreen> HubScreen::Map() const { return mViewBaseContainer->GetScreen(FrontEndUIViewScreens::MapScreen).as<FrontEndMapScreen>(); }

Ref<BackButtonFrontEndWidgets> HubScreen::WayBack() const {
    auto view = mViewBaseContainer.as<UIOverlayViewBase>();
    return view ? view->WidgetsCollection().GetWidget<BackButtonFrontEndWidgets>(Widgets::BackButtonFrontEndWidgets) : nullptr;
}
