// A screen is one page of a view, such as the map or the page with the heroes. Show() activates the screen's object. The id of a screen is
// the name of its object. So a screen that only shows something doesn't need its own class:
//
//   <object name="Shed" at="fill"><UIOverlayScreenBase/> ...
//
// If a screen does more, write a class for it. The class can also give the screen another id:
//
//   class FrontEndMapScreen : public UIOverlayScreenBase {
//   public:
//       EnumName GetScreenId() const override { return FrontEndUIViewScreens::MapScreen; }
//       void Show() override { UIOverlayScreenBase::Show(); ... }
//
// Construct is called once, after the view was created, and before one of its screens is shown. Back is called when the player wants to go
// back while this screen is shown.
#pragma once
#include "game/kernel/EnumName.h"

class UIViewBase;

class UIScreenBase : public Component {
public:
    virtual EnumName GetScreenId() const;
    virtual void Construct(Ref<UIViewBase> viewBaseContainer) { mViewBaseContainer = viewBaseContainer; }
    virtual void Hide();
    virtual void Show();
    virtual void Back(); // shows the view's first screen; if that is shown already, switches to the front end
    virtual Routine HideIEnu(); // hides the screen by deactivating its object, without a call of Hide(); the routine ends one frame later
    virtual Routine ShowIEnu();

protected:
    Ref<UIViewBase> mViewBaseContainer;                    // the view that owns this screen
    DESCRIBED(UIScreenBase);
};

// A screen of the overlay part of a view (see UIViewBase.h). It can have a second half in the view's other parts: a screen with the same
// id, which is shown and hidden together with this one.
class UIOverlayScreenBase : public UIScreenBase {
public:
    bool IsExtendedToWorldSpaceUi() const { return ExtendedTo3DSpaceUI; }
    bool IsExtendedToScreenSpaceUi() const { return ExtendedToScreenSpaceUI; }

private:
    bool ExtendedToScreenSpaceUI = false, ExtendedTo3DSpaceUI = false;
    DESCRIBED(UIOverlayScreenBase);
};
