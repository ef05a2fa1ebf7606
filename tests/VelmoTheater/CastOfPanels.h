// Finds the characters and things that can take part in a panel of the card game, from the game's tables.
#pragma once
#include "engine/resources/Resources.h"
#include "game/NAS_PickACard/Controller/DesignerDataFiles.h"
#include "game/NAS_PickACard/GamePlay/RoundResult.h"
#include "tests/VelmoTheater/CardPanel.h"
#include <map>
#include <set>
#include <string>
#include <vector>

// Returns for each panel id the groups of characters and things that the panel can show besides the hero. If no target's reaction uses the
// panel or its stage, the name in the panel's id decides, such as "Grandma" in Panel_Grandma_Chat. If there is no such character or thing,
// returns the character Grizzle or the thing Kettle.
inline std::map<std::string, std::set<std::vector<std::string>>> castOfPanels() {
    using namespace Tarnwick::NASPickACard;
    using namespace Tarnwick::NASPickACard::Model;
    std::map<std::string, std::set<std::vector<std::string>>> all;
    auto targets = Controller::TargetCardsController::LoadData();
    auto bundles = Controller::NASCustomReactionBundleController::LoadData();
    auto events = Controller::NASPickACardEventController::LoadData();
    auto nameOf = [](const Text& id) { return id.str().substr(id.str().find('_') + 1); };

    auto add = [&](const ReactionPanel& panel, const TargetCard& first, const Text& firstId, const TargetCard* second, const Text& secondId,
                   const std::string& verbName) {
        auto& valid = second ? *second : first;
        auto* specific = panel.TargetSpecificReactions.find(valid.TypeOfNPC);
        std::vector<std::string> targetNames{nameOf(firstId)};
        if (second) targetNames.push_back(nameOf(secondId));
        if (auto& id = specific ? *specific : panel.DefaultPanel; !id.empty()) all[id.str()].insert(targetNames);
        all["Panel_Say_" + verbName].insert(targetNames);      // each round begins with the panel of the verb
    };
    for (auto& [eventId, event] : events.NASEvents)
        for (auto& place : event->TargetIds) {
            auto first = lookUp(targets.CardCollection, place.TargetId.str());
            auto own = place.IsReactionSetOverridden ? bundles.GetReactionById(place.OverridenReactionSetId) : nullptr;
            if (!first) continue;
            for (auto& [verb, sets] : (own ? *own : first->DefaultReactions).ActionReaultSpecificReactionSets)
                for (auto& [result, set] : sets)
                    for (auto& reaction : set->Reactions) {
                        auto* panel = dynamic_cast<const ReactionPlayPanel*>(reaction.get());
                        if (!panel) continue;
                        auto name = std::string(::nameOf(verb));
                        auto& id = panel->PanelInfo.DefaultPanel;
                        // After a sentence with only a thing, the encounter's own panels also show the villain.
                        bool canShowVillain = IsThing(first->TypeOfNPC) && GamePlay::IsOwnPanel(id, eventId);
                        bool canVillainBeGone = !event->EventTriggers.empty();         // defeated, before a friend continues
                        bool canBeAlone = verb != ActionCardType::Give;
                        for (auto& other : event->TargetIds) {
                            auto second = lookUp(targets.CardCollection, other.TargetId.str());
                            if (!second || other.TargetId == place.TargetId) continue;
                            bool showsVillain = canShowVillain && IsEnemy(second->TypeOfNPC);
                            if (verb == ActionCardType::Throw || verb == ActionCardType::Give)
                                add(panel->PanelInfo, *first, place.TargetId, second.get(), other.TargetId, name);
                            else if (showsVillain) all[id.str()].insert({nameOf(place.TargetId), nameOf(other.TargetId)});
                            if (showsVillain && !canVillainBeGone) canBeAlone = false;
                        }
                        if (canBeAlone) add(panel->PanelInfo, *first, place.TargetId, nullptr, {}, name);
                        else if (verb != ActionCardType::Give) all["Panel_Say_" + name].insert({nameOf(place.TargetId)});
                    }
        }
    for (auto& [id, panel] : Controller::VARORAPanelCollectionController::LoadData().CardCollection) {
        if (all.contains(id)) continue;
        if (auto first = all.find(withoutVersion(id)); first != all.end()) {
            all[id] = first->second;
            continue;
        }
        auto name = id.substr(6, id.find('_', 6) - 6);
        bool isKnown = hasResource("VelmoTheater/Props/" + name, ".xml")
            || hasResource("VelmoTheater/Characters/" + name + "_Theatre_Rig", ".xml");
        all[id].insert({isKnown ? name : id.find("Thing") != id.npos ? "Kettle" : "Grizzle"});
    }
    return all;
}

inline std::vector<std::string> withHero(const std::string& hero, const std::set<std::vector<std::string>>& casts) {
    std::vector<std::string> actors{hero};
    actors.insert(actors.end(), casts.begin()->begin(), casts.begin()->end());
    return actors;
}
