// Opens and closes the views of the game's modes. Whoever needs a screen, a widget or a popup of what the player sees now asks
// the active overlay view for it.
#pragma once
#include "game/kernel/VelmoSceneManager.h"
#include "game/ui/UIViewBase.h"
#include "game/ui/UIViewBundle.h"

class VelmoUIManager : public VelmoSingleton<VelmoUIManager>, public IActiveView {
public:
    void OpenUIView(EnumName viewId);                        // a view that can't be opened leaves the active one as it is
    void CloseUiView(EnumName viewId);
    void ShowScreen(EnumName screen) override;             // of the active overlay view
    void CloseAllViews() { mUIBundle.CloseAllViews(); }

    Ref<UIOverlayViewBase> ActiveOverlayView() const { return mActiveOverlayView; }            // the one opened last, or none
    const UIViewBundle::Views& LoadedUIViews() const { return mUIBundle.Loaded(UIRenderingMethod::Overlay); }
    const UIViewBundle::Views& LoadedScreenSpaceUIViews() const { return mUIBundle.Loaded(UIRenderingMethod::ScreenSpace); }
    const UIViewBundle::Views& LoadedWorldSpaceUIViews() const { return mUIBundle.Loaded(UIRenderingMethod::WorldSpace); }

private:
    void Created() override;

    Ref<Object> UIRoot_, UIRootScreenSpace_, UIRootWordSpace_;
    UIViewBundle mUIBundle;
    Ref<UIOverlayViewBase> mActiveOverlayView;
    DESCRIBED(VelmoUIManager);
};
