// The back button of the game's modes. It knows no way back: its view hears of a press first, and asks the screen in front (Back()).
#pragma once
#include "game/ui/UIWidgetBase.h"

namespace engine { class Image; }

class BtnBackWidgets : public UIWidgetBase {
public:
    EnumName GetUIWidgetId() const override { return Widgets::BtnBackWidgets; }
    void SetViewContainer(Ref<UIViewBase> view) override;
    void OnClickButton() { OnClickEvent(); }
    void SetCustomColor(const Colour& bgColor, const Colour& halftoneColor, const Colour& outlineColor);       // the hero's

    Event<> OnClickEvent;                                  // empty again whenever it is given a view

private:
    Ref<Image> BGImage_, HalftoneImage_, OutlineImage_;
    DESCRIBED(BtnBackWidgets);
};
