// The designer records of the ten kinds of cards, and their tables.
#pragma once
#include "game/NAS_PickACard/Model/CardAttributes.h"
#include "game/NAS_PickACard/Model/Reactions.h"

enum class QuenorHeroID : int;

namespace Tarnwick::NASPickACard::Model {

struct NASCardBase : IDataValidation {
    Text CardID, CardName, FlavorText;
    bool AvailableToEndUsers = false;
    CardAttributeMap CardAttributes = NONE;
    bool IsUserUpdatable = false;

    virtual NASCardType GetTypeOfCard() const = 0;
    const CardAttributeBase* TryGetCardAttribute(CardAttributeType) const;             // null if the card doesn't have this attribute
    CardAttributeMap GetUpdatedAttributes(const CardLevel&) const;
    DESCRIBED(NASCardBase);
};

// An adverb is dealt only together with an action that shares one of its colours.
struct IColouredCard {
    List<NASCardColor> CardColors = NONE;
    bool ContainColor(NASCardColor) const;
};

struct ActionUpgrade {                     // the word for an action card while its power is at most CelingValue
    int CelingValue = 0;                   // highest power for this word, in percent of the maximum power
    Text ActionString;
    DESCRIBED(ActionUpgrade);
};

struct ActionCard : NASCardBase, IColouredCard {
    static constexpr int MAX_UPGRADABLE_CARD_LEVEL = 6;

    Model::ActionCardType ActionCardType{};
    ActionCardBehaviourType ActionCardBehaviour{};
    int NumberOfTargetsRequire = 0;
    List<ActionUpgrade> UpgradeCard = NONE;  // in ascending order of CelingValue; the last one should have the value 100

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

// The adverbs that form a chain with the card's own adverb.
struct AdverbChainInfoBase {
    List<Text> ChainedUpAdverbIds;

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

    Map<AdverbChainType, Own<AdverbChainInfoBase>> ChainInfo;

    AdverbMultiplierCard() { CardAttributes = {}; }
    explicit AdverbMultiplierCard(Text id);
    NASCardType GetTypeOfCard() const override { return NASCardType::AdverbMultiplier; }
    bool IsAdverbInChain(AdverbChainType, const Text& adverbId) const;
    int GetCurrentChainCountByType(AdverbChainType) const;
    DESCRIBED(AdverbMultiplierCard);
};

struct NASBreakCard : NASCardBase {
    explicit NASBreakCard(Text id = {}) { CardID = std::move(id); CardAttributes = {}; }
    NASCardType GetTypeOfCard() const override { return NASCardType::Break; }
    bool IsValidData(std::string& error) const override { return require(error, !CardAttributes.isNone(), "Missing card attributes"); }
    DESCRIBED(NASBreakCard);
};

struct HeroFinisherCard : NASCardBase {
    static constexpr int MAX_UPGRADABLE_CARD_LEVEL = 6;

    QuenorHeroID HeroId{};
    int ChainCost = 0;                     // number of adverbs that the player must choose before this card can be chosen
    int FinisherLevel = 0;
    Text HeroFinisherPanelId;
    List<ActionCardType> AvailableActionCardList = NONE;

    HeroFinisherCard() = default;
    explicit HeroFinisherCard(Text id);
    NASCardType GetTypeOfCard() const override { return NASCardType::HeroFinisher; }
    bool IsValidData(std::string& error) const override {
        return require(error, !HeroFinisherPanelId.empty(), "HeroFinisherPanelId is null");
    }
    DESCRIBED(HeroFinisherCard);
};

// Strengthens or weakens an action card, but only in the current encounter.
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
    float DrawRate01 = 0;                  // probability that this card can be dealt in a round, 0 to 1
    Own<TargetStatusEffectBase> StatusEFfectsInfo;

    explicit MastermindCard(Text id = {}) { CardID = std::move(id); }
    NASCardType GetTypeOfCard() const override { return NASCardType::Mastermind; }
    DESCRIBED(MastermindCard);
};

// This card has a countdown, which counts the rounds in which the card is in the hand but isn't played. When the countdown ends, the card's
// Fail reactions happen (those of only one card in each round). When the player plays the card, its Success reactions happen.
struct NarrativeCard : NASCardBase {
    Model::MastermindId MastermindId{};
    float DrawRate01 = 0;                  // probability that this card can be dealt in a round, 0 to 1
    int MaxCountDown = 0, MinCountDown = 0; // in rounds; the countdown starts at a random value from MinCountDown to MaxCountDown - 1
    NASReactionSetMap Reactions = NONE;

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

// The adjectives that a target can have when the verb ActionType is chosen.
struct TargetActionRelatedAdjectiveInfo : IDataValidation {
    Model::ActionCardType ActionType{};
    Map<TargetActionAdjectiveType, Text> AjectivePool = NONE;  // ids of adjective cards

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
    // A share of the target's full health (0 to 1). When the target has only this share or less, physical actions give it its secondary
    // adjective.
    float DamageSecondaryAdjectiveThrehold01 = 0.5f;
    Map<ActionCardType, Own<TargetActionRelatedAdjectiveInfo>> ActionAjectives = NONE;

    NASCardType GetTypeOfCard() const override { return NASCardType::Target; }
    bool IsValidData(std::string& error) const override;
    void ResetActionAdjectives();
    static std::shared_ptr<TargetCard> CreateFreshData(Text id);
    DESCRIBED(TargetCard);
};

// ---- the tables of cards

struct ActionCardCollection {
    static constexpr auto FILE_NAME = "ActionCardCollection";
    DesignedMap<ActionCard> CardCollection = NONE;
    Designed<ActionCard> GetActionCardById(const std::string& id) const { return lookUp(CardCollection, id); }
    Designed<ActionCard> GetActionCard(ActionCardType) const;  // the first card of this type; null if there is none
    DESCRIBED(ActionCardCollection);
};

struct AdjectiveCardsCollection {
    static constexpr auto FILE_NAME = "AdjectiveCollection";
    DesignedMap<AdjectiveCard> CardCollection = NONE;
    Text GetAdjectiveName(const std::string& id) const;        // returns an empty text if the id is unknown
    Designed<AdjectiveCard> GetAdjectiveInfo(const std::string& id) const { return lookUp(CardCollection, id); }
    std::vector<Designed<AdjectiveCard>> GetAvailableAdjectiveCards() const;
    DESCRIBED(AdjectiveCardsCollection);
};

struct AdverbMultiplierCollection {
    static constexpr auto FILE_NAME = "AdverbMultiplierCollection";
    DesignedMap<AdverbMultiplierCard> CardCollection;
    Designed<AdverbMultiplierCard> GetAdverbCardById(const std::string& id) const { return lookUp(CardCollection, id); }
    void SortList() { sortById(CardCollection); }
    DESCRIBED(AdverbMultiplierCollection);
};

struct BreakCardCollection {
    static constexpr auto FILE_NAME = "BreakCardCollection";
    DesignedMap<NASBreakCard> CardCollection;
    DESCRIBED(BreakCardCollection);
};

struct HeroFinisherCardCollection {
    static constexpr auto FILE_NAME = "HeroFinisherCardCollection";
    DesignedMap<HeroFinisherCard> CardCollection;
    Designed<HeroFinisherCard> GetHeroCardById(const std::string& id) const { return lookUp(CardCollection, id); }
    DESCRIBED(HeroFinisherCardCollection);
};

struct VARORAHeroEffectCardCollection {
    static constexpr auto FILE_NAME = "HeroEffectCardCollection";
    DesignedMap<HeroEffectCard> CardCollection = NONE;
    Designed<HeroEffectCard> GetHeroEffectCardById(const std::string& id) const { return lookUp(CardCollection, id); }
    DESCRIBED(VARORAHeroEffectCardCollection);
};

struct MastermindCardCollection {
    static constexpr auto FILE_NAME = "MastermindCardCollection";
    DesignedMap<MastermindCard> CardCollection;
    void SortList() { sortById(CardCollection); }
    DESCRIBED(MastermindCardCollection);
};

struct NarrativeCardsCollection {
    static constexpr auto FILE_NAME = "NarrativeCardCollection";
    DesignedMap<NarrativeCard> CardCollection;
    Designed<NarrativeCard> GetNarativeCardById(const std::string& id) const { return lookUp(CardCollection, id); }
    void SortList() { sortById(CardCollection); }
    DESCRIBED(NarrativeCardsCollection);
};

struct TargetCardCollection {
    static constexpr auto FILE_NAME = "NASTargetCards";
    DesignedMap<TargetCard> CardCollection;
    void SortList() { sortById(CardCollection); }
    DESCRIBED(TargetCardCollection);
};

struct WildMultiplierCardCollection {
    static constexpr auto FILE_NAME = "WildMultiplierCardCollection";
    DesignedMap<WildMultiplierCard> CardCollection;
    DESCRIBED(WildMultiplierCardCollection);
};

}
