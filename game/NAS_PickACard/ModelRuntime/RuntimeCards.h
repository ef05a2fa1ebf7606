// Cards in play. Each is an instance of a designed card, with the attributes of its level and the state that changes during an encounter.
// Decks and hands share the same instances.
#pragma once
#include "game/NAS_PickACard/Model/CardLeveling.h"
#include "game/NAS_PickACard/Model/Cards.h"
#include "game/NAS_PickACard/ModelRuntime/RuntimeReactions.h"
#include <optional>

namespace Tarnwick::NASPickACard::Model {

template<class T> using InPlay = std::shared_ptr<T>;

class RuntimeCardBase;
using CardList = std::vector<InPlay<RuntimeCardBase>>;

class RuntimeCardBase {
public:
    enum class CardPoweredStates { None, PoweredUp, PoweredDown };

    virtual ~RuntimeCardBase() = default;
    RuntimeCardBase(const RuntimeCardBase&) = delete;
    RuntimeCardBase& operator=(const RuntimeCardBase&) = delete;

    const Text& CardId() const { return DesignerData->CardID; }
    const Text& CardName() const { return DesignerData->CardName; }
    NASCardType CardType() const { return DesignerData->GetTypeOfCard(); }
    virtual std::string GetCardDescription() const { return DesignerData->FlavorText; }
    float GetTargetAttributeValue(CardAttributeType) const;        // 0 if the card doesn't have this attribute

    bool IsColordCard() const;
    List<NASCardColor> CardColorList() const;                      // a card without colours returns only UNDEFINED
    static List<NASCardColor> GetColorListOfCards(const CardList&);      // the colours of these cards, without duplicates
    static CardList GetColordCardThatMachingGivenColorList(const CardList&, const List<NASCardColor>&);

    const std::string UniqueRuntimeId;
    const Designed<NASCardBase> DesignerData;
    const std::optional<CardLevel> CardLevelInfo;                  // only actions, adverbs and finishers have a level
    CardAttributeMap UpdatedCardAttributes;
    CardPoweredStates cardPoweredState = CardPoweredStates::None;

protected:
    RuntimeCardBase(Designed<NASCardBase>, CardAttributeMap, std::optional<CardLevel> = {});
};

// Base class of all types of cards. Gives access to the record that designers have written for the card.
template<class Record> class RuntimeCard : public RuntimeCardBase {
protected:
    explicit RuntimeCard(const Designed<Record>& record) : RuntimeCardBase(record, record->CardAttributes) {}
    RuntimeCard(const Designed<Record>& record, const CardLevel& level)
        : RuntimeCardBase(record, record->GetUpdatedAttributes(level), level) {}
    const Record& record() const { return static_cast<const Record&>(*DesignerData); }
};

class RuntimeHeroEffectCard : public RuntimeCard<HeroEffectCard> {
public:
    explicit RuntimeHeroEffectCard(const Designed<HeroEffectCard>& record) : RuntimeCard(record) {}
    float GetHeroPower() const { return GetTargetAttributeValue(CardAttributeType::DamageAddon); }
};

class RunTimeActionCard : public RuntimeCard<ActionCard> {
public:
    RunTimeActionCard(const Designed<ActionCard>& record, const CardLevel& level) : RuntimeCard(record, level) {}

    Model::ActionCardType ActionCardType() const { return record().ActionCardType; }
    ActionCardBehaviourType BehaviourType() const { return record().ActionCardBehaviour; }
    int NumberOfTargetsRequire() const { return record().NumberOfTargetsRequire; }
    const List<NASCardColor>& ColorList() const { return record().CardColors; }
    const List<ActionUpgrade>& UpgradeCard() const { return record().UpgradeCard; }
    // Returns the word for the action if its power is this share of the maximum.
    Text GetActionId(float percentage01) const;

    float GetActionCardRawPower() const;
    float GetHeroEffectAddOnValue() const;
    float GetActionCardPower() const { return GetActionCardRawPower() + GetHeroEffectAddOnValue(); }

    bool CanApplyHeroPower(const RuntimeHeroEffectCard&) const;    // false if the same effect is already active
    void ApplyHeroPower(InPlay<RuntimeHeroEffectCard>);
    void SetCardPoweredState(float power);

private:
    InPlay<RuntimeHeroEffectCard> mActiveHeroCardAddon;
};

class RunTimeAdverbCard : public RuntimeCard<AdverbMultiplierCard> {
public:
    RunTimeAdverbCard(const Designed<AdverbMultiplierCard>& record, const CardLevel& level) : RuntimeCard(record, level) {}
    bool CheckIfAdverbInChain(AdverbChainType type, const Text& adverbId) const { return record().IsAdverbInChain(type, adverbId); }
};

class RunTimeHeroFinisherCard : public RuntimeCard<HeroFinisherCard> {
public:
    RunTimeHeroFinisherCard(const Designed<HeroFinisherCard>& record, const CardLevel& level)
        : RuntimeCard(record, level), AdverbChainCost(record->ChainCost) {}
    const Text& HeroFinisherPanelId() const { return record().HeroFinisherPanelId; }
    bool CanSupportAction(ActionCardType) const;

    int AdverbChainCost;                                           // number of adverbs that the player must choose before this card
};

class RunTimeWildCard : public RuntimeCard<WildMultiplierCard> {
public:
    explicit RunTimeWildCard(const Designed<WildMultiplierCard>& record) : RuntimeCard(record) {}
};

class RunTimeAdjectiveCard : public RuntimeCard<AdjectiveCard> {
public:
    explicit RunTimeAdjectiveCard(const Designed<AdjectiveCard>& record) : RuntimeCard(record) {}
};

class RuntimeTargetStatusEffectBase;

class RuntimeMastermindCard : public RuntimeCard<MastermindCard> {
public:
    explicit RuntimeMastermindCard(const Designed<MastermindCard>&);

    const float DrawRate01;
    Text MastermindTargetId;
    InPlay<RuntimeTargetStatusEffectBase> StatusEffect;            // null if the record has no status effect
};

// A card with a countdown. The countdown counts the rounds in which the card is in the hand but isn't played. When it has ended, it starts
// again.
class RuntimeNarativeCard : public RuntimeCard<NarrativeCard> {
public:
    explicit RuntimeNarativeCard(const Designed<NarrativeCard>&);

    bool IsDisplaying() const { return RoundsLeftToBoom > 0; }
    bool IsCountDownOver() const { return RoundsLeftToBoom < 0; }
    bool PeekCountDownResult() const { return RoundsLeftToBoom - 1 < 0; }      // true if the countdown ends with this round
    bool UpdateCountDownTimer();                                   // counts one more round; returns true if the countdown has ended with it
    std::string GetCardDescription() const override;
    ModelRuntime::RuntimeReactionList GetReaction(ActionResult) const;

    int RoundsLeftToBoom;                                          // 0: the countdown ends with this round; players see this number + 1
    float DrawRate01;
    Map<ActionResult, ModelRuntime::RuntimeReactionList> NarativeReaction;

private:
    int mCountdownStart;
};

}
