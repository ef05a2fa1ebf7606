#include "game/ui/UIWidgetCollection.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "game/ui/UIViewBase.h"
#include <stdexcept>

DESCRIBE(WidgetSlot, BASE(TemplateSlot), MEMBER(WidgetId_), MEMBER(HideWidgetOnAwake_))

void WidgetSlot::LoadWidgetOnRuntime() {
    if (!IsInit()) Fill(loadTemplate("Prefabs/UI/Widgets/" + std::string(nameOf(WidgetId_))));
}

UIWidgetCollection::UIWidgetCollection(UIViewBase& view) {
    auto slots = view.object().findAllBelow<WidgetSlot>(Find::All);
    for (auto& slot : slots) slot->LoadWidgetOnRuntime();
    for (auto& widget : view.object().findAllBelow<UIWidgetBase>(Find::All)) {
        auto id = widget->GetUIWidgetId();
        if (GetWidget(id)) throw std::invalid_argument(view.object().path() + " has two widgets " + std::string(nameOf(id)));
        mWidgetCollection[id] = widget;
    }
    for (auto& [id, widget] : mWidgetCollection) widget->SetViewContainer(&view);
    for (auto& slot : slots) slot->HideWidgetOnAwake();
}

Ref<UIWidgetBase> UIWidgetCollection::GetWidget(Widgets id) const {
    auto* found = mWidgetCollection.find(id);
    return found ? *found : nullptr;
}
