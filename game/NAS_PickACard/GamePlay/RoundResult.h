// What a round did. It is worked out when Play is pressed, and then told (panels), applied (health, cards, objectives) and shown
// (damage), step by step, by the states of the encounter.
#pragma once
#include "game/NAS_PickACard/Model/Panels.h"
#include "game/NAS_PickACard/ModelRuntime/RunTimeCardNASTarget.h"

enum class QuenorHeroID : int;

namespace Tarnwick::NASPickACard::GamePlay {

using namespace Model;

class EventRoundChainDataContainer;
using TargetList = std::vector<InPlay<RunTimeCardNASTarget>>;
using RuntimeIds = std::vector<std::string>;
using CardIds = std::vector<std::string>;

struct EventResultPanelTarget { Text TargetID; TargetCardType TargetType{}; };

struct EventRoundResultPanel {                 // a comic panel that the round asks for
    EventRoundResultPanel(Text panelId, std::vector<EventResultPanelTarget> targets, QuenorHeroID hero);
    std::string ToString() const;              // for makers
    Text PanelId, ActionID;                    // the verb that was played
    Text AdverbId;                             // how it was done: the sentence's first adverb, or none
    Text Sentence;                             // all that the player chose
    Text PlaceId;                              // where the run is; none: the panel's own place
    Text EventId;                              // a thing may look otherwise in one encounter
    QuenorHeroID HeroId;
    std::vector<EventResultPanelTarget> Targets;
    List<VARORAPanelDialog> Dialogs;
};

// One chain's part in it.
struct EventRoundResultAction {
    int ActionIndex = 0;
    InPlay<RunTimeActionCard> ActionPerformed;
    Model::ActionResult ActionResult{};
    TargetList TargetsInteracted;

    int DamageToHero = 0;
    std::optional<float> DamageToPrimaryTarget;
    bool IsPrimaryTargetDefets = false, IsPlayerDefet = false;
    CardIds WildCardsToUnlock, HeroCardsToUnlock, MastermindCardsToUnlock;
    Map<NASCardType, RuntimeIds> UsedSingleUsableCardsId;
    std::vector<InPlay<RuntimeNarativeCard>> NarativeCardsNotUsed;
    std::vector<InPlay<RuntimeTargetStatusEffectBase>> PrimaryTargetStatusEffects;
    std::vector<EventRoundResultPanel> PanelsUnlocked;
    std::optional<int> TriggerSignalIndex;

    const InPlay<RunTimeCardNASTarget>& PrimaryTarget() const { return TargetsInteracted.front(); }
    bool HasSecondaryTarget() const { return TargetsInteracted.size() > 1; }
};

class EventRoundResult {
public:
    EventRoundResult(int heroHealth, const CardList& targets);

    // The hero who began the round stands in its panels.
    void Add(EventRoundChainDataContainer&, QuenorHeroID, bool playsHeroFinisherPanels);

    std::vector<EventRoundResultPanel> GetPanels() const;
    Map<int, int> GetEventTriggerIndexs() const;               // how often each was signalled
    CardIds GetWildCardsToUnlock() const { return gather(&EventRoundResultAction::WildCardsToUnlock); }
    CardIds GetHeroCardsToUnlock() const { return gather(&EventRoundResultAction::HeroCardsToUnlock); }
    CardIds GetMastermindCardsToUnlock() const { return gather(&EventRoundResultAction::MastermindCardsToUnlock); }
    RuntimeIds GetPlayedSingleUsedCardIds(NASCardType) const;
    int GetEndOfRoundHeroHealth();

    // At the end of the round, in this order
    void UpdateNarativeCards();
    void UpdatePrimaryTargetsStatus();
    void UpdateTargetsAdjectives();
    void ApplyOnEndOfRoundStausEffectsToTargets();

    const int HeroStartOfRoundHealth;
    Map<std::string, int> TargetsStartOfRoundHealth = EMPTY;   // by runtime id
    Map<std::string, InPlay<RunTimeCardNASTarget>> Targets = EMPTY;            // of the hand, by runtime id
    std::vector<EventRoundResultAction> ActionPerformed;
    bool HeroRecievedDamage = false, HeroDealtDamage = false;

private:
    template<class T> std::vector<T> gather(std::vector<T> EventRoundResultAction::* list) const {
        std::vector<T> all;
        for (auto& action : ActionPerformed) all.insert(all.end(), (action.*list).begin(), (action.*list).end());
        return all;
    }
};

}
