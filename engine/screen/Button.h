// Controls that the player presses: Button and Toggle. A control shrinks a little while it is pressed.
#pragma once
#include "engine/core/Vector.h"
#include "engine/screen/Input.h"

namespace engine {

class Drawing;
class Label;

// Base class of all controls. Without `isInteractable`, a control is disabled and pale. A CanvasGroup on an ancestor of the control's
// object can disable it, too.
class Control : public Component, public PressHandler {
public:
    bool isInteractable = true;
    std::shared_ptr<const Drawing> flat;       // drawing of the disabled control: without the raised edge that invites players to press it
    bool isUsable() const; // true if the control is active and interactable, and no CanvasGroup on an ancestor disables it
    static inline Event<> OnAnyUse;            // called after any button or toggle was clicked

    void Pressed(const Pointer&) override;
    void Released(const Pointer&) override;

    DESCRIBED(Control);

protected:
    void Disabled() override;                  // restores the normal size immediately

private:
    void LateStep(float) override;
    void animatePress(float seconds);
    void showPale();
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
    bool leavesButtons = false;
    bool LeavesButtons() const override { return leavesButtons; }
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
