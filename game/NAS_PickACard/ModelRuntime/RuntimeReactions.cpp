#include "game/NAS_PickACard/ModelRuntime/RuntimeReactions.h"

namespace Tarnwick::NASPickACard::ModelRuntime {

namespace {

template<class Runtime, class Record> std::shared_ptr<RuntimeReactionBase> createReaction(const Designed<ReactionBase>& reaction) {
    return std::make_shared<Runtime>(std::static_pointer_cast<const Record>(reaction));
}

}

std::shared_ptr<RuntimeReactionBase> RuntimeReactionBase::GetRuntimeReaction(Designed<ReactionBase> r) {
    switch (r->GetReactionType()) {
    case ReactionType::PlayPanel: return createReaction<RuntimeReactionPlayPanel, ReactionPlayPanel>(r);
    case ReactionType::PlayerTakeDamage: return createReaction<RuntimeReactionPlayerTakeDamage, ReactionPlayerTakeDamage>(r);
    case ReactionType::Unlock_WildCard: return createReaction<RuntimeReactionUnlockWildCard, ReactionUnlockWildCard>(r);
    case ReactionType::Unlock_HeroCard: return createReaction<RuntimeReactionUnlockHeroCard, ReactionUnlockHeroCard>(r);
    case ReactionType::TargetDefets: return createReaction<RuntimeReactionTargetDefets, ReactionTargetDefets>(r);
    case ReactionType::PlayerDefets: return createReaction<RuntimereactionPlayerDefets, ReactionPlayerDefets>(r);
    case ReactionType::Unlock_MastermindCard: return createReaction<RuntimereactionUnlockMastermindCard, ReactionUnlockMastermindCard>(r);
    case ReactionType::Signal_Event_Trigger: return createReaction<RuntimeReactionSignalTrigger, ReactionSignalEventTrigger>(r);
    }
    logError("Unhandled Reaction type in the switch branch");
    return nullptr;
}

Map<ActionResult, RuntimeReactionList> RuntimeReactionBundle::GetRuntimeASR(const Designed<NASReactionSetMap>& sets) {
    Map<ActionResult, RuntimeReactionList> all;
    for (auto& [result, set] : *sets) {
        if (!set) continue;
        auto& reactions = all[result];
        for (auto& reaction : set->Reactions)
            if (auto r = RuntimeReactionBase::GetRuntimeReaction({sets, reaction.get()})) reactions.push_back(std::move(r));
    }
    return all;
}

RuntimeReactionBundle::RuntimeReactionBundle(const Designed<NASReactionBundle>& bundle) : ReactionSetForActions() {
    for (auto& [action, sets] : bundle->ActionReaultSpecificReactionSets) ReactionSetForActions[action] = GetRuntimeASR({bundle, &sets});
}

RuntimeReactionList RuntimeReactionBundle::GetReactionSet(ActionCardType action, ActionResult result) const {
    auto* results = ReactionSetForActions.find(action);
    auto* reactions = results ? results->find(result) : nullptr;
    if (reactions) return *reactions;
    logError(results ? "Error : ActionReactionSet -> Index not found" : "Error : ActionReaultSpecificReactionSets -> Index not found");
    return {};
}

}
