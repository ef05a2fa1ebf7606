// Who and what an encounter is about, as they stand in the street: they wait in their own way, flash when they are hit, see stars when
// they are dazed, and are gone when they are beaten.
#pragma once
#include "engine/screen/Animator.h"
#include "game/NAS_PickACard/GamePlay/VARORACameraManager.h"

class CharacterDamageEffectController;

namespace Tarnwick::NASPickACard::GamePlay {

ENUM(NASTargetStartIdleId, DEFAULT, ANGRY, RELAXED, CELEBRATION, DISTRSSED, JOY, THINKING, INJURED, COWERING, SEARCHING_LOOP, CONFUSED,
    CONSUMED, VENDER, NASANIMATIONCONTROLLER_COWERING, ENEMY_ATTACK_IDLE, ENEMY_GIVING_IDLE, ENEMY_DOWNED, ENEMY_SEARCHING,
    NASANIMATIONCONTROLLER_THINKING, NASANIMATIONCONTROLLER_DISTRESSED, NASANIMATIONCONTROLLER_ZOMBIE, NASANIMATIONCONTROLLER_ILL,
    NASANIMATIONCONTROLLER_DAZED)

class VARORAEventTarget : public Component, public IEventTarget {
public:
    Text TargetId_;                            // the card that stands for it
    int TargetIndex_ = 0;                      // its number in the event
    Ref<Object> MeshRoot_, DazzledRoot_;
    Ref<Animator> AnimatorComponent_;
    NASTargetStartIdleId StartingAnimation_{};
    Ref<CharacterDamageEffectController> CharacterDamageEffectController_;

    int TargetIndex() const override { return TargetIndex_; }
    Ref<NASEventTargetCameraPoints> TargetCameraPoints() const { return object().get<NASEventTargetCameraPoints>(); }
    void PlayStartingIdleAnimation(NASTargetStartIdleId);
    void ResetTarget() override;
    void SetTargetDefeted() override;
    void SetTargetDazzeled(bool) override;
    bool EnableDamageEffect(bool) override;

private:
    void Created() override { ResetTarget(); }
    DESCRIBED(VARORAEventTarget);
};

class VARORAEventSecondaryHero : public Component {            // who can take the hero's place in the event, and stands by until then
public:
    QuenorHeroID HeroId_{};
    Ref<Object> HeroDefaultCamera_;
    void OnHeroChanged(const std::string& before, const std::string& now);     // they change places
    DESCRIBED(VARORAEventSecondaryHero);
};

}
