#include "game/ui/BtnBackWidgets.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"

DESCRIBE(BtnBackWidgets, BASE(UIWidgetBase), MEMBER(BGImage_), MEMBER(HalftoneImage_), MEMBER(OutlineImage_), OPERATION(OnClickButton))

void BtnBackWidgets::SetViewContainer(Ref<UIViewBase> view) {
    UIWidgetBase::SetViewContainer(view);
    OnClickEvent.clear();
}

void BtnBackWidgets::SetCustomColor(const Colour& bgColor, const Colour& halftoneColor, const Colour& outlineColor) {
    BGImage_->colour = bgColor;
    HalftoneImage_->colour = halftoneColor;
    OutlineImage_->colour = outlineColor;
}
