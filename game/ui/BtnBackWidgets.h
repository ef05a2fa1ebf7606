// The back button of the game's modes. It knows no way back: the screen in front decides, in its Back().
#pragma once
#include "game/ui/UIWidgetBase.h"

namespace engine { class Image; }

class BtnBackWidgets : public UIWidgetBase {
public:
    EnumName GetUIWidgetId() const override { return Widgets::BtnBackWidgets; }
    void SetViewContainer(Ref<UIViewBase> view) override;
    void OnClickButton();
    void SetCustomColor(const Colour& bgColor, const Colour& halftoneColor, const Colour& outlineColor);       // the hero's

    Event<> OnClickEvent;                                  // for those who want to know of the press without being the screen in front

private:
    Ref<Image> BGImage_, HalftoneImage_, OutlineImage_;
    DESCRIBED(BtnBackWidgets);
};
