#include "game/NAS_PickACard/ModelRuntime/RuntimeCards.h"
#include "engine/core/Host.h"
#include "game/NAS_PickACard/ModelRuntime/RunTimeCardNASTarget.h"

namespace Tarnwick::NASPickACard::Model {

// ---- functions of all types of cards

RuntimeCardBase::RuntimeCardBase(Designed<NASCardBase> record, CardAttributeMap attributes, std::optional<CardLevel> level)
    : UniqueRuntimeId(host().chance.guid()), DesignerData(std::move(record)), CardLevelInfo(level),
      UpdatedCardAttributes(std::move(attributes)) {}

float RuntimeCardBase::GetTargetAttributeValue(CardAttributeType type) const {
    auto* found = UpdatedCardAttributes.find(type);
    return found ? (*found)->GetAmount() : 0;
}

namespace {

const IColouredCard* asColouredCard(const RuntimeCardBase& card) { return dynamic_cast<const IColouredCard*>(card.DesignerData.get()); }

}

bool RuntimeCardBase::IsColordCard() const { return asColouredCard(*this) != nullptr; }

List<NASCardColor> RuntimeCardBase::CardColorList() const {
    auto* card = asColouredCard(*this);
    return card ? card->CardColors : List<NASCardColor>{NASCardColor::UNDEFINED};
}

List<NASCardColor> RuntimeCardBase::GetColorListOfCards(const CardList& cards) {
    List<NASCardColor> colours;
    for (auto& card : cards)
        if (auto* c = asColouredCard(*card))
            for (auto colour : c->CardColors) if (!std::ranges::count(colours, colour)) colours.push_back(colour);
    return colours;
}

CardList RuntimeCardBase::GetColordCardThatMachingGivenColorList(const CardList& cards, const List<NASCardColor>& colours) {
    CardList matching;
    for (auto& card : cards) {
        auto* c = asColouredCard(*card);
        if (c && std::ranges::any_of(colours, [=](auto colour) { return c->ContainColor(colour); })) matching.push_back(card);
    }
    return matching;
}

// ---- action cards

Text RunTimeActionCard::GetActionId(float percentage01) const {
    auto* band = bandAt(UpgradeCard(), percentage01);
    return band ? band->ActionString : Text("");
}

float RunTimeActionCard::GetActionCardRawPower() const {
    switch (BehaviourType()) {
    case ActionCardBehaviourType::Physical: return GetTargetAttributeValue(CardAttributeType::Damage);
    case ActionCardBehaviourType::Intelectual: return GetTargetAttributeValue(CardAttributeType::Resolve);
    }
    logError("Un handled switch branch !");
    return 0;
}

float RunTimeActionCard::GetHeroEffectAddOnValue() const { return mActiveHeroCardAddon ? mActiveHeroCardAddon->GetHeroPower() : 0; }

bool RunTimeActionCard::CanApplyHeroPower(const RuntimeHeroEffectCard& effect) const {
    return !mActiveHeroCardAddon || mActiveHeroCardAddon->CardId() != effect.CardId();
}

void RunTimeActionCard::ApplyHeroPower(InPlay<RuntimeHeroEffectCard> effect) {
    mActiveHeroCardAddon = std::move(effect);
    float power = mActiveHeroCardAddon->GetHeroPower();
    UpdatedCardAttributes[CardAttributeType::DamageAddon] = own<CardAttributeDamageAddon>(power);
    SetCardPoweredState(power);
}

void RunTimeActionCard::SetCardPoweredState(float power) {
    cardPoweredState = power > 0 ? CardPoweredStates::PoweredUp : power < 0 ? CardPoweredStates::PoweredDown : CardPoweredStates::None;
}

// ---- finishers and the remaining types of cards

bool RunTimeHeroFinisherCard::CanSupportAction(ActionCardType action) const {
    return std::ranges::count(record().AvailableActionCardList, action) > 0;
}

RuntimeMastermindCard::RuntimeMastermindCard(const Designed<MastermindCard>& record)
    : RuntimeCard(record), DrawRate01(record->DrawRate01), MastermindTargetId(record->MastermindTargetId) {
    if (record->StatusEFfectsInfo)
        StatusEffect = RuntimeTargetStatusEffectBase::GetRuntimePrototype({record, record->StatusEFfectsInfo.get()});
}

RuntimeNarativeCard::RuntimeNarativeCard(const Designed<NarrativeCard>& record)
    : RuntimeCard(record), RoundsLeftToBoom(host().chance.between(record->MinCountDown, record->MaxCountDown)),
      DrawRate01(record->DrawRate01), NarativeReaction(ModelRuntime::RuntimeReactionBundle::GetRuntimeASR({record, &record->Reactions})),
      mCountdownStart(RoundsLeftToBoom) {}

bool RuntimeNarativeCard::UpdateCountDownTimer() {
    if (--RoundsLeftToBoom >= 0) return false;
    RoundsLeftToBoom = mCountdownStart;
    return true;
}

std::string RuntimeNarativeCard::GetCardDescription() const {
    std::string text = DesignerData->FlavorText;
    if (auto place = text.find("{0}"); place != text.npos) text.replace(place, 3, std::to_string(RoundsLeftToBoom + 1));
    return text;
}

ModelRuntime::RuntimeReactionList RuntimeNarativeCard::GetReaction(ActionResult result) const {
    auto* found = NarativeReaction.find(result);
    return found ? *found : ModelRuntime::RuntimeReactionList();
}

}
