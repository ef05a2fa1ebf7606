// What follows when the hero's action succeeds or fails: a comic panel, damage, an unlocked card, a defeat, a signal to the event.
#pragma once
#include "game/NAS_PickACard/Model/Record.h"

namespace Tarnwick::NASPickACard::Model {

struct ReactionBase : IDataValidation {
    virtual ReactionType GetReactionType() const = 0;
    static Own<ReactionBase> GetPrototype(ReactionType);       // to be filled in
    bool IsValidData(std::string& error) const override { error.clear(); return true; }
    DESCRIBED(ReactionBase);
};

struct ReactionPanel {
    Text DefaultPanel = "";                                    // of VARORAPanelCollection
    Map<TargetCardType, Text> TargetSpecificReactions;         // panels for some kinds of target; an empty one silences the default

    ReactionPanel() = default;
    explicit ReactionPanel(Text panelId);                      // with an entry to fill in for every kind of target
    const Text& GetTargetSpecificPanelId(TargetCardType) const;
    DESCRIBED(ReactionPanel);
};

struct ReactionPlayPanel : ReactionBase {
    ReactionPanel PanelInfo;

    ReactionPlayPanel() = default;
    explicit ReactionPlayPanel(ReactionPanel panel) : PanelInfo(std::move(panel)) {}
    ReactionType GetReactionType() const override { return ReactionType::PlayPanel; }
    bool IsValidData(std::string& error) const override;
    DESCRIBED(ReactionPlayPanel);
};

struct ReactionPlayerTakeDamage : ReactionBase {
    float DamageAmount = 0;                                    // whole points of the hero's health

    explicit ReactionPlayerTakeDamage(float amount = 0) : DamageAmount(amount) {}
    ReactionType GetReactionType() const override { return ReactionType::PlayerTakeDamage; }
    DESCRIBED(ReactionPlayerTakeDamage);
};

struct ReactionUnlockWildCard : ReactionBase {
    Text WildCardId;

    explicit ReactionUnlockWildCard(Text cardId = {}) : WildCardId(std::move(cardId)) {}
    ReactionType GetReactionType() const override { return ReactionType::Unlock_WildCard; }
    bool IsValidData(std::string& error) const override;
    DESCRIBED(ReactionUnlockWildCard);
};

struct ReactionUnlockHeroCard : ReactionBase {
    Text HeroCardId;                                           // of a hero effect card

    explicit ReactionUnlockHeroCard(Text cardId = {}) : HeroCardId(std::move(cardId)) {}
    ReactionType GetReactionType() const override { return ReactionType::Unlock_HeroCard; }
    bool IsValidData(std::string& error) const override;
    DESCRIBED(ReactionUnlockHeroCard);
};

struct ReactionTargetDefets : ReactionBase {
    bool IsTargetDefets = false;

    explicit ReactionTargetDefets(bool isDefeated = false) : IsTargetDefets(isDefeated) {}
    ReactionType GetReactionType() const override { return ReactionType::TargetDefets; }
    DESCRIBED(ReactionTargetDefets);
};

struct ReactionPlayerDefets : ReactionBase {
    ReactionType GetReactionType() const override { return ReactionType::PlayerDefets; }
    DESCRIBED(ReactionPlayerDefets);
};

struct ReactionUnlockMastermindCard : ReactionBase {
    Text MastermindCardId;

    explicit ReactionUnlockMastermindCard(Text cardId = {}) : MastermindCardId(std::move(cardId)) {}
    ReactionType GetReactionType() const override { return ReactionType::Unlock_MastermindCard; }
    bool IsValidData(std::string& error) const override;
    DESCRIBED(ReactionUnlockMastermindCard);
};

struct ReactionSignalEventTrigger : ReactionBase {
    int EventTriggerIndex = -1;                                // into the event's EventTriggers

    explicit ReactionSignalEventTrigger(int index = -1) : EventTriggerIndex(index) {}
    ReactionType GetReactionType() const override { return ReactionType::Signal_Event_Trigger; }
    bool IsValidData(std::string& error) const override;
    DESCRIBED(ReactionSignalEventTrigger);
};

// All that follows one action with one result. Every template but Custom fixes which reactions stand in the set, in which order.
struct NASReactionSetBase : IDataValidation {
    List<Own<ReactionBase>> Reactions = EMPTY;
    Map<ActionCardType, Text> OverrideAdjective;               // what the target is called from then on, by verb

    virtual NASReactionSetTemplateId GetNASReactionSetTemplateId() const = 0;
    bool IsValidData(std::string& error) const override;
    void ResetObject();                                        // the template's reactions, to be filled in
    static Own<NASReactionSetBase> GetPrototype(NASReactionSetTemplateId);
    static Own<NASReactionSetBase> ConvertToCustom(const NASReactionSetBase&);         // the same reactions, and any may be added
    List<Own<ReactionBase>> TryGetReactionOfType(ReactionType) const;                  // empty: there is none
    DESCRIBED(NASReactionSetBase);
};

template<NASReactionSetTemplateId id> struct NASReactionSet : NASReactionSetBase {
    NASReactionSetTemplateId GetNASReactionSetTemplateId() const override { return id; }
};
using NASReactionSetCustom = NASReactionSet<NASReactionSetTemplateId::Custom>;
using NASReactionSetPlayPanels = NASReactionSet<NASReactionSetTemplateId::PlayPanels>;
using NASReactionSetPlayPanelsAndPlayerTakeDamage = NASReactionSet<NASReactionSetTemplateId::PlayPanelsAndPlayerTakeDamage>;
using NASReactionSetPlayPanelsAndWildCard = NASReactionSet<NASReactionSetTemplateId::PlayPanelsAndWildCard>;
using NASReactionSetPlayPanelsAndHeroCard = NASReactionSet<NASReactionSetTemplateId::PlayPanelsAndHeroCard>;
using NASReactionSetPlayPanelAndPlayerDefet = NASReactionSet<NASReactionSetTemplateId::PlayPanelAndPlayerDefeat>;
using NASReactionSetPlayPanelAndMastermindCard = NASReactionSet<NASReactionSetTemplateId::PlayPanelAndUnlockMastermindCard>;

using NASReactionSetMap = Map<ActionResult, Own<NASReactionSetBase>>;

// All reactions of one target.
struct NASReactionBundle : IDataValidation {
    Text ReactionBundleId;
    Map<ActionCardType, NASReactionSetMap> ActionReaultSpecificReactionSets;

    bool IsValidData(std::string& error) const override;
    const NASReactionSetBase* GetReactionSet(ActionCardType, ActionResult) const;      // or none
    static NASReactionBundle CreateNASReactionBundle(Text id);  // a PlayPanels set for every verb and result
    DESCRIBED(NASReactionBundle);
};

// Bundles that events give to targets in place of their own.
struct NASCustomReactionBundleCollection {
    static constexpr auto FILE_NAME = "NASCustomReactionBundleCollection";

    DesignedMap<NASReactionBundle> ReactionCollection = EMPTY;

    Designed<NASReactionBundle> GetReactionById(const std::string& id) const;          // a missing one is logged
    DESCRIBED(NASCustomReactionBundleCollection);
};

}
