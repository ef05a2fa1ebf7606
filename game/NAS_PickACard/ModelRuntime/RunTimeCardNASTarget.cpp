#include "game/NAS_PickACard/ModelRuntime/RunTimeCardNASTarget.h"
#include "engine/core/Describe.h"

namespace Tarnwick::NASPickACard::Model {

// ---- status effects of targets

void RuntimeTargetStatusEffectBase::RestartRoundsCountdown() {
    IsActiveStatusEffect = true;
    RoundsToWearOff = mDesignerData->RoundsToWearOff;
}

bool RuntimeTargetStatusEffectBase::ContainsTarget(const Text& cardId) const {
    return std::ranges::count(mDesignerData->EffectingTargetIds, cardId) > 0;
}

InPlay<RuntimeTargetStatusEffectBase> RuntimeTargetStatusEffectBase::GetRuntimePrototype(Designed<TargetStatusEffectBase> record) {
    switch (record->GetStatusEffectId()) {     // has no `default`, so that the compiler reports a missing effect
    case TargetStatusEffectsId::DazzledStatusEffect: return std::make_shared<RuntimeDazzledStatusEffect>(std::move(record));
    }
    return nullptr;
}

void RuntimeDazzledStatusEffect::OnFinishRound() {
    if (IsActiveStatusEffect) IsActiveStatusEffect = --RoundsToWearOff > 0;
}

// ---- targets

namespace {

// Returns the record. If the record has no ActionAjectives, returns a copy with empty ones.
Designed<TargetCard> withActionAdjectives(const Designed<TargetCard>& record) {
    if (!record->ActionAjectives.isNone()) return record;
    logWarning(
        "Designer data is compleate with missing data for ActionAjectives for Target " + record->CardID + ", Please let Design Dpt know.");
    auto copy = std::make_shared<TargetCard>(*record);
    copy->ResetActionAdjectives();
    return copy;
}

}

RunTimeCardNASTarget::RunTimeCardNASTarget(const Designed<TargetCard>& card, const Designed<NASReactionBundle>& overridenReactions,
    const Text& overriddenAdjectiveId, int eventTargetIndex)
    : RuntimeCard(withActionAdjectives(card)),
      ReactionBundle(overridenReactions ? overridenReactions : Designed<NASReactionBundle>(card, &card->DefaultReactions)),
      CurrentHealth(GetTargetAttributeValue(CardAttributeType::Health)), TargetType(card->TypeOfNPC),
      DamageSecondaryAdjectiveThrehold01(card->DamageSecondaryAdjectiveThrehold01), EventTargetIndex(eventTargetIndex),
      mEventsReactions(overridenReactions) {
    if (!card->TryGetCardAttribute(CardAttributeType::Health)) logError("Target " + card->CardID + " have no health info ");
    for (auto& [action, info] : record().ActionAjectives) ActionAdjectiveIds[action] = TargetActionAdjectiveType::Primary;
    if (!overriddenAdjectiveId.empty())
        for (auto action : valuesOf<ActionCardType>()) OverrideReactionAdjective[action] = overriddenAdjectiveId;
}

float RunTimeCardNASTarget::GetCurrentHealthPercentage01() const {
    float health = GetTargetAttributeValue(CardAttributeType::Health);
    return health > 0 ? CurrentHealth / health : 0;
}

bool RunTimeCardNASTarget::CanBeSecondaryTarget(ActionCardType action) const {
    return IsEnemy(TargetType) || (action == ActionCardType::Give && TargetType == TargetCardType::Friendly_NPC);
}

Text RunTimeCardNASTarget::GetActiveActionAdjectiveId(ActionCardType action) const {
    auto* overriding = OverrideReactionAdjective.find(action);
    if (overriding && !overriding->empty()) return *overriding;
    auto* info = record().ActionAjectives.find(action);
    auto* type = ActionAdjectiveIds.find(action);
    auto* adjective = info && type ? (*info)->AjectivePool.find(*type) : nullptr;
    return adjective ? *adjective : Text("");
}

void RunTimeCardNASTarget::OverrideAdjectives(const NASReactionBundle& reactions, ActionCardType action, ActionResult result) {
    if (auto* set = reactions.GetReactionSet(action, result))
        for (auto& [overridden, adjective] : set->OverrideAdjective) OverrideReactionAdjective[overridden] = adjective;
}

void RunTimeCardNASTarget::ApplyEventAdjectives(const RunTimeActionCard& card, ActionResult result) {
    if (mEventsReactions) OverrideAdjectives(*mEventsReactions, card.ActionCardType(), result);
}

void RunTimeCardNASTarget::UpdateTargetActiveAdjectives(const RunTimeActionCard& card, ActionResult result) {
    auto action = card.ActionCardType();
    OverrideAdjectives(record().DefaultReactions, action, result);
    bool isSwitching = card.BehaviourType() == ActionCardBehaviourType::Physical
        ? GetCurrentHealthPercentage01() <= DamageSecondaryAdjectiveThrehold01 : result == ActionResult::Fail;
    if (!isSwitching) return;
    logInfo("-- " + CardId() + " " + std::string(nameOf(action)) + " Switching To secondary Adjective ");
    SetActiveActionAdjectiveId(action, TargetActionAdjectiveType::Secondary);
}

void RunTimeCardNASTarget::ApplyStatusEffect(const InPlay<RuntimeTargetStatusEffectBase>& effect) {
    ActiveTargetStatusEffect[effect->GetStatusEffectId()] = effect;
    effect->RestartRoundsCountdown();
}

void RunTimeCardNASTarget::OnFinishRound() {
    std::vector<TargetStatusEffectsId> expiredIds;
    for (auto& [id, effect] : ActiveTargetStatusEffect) {
        effect->OnFinishRound();
        if (!effect->IsActiveStatusEffect) expiredIds.push_back(id);
    }
    for (auto id : expiredIds) ActiveTargetStatusEffect.erase(id);
    for (auto& [action, results] : ReactionBundle.ReactionSetForActions)
        for (auto& [result, reactions] : results)
            for (auto& reaction : reactions)
                if (reaction->GetReactionType() == ReactionType::PlayerTakeDamage) reaction->IsTemporarlyDisabled = IsDazzled();
    Damaged = false;
}

}
