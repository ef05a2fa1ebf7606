// The back button of the game's modes. It knows no way back: the screens of its view that hear its press decide what it means.
// They subscribe when they are constructed; who did so before is forgotten.
#pragma once
#include "game/ui/UIWidgetBase.h"

namespace engine { class Image; }

class BtnBackWidgets : public UIWidgetBase {
public:
    Widgets GetUIWidgetId() const override { return Widgets::BtnBackWidgets; }
    void SetViewContainer(Ref<UIViewBase> view) override;
    void OnClickButton() { OnClickEvent(); }
    void SetCustomColor(const Colour& bgColor, const Colour& halftoneColor, const Colour& outlineColor);       // the hero's

    Event<> OnClickEvent;

private:
    Ref<Image> BGImage_, HalftoneImage_, OutlineImage_;
    DESCRIBED(BtnBackWidgets);
};
