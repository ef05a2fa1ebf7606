#include "game/NAS_PickACard/Model/Reactions.h"
#include "engine/core/Describe.h"

namespace Tarnwick::NASPickACard::Model {

DESCRIBE(ReactionPanel, MEMBER(DefaultPanel), MEMBER(TargetSpecificReactions))
DESCRIBE(ReactionPlayPanel, BASE(ReactionBase), MEMBER(PanelInfo))
DESCRIBE(ReactionPlayerTakeDamage, BASE(ReactionBase), MEMBER(DamageAmount))
DESCRIBE(ReactionUnlockWildCard, BASE(ReactionBase), MEMBER(WildCardId))
DESCRIBE(ReactionUnlockHeroCard, BASE(ReactionBase), MEMBER(HeroCardId))
DESCRIBE(ReactionTargetDefets, BASE(ReactionBase), MEMBER(IsTargetDefets))
DESCRIBE(ReactionPlayerDefets, BASE(ReactionBase))
DESCRIBE(ReactionUnlockMastermindCard, BASE(ReactionBase), MEMBER(MastermindCardId))
DESCRIBE(ReactionSignalEventTrigger, BASE(ReactionBase), MEMBER(EventTriggerIndex))
DESCRIBE(ReactionBase, DERIVED(ReactionPlayPanel), DERIVED(ReactionPlayerTakeDamage), DERIVED(ReactionUnlockWildCard),
    DERIVED(ReactionUnlockHeroCard), DERIVED(ReactionTargetDefets), DERIVED(ReactionPlayerDefets), DERIVED(ReactionUnlockMastermindCard),
    DERIVED(ReactionSignalEventTrigger))

DESCRIBE(NASReactionSetCustom, BASE(NASReactionSetBase))
DESCRIBE(NASReactionSetPlayPanels, BASE(NASReactionSetBase))
DESCRIBE(NASReactionSetPlayPanelsAndPlayerTakeDamage, BASE(NASReactionSetBase))
DESCRIBE(NASReactionSetPlayPanelsAndWildCard, BASE(NASReactionSetBase))
DESCRIBE(NASReactionSetPlayPanelsAndHeroCard, BASE(NASReactionSetBase))
DESCRIBE(NASReactionSetPlayPanelAndPlayerDefet, BASE(NASReactionSetBase))
DESCRIBE(NASReactionSetPlayPanelAndMastermindCard, BASE(NASReactionSetBase))
DESCRIBE(NASReactionSetBase, MEMBER(Reactions), MEMBER(OverrideAdjective), DERIVED(NASReactionSetCustom), DERIVED(NASReactionSetPlayPanels),
    DERIVED(NASReactionSetPlayPanelsAndPlayerTakeDamage), DERIVED(NASReactionSetPlayPanelsAndWildCard),
    DERIVED(NASReactionSetPlayPanelsAndHeroCard), DERIVED(NASReactionSetPlayPanelAndPlayerDefet),
    DERIVED(NASReactionSetPlayPanelAndMastermindCard))
DESCRIBE(NASReactionBundle, MEMBER(ReactionBundleId), MEMBER(ActionReaultSpecificReactionSets))
DESCRIBE(NASCustomReactionBundleCollection, MEMBER(ReactionCollection))

ReactionPanel::ReactionPanel(Text panelId) : DefaultPanel(std::move(panelId)) {
    for (auto kind : valuesOf<TargetCardType>()) TargetSpecificReactions[kind] = "";
}

const Text& ReactionPanel::GetTargetSpecificPanelId(TargetCardType type) const {
    auto* specific = TargetSpecificReactions.find(type);
    return specific ? *specific : DefaultPanel;
}

namespace {

// Returns the reactions that this template prescribes, in order.
const std::vector<ReactionType>& reactionsOf(NASReactionSetTemplateId id) {
    using enum ReactionType;
    static const std::vector<ReactionType> all[] = {           // one list for each NASReactionSetTemplateId, in the same order
        {},
        {PlayPanel, TargetDefets},
        {PlayPanel, PlayerTakeDamage, TargetDefets},
        {PlayPanel, Unlock_WildCard, TargetDefets},
        {PlayPanel, Unlock_HeroCard, TargetDefets},
        {PlayPanel, PlayerDefets},
        {PlayPanel, Unlock_MastermindCard, TargetDefets},
    };
    return all[std::size_t(id)];
}

}

Own<ReactionBase> ReactionBase::GetPrototype(ReactionType type) {
    switch (type) {
    case ReactionType::PlayPanel: return own<ReactionPlayPanel>(ReactionPanel(""));
    case ReactionType::PlayerTakeDamage: return own<ReactionPlayerTakeDamage>();
    case ReactionType::Unlock_WildCard: return own<ReactionUnlockWildCard>("");
    case ReactionType::Unlock_HeroCard: return own<ReactionUnlockHeroCard>("");
    case ReactionType::TargetDefets: return own<ReactionTargetDefets>();
    case ReactionType::PlayerDefets: return own<ReactionPlayerDefets>();
    case ReactionType::Unlock_MastermindCard: return own<ReactionUnlockMastermindCard>("");
    case ReactionType::Signal_Event_Trigger: return own<ReactionSignalEventTrigger>();
    }
    return nullptr;
}

void NASReactionSetBase::ResetObject() {
    Reactions = {};
    for (auto type : reactionsOf(GetNASReactionSetTemplateId())) Reactions.push_back(ReactionBase::GetPrototype(type));
}

bool NASReactionSetBase::IsValidData(std::string& error) const {
    using enum NASReactionSetTemplateId;
    error.clear();
    auto id = GetNASReactionSetTemplateId();
    auto& requiredTypes = reactionsOf(id);
    if (id != Custom && !std::ranges::equal(Reactions, requiredTypes, {}, [](auto& r) { return r->GetReactionType(); })) {
        error = "Reqire " + std::to_string(requiredTypes.size()) + " reactions";
        return false;
    }
    if (id == PlayPanelAndPlayerDefeat) return true;
    if (id == PlayPanels) {
        if (isBlank(static_cast<const ReactionPlayPanel&>(*Reactions[0]).PanelInfo.DefaultPanel)) error = "Missing default panel id";
        return error.empty();
    }
    for (auto& reaction : Reactions) if (!reaction->IsValidData(error)) return false;
    if (id == PlayPanelAndUnlockMastermindCard) {
        if (OverrideAdjective.empty()) error = "Override adjective data is missing";
        for (auto& [action, adjective] : OverrideAdjective)
            if (adjective.empty() && error.empty()) error = "Override adjective for action " + std::string(nameOf(action)) + " is missing";
    }
    return error.empty();
}

Own<NASReactionSetBase> NASReactionSetBase::GetPrototype(NASReactionSetTemplateId id) {
    Own<NASReactionSetBase> set;
    switch (id) {
    case NASReactionSetTemplateId::PlayPanels: set = own<NASReactionSetPlayPanels>(); break;
    case NASReactionSetTemplateId::PlayPanelsAndPlayerTakeDamage: set = own<NASReactionSetPlayPanelsAndPlayerTakeDamage>(); break;
    case NASReactionSetTemplateId::PlayPanelsAndWildCard: set = own<NASReactionSetPlayPanelsAndWildCard>(); break;
    case NASReactionSetTemplateId::PlayPanelsAndHeroCard: set = own<NASReactionSetPlayPanelsAndHeroCard>(); break;
    case NASReactionSetTemplateId::PlayPanelAndPlayerDefeat: set = own<NASReactionSetPlayPanelAndPlayerDefet>(); break;
    case NASReactionSetTemplateId::PlayPanelAndUnlockMastermindCard: set = own<NASReactionSetPlayPanelAndMastermindCard>(); break;
    case NASReactionSetTemplateId::Custom: set = own<NASReactionSetCustom>(); break;
    }
    set->ResetObject();
    return set;
}

Own<NASReactionSetBase> NASReactionSetBase::ConvertToCustom(const NASReactionSetBase& set) {
    Own<NASReactionSetBase> custom = own<NASReactionSetCustom>();
    custom->Reactions = set.Reactions;
    return custom;
}

List<Own<ReactionBase>> NASReactionSetBase::TryGetReactionOfType(ReactionType type) const {
    List<Own<ReactionBase>> matched;
    for (auto& reaction : Reactions) if (reaction && reaction->GetReactionType() == type) matched.push_back(reaction);
    return matched;
}

bool NASReactionBundle::IsValidData(std::string& error) const {
    error = ActionReaultSpecificReactionSets.isNone() ? "Reaction set is null" : "";
    for (auto& [action, sets] : ActionReaultSpecificReactionSets)
        for (auto& [result, set] : sets) {
            if (!set) error = "i2.Value == null";
            if (!set || !set->IsValidData(error)) return false;
        }
    return error.empty();
}

const NASReactionSetBase* NASReactionBundle::GetReactionSet(ActionCardType action, ActionResult result) const {
    auto* sets = ActionReaultSpecificReactionSets.find(action);
    auto* set = sets ? sets->find(result) : nullptr;
    return set ? set->get() : nullptr;
}

NASReactionBundle NASReactionBundle::CreateNASReactionBundle(Text id) {
    NASReactionBundle bundle;
    bundle.ReactionBundleId = std::move(id);
    for (auto action : valuesOf<ActionCardType>())
        for (auto result : valuesOf<ActionResult>())
            bundle.ActionReaultSpecificReactionSets[action][result] = NASReactionSetBase::GetPrototype(
                NASReactionSetTemplateId::PlayPanels);
    return bundle;
}

Designed<NASReactionBundle> NASCustomReactionBundleCollection::GetReactionById(const std::string& id) const {
    auto found = lookUp(ReactionCollection, id);
    if (!found) logError("NAS Designerdata does not contain custom reaction with unique id = " + id);
    return found;
}

}
