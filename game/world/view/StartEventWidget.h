// The button that starts the event at which the hero stands, or the sentence that is complete.
#pragma once
#include "game/ui/UIWidgetBase.h"

namespace engine { class Image; }
class UITweenGroupBase;

class StartEventWidget : public UIWidgetBase {
public:
    Ref<UITweenGroupBase> TweenGroupRef_;
    Ref<Image> BGImage_;                       // shines in the hero's colour
    Event<> OnTapLetsGoButton;

    EnumName GetUIWidgetId() const override { return Widgets::StartEventWidget; }
    void Show() override;
    void Hide() override;
    void OnClickLetsGoButton();                // once for each Show
    void TakeNextTap() { IsPressed = false; }  // too: this one came too soon
    void SetSoloOnClickListner(Action);        // in place of all others

private:
    void Started() override;
    void Disabled() override { if (mIsLeaving) UIWidgetBase::Hide(); }         // or it would come back with its screen, and start what is far away
    Routine Leave();
    bool IsPressed = false, mIsLeaving = false;
    DESCRIBED(StartEventWidget);
};
