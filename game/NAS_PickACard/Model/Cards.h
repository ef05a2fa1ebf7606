// The ten kinds of cards as they are designed, and their tables.
#pragma once
#include "game/NAS_PickACard/Model/CardAttributes.h"
#include "game/NAS_PickACard/Model/Reactions.h"

enum class QuenorHeroID : int;

namespace Tarnwick::NASPickACard::Model {

struct NASCardBase : IDataValidation {
    Text CardID, CardName, FlavorText;
    bool AvailableToEndUsers = false;
    CardAttributeMap CardAttributes;
    bool IsUserUpdatable = false;

    virtual NASCardType GetTypeOfCard() const = 0;
    bool IsValidData(std::string& error) const override { error.clear(); return true; }
    const CardAttributeBase* TryGetCardAttribute(CardAttributeType) const;             // or none
    CardAttributeMap GetUpdatedAttributes(const CardLevel&) const;
    DESCRIBED(NASCardBase);
};

// An adverb is dealt only beside an action of a shared colour.
struct IColouredCard {
    List<NASCardColor> CardColors;
    bool ContainColor(NASCardColor) const;
};

struct ActionUpgrade {                     // what an action is called up to this much power
    int CelingValue = 0;                   // percent
    Text ActionString;
    DESCRIBED(ActionUpgrade);
};

struct ActionCard : NASCardBase, IColouredCard {
    static constexpr int MAX_UPGRADABLE_CARD_LEVEL = 6;

    Model::ActionCardType ActionCardType{};
    ActionCardBehaviourType ActionCardBehaviour{};
    int NumberOfTargetsRequire = 0;
    List<ActionUpgrade> UpgradeCard;       // in ascending order, up to 100

    NASCardType GetTypeOfCard() const override { return NASCardType::Action; }
    DESCRIBED(ActionCard);
};

struct ActionCardFactory {
    static std::shared_ptr<ActionCard> GetPrototype(ActionCardType);
};

struct AdjectiveCard : NASCardBase {
    explicit AdjectiveCard(Text id = {}) { CardID = std::move(id); }
    NASCardType GetTypeOfCard() const override { return NASCardType::Adjective; }
    DESCRIBED(AdjectiveCard);
};

// The adverbs that continue a chain after this one.
struct AdverbChainInfoBase {
    List<Text> ChainedUpAdverbIds = EMPTY;

    virtual ~AdverbChainInfoBase() = default;
    virtual AdverbChainType ChainType() const = 0;
    static Own<AdverbChainInfoBase> GetPrototype(AdverbChainType);
    void AddAdverb(Text id) { ChainedUpAdverbIds.push_back(std::move(id)); }
    void RemoveAdverb(const Text& id);
    DESCRIBED(AdverbChainInfoBase);
};
template<AdverbChainType type> struct AdverbChainInfo : AdverbChainInfoBase {
    AdverbChainType ChainType() const override { return type; }
};
using SynonymAdverbChainInfo = AdverbChainInfo<AdverbChainType::Synonym>;
using AlliterationAdverbChainInfo = AdverbChainInfo<AdverbChainType::Alliteration>;

struct AdverbMultiplierCard : NASCardBase, IColouredCard {
    static constexpr int MAX_UPGRADABLE_CARD_LEVEL = 6;

    Map<AdverbChainType, Own<AdverbChainInfoBase>> ChainInfo = EMPTY;

    AdverbMultiplierCard() { CardAttributes = EMPTY; }
    explicit AdverbMultiplierCard(Text id);
    NASCardType GetTypeOfCard() const override { return NASCardType::AdverbMultiplier; }
    bool IsAdverbInChain(AdverbChainType, const Text& adverbId) const;
    int GetCurrentChainCountByType(AdverbChainType) const;
    DESCRIBED(AdverbMultiplierCard);
};

struct NASBreakCard : NASCardBase {
    explicit NASBreakCard(Text id = {}) { CardID = std::move(id); CardAttributes = EMPTY; }
    NASCardType GetTypeOfCard() const override { return NASCardType::Break; }
    bool IsValidData(std::string& error) const override;
    DESCRIBED(NASBreakCard);
};

struct HeroFinisherCard : NASCardBase {
    static constexpr int MAX_UPGRADABLE_CARD_LEVEL = 6;

    QuenorHeroID HeroId{};
    int ChainCost = 0;                     // adverbs that must be chosen first
    int FinisherLevel = 0;
    Text HeroFinisherPanelId;
    List<ActionCardType> AvailableActionCardList;

    HeroFinisherCard() = default;
    explicit HeroFinisherCard(Text id);
    NASCardType GetTypeOfCard() const override { return NASCardType::HeroFinisher; }
    bool IsValidData(std::string& error) const override;
    DESCRIBED(HeroFinisherCard);
};

// Strengthens or weakens an action card for good.
struct HeroEffectCard : NASCardBase {
    HeroEffectCard() = default;
    HeroEffectCard(Text id, Text name, Text flavour, int addOn);
    NASCardType GetTypeOfCard() const override { return NASCardType::ActionAddon; }
    float GetAddOnValue() const;
    DESCRIBED(HeroEffectCard);
};

struct MastermindCard : NASCardBase {
    Model::MastermindId MastermindId{};
    Text MastermindTargetId;
    float DrawRate01 = 0;                  // its chance in every hand
    Own<TargetStatusEffectBase> StatusEFfectsInfo;

    explicit MastermindCard(Text id = {}) { CardID = std::move(id); }
    NASCardType GetTypeOfCard() const override { return NASCardType::Mastermind; }
    DESCRIBED(MastermindCard);
};

// Counts down while it lies in the hand, and goes off unless it is played.
struct NarrativeCard : NASCardBase {
    Model::MastermindId MastermindId{};
    float DrawRate01 = 0;
    int MaxCountDown = 0, MinCountDown = 0;                    // the maximum itself is never drawn
    NASReactionSetMap Reactions;

    NarrativeCard() = default;
    explicit NarrativeCard(Text id);
    NASCardType GetTypeOfCard() const override { return NASCardType::Narrative; }
    bool IsValidData(std::string& error) const override;
    DESCRIBED(NarrativeCard);
};

struct WildMultiplierCard : NASCardBase {
    WildMultiplierCard() = default;
    explicit WildMultiplierCard(Text id);
    NASCardType GetTypeOfCard() const override { return NASCardType::WildMultiplierCard; }
    DESCRIBED(WildMultiplierCard);
};

// What a target is called under one verb.
struct TargetActionRelatedAdjectiveInfo : IDataValidation {
    Model::ActionCardType ActionType{};
    Map<TargetActionAdjectiveType, Text> AjectivePool;         // ids of adjective cards

    bool IsValidData(std::string& error) const override;
    static Own<TargetActionRelatedAdjectiveInfo> GetPrototype(Model::ActionCardType);
    DESCRIBED(TargetActionRelatedAdjectiveInfo);
protected:
    TargetActionRelatedAdjectiveInfo() = default;
};
struct PhysicalActionAdverb : TargetActionRelatedAdjectiveInfo {
    float HealthThreholdForSecondary = 0.5f;
    DESCRIBED(PhysicalActionAdverb);
};
struct IntelectualActionAdverb : TargetActionRelatedAdjectiveInfo {
    DESCRIBED(IntelectualActionAdverb);
};

struct TargetCard : NASCardBase {
    Text AdjectiveId;
    TargetCardType TypeOfNPC{};
    NASReactionBundle DefaultReactions;
    float DamageSecondaryAdjectiveThrehold01 = 0.5f;           // from this part of its health on, it has its second adjective
    Map<ActionCardType, Own<TargetActionRelatedAdjectiveInfo>> ActionAjectives;

    NASCardType GetTypeOfCard() const override { return NASCardType::Target; }
    bool IsValidData(std::string& error) const override;
    void ResetActionAdjectives();
    static std::shared_ptr<TargetCard> CreateFreshData(Text id);
    DESCRIBED(TargetCard);
};

// ---- the tables

struct ActionCardCollection {
    static constexpr auto FILE_NAME = "ActionCardCollection";
    DesignedMap<ActionCard> CardCollection;
    Designed<ActionCard> GetActionCardById(const std::string& id) const { return lookUp(CardCollection, id); }
    Designed<ActionCard> GetActionCard(ActionCardType) const;  // the first one
    DESCRIBED(ActionCardCollection);
};

struct AdjectiveCardsCollection {
    static constexpr auto FILE_NAME = "AdjectiveCollection";
    DesignedMap<AdjectiveCard> CardCollection;
    Text GetAdjectiveName(const std::string& id) const;        // empty for an unknown id
    Designed<AdjectiveCard> GetAdjectiveInfo(const std::string& id) const { return lookUp(CardCollection, id); }
    std::vector<Designed<AdjectiveCard>> GetAvailableAdjectiveCards() const;
    DESCRIBED(AdjectiveCardsCollection);
};

struct AdverbMultiplierCollection {
    static constexpr auto FILE_NAME = "AdverbMultiplierCollection";
    DesignedMap<AdverbMultiplierCard> CardCollection = EMPTY;
    Designed<AdverbMultiplierCard> GetAdverbCardById(const std::string& id) const { return lookUp(CardCollection, id); }
    void SortList() { sortById(CardCollection); }
    DESCRIBED(AdverbMultiplierCollection);
};

struct BreakCardCollection {
    static constexpr auto FILE_NAME = "BreakCardCollection";
    DesignedMap<NASBreakCard> CardCollection = EMPTY;
    DESCRIBED(BreakCardCollection);
};

struct HeroFinisherCardCollection {
    static constexpr auto FILE_NAME = "HeroFinisherCardCollection";
    DesignedMap<HeroFinisherCard> CardCollection = EMPTY;
    Designed<HeroFinisherCard> GetHeroCardById(const std::string& id) const { return lookUp(CardCollection, id); }
    DESCRIBED(HeroFinisherCardCollection);
};

struct VARORAHeroEffectCardCollection {
    static constexpr auto FILE_NAME = "HeroEffectCardCollection";
    DesignedMap<HeroEffectCard> CardCollection;
    Designed<HeroEffectCard> GetHeroEffectCardById(const std::string& id) const { return lookUp(CardCollection, id); }
    DESCRIBED(VARORAHeroEffectCardCollection);
};

struct MastermindCardCollection {
    static constexpr auto FILE_NAME = "MastermindCardCollection";
    DesignedMap<MastermindCard> CardCollection = EMPTY;
    void SortList() { sortById(CardCollection); }
    DESCRIBED(MastermindCardCollection);
};

struct NarrativeCardsCollection {
    static constexpr auto FILE_NAME = "NarrativeCardCollection";
    DesignedMap<NarrativeCard> CardCollection = EMPTY;
    Designed<NarrativeCard> GetNarativeCardById(const std::string& id) const { return lookUp(CardCollection, id); }
    void SortList() { sortById(CardCollection); }
    DESCRIBED(NarrativeCardsCollection);
};

struct TargetCardCollection {
    static constexpr auto FILE_NAME = "NASTargetCards";
    DesignedMap<TargetCard> CardCollection = EMPTY;
    void SortList() { sortById(CardCollection); }
    DESCRIBED(TargetCardCollection);
};

struct WildMultiplierCardCollection {
    static constexpr auto FILE_NAME = "WildMultiplierCardCollection";
    DesignedMap<WildMultiplierCard> CardCollection = EMPTY;
    DESCRIBED(WildMultiplierCardCollection);
};

}
