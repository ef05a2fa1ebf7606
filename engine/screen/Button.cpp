#include "engine/screen/Button.h"
#include "engine/core/Describe.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Tween.h"

namespace engine {

DESCRIBE(Control, MEMBER(isInteractable))
DESCRIBE(Button, BASE(Control), MEMBER(OnClick), OPERATION(Click))
DESCRIBE(Toggle, BASE(Control), MEMBER_AS(mIsOn, "isOn"), MEMBER(mark), MEMBER(group), MEMBER(OnChange), OPERATION_WITH(setOn, bool))

bool Control::isUsable() const { return isInteractable && isActive() && engine::isInteractable(object()); }

// ---- how it looks

void Control::Pressed(const Pointer&) { if (isUsable()) sink(0.94f); }
void Control::Released(const Pointer&) { sink(1); }

// Scales what the object has, so that others may scale it at the same time.
void Control::sink(float size) {
    if (std::exchange(mWantedSize, size) == size) return;
    Ref<Control> self = this;
    tween(&object(), mSize, size, {.seconds = 0.12f, .ease = size < 1 ? Ease::OutQuad : Ease::OutBack}, [self](float now) {
        if (!self) return;
        auto& t = self->transform();
        float by = now / std::exchange(self->mSize, now);
        t.setScale({t.scale().x * by, t.scale().y * by, t.scale().z});
    });
}

// What can't be used is pale. Who gives the element another colour meanwhile is right.
void Control::LateStep(float) {
    if (mIsPale == !isInteractable) return;
    mIsPale = !isInteractable;
    auto graphic = object().get<Graphic>();
    if (!graphic) return;
    if (mIsPale) {
        mOwnColour = graphic->colour;
        graphic->colour = mPaleColour = mix(mOwnColour, Colour{0.85f, 0.82f, 0.87f, mOwnColour.a}, 0.8f);
    } else if (graphic->colour == mPaleColour) {
        graphic->colour = mOwnColour;
    }
}

// ---- what it does

void Button::Click() { if (isUsable()) OnClick(); }

void Toggle::Clicked(const Pointer&) {
    bool staysOn = mIsOn && group;             // one of a group is always on
    if (isUsable() && !staysOn) setOn(!mIsOn);
}

void Toggle::setOn(bool isOn) {
    if (isOn == mIsOn) return;
    setQuietly(isOn);
    Ref<Toggle> self = this;
    if (isOn && group) for (auto& other : group->findAllBelow<Toggle>(Find::All)) if (other && other != self && other->group == group) other->setOn(false);
    if (self) OnChange(isOn);
}

void Toggle::setQuietly(bool isOn) {
    mIsOn = isOn;
    show();
}

void Toggle::show() { if (mark) mark->setActive(mIsOn); }

}
