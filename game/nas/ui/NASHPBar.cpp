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

// The bar doesn't change while a comic covers it, so that the player sees each lost hit point.
void NASHPBar::LateStep(float seconds) {
    if (!mTarget || !HPObject_->isActive()) return;
    auto thing = mTarget->get<RoomThing>();
    auto box = thing ? thing->Box() : Rectangle();
    auto screenPosition = thing ? Vector2{box.centre().x, box.max().y}
                                : screen().toScreen(*mTarget, mTarget->transform.worldPosition()).value_or(Vector2{});
    HPObject_->transform.setWorldPosition(Vector3(screenPosition, 0) + BarOffset_);
    if (mLowerHPBar) LowerHPBar(seconds);
    else if (mCurrentHP == 0) Hide();
}

// Empties the icons of all lost hit points: several can be lost together, or one while another is still emptying.
void NASHPBar::LowerHPBar(float seconds) {
    mLowerHPBar = false;
    for (auto i = std::size_t(mCurrentHP); i < mHPSliders.size(); ++i) {
        float remaining = mHPSliders[i]->value() * std::exp(-seconds * 0.5f);
        mHPSliders[i]->setValue(remaining >= 0.05f ? remaining : 0);
        mLowerHPBar |= remaining >= 0.05f;
    }
}

}
