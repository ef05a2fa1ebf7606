// The targets of an encounter, as figures and things in the street. They show stars while they are dazzled, and disappear when they are
// defeated. Figures also have their own idle animation, and flash when they are hit.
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
    Text TargetId_;                            // id of the card that belongs to this target
    int TargetIndex_ = 0;                      // index of this target in the event's list of targets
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

// A friend who can take over from the hero in the event, and stands nearby until then.
class VARORAEventSecondaryHero : public Component {
public:
    QuenorHeroID HeroId_{};
    Ref<Object> HeroDefaultCamera_;
    void OnHeroChanged(const std::string& before, const std::string& now);     // the hero and the friend change places
    DESCRIBED(VARORAEventSecondaryHero);
};

}
