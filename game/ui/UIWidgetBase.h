// A widget is a part of the user interface that several views share, such as the back button. The template of a widget is
// "Prefabs/UI/Widgets/", followed by the widget's id. To add a widget to a view, put a WidgetSlot with this id into the view's template, or
// the widget itself.
#pragma once
#include "game/kernel/EnumName.h"

class UIViewBase;

// The names of the widgets. Don't add new widgets here: write a separate enumeration for them (see EnumName.h).
ENUM(Widgets, StoreFront, StartEventWidget, BtnBackWidgets, BackButtonFrontEndWidgets, FrontEndEventBannerWidget,
    FrontEndNavigationButtonsWidget, DialogWidget)

class UIWidgetBase : public Component {
public:
    virtual EnumName GetUIWidgetId() const;                // the name of the widget's object, unless a class overrides this
    virtual void Hide();                                   // deactivates RootObject_; the widget's own object stays active
    virtual Routine HideIEnu();                            // hides the widget; the routine ends one frame later
    virtual void Show();
    virtual Routine ShowIEnu();
    // Called once, before the screens of the view are constructed.
    virtual void SetViewContainer(Ref<UIViewBase> view) { mViewContainer = view; }

protected:
    Ref<Object> RootObject_;
    Ref<UIViewBase> mViewContainer;
    DESCRIBED(UIWidgetBase);
};
