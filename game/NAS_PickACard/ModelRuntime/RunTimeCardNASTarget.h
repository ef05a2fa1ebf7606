// A target of an encounter: its health, its adjective for each verb, its reactions, and its status effects.
#pragma once
#include "game/NAS_PickACard/ModelRuntime/RuntimeCards.h"

namespace Tarnwick::NASPickACard::Model {

// A status effect that lasts for some rounds. The round in which the effect is applied already counts.
class RuntimeTargetStatusEffectBase {
public:
    virtual ~RuntimeTargetStatusEffectBase() = default;
    virtual TargetStatusEffectsId GetStatusEffectId() const = 0;
    virtual void OnFinishRound() = 0;
    void RestartRoundsCountdown();
    bool ContainsTarget(const Text& cardId) const;                 // true if the effect works on this target card
    static InPlay<RuntimeTargetStatusEffectBase> GetRuntimePrototype(Designed<TargetStatusEffectBase>);

    int RoundsToWearOff;
    bool IsActiveStatusEffect = false;

protected:
    explicit RuntimeTargetStatusEffectBase(Designed<TargetStatusEffectBase> r)
        : RoundsToWearOff(r->RoundsToWearOff), mDesignerData(std::move(r)) {}

private:
    Designed<TargetStatusEffectBase> mDesignerData;
};

class RuntimeDazzledStatusEffect : public RuntimeTargetStatusEffectBase {
public:
    explicit RuntimeDazzledStatusEffect(Designed<TargetStatusEffectBase> record) : RuntimeTargetStatusEffectBase(std::move(record)) {}
    TargetStatusEffectsId GetStatusEffectId() const override { return TargetStatusEffectsId::DazzledStatusEffect; }
    void OnFinishRound() override;
};

class RunTimeCardNASTarget : public RuntimeCard<TargetCard> {
public:
    // The event can replace the target's reactions (null: it doesn't) and its adjective (empty: it doesn't). It also sets the target's
    // index.
    RunTimeCardNASTarget(const Designed<TargetCard>&, const Designed<NASReactionBundle>& overridenReactions,
        const Text& overriddenAdjectiveId, int eventTargetIndex);

    void SetHealth(float amount) { CurrentHealth = std::max(amount, 0.f); }
    float GetCurrentHealthPercentage01() const;
    void SetDefeted() { IsDefeted = true; }                        // the target stays defeated for the rest of the encounter

    // True if the target has reactions to this verb. Only then can it be the verb's first target.
    bool CanBePrimaryTarget(ActionCardType action) const { return ReactionBundle.ReactionSetForActions.contains(action); }
    bool CanBeSecondaryTarget(ActionCardType) const;               // true if the first target can be given to this one, or thrown at it

    Text GetActiveActionAdjectiveId(ActionCardType) const;
    void SetActiveActionAdjectiveId(ActionCardType action, TargetActionAdjectiveType type) { ActionAdjectiveIds[action] = type; }
    // Called after a round, once for each action that was done to this target.
    void UpdateTargetActiveAdjectives(const RunTimeActionCard&, ActionResult);
    // Called after UpdateTargetActiveAdjectives(): applies the adjectives that the event defines for the result of this action.
    void ApplyEventAdjectives(const RunTimeActionCard&, ActionResult);

    bool IsDazzled() const { return ActiveTargetStatusEffect.contains(TargetStatusEffectsId::DazzledStatusEffect); }
    void ApplyStatusEffect(const InPlay<RuntimeTargetStatusEffectBase>&);
    // Updates the status effects, such as the one that stops a dazzled target from hurting the hero.
    void OnFinishRound();

    ModelRuntime::RuntimeReactionBundle ReactionBundle;
    float CurrentHealth;
    bool IsDefeted = false;
    bool Damaged = false;                                          // true: this target is an enemy, and was damaged in this round
    TargetCardType TargetType;
    float DamageSecondaryAdjectiveThrehold01;
    int EventTargetIndex;
    Map<ActionCardType, TargetActionAdjectiveType> ActionAdjectiveIds;
    Map<ActionCardType, Text> OverrideReactionAdjective;           // for each verb: id of an adjective that overrides the card's adjectives
    Map<TargetStatusEffectsId, InPlay<RuntimeTargetStatusEffectBase>> ActiveTargetStatusEffect;

private:
    void OverrideAdjectives(const NASReactionBundle&, ActionCardType, ActionResult);
    Designed<NASReactionBundle> mEventsReactions;                  // null: the event doesn't override the reactions
};

}
