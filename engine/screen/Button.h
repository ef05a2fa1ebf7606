// Controls that the player presses: Button and Toggle. They usually shrink a little while they are pressed.
#pragma once
#include "engine/core/Vector.h"
#include "engine/screen/Input.h"

namespace engine {

class Drawing;
class Label;

// Base class of all controls. If `isInteractable` is false, the control is disabled and looks pale. A CanvasGroup on its object or on an
// ancestor can disable it, too, but doesn't change how it looks.
class Control : public Component, public PressHandler {
public:
    bool isInteractable = true;
    // Drawing of the disabled control: without the raised edge that invites players to press it. Null: the drawing doesn't change.
    std::shared_ptr<const Drawing> disabledDrawing;
    bool isUsable() const; // true if the control is active and interactable, and no CanvasGroup disables it
    static inline Event<> OnAnyUse;            // called after any button or toggle was clicked

    void Pressed(const Pointer&) override;
    void Released(const Pointer&) override;

    DESCRIBED(Control);

protected:
    void Disabled() override;                  // called when the component becomes inactive; restores the normal size immediately

private:
    void LateStep(float) override;
    void animatePress(float seconds);
    void updatePaleness();
    bool mIsPressed = false;
    float mSize = 1, mStartSize = 1, mProgress = 1; // current scale; scale when the animation started; progress of the animation, 0 to 1
    Vector3 mOwnScale, mShownScale;            // the object's scale, without and with the effect of pressing
    bool mIsPale = false;
    Colour mOwnColour, mPaleColour;            // colours of the Graphic: normal and disabled
    std::shared_ptr<const Drawing> mRaisedDrawing;
    std::vector<std::pair<Ref<Label>, Colour>> mPaleLabels;    // labels of the control and their normal colours, while they are pale
};

class Button : public Control, public ClickHandler {
public:
    // True if another finger can press buttons while this button is still held. Players who press two buttons in turn with their thumbs
    // often touch the second one before they release the first.
    bool allowsOtherPresses = false;
    bool AllowsOtherPresses() const override { return allowsOtherPresses; }
    Event<> OnClick;
    void Clicked(const Pointer&) override { Click(); }
    void Click();                              // has the same effect as a click by the player; does nothing if the button isn't usable

    DESCRIBED(Button);
};

// A switch that is on or off. setOn() calls OnChange if the state changes; setQuietly() never does.
class Toggle : public Control, public ClickHandler {
public:
    bool isOn() const { return mIsOn; }
    void setOn(bool);
    void setQuietly(bool);
    Ref<Object> mark;                          // visible while the toggle is on
    Ref<Object> group;                         // an ancestor of several toggles, of which only one can be on at a time
    Event<bool> OnChange;

    void Clicked(const Pointer&) override;

private:
    void Enabled() override { show(); }
    void show();
    bool mIsOn = false;
    DESCRIBED(Toggle);
};

}
