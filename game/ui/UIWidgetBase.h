// A widget is a piece that several views share, such as the back button. Each has its template, "Prefabs/UI/Widgets/" and the
// name of its id; a view's template says with a WidgetSlot where it goes, or holds it directly.
#pragma once
#include "game/kernel/EnumName.h"

class UIViewBase;

// Those that several views have. One that is added later is named by an enumeration beside it.
ENUM(Widgets, StoreFront, StartEventWidget, BtnBackWidgets, BackButtonFrontEndWidgets, FrontEndEventBannerWidget,
    FrontEndNavigationButtonsWidget, DialogWidget)

class UIWidgetBase : public Component {
public:
    virtual EnumName GetUIWidgetId() const;                // what its object is called, unless its class says otherwise
    virtual void Hide();                                   // switches the root off, not the widget's own object
    virtual Routine HideIEnu();                            // hides, and ends a frame later
    virtual void Show();
    virtual Routine ShowIEnu();
    virtual void SetViewContainer(Ref<UIViewBase> view) { mViewContainer = view; }     // once, before the view's screens are constructed

protected:
    Ref<Object> RootObject_;
    Ref<UIViewBase> mViewContainer;
    DESCRIBED(UIWidgetBase);
};
