// Opens and closes the views of the game's modes. To find a screen, a widget or a popup that the player sees, call ActiveOverlayView().
#pragma once
#include "game/kernel/VelmoSceneManager.h"
#include "game/ui/UIViewBase.h"
#include "game/ui/UIViewBundle.h"

class VelmoUIManager : public VelmoSingleton<VelmoUIManager>, public IActiveView {
public:
    void OpenUIView(EnumName viewId); // opens a view and makes it the active one; if it can't be opened, the active view stays the same
    void CloseUiView(EnumName viewId);
    void ShowScreen(EnumName screen) override;             // shows a screen of the active overlay view
    void CloseAllViews() { mUIBundle.CloseAllViews(); }

    // Returns the view that was opened last; null if no view was opened yet, or if that view was closed. Can also be called while there is
    // no manager.
    static Ref<UIOverlayViewBase> ActiveOverlayView() { return Get() ? Get()->mActiveOverlayView : nullptr; }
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
