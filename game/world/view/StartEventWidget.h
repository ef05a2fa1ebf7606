// The button that starts the event at which the hero stands, or the sentence that is complete.
#pragma once
#include "game/ui/UIWidgetBase.h"

namespace engine { class Image; class Label; }
class UITweenGroupBase;

class StartEventWidget : public UIWidgetBase {
public:
    Ref<UITweenGroupBase> TweenGroupRef_;
    Ref<Image> BGImage_, HalftoneImage_, OutlineImage_;        // in the hero's colours
    Ref<Label> Text_;                          // with an outline in one of them
    Event<> OnTapLetsGoButton;

    EnumName GetUIWidgetId() const override { return Widgets::StartEventWidget; }
    void Show() override;
    void Hide() override;
    void OnClickLetsGoButton();                // once for each Show
    void TakeNextTap() { IsPressed = false; }  // too: this one came too soon
    void SetSoloOnClickListner(Action);        // in place of all others

private:
    void Started() override;
    // Or it would come back with its screen, and start what is far away
    void Disabled() override { if (mIsLeaving) UIWidgetBase::Hide(); }
    Routine Leave();
    bool IsPressed = false, mIsLeaving = false;
    DESCRIBED(StartEventWidget);
};
