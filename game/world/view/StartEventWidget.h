// The button "Let's go". It starts the event that the hero has reached, or the comic about a complete sentence.
#pragma once
#include "game/ui/UIWidgetBase.h"

namespace engine { class Image; class Label; }
class UITweenGroupBase;

class StartEventWidget : public UIWidgetBase {
public:
    Ref<UITweenGroupBase> TweenGroupRef_;
    Ref<Image> BGImage_, HalftoneImage_, OutlineImage_;        // the parts of the button, which get the hero's colours
    Ref<Label> Text_;                          // the button's text, with an outline that is lighter than the button
    Event<> OnTapLetsGoButton;

    EnumName GetUIWidgetId() const override { return Widgets::StartEventWidget; }
    void Show() override;
    void Hide() override;
    void OnClickLetsGoButton();                // called by a tap on the button; only the first tap after Show() counts
    void AcceptNextTap() { IsPressed = false; } // makes the next tap count, for example if a tap came too early to have an effect
    void SetSoloOnClickListner(Action);        // sets what a tap on the button does, and removes all earlier listeners

private:
    void Started() override;
    // Hides the button immediately if its screen is closed during the animation. Otherwise the button would reappear with the screen, and
    // could start an event that is far away.
    void Disabled() override { if (mIsHiding) UIWidgetBase::Hide(); }
    Routine HideAfterAnimation();
    bool IsPressed = false, mIsHiding = false;
    DESCRIBED(StartEventWidget);
};
