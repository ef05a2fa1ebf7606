// The widgets of a view. They can be found by their id.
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
    // Fills the slots of the view with their widgets. Throws an exception if two widgets have the same id.
    explicit UIWidgetCollection(UIViewBase& view);

    Ref<UIWidgetBase> GetWidget(const EnumName& id) const;         // returns null if there is no such widget
    template<class T> Ref<T> GetWidget(const EnumName& id) const { return GetWidget(id).template as<T>(); }

private:
    Map<EnumName, Ref<UIWidgetBase>> mWidgetCollection;
};
