// Reactions in play. They take their values from the designer records, and add the state that changes during an encounter: whether a
// reaction is disabled, and whether it has already unlocked its card.
#pragma once
#include "game/NAS_PickACard/Model/Reactions.h"

namespace Tarnwick::NASPickACard::ModelRuntime {

using namespace Model;

class RuntimeReactionBase {
public:
    virtual ~RuntimeReactionBase() = default;
    ReactionType GetReactionType() const { return mRecord->GetReactionType(); }
    static std::shared_ptr<RuntimeReactionBase> GetRuntimeReaction(Designed<ReactionBase>);

    bool IsTemporarlyDisabled = false;         // true: this reaction is skipped when a round's reactions are applied

protected:
    explicit RuntimeReactionBase(Designed<ReactionBase> record) : mRecord(std::move(record)) {}
private:
    Designed<ReactionBase> mRecord;
};

struct RuntimeReactionPlayPanel : RuntimeReactionBase {
    explicit RuntimeReactionPlayPanel(Designed<ReactionPlayPanel> r) : RuntimeReactionBase(r), PanelInfo(r->PanelInfo) {}
    const ReactionPanel& PanelInfo;
};

struct RuntimeReactionPlayerTakeDamage : RuntimeReactionBase {
    explicit RuntimeReactionPlayerTakeDamage(Designed<ReactionPlayerTakeDamage> r)
        : RuntimeReactionBase(r), DamageAmount(r->DamageAmount) {}
    const float DamageAmount;
};

struct RuntimeReactionTargetDefets : RuntimeReactionBase {
    explicit RuntimeReactionTargetDefets(Designed<ReactionTargetDefets> r) : RuntimeReactionBase(r), IsTargetDefets(r->IsTargetDefets) {}
    const bool IsTargetDefets;
};

struct RuntimereactionPlayerDefets : RuntimeReactionBase {
    explicit RuntimereactionPlayerDefets(Designed<ReactionPlayerDefets> r) : RuntimeReactionBase(r) {}
};

struct RuntimeReactionSignalTrigger : RuntimeReactionBase {
    explicit RuntimeReactionSignalTrigger(Designed<ReactionSignalEventTrigger> r) : RuntimeReactionBase(r), DesignerData(*r) {}
    // Marks the signal as sent, which prevents further ones; never called, so the reaction can signal in each round
    void TriggerSignal() { IsTriggerd = true; }
    const ReactionSignalEventTrigger& DesignerData;
    bool IsTriggerd = false;
};

// Base class of the reactions that unlock a card. Each of these reactions unlocks its card only once.
struct CardUnlockableRuntimeReactionBase : RuntimeReactionBase {
    bool CanUnlockCard() const { return UnlockedCount == 0; }
    const Text CardId;
    int UnlockedCount = 0;
protected:
    CardUnlockableRuntimeReactionBase(Designed<ReactionBase> r, Text cardId)
        : RuntimeReactionBase(std::move(r)), CardId(std::move(cardId)) {}
};
struct RuntimeReactionUnlockWildCard : CardUnlockableRuntimeReactionBase {
    explicit RuntimeReactionUnlockWildCard(Designed<ReactionUnlockWildCard> r) : CardUnlockableRuntimeReactionBase(r, r->WildCardId) {}
};
struct RuntimeReactionUnlockHeroCard : CardUnlockableRuntimeReactionBase {
    explicit RuntimeReactionUnlockHeroCard(Designed<ReactionUnlockHeroCard> r) : CardUnlockableRuntimeReactionBase(r, r->HeroCardId) {}
};
struct RuntimereactionUnlockMastermindCard : CardUnlockableRuntimeReactionBase {
    explicit RuntimereactionUnlockMastermindCard(Designed<ReactionUnlockMastermindCard> r)
        : CardUnlockableRuntimeReactionBase(r, r->MastermindCardId) {}
};

using RuntimeReactionList = std::vector<std::shared_ptr<RuntimeReactionBase>>;

// All reactions of one target in one encounter.
class RuntimeReactionBundle {
public:
    RuntimeReactionBundle() = default;
    explicit RuntimeReactionBundle(const Designed<NASReactionBundle>&);

    // If there is no such set, logs an error and returns an empty list
    RuntimeReactionList GetReactionSet(ActionCardType, ActionResult) const;

    // Creates the reactions for these sets, which are part of a larger record. The reactions keep the whole record in memory.
    static Map<ActionResult, RuntimeReactionList> GetRuntimeASR(const Designed<NASReactionSetMap>&);

    Map<ActionCardType, Map<ActionResult, RuntimeReactionList>> ReactionSetForActions;
};

}
