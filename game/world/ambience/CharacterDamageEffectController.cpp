#include "game/world/ambience/CharacterDamageEffectController.h"
#include "engine/core/Describe.h"
#include "engine/screen/Animator.h"

DESCRIBE(MaterialSelector)
DESCRIBE(CharacterDamageEffectController, MEMBER(MaterialSelectors_), MEMBER(DamageText_), MEMBER(ColourAnim), OPERATION(DisableDamage))

void MaterialSelector::SetMaterialColour(const Colour& colour) {
    auto figure = object().get<Puppet>();
    if (!figure) return;
    if (!mDefaultColor) {
        mDefaultColor = figure->ink;
        mDefaultFace = std::exchange(figure->face, "Shocked");
    }
    figure->ink = colour;
}

void MaterialSelector::SetDefault() {
    auto figure = object().get<Puppet>();
    if (figure && mDefaultColor) {
        figure->ink = *mDefaultColor;
        figure->face = mDefaultFace;
    }
    mDefaultColor.reset();
}

void CharacterDamageEffectController::Show(bool isShown) {
    object().setActive(isShown);
    if (isShown) Animate();
}

void CharacterDamageEffectController::Animate() {
    if (DamageText_) DamageText_->setActive(true);
    if (auto animator = object().get<Animator>()) animator->setTrigger("Animate");
    mCanAnimate = true;
}

void CharacterDamageEffectController::LateStep(float) {
    if (mCanAnimate) for (auto& selector : MaterialSelectors_) if (selector) selector->SetMaterialColour(ColourAnim);
}

void CharacterDamageEffectController::DisableDamage() {
    mCanAnimate = false;
    if (auto animator = object().get<Animator>()) animator->setTrigger("Stop");
    if (DamageText_) DamageText_->setActive(false);
    for (auto& selector : MaterialSelectors_) if (selector) selector->SetDefault();
}
