// A view is the user interface of a game mode. VelmoUIManager loads it from a template when the mode opens the view, and destroys it when
// the mode closes it. The view class is on the root object of the template.
//
// Each view has an overlay part, which covers the screen, and owns screens, widgets and popups. It can also have two secondary parts: one
// in front of a camera, and one in the world. There, a screen can have a second half (see UIScreenBase.h).
//
//   <object name="TraversalViewUI" at="fill">
//     <UIOverlayViewBase RootOfUi="Root" DefaultScreen="TraversalDefault"/>
//     <object name="Root" at="fill"> ...
//
// If a view does more, write a class for it that derives from UIOverlayViewBase.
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

    virtual void Construct();                              // called once, before the view is first opened; hides the view
    virtual void OpenUiView() { ShowUiView(); }
    virtual void CloseUiView() { HideUiView(); }
    virtual void ShowUiView();
    virtual void HideUiView();
    virtual void DestroyView();

    Ref<UIScreenBase> GetScreen(const EnumName& screenId) const;           // returns null if there is no such screen
    Ref<UIScreenBase> GetActiveScreen() const;
    // Hides the active screen, and shows the one with this id. If there is no such screen, logs an error instead.
    virtual void ShowScreen(const EnumName& screenId);
    virtual void HideActiveScreen();
    UIScreenCollection& ScreenCollection() const;          // throws an exception if Construct() wasn't called yet
    void Back();                                           // calls Back() of the active screen

    EnumName UiViewId;                                     // set when the view is loaded; the template's name contains this id

protected:
    void LandOn(Ref<UIScreenBase> screen);                 // shows this screen when the view opens; does nothing if `screen` is null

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
    virtual void OnFinishLoadAllSecondaryViews() {}        // called when all parts of the view are open
    void ShowScreen(const EnumName& screenId) override;
    void HideActiveScreen() override;

    UIWidgetCollection& WidgetsCollection() const;         // throws an exception if Construct() wasn't called yet
    UIPopupCollection& PopupLibrary() const;

    bool HaveWordSpaceView() const { return HaveUIExtendedTo3DUISpace_; }
    bool HaveScreenSpaceView() const { return HaveUIExtendedToScreenSpace_; }
    // This view's parts in the world and in front of a camera. Set when the view opens; null if the view has no such part.
    Ref<UIViewBase> WorldSpaceViewReference, ScreenSpaceViewReference;

private:
    std::vector<Ref<UIScreenBase>> WithExtensions(Ref<UIScreenBase>) const;

    bool HaveUIExtendedToScreenSpace_ = false, HaveUIExtendedTo3DUISpace_ = false;
    std::unique_ptr<UIWidgetCollection> mWidgetsCollection;
    std::unique_ptr<UIPopupCollection> mPopupCollection;
    DESCRIBED(UIOverlayViewBase);
};

// A secondary part of a view: in front of a camera, or in the world. When it opens, it shows the screen with the same id as the first
// screen of the overlay part.
class UISecondaryViewBase : public UIViewBase {
public:
    void OpenUiView() override;

    Ref<UIOverlayViewBase> Overlay;                        // the overlay part of this view; set when the view opens
    DESCRIBED(UISecondaryViewBase);
};
