// A target of an encounter: its health, what it is called under each verb, how it reacts, and the effects that lie on it.
#pragma once
#include "game/NAS_PickACard/ModelRuntime/RuntimeCards.h"

namespace Tarnwick::NASPickACard::Model {

// An effect for some rounds. The round at whose end it is applied counts as the first.
class RuntimeTargetStatusEffectBase {
public:
    virtual ~RuntimeTargetStatusEffectBase() = default;
    virtual TargetStatusEffectsId GetStatusEffectId() const = 0;
    virtual void OnFinishRound() = 0;
    void RestartRoundsCountdown();
    bool ContainsTarget(const Text& cardId) const;                 // it is meant for this target card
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
    // An event may give a target other reactions (or none: its own) and another name (or ""), and tells its place.
    RunTimeCardNASTarget(const Designed<TargetCard>&, const Designed<NASReactionBundle>& overridenReactions,
        const Text& overriddenAdjectiveId, int eventTargetIndex);

    void SetHealth(float amount) { CurrentHealth = std::max(amount, 0.f); }
    float GetCurrentHealthPercentage01() const;
    void SetDefeted() { IsDefeted = true; }                        // for the rest of the encounter

    // Whom a sentence may be about. The tables answer only what makes sense: nobody uses the baker, or attacks a child who asks for help.
    bool GoesWith(ActionCardType action) const { return ReactionBundle.ReactionSetForActions.contains(action); }
    bool CanTake(ActionCardType) const;                            // what is given to, or thrown at: "... TO THE baker"

    Text GetActiveActionAdjectiveId(ActionCardType) const;
    void SetActiveActionAdjectiveId(ActionCardType action, TargetActionAdjectiveType type) { ActionAdjectiveIds[action] = type; }
    void UpdateTargetActiveAdjectives(const RunTimeActionCard&, ActionResult);      // after a round, for each action on it
    void TakeEventsNames(const RunTimeActionCard&, ActionResult);                   // then those that the event's own reactions give it

    bool IsDazzled() const { return ActiveTargetStatusEffect.contains(TargetStatusEffectsId::DazzledStatusEffect); }
    void ApplyStatusEffect(const InPlay<RuntimeTargetStatusEffectBase>&);
    void OnFinishRound();                                          // effects wear off; a dazzled target can't hurt the hero

    ModelRuntime::RuntimeReactionBundle ReactionBundle;
    float CurrentHealth;
    bool IsDefeted = false;
    bool Damaged = false;                                          // in this round
    TargetCardType TargetType;
    float DamageSecondaryAdjectiveThrehold01;
    int EventTargetIndex;
    Map<ActionCardType, TargetActionAdjectiveType> ActionAdjectiveIds;
    Map<ActionCardType, Text> OverrideReactionAdjective;           // wins over the card's adjectives
    Map<TargetStatusEffectsId, InPlay<RuntimeTargetStatusEffectBase>> ActiveTargetStatusEffect;

private:
    void TakeNames(const NASReactionBundle&, ActionCardType, ActionResult);
    Designed<NASReactionBundle> mEventsReactions;                  // none: its own
};

}
