#include "game/ui/UIWidgetCollection.h"
#include "engine/core/Describe.h"
#include "engine/core/Lookup.h"
#include "engine/core/Template.h"
#include "game/ui/UIViewBase.h"
#include <stdexcept>

DESCRIBE(WidgetSlot, BASE(TemplateSlot), MEMBER(WidgetId_), MEMBER(HideWidgetOnAwake_))

void WidgetSlot::LoadWidgetOnRuntime() {
    if (IsInit()) return;
    auto path = "Prefabs/UI/Widgets/" + WidgetId_.str();
    Fill(loadTemplate(path), path);
}

UIWidgetCollection::UIWidgetCollection(UIViewBase& view) {
    auto slots = view.object().findAllBelow<WidgetSlot>(Find::All);
    for (auto& slot : slots) slot->LoadWidgetOnRuntime();
    for (auto& widget : view.object().findAllBelow<UIWidgetBase>(Find::All)) {
        auto id = widget->GetUIWidgetId();
        if (GetWidget(id)) throw std::invalid_argument(view.object().path() + " has two widgets " + id.str());
        mWidgetCollection[id] = widget;
    }
    for (auto& [id, widget] : mWidgetCollection) widget->SetViewContainer(&view);
    for (auto& slot : slots) slot->HideWidgetOnAwake();
}

Ref<UIWidgetBase> UIWidgetCollection::GetWidget(const EnumName& id) const { return valueOr(mWidgetCollection, id); }
