// A page of the front end. Back leads one way up: to the map, or to the page from which one came, when that one leads to many: the
// tower's mission room, the stories' pages. On a page that leads nowhere else, the hand shows the way back to who doesn't touch anything.
#pragma once
#include "game/frontend/hub/FrontEndUIView.h"
#include "game/ui/UIScreenBase.h"

class BackButtonFrontEndWidgets;
class FrontEndMapScreen;

class HubScreen : public UIOverlayScreenBase {
public:
    void Show() override;                      // and reports it, by its object's name
    void Hide() override;
    void Back() override { ShowPage(WayUp()); }
    virtual EnumName WayUp() const { return mComesFrom; }
    void ShowPage(EnumName page) { mViewBaseContainer->ShowScreen(page); }        // OnClick="MyScreen.ShowPage(MapScreen)"

protected:
    Ref<FrontEndMapScreen> Map() const;        // or none
    Ref<BackButtonFrontEndWidgets> WayBack() const;            // the view's, with tabs; or none
    void ShowWayBack(const std::string& title);                // in the page's own colours
    void PointAtWayOn(Ref<Object> next);       // or at nothing
    Ref<Object> mShown;                        // by the hand

private:
    void Step(float) override;
    Colour BackButtonColor = Colour::of("sun"), BackButtonTextGlowColor = Colour::of("clear");
    EnumName mComesFrom = FrontEndUIViewScreens::MapScreen;
    DESCRIBED(HubScreen);
};
