// A running encounter in numbers: its heroes and their health, its deck, objectives and triggers, and the round being played. A
// round is a chain of chosen cards (or several; play opens only one). Nothing of it is saved.
#pragma once
#include "game/NAS_PickACard/GamePlay/AdverbChains.h"
#include "game/NAS_PickACard/GamePlay/Objectives.h"
#include "game/NAS_PickACard/GamePlay/RoundResult.h"
#include "game/NAS_PickACard/ModelRuntime/ActiveDecks.h"

namespace Tarnwick::NASPickACard::GamePlay {

// The cards chosen from one hand, and what they are worth:
//
//   power = bonus of the adverb chains + action x finishers x (adverbs, wild, narrative and mastermind cards)
//
// where what is missing counts as 1. It succeeds when it reaches the full health (or, for clever actions, the resolve) of the
// first target.
class EventRoundChainDataContainer {
public:
    EventRoundChainDataContainer(int chainIndex, ActiveEventHand hand, float previousChainPower)
        : ChainIndex(chainIndex), ActiveHand(std::move(hand)), PreviousChainPower(previousChainPower) {}

    bool IsValidChain() const;                 // it can be played
    std::optional<float> TryGetPassThreholdValue() const;      // none without a target or an action
    std::optional<float> TryGetCurrentHeroPower() const;       // none without an action
    bool IsActionSuccess() const;
    float GetMultipicationPoolValue() const;
    float GetAdverbChainPower() const;

    std::vector<EventResultPanelTarget> GetSeletedTargetCards() const;
    std::vector<InPlay<RuntimeNarativeCard>> GetListOfUnPlayedNarativeCards() const;
    std::string GetSentenceBuilderText() const;                // "I WILL Attack THE sneaky thief"
    std::string GetSpokenSentence() const;                     // "I'll bravely attack the sneaky thief on tiptoe."

    const int ChainIndex;
    const ActiveEventHand ActiveHand;
    const float PreviousChainPower;
    InPlay<RunTimeActionCard> SelectedAcionCard;
    AdverbList SelectedAdverbCards;
    std::vector<InPlay<RunTimeWildCard>> SelectedWildCards;
    TargetList SelectedTargetCards;            // the primary one first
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
    void ComputeRoundResult();                 // once, when Play is pressed

    const QuenorHeroID HeroId;                 // who plays it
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
    static constexpr float MaxThreholdValue = 72;              // the power that fills the bar
    static constexpr float HeroStartingHealthHealth = 3;

    ActiveEventDataContainer(Designed<NASPickACardEvent>, Model::ActiveEventDeck, QuenorHeroID startingHero, EventHeroes);

    void StartNewRound();
    void LoadSecondaryHeroDeck(QuenorHeroID);                  // the hero plays from now on; nothing for one who isn't in the event

    int& ActiveHeroHealth() { return hero().ActiveHeroHealth; }
    float GetHeroHealthPercentage01() { return std::clamp(float(ActiveHeroHealth()) / HeroStartingHealthHealth, 0.f, 1.f); }
    const Text& ActiveHeroDeckId() { return hero().RuntimeHeroDeck->DeckUniqueId; }
    const Model::HeroDeckActionAdjectives& HeroDeckActionAdjectives() { return hero().RuntimeHeroDeck->HeroDeckActionAdjectives; }
    const Text& ActiveEventId() const { return EventDesignerData->EventId; }

    // For developers
    std::string GetDebugTargetInfoText() const;
    std::string GetDebugActionInfoText() const;
    std::string GetDebugNarrativeCardInfoText() const;

    const Designed<NASPickACardEvent> EventDesignerData;
    Model::ActiveEventDeck ActiveEventDeck;
    QuenorHeroID ActiveHeroId;
    EventHeroes EventHerosData;                                // each keeps its own health
    std::vector<RuntimeEventTrigger> AvailableEventTriggers;   // by the event's own numbers
    RuntimeEventObjectiveCollection EventObjectiveController;
    std::vector<EventRoundResult> HistoricalRoundResults;      // oldest first
    std::unique_ptr<EventRoundDataContainer> ActiveRoundData;
    bool IsOnBoardingEvent = false;                            // the tutorial tells when Play can be pressed
    bool IsThenCardLocked = false;

private:
    EventHeroDataContainer& hero() { return EventHerosData[ActiveHeroId]; }
    std::vector<std::string> ActionsThatCanBeSaid();           // to somebody who is left
};

}
