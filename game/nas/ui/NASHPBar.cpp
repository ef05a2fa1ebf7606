#include "game/nas/ui/NASHPBar.h"
#include "engine/core/Describe.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Slider.h"
#include "game/nas/room/RoomThing.h"
#include <algorithm>
#include <cmath>

namespace Tarnwick::NAS {

DESCRIBE(NASHPBar, REQUIRED(HPObject_), REQUIRED(HPIconParent_), REQUIRED(HPSlider_), MEMBER(BarOffset_))

void NASHPBar::SetUp(int startingHP, Ref<Object> target) {
    Show();
    for (auto& old : mHPSliders) if (old) old->object().destroy();
    mHPSliders.clear();
    for (int i = 0; i < startingHP; ++i) {
        mHPSliders.push_back(instantiate(HPSlider_, HPIconParent_));
        mHPSliders.back()->object().setActive(true);
    }
    HPSlider_->object().setActive(false);
    mCurrentHP = startingHP;
    mTarget = target;
}

void NASHPBar::UpdateHP(int currentHP) {
    mCurrentHP = std::max(currentHP, 0);
    logInfo("HP: " + std::to_string(mCurrentHP));
    mLowerHPBar = true;
}

// While a comic hides it, it waits: a loss is seen.
void NASHPBar::LateStep(float seconds) {
    if (!mTarget || !HPObject_->isActive()) return;
    auto thing = mTarget->get<RoomThing>();
    auto box = thing ? thing->Box() : Rectangle();
    auto seen = thing ? Vector2{box.centre().x, box.max().y}
                      : screen().toScreen(*mTarget, mTarget->transform.worldPosition()).value_or(Vector2{});
    HPObject_->transform.setWorldPosition(Vector3(seen, 0) + BarOffset_);
    if (mLowerHPBar) LowerHPBar(seconds);
    else if (mCurrentHP == 0) Hide();
}

// Several may be lost at once, or one more while the last one still drains.
void NASHPBar::LowerHPBar(float seconds) {
    mLowerHPBar = false;
    for (auto i = std::size_t(mCurrentHP); i < mHPSliders.size(); ++i) {
        float left = mHPSliders[i]->value() * std::exp(-seconds * 0.5f);
        mHPSliders[i]->setValue(left >= 0.05f ? left : 0);
        mLowerHPBar |= left >= 0.05f;
    }
}

}
