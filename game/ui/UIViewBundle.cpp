#include "game/ui/UIViewBundle.h"
#include "engine/core/Log.h"
#include "engine/core/Template.h"
#include "game/ui/UIViewBase.h"

namespace {
constexpr UIRenderingMethod ClosingOrder[] = {UIRenderingMethod::Overlay, UIRenderingMethod::WorldSpace, UIRenderingMethod::ScreenSpace};
}

UIViewBundle::UIViewBundle(Ref<Object> uiRoot_OverlayUI, Ref<Object> uiRoot_3DUI, Ref<Object> uiRoot_ScreenSpace)
    : mParts{{uiRoot_OverlayUI, {}}, {uiRoot_ScreenSpace, {}}, {uiRoot_3DUI, {}}} {}

Ref<UIOverlayViewBase> UIViewBundle::OpenUIView(EnumName viewId) {
    auto overlay = GetUIView(viewId, UIRenderingMethod::Overlay).as<UIOverlayViewBase>();
    if (!overlay) return nullptr;

    std::vector<Ref<UIViewBase>> parts{overlay};
    auto link = [&](UIRenderingMethod method, Ref<UIViewBase>& reference) {
        auto part = GetUIView(viewId, method);
        if (!part) return;
        if (auto secondary = part.as<UISecondaryViewBase>()) secondary->Overlay = overlay;
        reference = part;
        parts.push_back(part);
    };
    if (overlay->HaveScreenSpaceView()) link(UIRenderingMethod::ScreenSpace, overlay->ScreenSpaceViewReference);
    if (overlay->HaveWordSpaceView()) link(UIRenderingMethod::WorldSpace, overlay->WorldSpaceViewReference);

    for (auto& part : parts) part->OpenUiView();
    overlay->OnFinishLoadAllSecondaryViews();
    return overlay;
}

Ref<UIViewBase> UIViewBundle::GetUIView(EnumName viewId, UIRenderingMethod method) {
    auto* loaded = mParts[int(method)].views.find(viewId);
    // If the view was destroyed together with its scene, and not closed, it is still listed here. Then it is loaded again.
    return loaded && *loaded ? *loaded : LoadView(viewId, method);
}

Ref<UIViewBase> UIViewBundle::LoadView(EnumName viewId, UIRenderingMethod method) {
    auto path = "Prefabs/UI/" + viewId.str() + "UI";
    auto original = loadTemplate(method == UIRenderingMethod::Overlay ? path : path + "-" + std::string(nameOf(method)));
    if (!original) {
        logError("UI Path: [" + path + "] does not exist!");
        return nullptr;
    }
    auto& parts = mParts[int(method)];
    auto view = instantiate(original, parts.root)->get<UIViewBase>();
    if (!view) return nullptr;
    // While the view was created, one of its components has requested the same view, and so it was loaded twice. Keeps only the first one.
    if (auto* first = parts.views.find(viewId); first && *first) {
        view->DestroyView();
        return *first;
    }
    parts.views[viewId] = view;
    view->UiViewId = viewId;
    view->Construct();
    return view;
}

void UIViewBundle::CloseUiView(EnumName viewId) {
    for (auto method : ClosingOrder)
        if (auto* view = mParts[int(method)].views.find(viewId); view && *view)
            guarded("hiding " + viewId.str(), [&] { (*view)->HideUiView(); });
    for (auto method : ClosingOrder) {
        auto& views = mParts[int(method)].views;
        if (auto* view = views.find(viewId); view && *view) (*view)->DestroyView();
        views.erase(viewId);
    }
}

void UIViewBundle::CloseAllViews() {
    std::vector<EnumName> ids;
    for (auto& [id, view] : Loaded(UIRenderingMethod::Overlay)) ids.push_back(id);
    for (auto id : ids) CloseUiView(id);
}
