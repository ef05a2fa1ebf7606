// The button "Let's go". It starts the event that the hero has reached, or the comic about a complete sentence.
#pragma once
#include "game/ui/UIWidgetBase.h"

namespace engine { class Image; class Label; }
class UITweenGroupBase;

class StartEventWidget : public UIWidgetBase {
public:
    Ref<UITweenGroupBase> TweenGroupRef_;
    Ref<Image> BGImage_, HalftoneImage_, OutlineImage_;        // in the hero's colours
    Ref<Label> Text_;                          // its outline is lighter than the button
    Event<> OnTapLetsGoButton;

    EnumName GetUIWidgetId() const override { return Widgets::StartEventWidget; }
    void Show() override;
    void Hide() override;
    void OnClickLetsGoButton();                // only the first tap after Show() counts
    void AcceptNextTap() { IsPressed = false; } // makes the next tap count, for example if a tap came too early to have an effect
    void SetSoloOnClickListner(Action);        // sets a listener, and removes all others

private:
    void Started() override;
    // Hides the button immediately if its screen is closed during the animation. Otherwise the button would reappear with the screen, and
    // could start an event that is far away.
    void Disabled() override { if (mIsHiding) UIWidgetBase::Hide(); }
    Routine HideAfterAnimation();
    bool IsPressed = false, mIsHiding = false;
    DESCRIBED(StartEventWidget);
};
