// Base class of the front end's pages. Two settings in a page's template say what comes next:
//
//   <HubScreen ParentPage="StartStoryScreen" HintTarget="Fly"/>
//
// Back() leads to ParentPage. If ParentPage isn't set, Back() leads to the map. If the player doesn't touch anything for a while, the
// pointing hand shows the object HintTarget. If HintTarget isn't set, the hand shows the back button.
#pragma once
#include "game/frontend/hub/FrontEndUIView.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/ui/UIScreenBase.h"

class BackButtonFrontEndWidgets;
class FrontEndMapScreen;
namespace Tarnwick::NASPickACard::GamePlay { enum class NarratorLocation; }

class HubScreen : public UIOverlayScreenBase {
public:
    void Show() override;                      // also reports to the analytics that the page was opened, under its object's name
    void Hide() override;
    void Back() override;
    // Called by buttons, for example: OnClick="MyScreen.ShowPage(MapScreen)"
    void ShowPage(EnumName page) { mViewBaseContainer->ShowScreen(page); }

protected:
    Ref<FrontEndMapScreen> Map() const;        // null if the view has no map
    Ref<BackButtonFrontEndWidgets> BackButton() const;         // the view's back button with tabs; can be null
    void ShowBackButton(const std::string& title);             // shows the back button in the page's own colours
    void Explain(Ref<Object> target, const std::string& dialog, Action onEnd, Tarnwick::NASPickACard::GamePlay::NarratorLocation = {});
    virtual Ref<Object> HintTarget() const;    // the object that the pointing hand shows to an idle player; can be null
    void Step(float seconds) override;
    // mIdleHint: shows HintTarget() to an idle player; mHint: the page's other hints. Both end when the page closes.
    Hint mIdleHint, mHint;
    static constexpr double usualSecondsUntilHint = 15;
    double mSecondsUntilHint = usualSecondsUntilHint;          // seconds without a touch until the pointing hand appears

private:
    Colour BackButtonColor = Colour::of("sun"), BackButtonTextGlowColor = Colour::of("clear");
    Ref<Object> HintTarget_;                   // default result of HintTarget(); can be null
    EnumName ParentPage_ = FrontEndUIViewScreens::MapScreen;
    DESCRIBED(HubScreen);
};
