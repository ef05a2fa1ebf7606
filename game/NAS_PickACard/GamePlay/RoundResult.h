// The result of a round. It is computed when Play is pressed. Then the states of the encounter show its comic panels, apply it to health,
// cards and objectives, and show the damage.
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

struct EventRoundResultPanel {                 // a comic panel that shows what happens in the round
    EventRoundResultPanel(Text panelId, std::vector<EventResultPanelTarget> targets, QuenorHeroID hero);
    std::string ToString() const;              // returns a text for the log
    Text PanelId, ActionID;                    // despite its name, ActionID is the name of the action card
    Text AdverbId;                             // the sentence's first adverb; empty if it has none
    Text Sentence;                             // the complete sentence with all chosen cards
    Text PlaceId;                              // name of the place in the background of the panel; empty: the panel's own background
    // Id of the encounter; needed because some things look different in the comics of some encounters.
    Text EventId;
    QuenorHeroID HeroId;
    std::vector<EventResultPanelTarget> Targets;               // the targets that the player has chosen
    Text VillainId;                            // a villain whom the picture also shows, although the player has chosen only a thing
    List<VARORAPanelDialog> Dialogs;
};

// Returns true if only this encounter uses the panel, as Event_BallGame uses Panel_Street_BallGame_Fly. Returns false for panels that all
// encounters share, such as Panel_Basketball_Idea.
bool IsOwnPanel(const std::string& panelId, const std::string& eventId);

// The result of one chain of cards.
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

    // Adds the result of one chain. The panels show the given hero, who is the one who started the round.
    void Add(EventRoundChainDataContainer&, QuenorHeroID, bool playsHeroFinisherPanels);

    std::vector<EventRoundResultPanel> GetPanels() const;
    Map<int, int> GetEventTriggerIndexs() const;               // for each trigger's index: how often the trigger was signalled
    CardIds GetWildCardsToUnlock() const { return gather(&EventRoundResultAction::WildCardsToUnlock); }
    CardIds GetHeroCardsToUnlock() const { return gather(&EventRoundResultAction::HeroCardsToUnlock); }
    CardIds GetMastermindCardsToUnlock() const { return gather(&EventRoundResultAction::MastermindCardsToUnlock); }
    RuntimeIds GetPlayedSingleUsedCardIds(NASCardType) const;
    int GetEndOfRoundHeroHealth();                             // also updates HeroRecievedDamage

    // These functions are called at the end of the round, in this order.
    void UpdateNarativeCards();
    void UpdatePrimaryTargetsStatus();
    void UpdateTargetsAdjectives();
    void ApplyOnEndOfRoundStausEffectsToTargets();

    const int HeroStartOfRoundHealth;
    Map<std::string, int> TargetsStartOfRoundHealth;           // the keys are the targets' runtime ids
    Map<std::string, InPlay<RunTimeCardNASTarget>> Targets;                    // the targets in the hand, by runtime id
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
