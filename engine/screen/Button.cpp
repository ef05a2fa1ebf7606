#include "engine/screen/Button.h"
#include "engine/core/Describe.h"
#include "engine/screen/Ease.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Screen.h"
#include <algorithm>

namespace engine {

DESCRIBE(Control, MEMBER(isInteractable), MEMBER(flat))
DESCRIBE(Button, BASE(Control), MEMBER(leavesButtons), MEMBER(OnClick), OPERATION(Click))
DESCRIBE(Toggle, BASE(Control), MEMBER_AS(mIsOn, "isOn"), MEMBER(mark), MEMBER(group), MEMBER(OnChange), OPERATION_WITH(setOn, bool))

bool Control::isUsable() const { return isInteractable && isActive() && engine::isInteractable(object()); }

// ---- how it looks

// As a veil does that any touch takes away: if it sank, the page behind it would show at the edges.
static bool fillsScreen(const Object& object) {
    auto size = object.transform.rectangle().size, whole = screen().size();
    return size.x > whole.x - 1 && size.y > whole.y - 1;
}

void Control::Pressed(const Pointer&) {
    if (!isUsable() || fillsScreen(object())) return;
    mIsPressed = true;
    mFrom = mSize;
    mPart = 0;
}

void Control::Released(const Pointer&) {
    if (!std::exchange(mIsPressed, false)) return;
    mFrom = mSize;
    mPart = 0;
}

void Control::LateStep(float seconds) {
    if (mPart < 1 || mSize != 1) sink(seconds);
    if (mIsPale == isInteractable) showPale();
}

// Others may scale the object meanwhile: what they set is its own size from then on.
void Control::sink(float seconds) {
    auto& t = transform();
    if (mSize == 1 || t.scale() != mShownScale) mOwnScale = t.scale();
    mPart = std::min(1.f, mPart + seconds / 0.12f);
    float wanted = mIsPressed ? 0.94f : 1;
    mSize = mPart == 1 ? wanted : mix(mFrom, wanted, eased(mIsPressed ? Ease::OutQuad : Ease::OutBack, mPart));
    mShownScale = {mOwnScale.x * mSize, mOwnScale.y * mSize, mOwnScale.z};
    t.setScale(mShownScale);
}

void Control::Disabled() {
    if (mSize != 1 && transform().scale() == mShownScale) transform().setScale(mOwnScale);
    mIsPressed = false;
    mSize = mFrom = mPart = 1;
}

// What can't be used lies flat and is pale, its letters too, so that nobody has to tell it by colour alone. Who gives the element
// another look meanwhile is right.
void Control::showPale() {
    mIsPale = !isInteractable;
    auto graphic = object().get<Graphic>();
    if (!graphic) return;
    auto image = object().get<Image>();
    if (mIsPale) {
        mOwnColour = graphic->colour;
        graphic->colour = mPaleColour = mix(mOwnColour, Colour{0.85f, 0.82f, 0.87f, mOwnColour.a}, 0.8f);
        if (image && flat) mRaised = std::exchange(image->drawing, flat);
        for (auto& label : object().findAllBelow<Label>(Find::All)) {
            mLetters.emplace_back(label, label->colour);
            label->colour.a *= 0.5f;
        }
    } else {
        if (graphic->colour == mPaleColour) graphic->colour = mOwnColour;
        if (image && mRaised && image->drawing == flat) image->drawing = std::move(mRaised);
        for (auto& [label, colour] : std::exchange(mLetters, {})) if (label) label->colour = colour;
    }
}

// ---- what it does

void Button::Click() {
    if (!isUsable()) return;
    OnClick();
    OnAnyUse();
}

void Toggle::Clicked(const Pointer&) {
    bool staysOn = mIsOn && group;             // one of a group is always on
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
