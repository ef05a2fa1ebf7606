// The decks of a run and of an encounter, and the hand that is dealt for each round.
//
// A run's deck has the cards that stay for the whole run. An encounter's deck combines them with the targets and the active hero's deck. It
// deals a hand for each round: up to three actions, up to three wild cards or adverbs (only adverbs that share a colour with one of the
// actions), all targets that aren't defeated, and at random the hero's finisher, mastermind cards and narrative cards.
#pragma once
#include "game/NAS_PickACard/ModelRuntime/CardStore.h"
#include "game/NAS_PickACard/ModelRuntime/RunTimeCardNASTarget.h"

namespace Tarnwick::NASPickACard::Model {

class ActiveRunDeck : public CardStore {
public:
    InPlay<RuntimeCardBase> GuranteeWildcard;      // a wild card that the next encounter must deal, or null
};

// The cards of one round. Every list keeps the order in which they were dealt.
class ActiveEventHand {
public:
    void AddCardList(NASCardType type, CardList cards) { CardsByType[type] = std::move(cards); }
    void AddCard(NASCardType type, InPlay<RuntimeCardBase> card) { CardsByType[type].push_back(std::move(card)); }

    CardList GetListOfCards() const;               // all cards, grouped by type
    const CardList& GetListOfCards(NASCardType) const;
    CardList GetListOfCardsExcept(NASCardType, const std::vector<std::string>& runtimeIds) const;
    CardList GetListOfCardsExcept(NASCardType type, const std::string& runtimeId) const {
        return GetListOfCardsExcept(type, std::vector{runtimeId});
    }
    CardList GetAdverbCardsMatchingColors(const List<NASCardColor>&) const;

    // These functions return the first card that matches, or null if there is none.
    InPlay<RunTimeActionCard> GetActionCard(ActionCardType) const;
    InPlay<RuntimeCardBase> GetTargetCardById(const Text& id) const { return find(NASCardType::Target, id); }
    InPlay<RuntimeCardBase> GetAdverbCardById(const Text& id) const { return find(NASCardType::AdverbMultiplier, id); }
    InPlay<RuntimeCardBase> GetHeroFinisherCardById(const Text& id) const { return find(NASCardType::HeroFinisher, id); }

    Map<NASCardType, CardList> CardsByType;

private:
    InPlay<RuntimeCardBase> find(NASCardType, const Text& cardId) const;
};

class ActiveEventDeck : public CardStore {
public:
    static constexpr int MASTERMIND_AND_NARATIVE_HAND_POOL_SIZE = 3;
    static constexpr std::size_t MAX_HERO_FINISHERS_PER_HAND = 1;

    ActiveEventDeck(ActiveRunDeck&, const std::vector<InPlay<RunTimeCardNASTarget>>&);
    void LoadNewHeroDeck(const RuntimePlayerHeroDeck&, const std::vector<std::string>& eventSpecificActionCards);

    // `hintedAction`: an action that the comic has just recommended. If the deck has its card, the hand contains this card.
    ActiveEventHand GetNewEventHand(std::optional<ActionCardType> hintedAction = {});

    // The next two functions are called after a round.
    void RemoveCardList(NASCardType, const std::vector<std::string>& runtimeIds);
    void AddNewlyUnlockedCard(const InPlay<RuntimeCardBase>&);
    // Removes narrative cards whose countdown has ended. The game doesn't call this function: it keeps these cards, and their countdown
    // starts again.
    void RemoveBoomCard();

    InPlay<RunTimeCardNASTarget> GetTargetByIndex(int) const;
    InPlay<RunTimeActionCard> GetActionCard(ActionCardType) const;

    // For developers: these force an action card of this type (if the deck has one), or the hero's finisher, into every hand. The
    // developer's choice of an action replaces the comic's hints.
    void SetGaranteedActionCard(bool enable, ActionCardType);
    bool DEBUG_use_locked_hero_finishers = false;

    InPlay<RuntimeCardBase> GuranteeWildcard;      // a wild card that the next hand must contain, or null

private:
    CardList pickActions(std::optional<ActionCardType> guaranteed) const;
    CardList pickAdverbsAndWildCards(const CardList& actions);
    CardList pickFinisher() const;
    template<class Card> CardList pickByDrawRate(NASCardType, int count) const;
    int poolSize(NASCardType primary, NASCardType secondary) const;

    float mHeroFinisherDrawRatio01 = 0.5f;
    std::optional<ActionCardType> mGaranteedActionCard;
};

}
