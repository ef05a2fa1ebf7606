// A screen is one page of a view: the map, the hero roster. Showing it switches its object on. It is called like its object, so one
// that only shows things needs no class: <object name="Shed" at="fill"><UIOverlayScreenBase/> ...
//
// One with behaviour of its own overrides what it needs, and may have another name:
//
//   class FrontEndMapScreen : public UIOverlayScreenBase {
//   public:
//       EnumName GetScreenId() const override { return FrontEndUIViewScreens::MapScreen; }
//       void Show() override { UIOverlayScreenBase::Show(); ... }
//
// Construct comes once, when its view is built, before the screen was ever active. Back comes when the player wants to go back, and
// only to the screen that is shown.
#pragma once
#include "game/kernel/EnumName.h"

class UIViewBase;

class UIScreenBase : public Component {
public:
    virtual EnumName GetScreenId() const;
    virtual void Construct(Ref<UIViewBase> viewBaseContainer) { mViewBaseContainer = viewBaseContainer; }
    virtual void Hide();
    virtual void Show();
    virtual void Back();                                   // to the view's first screen, and from there to the front end
    virtual Routine HideIEnu();                            // hides, and ends a frame later
    virtual Routine ShowIEnu();

protected:
    Ref<UIViewBase> mViewBaseContainer;                    // the view that owns it
    DESCRIBED(UIScreenBase);
};

// A screen of an overlay view. It may go on in the view's other parts, where a screen of the same id is shown and hidden with it.
class UIOverlayScreenBase : public UIScreenBase {
public:
    bool IsExtendedToWorldSpaceUi() const { return ExtendedTo3DSpaceUI; }
    bool IsExtendedToScreenSpaceUi() const { return ExtendedToScreenSpaceUI; }

private:
    bool ExtendedToScreenSpaceUI = false, ExtendedTo3DSpaceUI = false;
    DESCRIBED(UIOverlayScreenBase);
};
