// Loads the parts of views from their templates, and keeps them until the view is closed. For example, the overlay part of FrontEndView is
// "Prefabs/UI/FrontEndViewUI". Its secondary parts are "Prefabs/UI/FrontEndViewUI-ScreenSpace" and "Prefabs/UI/FrontEndViewUI-WorldSpace".
#pragma once
#include "game/kernel/EnumName.h"

class UIOverlayViewBase;
class UIViewBase;

ENUM(UIRenderingMethod, Overlay, ScreenSpace, WorldSpace)

class UIViewBundle {
public:
    using Views = Map<EnumName, Ref<UIViewBase>>;

    UIViewBundle() = default;
    UIViewBundle(Ref<Object> uiRoot_OverlayUI, Ref<Object> uiRoot_3DUI, Ref<Object> uiRoot_ScreenSpace);

    Ref<UIOverlayViewBase> OpenUIView(EnumName);             // opens all parts of the view; returns null if it has no template
    Ref<UIViewBase> GetUIView(EnumName, UIRenderingMethod);  // loads the view if it isn't loaded yet
    void CloseUiView(EnumName);
    void CloseAllViews();
    const Views& Loaded(UIRenderingMethod method) const { return mParts[int(method)].views; }

private:
    struct Parts { Ref<Object> root; Views views; };
    Ref<UIViewBase> LoadView(EnumName, UIRenderingMethod);

    Parts mParts[3];
};
