// The back button that several modes share. A press calls Back() of the view, which calls Back() of the active screen. So each screen
// decides where the button leads.
#pragma once
#include "game/ui/UIWidgetBase.h"

namespace engine { class Image; }

class BtnBackWidgets : public UIWidgetBase {
public:
    EnumName GetUIWidgetId() const override { return Widgets::BtnBackWidgets; }
    void SetViewContainer(Ref<UIViewBase> view) override;
    void OnClickButton() { OnClickEvent(); }
    void SetCustomColor(const Colour& bgColor, const Colour& halftoneColor, const Colour& outlineColor); // sets the colours of the button

    // Raised when the button is pressed. Add handlers only after the widget has got its view, because this removes all earlier handlers.
    Event<> OnClickEvent;

private:
    Ref<Image> BGImage_, HalftoneImage_, OutlineImage_;
    DESCRIBED(BtnBackWidgets);
};
