#include "engine/screen/Button.h"
#include "engine/core/Describe.h"
#include "engine/screen/Ease.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Screen.h"
#include <algorithm>

namespace engine {

DESCRIBE(Control, MEMBER(isInteractable), MEMBER(disabledDrawing))
DESCRIBE(Button, BASE(Control), MEMBER(allowsOtherPresses), MEMBER(OnClick), OPERATION(Click))
DESCRIBE(Toggle, BASE(Control), MEMBER_AS(mIsOn, "isOn"), MEMBER(mark), MEMBER(group), MEMBER(OnChange), OPERATION_WITH(setOn, bool))

bool Control::isUsable() const { return isInteractable && isActive() && engine::isInteractable(object()); }

// ---- how controls look while they are pressed or disabled

// True for buttons that cover the whole screen, so that they react to a touch anywhere. They don't shrink when pressed, because the page
// behind them would be visible at the edges.
static bool fillsScreen(const Object& object) {
    auto size = object.transform.rectangle().size, whole = screen().size();
    return size.x > whole.x - 1 && size.y > whole.y - 1;
}

void Control::Pressed(const Pointer&) {
    if (!isUsable() || fillsScreen(object())) return;
    mIsPressed = true;
    mStartSize = mSize;
    mProgress = 0;
}

void Control::Released(const Pointer&) {
    if (!std::exchange(mIsPressed, false)) return;
    mStartSize = mSize;
    mProgress = 0;
}

void Control::LateStep(float seconds) {
    if (mProgress < 1 || mSize != 1) animatePress(seconds);
    if (mIsPale == isInteractable) updatePaleness();
}

// Shrinks the control while it is pressed. If other code scales the object at the same time, the new scale becomes the object's normal
// scale.
void Control::animatePress(float seconds) {
    auto& t = transform();
    if (mSize == 1 || t.scale() != mShownScale) mOwnScale = t.scale();
    mProgress = std::min(1.f, mProgress + seconds / 0.12f);
    float wanted = mIsPressed ? 0.94f : 1;
    mSize = mProgress == 1 ? wanted : mix(mStartSize, wanted, eased(mIsPressed ? Ease::OutQuad : Ease::OutBack, mProgress));
    mShownScale = {mOwnScale.x * mSize, mOwnScale.y * mSize, mOwnScale.z};
    t.setScale(mShownScale);
}

void Control::Disabled() {
    if (mSize != 1 && transform().scale() == mShownScale) transform().setScale(mOwnScale);
    mIsPressed = false;
    mSize = mStartSize = mProgress = 1;
}

// Shows whether the control is disabled. Disabled controls are pale, and so are their texts. With a `disabledDrawing`, they are also flat,
// so that players can recognise them not only by colour. If other code has changed the control's own colour or drawing meanwhile, that
// change is kept.
void Control::updatePaleness() {
    mIsPale = !isInteractable;
    auto graphic = object().get<Graphic>();
    if (!graphic) return;
    auto image = object().get<Image>();
    if (mIsPale) {
        mOwnColour = graphic->colour;
        graphic->colour = mPaleColour = mix(mOwnColour, Colour{0.85f, 0.82f, 0.87f, mOwnColour.a}, 0.8f);
        if (image && disabledDrawing) mRaisedDrawing = std::exchange(image->drawing, disabledDrawing);
        for (auto& label : object().findAllBelow<Label>(Find::All)) {
            mPaleLabels.emplace_back(label, label->colour);
            label->colour.a *= 0.5f;
        }
    } else {
        if (graphic->colour == mPaleColour) graphic->colour = mOwnColour;
        if (image && mRaisedDrawing && image->drawing == disabledDrawing) image->drawing = std::move(mRaisedDrawing);
        for (auto& [label, colour] : std::exchange(mPaleLabels, {})) if (label) label->colour = colour;
    }
}

// ---- clicks

void Button::Click() {
    if (!isUsable()) return;
    OnClick();
    OnAnyUse();
}

void Toggle::Clicked(const Pointer&) {
    bool staysOn = mIsOn && group;             // in a group, players can't switch a toggle off, but only choose another one
    if (!isUsable() || staysOn) return;
    setOn(!mIsOn);
    OnAnyUse();
}

void Toggle::setOn(bool isOn) {
    if (isOn == mIsOn) return;
    setQuietly(isOn);
    Ref<Toggle> self = this;
    if (isOn && group)
        for (auto& other : group->findAllBelow<Toggle>(Find::All))
            if (other && other != self && other->group == group) other->setOn(false);
    if (self) OnChange(isOn);
}

void Toggle::setQuietly(bool isOn) {
    mIsOn = isOn;
    show();
}

void Toggle::show() { if (mark) mark->setActive(mIsOn); }

}
