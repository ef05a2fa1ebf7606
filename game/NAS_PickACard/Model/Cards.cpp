#include "game/NAS_PickACard/Model/Cards.h"
#include "engine/core/Describe.h"
#include "game/NAS_PickACard/Model/CardLeveling.h"
#include "game/kernel/QuenorHeroID.h"

namespace Tarnwick::NASPickACard::Model {

DESCRIBE(NASCardBase, MEMBER(CardID), MEMBER(CardName), MEMBER(FlavorText), MEMBER(AvailableToEndUsers), MEMBER(CardAttributes),
    MEMBER(IsUserUpdatable), DERIVED(ActionCard), DERIVED(AdjectiveCard), DERIVED(AdverbMultiplierCard), DERIVED(NASBreakCard),
    DERIVED(HeroFinisherCard), DERIVED(HeroEffectCard), DERIVED(MastermindCard), DERIVED(NarrativeCard), DERIVED(TargetCard),
    DERIVED(WildMultiplierCard))
DESCRIBE(ActionUpgrade, MEMBER(CelingValue), MEMBER(ActionString))
DESCRIBE(ActionCard, BASE(NASCardBase), MEMBER(CardColors), MEMBER(ActionCardType), MEMBER(ActionCardBehaviour),
    MEMBER(NumberOfTargetsRequire), MEMBER(UpgradeCard))
DESCRIBE(AdjectiveCard, BASE(NASCardBase))
DESCRIBE(SynonymAdverbChainInfo, BASE(AdverbChainInfoBase))
DESCRIBE(AlliterationAdverbChainInfo, BASE(AdverbChainInfoBase))
DESCRIBE(AdverbChainInfoBase, MEMBER(ChainedUpAdverbIds), DERIVED(SynonymAdverbChainInfo), DERIVED(AlliterationAdverbChainInfo))
DESCRIBE(AdverbMultiplierCard, BASE(NASCardBase), MEMBER(CardColors), MEMBER(ChainInfo))
DESCRIBE(NASBreakCard, BASE(NASCardBase))
DESCRIBE(HeroFinisherCard, BASE(NASCardBase), MEMBER(HeroId), MEMBER(ChainCost), MEMBER(FinisherLevel), MEMBER(HeroFinisherPanelId),
    MEMBER(AvailableActionCardList))
DESCRIBE(HeroEffectCard, BASE(NASCardBase))
DESCRIBE(MastermindCard, BASE(NASCardBase), MEMBER(MastermindId), MEMBER(MastermindTargetId), MEMBER(DrawRate01), MEMBER(StatusEFfectsInfo))
DESCRIBE(NarrativeCard, BASE(NASCardBase), MEMBER(MastermindId), MEMBER(DrawRate01), MEMBER(MaxCountDown), MEMBER(MinCountDown),
    MEMBER(Reactions))
DESCRIBE(WildMultiplierCard, BASE(NASCardBase))
DESCRIBE(TargetActionRelatedAdjectiveInfo, MEMBER(ActionType), MEMBER(AjectivePool), DERIVED(PhysicalActionAdverb),
    DERIVED(IntelectualActionAdverb))
DESCRIBE(PhysicalActionAdverb, BASE(TargetActionRelatedAdjectiveInfo), MEMBER(HealthThreholdForSecondary))
DESCRIBE(IntelectualActionAdverb, BASE(TargetActionRelatedAdjectiveInfo))
DESCRIBE(TargetCard, BASE(NASCardBase), MEMBER(AdjectiveId), MEMBER(TypeOfNPC), MEMBER(DefaultReactions),
    MEMBER(DamageSecondaryAdjectiveThrehold01), MEMBER(ActionAjectives))

DESCRIBE(ActionCardCollection, MEMBER(CardCollection))
DESCRIBE(AdjectiveCardsCollection, MEMBER(CardCollection))
DESCRIBE(AdverbMultiplierCollection, MEMBER(CardCollection))
DESCRIBE(BreakCardCollection, MEMBER(CardCollection))
DESCRIBE(HeroFinisherCardCollection, MEMBER(CardCollection))
DESCRIBE(VARORAHeroEffectCardCollection, MEMBER(CardCollection))
DESCRIBE(MastermindCardCollection, MEMBER(CardCollection))
DESCRIBE(NarrativeCardsCollection, MEMBER(CardCollection))
DESCRIBE(TargetCardCollection, MEMBER(CardCollection))
DESCRIBE(WildMultiplierCardCollection, MEMBER(CardCollection))

// ---- attributes and colours of cards

const CardAttributeBase* NASCardBase::TryGetCardAttribute(CardAttributeType type) const {
    auto* found = CardAttributes.find(type);
    return found ? found->get() : nullptr;
}

CardAttributeMap NASCardBase::GetUpdatedAttributes(const CardLevel& level) const {
    CardAttributeMap updated;
    for (auto& [type, attribute] : CardAttributes) updated[type] = attribute->GetUpdatedAttributeClone(level);
    return updated;
}

bool IColouredCard::ContainColor(NASCardColor colour) const { return std::ranges::count(CardColors, colour) > 0; }

// ---- actions and adverbs

std::shared_ptr<ActionCard> ActionCardFactory::GetPrototype(ActionCardType type) {
    using enum NASCardColor;
    // The default colours for each verb, in the order of ActionCardType.
    static const List<NASCardColor> colours[] = {{Red, Yellow}, {Red, Yellow}, {Yellow, Blue}, {Green, Pink}, {Green, Pink}, {Red, Blue}};
    if (nameOf(type).empty()) {
        logError("Unhandled switch path");
        return nullptr;
    }
    bool isPhysical = type == ActionCardType::Attack || type == ActionCardType::Throw;
    auto attribute = isPhysical ? CardAttributeType::Damage : CardAttributeType::Resolve;
    auto card = std::make_shared<ActionCard>();
    card->ActionCardType = type;
    card->IsUserUpdatable = true;
    card->CardID = nameOf(type);
    card->UpgradeCard = {};
    card->CardColors = colours[std::size_t(type)];
    card->ActionCardBehaviour = isPhysical ? ActionCardBehaviourType::Physical : ActionCardBehaviourType::Intelectual;
    card->CardAttributes[attribute] = CardAttributeFactory::GetCardAttribute(attribute);
    return card;
}

Own<AdverbChainInfoBase> AdverbChainInfoBase::GetPrototype(AdverbChainType type) {
    switch (type) {
    case AdverbChainType::Synonym: return own<SynonymAdverbChainInfo>();
    case AdverbChainType::Alliteration: return own<AlliterationAdverbChainInfo>();
    }
    return nullptr;
}

void AdverbChainInfoBase::RemoveAdverb(const Text& id) {
    auto found = std::ranges::find(ChainedUpAdverbIds, id);
    if (found != ChainedUpAdverbIds.end()) ChainedUpAdverbIds.erase(found);
}

AdverbMultiplierCard::AdverbMultiplierCard(Text id) : AdverbMultiplierCard() {
    CardID = std::move(id);
    CardColors = {NASCardColor::UNDEFINED};
    CardAttributes[CardAttributeType::DamageMultipication] = own<CardAttributeDamageMultipication>();
}

bool AdverbMultiplierCard::IsAdverbInChain(AdverbChainType type, const Text& adverbId) const {
    auto* info = ChainInfo.find(type);
    return info && *info && std::ranges::count((*info)->ChainedUpAdverbIds, adverbId);
}

int AdverbMultiplierCard::GetCurrentChainCountByType(AdverbChainType type) const {
    auto* info = ChainInfo.find(type);
    return info && *info ? int((*info)->ChainedUpAdverbIds.size()) : 0;
}

// ---- cards other than actions, adverbs and targets

HeroFinisherCard::HeroFinisherCard(Text id) {
    CardID = std::move(id);
    CardAttributes[CardAttributeType::DamageMultipication] = own<CardAttributeDamageMultipication>();
    AvailableActionCardList = {};
}

HeroEffectCard::HeroEffectCard(Text id, Text name, Text flavour, int addOn) {
    CardID = std::move(id);
    CardName = std::move(name);
    FlavorText = std::move(flavour);
    CardAttributes[CardAttributeType::DamageAddon] = own<CardAttributeDamageAddon>(float(addOn));
}

float HeroEffectCard::GetAddOnValue() const {
    auto* addOn = TryGetCardAttribute(CardAttributeType::DamageAddon);
    return addOn ? addOn->GetAmount() : 0;
}

NarrativeCard::NarrativeCard(Text id) {
    CardID = std::move(id);
    Reactions[ActionResult::Fail] = NASReactionSetBase::GetPrototype(NASReactionSetTemplateId::PlayPanelAndPlayerDefeat);
    Reactions[ActionResult::Success] = NASReactionSetBase::GetPrototype(NASReactionSetTemplateId::PlayPanelsAndPlayerTakeDamage);
}

bool NarrativeCard::IsValidData(std::string& error) const {
    error = MaxCountDown == MinCountDown ? "MaxCountDown == MinCountDown" : DrawRate01 == 0 ? "Draw rate missing" : "";
    for (auto& [result, set] : Reactions) if (!error.empty() || !set->IsValidData(error)) return false;
    return error.empty();
}

WildMultiplierCard::WildMultiplierCard(Text id) {
    CardID = std::move(id);
    CardAttributes[CardAttributeType::DamageMultipication] = own<CardAttributeDamageMultipication>();
}

// ---- targets

bool TargetActionRelatedAdjectiveInfo::IsValidData(std::string& error) const {
    error.clear();
    for (auto& [type, adjective] : AjectivePool)
        if (adjective.empty()) {
            error = "Action adverb is missing for action " + std::string(nameOf(type));
            return false;
        }
    return true;
}

Own<TargetActionRelatedAdjectiveInfo> TargetActionRelatedAdjectiveInfo::GetPrototype(Model::ActionCardType action) {
    if (nameOf(action).empty()) return nullptr;
    Own<TargetActionRelatedAdjectiveInfo> info;
    if (action == ActionCardType::Attack || action == ActionCardType::Throw) info = own<PhysicalActionAdverb>();
    else info = own<IntelectualActionAdverb>();
    info->ActionType = action;
    for (auto type : valuesOf<TargetActionAdjectiveType>()) info->AjectivePool[type] = "";
    return info;
}

bool TargetCard::IsValidData(std::string& error) const {
    if (!DefaultReactions.IsValidData(error)) return false;
    for (auto& [action, info] : ActionAjectives) if (!info->IsValidData(error)) return false;
    if (isBlank(CardID)) error = "card id is null";
    return error.empty();
}

void TargetCard::ResetActionAdjectives() {
    ActionAjectives = {};
    for (auto action : valuesOf<ActionCardType>()) ActionAjectives[action] = TargetActionRelatedAdjectiveInfo::GetPrototype(action);
}

std::shared_ptr<TargetCard> TargetCard::CreateFreshData(Text id) {
    auto card = std::make_shared<TargetCard>();
    card->CardID = std::move(id);
    for (auto type : {CardAttributeType::Health, CardAttributeType::Resolve, CardAttributeType::RetaliationDamage})
        card->CardAttributes[type] = CardAttributeFactory::GetCardAttribute(type);
    card->DefaultReactions = NASReactionBundle::CreateNASReactionBundle("");
    card->ResetActionAdjectives();
    return card;
}

// ---- the tables of cards

Designed<ActionCard> ActionCardCollection::GetActionCard(ActionCardType type) const {
    return firstWhere(CardCollection, [=](auto& card) { return card.ActionCardType == type; });
}

Text AdjectiveCardsCollection::GetAdjectiveName(const std::string& id) const {
    auto card = GetAdjectiveInfo(id);
    return card ? card->CardName : Text("");
}

std::vector<Designed<AdjectiveCard>> AdjectiveCardsCollection::GetAvailableAdjectiveCards() const {
    return allWhere(CardCollection, [](auto& card) { return card.AvailableToEndUsers; });
}

}
