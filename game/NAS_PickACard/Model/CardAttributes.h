// The numeric attributes of cards, such as damage and health, and the effects that mastermind cards put on targets.
#pragma once
#include "game/NAS_PickACard/Model/Record.h"

namespace Tarnwick::NASPickACard::Model {

struct CardLevel;

struct CardAttributeBase {
    float Amount = 0;

    explicit CardAttributeBase(float amount = 0) : Amount(amount) {}
    virtual ~CardAttributeBase() = default;
    virtual CardAttributeType GetTypeOfCardAttribute() const = 0;
    // Returns a copy whose Amount is the level's AttributeValue.
    virtual Own<CardAttributeBase> GetUpdatedAttributeClone(const CardLevel&) const = 0;
    float GetAmount() const { return Amount; }
    DESCRIBED(CardAttributeBase);
};

template<CardAttributeType type> struct CardAttribute : CardAttributeBase {
    using CardAttributeBase::CardAttributeBase;
    CardAttributeType GetTypeOfCardAttribute() const override { return type; }
    Own<CardAttributeBase> GetUpdatedAttributeClone(const CardLevel&) const override;
};
using CardAttributeDamage = CardAttribute<CardAttributeType::Damage>;
using CardAttributeResolve = CardAttribute<CardAttributeType::Resolve>;
using CardAttributeRetaliationDamage = CardAttribute<CardAttributeType::RetaliationDamage>;
using CardAttributeHealth = CardAttribute<CardAttributeType::Health>;
using CardAttributeDamageMultipication = CardAttribute<CardAttributeType::DamageMultipication>;
using CardAttributeDamageAddon = CardAttribute<CardAttributeType::DamageAddon>;

using CardAttributeMap = Map<CardAttributeType, Own<CardAttributeBase>>;

struct CardAttributeFactory {
    static Own<CardAttributeBase> GetCardAttribute(CardAttributeType);
};

struct TargetStatusEffectBase {
    int RoundsToWearOff = 0;
    List<Text> EffectingTargetIds;         // ids of the target cards that the effect works on

    virtual ~TargetStatusEffectBase() = default;
    virtual TargetStatusEffectsId GetStatusEffectId() const = 0;
    static Own<TargetStatusEffectBase> GetPrototype(TargetStatusEffectsId);
    DESCRIBED(TargetStatusEffectBase);
};

// A character's state, for example angry or trapped. Neither the game nor its tables use it.
struct StatusEffectBase {
    virtual ~StatusEffectBase() = default;
    virtual StatusEffectType GetAttributeType() const = 0;
    DESCRIBED(StatusEffectBase);
};
template<StatusEffectType type> struct StatusEffect : StatusEffectBase {
    StatusEffectType GetAttributeType() const override { return type; }
};
using StatusEffectIdle = StatusEffect<StatusEffectType::Idle>;
using StatusEffectConfused = StatusEffect<StatusEffectType::Confused>;
using StatusEffectStunned = StatusEffect<StatusEffectType::Stunned>;
using StatusEffectAggressive = StatusEffect<StatusEffectType::Aggressive>;
using StatusEffectAngry = StatusEffect<StatusEffectType::Angry>;
using StatusEffectWeakened = StatusEffect<StatusEffectType::Weakened>;
using StatusEffectTrapped = StatusEffect<StatusEffectType::Trapped>;
using StatusEffectTerrified = StatusEffect<StatusEffectType::Terrified>;
using StatusEffectDowned = StatusEffect<StatusEffectType::Downed>;

// A dazzled target can't hurt the hero.
struct DazzledStatusEffect : TargetStatusEffectBase {
    TargetStatusEffectsId GetStatusEffectId() const override { return TargetStatusEffectsId::DazzledStatusEffect; }
    DESCRIBED(DazzledStatusEffect);
};

}
