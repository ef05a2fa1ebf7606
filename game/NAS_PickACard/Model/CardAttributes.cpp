#include "game/NAS_PickACard/Model/CardAttributes.h"
#include "engine/core/Describe.h"
#include "game/NAS_PickACard/Model/CardLeveling.h"

namespace Tarnwick::NASPickACard::Model {

DESCRIBE(CardAttributeDamage, BASE(CardAttributeBase))
DESCRIBE(CardAttributeResolve, BASE(CardAttributeBase))
DESCRIBE(CardAttributeRetaliationDamage, BASE(CardAttributeBase))
DESCRIBE(CardAttributeHealth, BASE(CardAttributeBase))
DESCRIBE(CardAttributeDamageMultipication, BASE(CardAttributeBase))
DESCRIBE(CardAttributeDamageAddon, BASE(CardAttributeBase))
DESCRIBE(CardAttributeBase, MEMBER(Amount), DERIVED(CardAttributeDamage), DERIVED(CardAttributeResolve),
    DERIVED(CardAttributeRetaliationDamage), DERIVED(CardAttributeHealth), DERIVED(CardAttributeDamageMultipication),
    DERIVED(CardAttributeDamageAddon))
DESCRIBE(DazzledStatusEffect, BASE(TargetStatusEffectBase))
DESCRIBE(TargetStatusEffectBase, MEMBER(RoundsToWearOff), MEMBER(EffectingTargetIds), DERIVED(DazzledStatusEffect))
DESCRIBE(StatusEffectIdle, BASE(StatusEffectBase))
DESCRIBE(StatusEffectConfused, BASE(StatusEffectBase))
DESCRIBE(StatusEffectStunned, BASE(StatusEffectBase))
DESCRIBE(StatusEffectAggressive, BASE(StatusEffectBase))
DESCRIBE(StatusEffectAngry, BASE(StatusEffectBase))
DESCRIBE(StatusEffectWeakened, BASE(StatusEffectBase))
DESCRIBE(StatusEffectTrapped, BASE(StatusEffectBase))
DESCRIBE(StatusEffectTerrified, BASE(StatusEffectBase))
DESCRIBE(StatusEffectDowned, BASE(StatusEffectBase))
DESCRIBE(StatusEffectBase, DERIVED(StatusEffectIdle), DERIVED(StatusEffectConfused), DERIVED(StatusEffectStunned),
    DERIVED(StatusEffectAggressive), DERIVED(StatusEffectAngry), DERIVED(StatusEffectWeakened), DERIVED(StatusEffectTrapped),
    DERIVED(StatusEffectTerrified), DERIVED(StatusEffectDowned))

template<CardAttributeType type> Own<CardAttributeBase> CardAttribute<type>::GetUpdatedAttributeClone(const CardLevel& level) const {
    return own<CardAttribute>(level.AttributeValue);
}

Own<CardAttributeBase> CardAttributeFactory::GetCardAttribute(CardAttributeType type) {
    switch (type) {
    case CardAttributeType::Damage: return own<CardAttributeDamage>();
    case CardAttributeType::Resolve: return own<CardAttributeResolve>();
    case CardAttributeType::RetaliationDamage: return own<CardAttributeRetaliationDamage>();
    case CardAttributeType::Health: return own<CardAttributeHealth>();
    case CardAttributeType::DamageMultipication: return own<CardAttributeDamageMultipication>();
    case CardAttributeType::DamageAddon: return own<CardAttributeDamageAddon>();
    }
    logError("Switch statement have undeclared branch (cardType)");
    return nullptr;
}

Own<TargetStatusEffectBase> TargetStatusEffectBase::GetPrototype(TargetStatusEffectsId id) {
    switch (id) {                              // has no `default`, so that the compiler reports a missing effect
    case TargetStatusEffectsId::DazzledStatusEffect: return own<DazzledStatusEffect>();
    }
    return nullptr;
}

}
