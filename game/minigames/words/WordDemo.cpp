#include "game/minigames/words/WordDemo.h"
#include "engine/core/Host.h"
#include "engine/core/Log.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/kernel/ListExtensions.h"
#include "game/nas/ActionPanelVariables.h"
#include "game/nas/RoomObjects.h"
#include "game/nas/VerbInLine.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/nas/mode/NASPanelBuilder.h"
#include <algorithm>
#include <cctype>

using namespace Tarnwick::NAS;
using Store = NASObjectDataHandler;

namespace {

constexpr auto DEFAULT_ACTION = "Throw";

// A verb is done as it is; an adverb needs one that it suits, and that makes a whole sentence without a second thing.
std::string actionFor(const CoreWord& core) {
    if (core.Type == SynonymType::Verb) return core.ID;
    std::string found;
    for (auto& action : Store::GetActions()) {
        if (action->IsDisabled || !std::ranges::any_of(action->Adverbs, [&](auto& adverb) { return adverb == core.ID; })) continue;
        if (action->TargetType != TargetType::All) return action->ID;
        if (found.empty()) found = action->ID.str();
    }
    return found.empty() ? DEFAULT_ACTION : found;
}

// Something that this can be done with; none, when no room has it.
Store::Found<GenericObject> objectFor(const std::string& action) {
    Store::Records<GenericObject> fitting;
    for (auto& object : Store::GetGenericObjects())
        if (std::ranges::any_of(object->States, [&](auto& state) { return state.ActionExists(action); })) fitting.push_back(object);
    if (!fitting.empty()) return RandomItem(fitting);
    logWarning("Can't find a generic object associated with action [" + action + "]");
    return nullptr;
}

}

WordDemo MakeWordDemo(const std::string& word, const CoreWord& core) {
    auto actionId = actionFor(core);
    auto heroes = HeroSettingsManager::Get();
    ActionPanelVariables panel;
    panel.Action = actionId;
    panel.ActionSynonym = core.Type == SynonymType::Verb ? word : actionId;
    panel.AdverbCategory = Store::GetCategoryOfCoreSynonym(word);
    panel.Characters = {heroes ? heroes->GetHeroTheatreID() : std::string(HeroSettingsManager::DefaultHeroID) + "_Theatre_Rig"};
    panel.Success = true;

    std::string what = "it";
    auto object = objectFor(actionId);
    auto unique = object ? Store::GetRandomUniqueObject(object->States.front().ObjectTags, {}) : nullptr;
    if (unique) {
        auto& name = unique->Name.str();
        bool isSomebody = std::isupper(static_cast<unsigned char>(name[0]));
        what = isSomebody ? name : "the " + name;
        if (object->IsCharacter) {
            panel.Characters.push_back(unique->ID.str() + "_Theatre_Rig");
        } else {
            panel.UsedObjects = {unique->ID};
            panel.ObjectStates = {object->States.front().StateID};
            panel.Footprints = {object->States.front().Footprint};
            panel.Heights = {object->States.front().Height};
        }
    }
    auto shown = "<b><color=rust>" + InSentence(word) + "</color></b>" + (core.Type == SynonymType::Verb ? "" : " " + InSentence(actionId));
    auto verb = Store::GetActionByID(actionId);
    return {"I'll " + (verb ? VerbInLine(*verb, shown) : shown) + " " + what + ".", NASPanelBuilder::BuildPanel(panel)};
}
