// A page of the front end. Back leads to the map, or to the tower's mission room when one came from there.
#pragma once
#include "game/frontend/hub/FrontEndUIView.h"
#include "game/ui/UIScreenBase.h"

class BackButtonFrontEndWidgets;
class FrontEndMapScreen;

class HubScreen : public UIOverlayScreenBase {
public:
    void Show() override;                      // and reports it, by its object's name
    void Back() override;

protected:
    void ShowPage(FrontEndUIViewScreens page) { mViewBaseContainer->ShowScreen(page); }
    Ref<FrontEndMapScreen> Map() const;        // or none
    Ref<BackButtonFrontEndWidgets> WayBack() const;            // the view's, with tabs; or none

private:
    bool mComesFromMissions = false;
    DESCRIBED(HubScreen);
};
