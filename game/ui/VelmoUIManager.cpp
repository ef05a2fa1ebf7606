#include "game/ui/VelmoUIManager.h"
#include "engine/core/Describe.h"

DESCRIBE(VelmoUIManager, MEMBER(UIRoot_), MEMBER(UIRootScreenSpace_), MEMBER(UIRootWordSpace_))

void VelmoUIManager::Created() {
    VelmoSingleton::Created();
    mUIBunlde = UIViewBundle(UIRoot_, UIRootWordSpace_, UIRootScreenSpace_);
}

void VelmoUIManager::OpenUIView(ViewID viewId) {
    if (auto view = mUIBunlde.OpenUIView(viewId)) mActiveOverlayView = view;
}

void VelmoUIManager::CloseUiView(ViewID viewId) {
    if (mActiveOverlayView && mUIBunlde.GetUIView(viewId, UIRenderingMethod::Overlay) == mActiveOverlayView) mActiveOverlayView = nullptr;
    mUIBunlde.CloseUiView(viewId);
}
