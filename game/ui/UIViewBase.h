// A view is the user interface of a game mode: the root of a template, which VelmoUIManager loads when the mode opens it and
// destroys when it closes. Its overlay part covers the screen and owns screens, widgets and popups. It may have two secondary
// parts, one in front of a camera and one in the world, where its screens can go on.
//
//   <object name="TraversalViewUI" at="fill">
//     <UIOverlayViewBase RootOfUi="Root" DefaultScreen="TraversalDefault"/>
//     <object name="Root" at="fill"> ...
//
// A view with more to say than its screens do derives from UIOverlayViewBase.
#pragma once
#include "game/kernel/EnumName.h"
#include "game/ui/ViewID.h"
#include <memory>

class UIPopupCollection;
class UIScreenBase;
class UIScreenCollection;
class UIWidgetCollection;

class UIViewBase : public Component {
public:
    UIViewBase();
    ~UIViewBase() override;

    EnumName GetUiViewId() const { return UiViewId; }
    virtual EnumName GetLandingScreenId() const { return DefaultScreen_; }

    virtual void Construct();                              // once, before it is first opened; leaves it hidden
    virtual void OpenUiView() { ShowUiView(); }
    virtual void CloseUiView() { HideUiView(); }
    virtual void ShowUiView();
    virtual void HideUiView();
    virtual void DestroyView();

    Ref<UIScreenBase> GetScreen(const EnumName& screenId) const;           // or none
    Ref<UIScreenBase> GetActiveScreen() const;
    virtual void ShowScreen(const EnumName& screenId);     // in place of the active one; an id without a screen does nothing
    virtual void HideActiveScreen();
    UIScreenCollection& ScreenCollection() const;          // from Construct on
    void Back();                                           // asks the active screen, and only that one

    EnumName UiViewId;                                     // set when the view is loaded: what its template is called

protected:
    void LandOn(Ref<UIScreenBase> screen);                 // none: nothing

private:
    Ref<Object> RootOfUi_;
    EnumName DefaultScreen_;
    std::unique_ptr<UIScreenCollection> mScreensCollection;
    DESCRIBED(UIViewBase);
};

class UIOverlayViewBase : public UIViewBase {
public:
    UIOverlayViewBase();
    ~UIOverlayViewBase() override;

    void Construct() override;
    void OpenUiView() override;
    virtual void OnFinishLoadAllSecondaryViews() {}        // for set-up that needs the other parts
    void ShowScreen(const EnumName& screenId) override;
    void HideActiveScreen() override;

    UIWidgetCollection& WidgetsCollection() const;         // from Construct on
    UIPopupCollection& PopupLibrary() const;

    bool HaveWordSpaceView() const { return HaveUIExtendedTo3DUISpace_; }
    bool HaveScreenSpaceView() const { return HaveUIExtendedToScreenSpace_; }
    Ref<UIViewBase> WorldSpaceViewReference, ScreenSpaceViewReference;     // linked when the view opens

private:
    std::vector<Ref<UIScreenBase>> WithExtensions(Ref<UIScreenBase>) const;

    bool HaveUIExtendedToScreenSpace_ = false, HaveUIExtendedTo3DUISpace_ = false;
    std::unique_ptr<UIWidgetCollection> mWidgetsCollection;
    std::unique_ptr<UIPopupCollection> mPopupCollection;
    DESCRIBED(UIOverlayViewBase);
};

// The part of a view in front of a camera or in the world. It opens with the screen on which the overlay part lands.
class UISecondaryViewBase : public UIViewBase {
public:
    void OpenUiView() override;

    Ref<UIOverlayViewBase> Overlay;                        // linked when the view opens
    DESCRIBED(UISecondaryViewBase);
};
