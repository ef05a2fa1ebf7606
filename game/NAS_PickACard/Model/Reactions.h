// Reactions to the hero's action when it succeeds or fails: a comic panel, damage, an unlocked card, a defeat, or a signal to the event.
#pragma once
#include "game/NAS_PickACard/Model/Record.h"

namespace Tarnwick::NASPickACard::Model {

struct ReactionBase : IDataValidation {
    virtual ReactionType GetReactionType() const = 0;
    static Own<ReactionBase> GetPrototype(ReactionType);       // returns a reaction with default values, to be filled in
    DESCRIBED(ReactionBase);
};

struct ReactionPanel {
    Text DefaultPanel = "";                                    // id of a panel in VARORAPanelCollection
    Map<TargetCardType, Text> TargetSpecificReactions = NONE;  // other panels for some kinds of target; an empty id is an error

    ReactionPanel() = default;
    explicit ReactionPanel(Text panelId);                      // adds an empty panel id for every kind of target, to be filled in
    const Text& GetTargetSpecificPanelId(TargetCardType) const;
    DESCRIBED(ReactionPanel);
};

struct ReactionPlayPanel : ReactionBase {
    ReactionPanel PanelInfo;

    ReactionPlayPanel() = default;
    explicit ReactionPlayPanel(ReactionPanel panel) : PanelInfo(std::move(panel)) {}
    ReactionType GetReactionType() const override { return ReactionType::PlayPanel; }
    bool IsValidData(std::string& error) const override {
        return require(error, !PanelInfo.DefaultPanel.empty(), "Reacation Default panel is null");
    }
    DESCRIBED(ReactionPlayPanel);
};

struct ReactionPlayerTakeDamage : ReactionBase {
    float DamageAmount = 0;                                    // points of the hero's health; only whole points count

    explicit ReactionPlayerTakeDamage(float amount = 0) : DamageAmount(amount) {}
    ReactionType GetReactionType() const override { return ReactionType::PlayerTakeDamage; }
    DESCRIBED(ReactionPlayerTakeDamage);
};

struct ReactionUnlockWildCard : ReactionBase {
    Text WildCardId;

    explicit ReactionUnlockWildCard(Text cardId = {}) : WildCardId(std::move(cardId)) {}
    ReactionType GetReactionType() const override { return ReactionType::Unlock_WildCard; }
    bool IsValidData(std::string& error) const override { return require(error, !isBlank(WildCardId), "Reaction Error - WildCardId"); }
    DESCRIBED(ReactionUnlockWildCard);
};

struct ReactionUnlockHeroCard : ReactionBase {
    Text HeroCardId;                                           // id of the hero effect card that this reaction unlocks

    explicit ReactionUnlockHeroCard(Text cardId = {}) : HeroCardId(std::move(cardId)) {}
    ReactionType GetReactionType() const override { return ReactionType::Unlock_HeroCard; }
    bool IsValidData(std::string& error) const override { return require(error, !isBlank(HeroCardId), "Reaction Error - Hero card Id"); }
    DESCRIBED(ReactionUnlockHeroCard);
};

struct ReactionTargetDefets : ReactionBase {
    bool IsTargetDefets = false;

    explicit ReactionTargetDefets(bool isDefeated = false) : IsTargetDefets(isDefeated) {}
    ReactionType GetReactionType() const override { return ReactionType::TargetDefets; }
    DESCRIBED(ReactionTargetDefets);
};

struct ReactionPlayerDefets : ReactionBase {                   // has no effect: the hero can only lose by damage or failed objectives
    ReactionType GetReactionType() const override { return ReactionType::PlayerDefets; }
    DESCRIBED(ReactionPlayerDefets);
};

struct ReactionUnlockMastermindCard : ReactionBase {
    Text MastermindCardId;

    explicit ReactionUnlockMastermindCard(Text cardId = {}) : MastermindCardId(std::move(cardId)) {}
    ReactionType GetReactionType() const override { return ReactionType::Unlock_MastermindCard; }
    bool IsValidData(std::string& error) const override {
        return require(error, !isBlank(MastermindCardId), "Reaction Error - MastermindId");
    }
    DESCRIBED(ReactionUnlockMastermindCard);
};

struct ReactionSignalEventTrigger : ReactionBase {
    int EventTriggerIndex = -1;                                // index in the event's EventTriggers

    explicit ReactionSignalEventTrigger(int index = -1) : EventTriggerIndex(index) {}
    ReactionType GetReactionType() const override { return ReactionType::Signal_Event_Trigger; }
    bool IsValidData(std::string& error) const override {
        return require(error, EventTriggerIndex != -1, "Not valid signal event Trigger index");
    }
    DESCRIBED(ReactionSignalEventTrigger);
};

// All reactions to one verb, either for the case that it succeeds, or for the case that it fails. Each set is based on a template, which
// prescribes the reactions and their order. The template Custom allows any reactions.
struct NASReactionSetBase : IDataValidation {
    List<Own<ReactionBase>> Reactions;
    Map<ActionCardType, Text> OverrideAdjective = NONE;      // for each verb: id of the adjective that the target has after these reactions

    virtual NASReactionSetTemplateId GetNASReactionSetTemplateId() const = 0;
    bool IsValidData(std::string& error) const override;
    void ResetObject();                                        // replaces the reactions with the template's default ones, to be filled in
    static Own<NASReactionSetBase> GetPrototype(NASReactionSetTemplateId);
    // Returns a Custom set with the same reactions, to which any other reactions can be added. It doesn't copy OverrideAdjective.
    static Own<NASReactionSetBase> ConvertToCustom(const NASReactionSetBase&);
    List<Own<ReactionBase>> TryGetReactionOfType(ReactionType) const;                  // empty if the set has no such reaction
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
    Map<ActionCardType, NASReactionSetMap> ActionReaultSpecificReactionSets = NONE;

    bool IsValidData(std::string& error) const override;
    const NASReactionSetBase* GetReactionSet(ActionCardType, ActionResult) const;      // null if the bundle has no such set
    static NASReactionBundle CreateNASReactionBundle(Text id);  // returns a bundle with a PlayPanels set for every verb and result
    DESCRIBED(NASReactionBundle);
};

// Reaction bundles with which events replace a target's own reactions.
struct NASCustomReactionBundleCollection {
    static constexpr auto FILE_NAME = "NASCustomReactionBundleCollection";

    DesignedMap<NASReactionBundle> ReactionCollection;

    Designed<NASReactionBundle> GetReactionById(const std::string& id) const;          // for an unknown id, logs an error and returns null
    DESCRIBED(NASCustomReactionBundleCollection);
};

}
