// Loads the parts of views from their templates, and keeps them until they are closed. The overlay part of a view is
// "Prefabs/UI/FrontEndViewUI", the others are "Prefabs/UI/FrontEndViewUI-ScreenSpace" and "Prefabs/UI/FrontEndViewUI-WorldSpace".
#pragma once
#include "game/ui/ViewID.h"
#include "game/Game.h"

class UIOverlayViewBase;
class UIViewBase;

ENUM(UIRenderingMethod, Overlay, ScreenSpace, WorldSpace)

class UIViewBundle {
public:
    using Views = Map<ViewID, Ref<UIViewBase>>;

    UIViewBundle() = default;
    UIViewBundle(Ref<Object> uiRoot_OverlayUI, Ref<Object> uiRoot_3DUI, Ref<Object> uiRoot_ScreenSpace);

    Ref<UIOverlayViewBase> OpenUIView(ViewID);             // with its other parts; none when it has no template
    Ref<UIViewBase> GetUIView(ViewID, UIRenderingMethod);  // loads it when it isn't there yet
    void CloseUiView(ViewID);
    void CloseAllViews();
    const Views& Loaded(UIRenderingMethod method) const { return mParts[int(method)].views; }

private:
    struct Parts { Ref<Object> root; Views views; };
    Ref<UIViewBase> LoadView(ViewID, UIRenderingMethod);

    Parts mParts[3];
};
