// The data of a running encounter: its heroes and their health, its deck, objectives and triggers, and the current round. None of it is
// saved. A chain is a sentence of chosen cards here (a round could have several). An adverb chain is only a group of adverbs in it.
#pragma once
#include "game/NAS_PickACard/GamePlay/AdverbChains.h"
#include "game/NAS_PickACard/GamePlay/Objectives.h"
#include "game/NAS_PickACard/GamePlay/RoundResult.h"
#include "game/NAS_PickACard/ModelRuntime/ActiveDecks.h"

namespace Tarnwick::NASPickACard::GamePlay {

// The cards that the player has chosen from one hand, and their power:
//
//   power = bonus of the adverb chains + action x finishers x (adverbs + wild + narrative + mastermind cards)
//
// Missing factors count as 1. The action succeeds if the power reaches the first target's full health. For intellectual actions, it must
// reach the target's resolve instead.
class EventRoundChainDataContainer {
public:
    EventRoundChainDataContainer(int chainIndex, ActiveEventHand hand, float previousChainPower)
        : ChainIndex(chainIndex), ActiveHand(std::move(hand)), PreviousChainPower(previousChainPower) {}

    bool IsValidChain() const;                 // true if the sentence can be played
    std::optional<float> TryGetPassThreholdValue() const;      // the power that the action needs; nullopt without a target or an action
    std::optional<float> TryGetCurrentHeroPower() const;       // the power of the chosen cards; nullopt if no action is chosen
    bool IsActionSuccess() const;
    float GetMultipicationPoolValue() const;
    float GetAdverbChainPower() const;

    std::vector<EventResultPanelTarget> GetSeletedTargetCards() const;
    std::vector<InPlay<RuntimeNarativeCard>> GetListOfUnPlayedNarativeCards() const;
    std::string GetSentenceBuilderText() const;                // returns, for example, "I WILL Attack THE sneaky thief"
    std::string GetAdverbText() const;                         // returns, for example, "kindly, warmly and softly"
    std::string GetSpokenSentence() const;                     // returns, for example, "I'll bravely attack the sneaky thief on tiptoe."

    const int ChainIndex;
    const ActiveEventHand ActiveHand;
    const float PreviousChainPower;
    InPlay<RunTimeActionCard> SelectedAcionCard;
    AdverbList SelectedAdverbCards;
    std::vector<InPlay<RunTimeWildCard>> SelectedWildCards;
    TargetList SelectedTargetCards;            // the chosen targets; the primary one comes first
    std::vector<InPlay<RunTimeHeroFinisherCard>> SelectedHeroFinishers;
    std::vector<InPlay<RuntimeMastermindCard>> SelectedMastermindCards;
    std::vector<InPlay<RuntimeNarativeCard>> SelectedNarativeCards;
    ChainList ActiveAdverbChains;
};

class EventRoundDataContainer {
public:
    EventRoundDataContainer(QuenorHeroID hero, int heroHealth, const ActiveEventHand&, bool useHeroFinisherPanels);

    EventRoundChainDataContainer& StartNewActiveChain(const ActiveEventHand&);
    EventRoundChainDataContainer& ActiveChain() const { return *Chains.back(); }
    bool IsThenCardInteractable() const { return Chains.size() == 1 && ActiveChain().IsValidChain(); }
    bool IsPlayButtonInteractable() const { return ActiveChain().IsValidChain(); }
    void ComputeRoundResult();                 // called once, when Play is pressed

    const QuenorHeroID HeroId;                 // the hero who plays this round
    EventRoundResult RoundResult;
    std::vector<std::unique_ptr<EventRoundChainDataContainer>> Chains;

private:
    bool mUseHeroFinisherPanels;
};

struct EventHeroDataContainer {
    QuenorHeroID HeroId{};
    InPlay<RuntimePlayerHeroDeck> RuntimeHeroDeck;
    int ActiveHeroHealth = 3;
};
using EventHeroes = Map<QuenorHeroID, EventHeroDataContainer>;

class ActiveEventDataContainer {
public:
    static constexpr float MaxThreholdValue = 72;              // at this power, the power bar is full
    static constexpr float HeroStartingHealthHealth = 3;

    ActiveEventDataContainer(Designed<NASPickACardEvent>, Model::ActiveEventDeck, QuenorHeroID startingHero, EventHeroes);

    // Deals a new hand. It contains the card of the hinted action.
    void StartNewRound() { StartNewRound(GetHintedAction()); }
    void StartNewRound(std::optional<ActionCardType> hintedAction);
    // Returns the action that the last caption of the round's comic recommends, as in "Use the trombone!". Nullopt if it names none of the
    // hero's actions, or if no round was played.
    std::optional<ActionCardType> GetHintedAction() const;
    void LoadSecondaryHeroDeck(QuenorHeroID);                  // switches to this hero; does nothing if the hero isn't in the event

    int& ActiveHeroHealth() { return hero().ActiveHeroHealth; }
    float GetHeroHealthPercentage01() { return std::clamp(float(ActiveHeroHealth()) / HeroStartingHealthHealth, 0.f, 1.f); }
    const Text& ActiveHeroDeckId() { return hero().RuntimeHeroDeck->DeckUniqueId; }
    const Model::HeroDeckActionAdjectives& HeroDeckActionAdjectives() { return hero().RuntimeHeroDeck->HeroDeckActionAdjectives; }
    const Text& ActiveEventId() const { return EventDesignerData->EventId; }

    // Texts for VARORADebugScreen, a screen for developers. Released games don't contain these functions.
    std::string GetDebugTargetInfoText() const;
    std::string GetDebugActionInfoText() const;
    std::string GetDebugNarrativeCardInfoText() const;

    const Designed<NASPickACardEvent> EventDesignerData;
    Model::ActiveEventDeck ActiveEventDeck;
    QuenorHeroID ActiveHeroId;
    // The heroes of the encounter, by hero id; a hero who takes over gets the remaining health of the previous one.
    EventHeroes EventHerosData;
    std::vector<RuntimeEventTrigger> AvailableEventTriggers;   // in the same order as the event's EventTriggers
    RuntimeEventObjectiveCollection EventObjectiveController;
    std::vector<EventRoundResult> HistoricalRoundResults;      // results of the earlier rounds, the oldest first
    std::unique_ptr<EventRoundDataContainer> ActiveRoundData;
    bool IsOnBoardingEvent = false;                            // true: the tutorial decides when Play can be pressed
    bool IsThenCardLocked = false;

private:
    EventHeroDataContainer& hero() { return EventHerosData[ActiveHeroId]; }
    std::vector<std::string> GetPlayableActionIds();           // ids of the actions that fit at least one undefeated target
};

}
