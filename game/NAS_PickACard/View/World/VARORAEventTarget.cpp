#include "game/NAS_PickACard/View/World/VARORAEventTarget.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/screen/Puppet.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/world/ambience/CharacterDamageEffectController.h"

namespace Tarnwick::NASPickACard::GamePlay {

DESCRIBE(VARORAEventTarget, MEMBER(TargetId_), MEMBER(TargetIndex_), MEMBER(MeshRoot_), MEMBER(DazzledRoot_), MEMBER(AnimatorComponent_),
    MEMBER(StartingAnimation_), MEMBER(CharacterDamageEffectController_))
DESCRIBE(VARORAEventSecondaryHero, MEMBER(HeroId_), MEMBER(HeroDefaultCamera_))

void VARORAEventSecondaryHero::OnHeroChanged(const std::string& before, const std::string& now) {
    if (before == now) return;                 // this hero is already shown
    std::string own(nameOf(HeroId_));
    if (auto figure = object().findBelow<Puppet>()) figure->figure = now == own ? before : own;
}

namespace {

constexpr const char* triggers[] = {"Idle", "NAS_Angry", "NAS_Relaxed", "NAS_Celebration", "NAS_Distressed", "NAS_Joy", "NAS_Thinking",
    "NAS_Injured", "NAS_Cowering", "NAS_Searching_Loop", "NAS_Confused", "NAS_Consume", "NAS_Vendor_Idle", "Cowering", "NAS_Attack_Idle",
    "NAS_GivingPickUp", "NAS_Downed", "NAS_Searching", "Thinking", "Distressed", "Axolanfied", "Illness", "Dazed"};
}

void VARORAEventTarget::PlayStartingIdleAnimation(NASTargetStartIdleId id) {
    if (!AnimatorComponent_) return;
    // Clears animation triggers that haven't been used yet
    for (auto* trigger : triggers) AnimatorComponent_->resetTrigger(trigger);
    auto number = std::size_t(id);
    AnimatorComponent_->setTrigger(number < std::size(triggers) ? triggers[number] : "Idle");
}

void VARORAEventTarget::ResetTarget() {
    if (MeshRoot_) MeshRoot_->setActive(true);
    PlayStartingIdleAnimation(StartingAnimation_);
    if (!CharacterDamageEffectController_ && MeshRoot_)
        CharacterDamageEffectController_ = MeshRoot_->findBelow<CharacterDamageEffectController>(Find::All);
    SetTargetDazzeled(false);
}

void VARORAEventTarget::SetTargetDefeted() { if (MeshRoot_) MeshRoot_->setActive(false); }

void VARORAEventTarget::SetTargetDazzeled(bool isDazzled) {
    if (DazzledRoot_) return DazzledRoot_->setActive(isDazzled);
    logError(object().name + " missing inspector referance for dazzeled Effect root - contact Design");
}

bool VARORAEventTarget::EnableDamageEffect(bool isShown) {
    if (CharacterDamageEffectController_) CharacterDamageEffectController_->Show(isShown);
    return bool(CharacterDamageEffectController_);
}

}
