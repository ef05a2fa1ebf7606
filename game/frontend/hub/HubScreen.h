// A page of the front end. Back leads one way up: to the map, or to what WayUp="StartStoryScreen" says; who came from the map is there
// again at once. To who doesn't touch anything the hand shows the way on: WayOn="Fly", or else the way back.
#pragma once
#include "game/frontend/hub/FrontEndUIView.h"
#include "game/ui/UIScreenBase.h"

class BackButtonFrontEndWidgets;
class FrontEndMapScreen;
namespace Tarnwick::NASPickACard::GamePlay { enum class NarratorLocation; }

class HubScreen : public UIOverlayScreenBase {
public:
    void Show() override;                      // and reports it, by its object's name
    void Hide() override;
    void Back() override;
    void ShowPage(EnumName page) { mViewBaseContainer->ShowScreen(page); }        // OnClick="MyScreen.ShowPage(MapScreen)"

protected:
    Ref<FrontEndMapScreen> Map() const;        // or none
    Ref<BackButtonFrontEndWidgets> WayBack() const;            // the view's, with tabs; or none
    void ShowWayBack(const std::string& title);                // in the page's own colours
    void Explain(Ref<Object> what, const std::string& dialog, Action goOn, Tarnwick::NASPickACard::GamePlay::NarratorLocation = {});
    virtual Ref<Object> WayOn() const;         // for who doesn't know what to touch; or none
    void Step(float seconds) override;
    Ref<Object> mShown;                        // by the hand
    double mPatience = 15;                     // seconds without a touch, until it comes

private:
    void PointAtWayOn(Ref<Object> next);       // or at nothing
    Colour BackButtonColor = Colour::of("sun"), BackButtonTextGlowColor = Colour::of("clear");
    Ref<Object> WayOn_;                        // what leads on, where no more is to be thought of; or none
    EnumName WayUp_ = FrontEndUIViewScreens::MapScreen;
    bool mIsFromMap = false;
    DESCRIBED(HubScreen);
};
