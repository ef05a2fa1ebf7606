#include "game/ui/VelmoUIManager.h"
#include "engine/core/Describe.h"

DESCRIBE(VelmoUIManager, MEMBER(UIRoot_), MEMBER(UIRootScreenSpace_), MEMBER(UIRootWordSpace_))

void VelmoUIManager::Created() {
    VelmoSingleton::Created();
    mUIBundle = UIViewBundle(UIRoot_, UIRootWordSpace_, UIRootScreenSpace_);
}

void VelmoUIManager::OpenUIView(EnumName viewId) {
    if (auto view = mUIBundle.OpenUIView(viewId)) mActiveOverlayView = view;
}

void VelmoUIManager::CloseUiView(EnumName viewId) {
    if (mActiveOverlayView && mUIBundle.GetUIView(viewId, UIRenderingMethod::Overlay) == mActiveOverlayView) mActiveOverlayView = nullptr;
    mUIBundle.CloseUiView(viewId);
}

void VelmoUIManager::ShowScreen(EnumName screen) {
    if (mActiveOverlayView) mActiveOverlayView->ShowScreen(screen);
}
