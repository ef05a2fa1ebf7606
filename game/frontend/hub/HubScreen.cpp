#include "game/frontend/hub/HubScreen.h"
#include "engine/core/Describe.h"
#include "game/frontend/map/FrontEndMapScreen.h"
#include "game/kernel/IAnalytics.h"

DESCRIBE(HubScreen, BASE(UIOverlayScreenBase))

void HubScreen::Show() {
    auto before = mViewBaseContainer->GetActiveScreen();
    mComesFromMissions = before && before->GetScreenId() == FrontEndUIViewScreens::PACMissionHubScreen && before != this;
    UIOverlayScreenBase::Show();
    ReportScreen(object().name, PACScreenClass::UIScreen);
}

void HubScreen::Back() { ShowPage(mComesFromMissions ? FrontEndUIViewScreens::PACMissionHubScreen : FrontEndUIViewScreens::MapScreen); }

Ref<FrontEndMapScreen> HubScreen::Map() const { return mViewBaseContainer->GetScreen(FrontEndUIViewScreens::MapScreen).as<FrontEndMapScreen>(); }
