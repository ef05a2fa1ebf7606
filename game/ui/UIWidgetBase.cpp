#include "game/ui/UIWidgetBase.h"
#include "engine/core/Describe.h"

DESCRIBE(UIWidgetBase, REQUIRED(RootObject_), OPERATION(Show), OPERATION(Hide))

EnumName UIWidgetBase::GetUIWidgetId() const { return EnumName(object().name); }
void UIWidgetBase::Hide() { RootObject_->setActive(false); }
void UIWidgetBase::Show() { RootObject_->setActive(true); }

Routine UIWidgetBase::HideIEnu() {
    Hide();
    co_await nextFrame();
}

Routine UIWidgetBase::ShowIEnu() {
    Show();
    co_await nextFrame();
}
