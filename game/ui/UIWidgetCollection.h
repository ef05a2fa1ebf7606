// The widgets of a view, by id.
#pragma once
#include "game/ui/TemplateSlot.h"
#include "game/ui/UIWidgetBase.h"

class WidgetSlot : public TemplateSlot {
public:
    void LoadWidgetOnRuntime();
    void HideWidgetOnAwake() { ShowContent(!HideWidgetOnAwake_); }

private:
    EnumName WidgetId_;
    bool HideWidgetOnAwake_ = false;
    DESCRIBED(WidgetSlot);
};

class UIWidgetCollection {
public:
    explicit UIWidgetCollection(UIViewBase& view);         // fills the slots; throws when two widgets have one id

    Ref<UIWidgetBase> GetWidget(const EnumName& id) const;         // or none
    template<class T> Ref<T> GetWidget(const EnumName& id) const { return GetWidget(id).template as<T>(); }

private:
    Map<EnumName, Ref<UIWidgetBase>> mWidgetCollection;
};
