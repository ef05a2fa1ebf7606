// Something to press. It sinks a little under the finger.
#pragma once
#include "engine/core/Vector.h"
#include "engine/screen/Input.h"

namespace engine {

class Drawing;
class Label;

// The base of all controls: can be switched off by itself or by the CanvasGroups around it, and shows it.
class Control : public Component, public PressHandler {
public:
    bool isInteractable = true;
    std::shared_ptr<const Drawing> flat;       // takes the place of its image's drawing while it isn't: it has no lip to press
    bool isUsable() const;                     // active, interactable, and no group around it says otherwise
    static inline Event<> OnAnyUse;            // raised when one has done what it is for

    void Pressed(const Pointer&) override;
    void Released(const Pointer&) override;

    DESCRIBED(Control);

protected:
    void Disabled() override;                  // rises at once

private:
    void LateStep(float) override;
    void sink(float seconds);
    void showPale();
    bool mIsPressed = false;
    float mSize = 1, mFrom = 1, mPart = 1;     // smaller while it is pressed; how far it has come on its way
    Vector3 mOwnScale, mShownScale;            // of its object, as others set it, and as it is seen
    bool mIsPale = false;
    Colour mOwnColour, mPaleColour;            // of its element
    std::shared_ptr<const Drawing> mRaised;
    std::vector<std::pair<Ref<Label>, Colour>> mLetters;   // and their own colour, while they are pale
};

class Button : public Control, public ClickHandler {
public:
    bool leavesButtons = false;                // two thumbs press such ones in turn, and seldom let go in time
    bool LeavesButtons() const override { return leavesButtons; }
    Event<> OnClick;
    void Clicked(const Pointer&) override { Click(); }
    void Click();                              // as if it were pressed; nothing while it isn't usable

    DESCRIBED(Button);
};

// On or off. Setting it notifies when it changes something; setQuietly never does.
class Toggle : public Control, public ClickHandler {
public:
    bool isOn() const { return mIsOn; }
    void setOn(bool);
    void setQuietly(bool);
    Ref<Object> mark;                          // is seen while it is on
    Ref<Object> group;                         // of the toggles below it only one is on at a time
    Event<bool> OnChange;

    void Clicked(const Pointer&) override;

private:
    void Enabled() override { show(); }
    void show();
    bool mIsOn = false;
    DESCRIBED(Toggle);
};

}
