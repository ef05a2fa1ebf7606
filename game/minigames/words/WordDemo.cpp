#include "game/minigames/words/WordDemo.h"
#include "engine/core/Host.h"
#include "engine/core/Log.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/VelmoTheater/Rig.h"
#include "game/kernel/ListExtensions.h"
#include "game/nas/ActionPanelVariables.h"
#include "game/nas/RoomObjects.h"
#include "game/nas/VerbInLine.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/nas/mode/NASPanelBuilder.h"
#include "game/nas/ui/NASGrammarManager.h"
#include <algorithm>
#include <cctype>

using namespace Tarnwick::NAS;
using Store = NASObjectDataHandler;

namespace {

constexpr auto DEFAULT_ACTION = "Throw";
struct Partner { const char *Name, *Rig; };
constexpr Partner Pedestrian{"the pedestrian", "Female_01Pedestrian_Theatre_Rig"}, Mercenary{"the mercenary", "Mercenary_01_Theatre_Rig"};

// Who is talked to, or bumped into; none for what is done to things.
const Partner* partnerFor(const Tarnwick::NAS::Action& verb) {
    if (verb.IsDialogue) return &Pedestrian;
    return verb.IsCombatAction && verb.TargetType == TargetType::Self ? &Mercenary : nullptr;
}

// A verb is done as it is; an adverb needs one that it suits.
std::string actionFor(const CoreWord& core) {
    if (core.Type == SynonymType::Verb) return core.ID;
    auto suits = [&](auto& action) {
        return !action->IsDisabled && std::ranges::any_of(action->Adverbs, [&](auto& adverb) { return adverb == core.ID; });
    };
    auto found = std::ranges::find_if(Store::GetActions(), suits);
    return found == Store::GetActions().end() ? DEFAULT_ACTION : (*found)->ID.str();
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

std::string named(const std::string& name) {
    bool isSomebody = std::isupper(static_cast<unsigned char>(name[0]));
    return isSomebody ? name : "the " + name;
}

// " on the gull": "I'll put the hat" is no sentence yet. What the city's rooms have it done to; nothing, when they have none.
std::string toWhat(const Tarnwick::NAS::Action& verb, const UniqueObject& first) {
    std::vector<std::string> fitting;
    if (verb.TargetType != TargetType::All) return "";
    for (auto& object : Store::GetGenericObjects())
        for (auto& rule : object->States.front().Behaviours) {
            bool isDoneToIt = rule.Action == verb.ID && rule.Target == BehaviourTarget::ReactTo
                && std::ranges::any_of(first.Tags, [&](auto& tag) { return tag == rule.Tag; });
            auto unique = isDoneToIt ? Store::GetUniqueObjectByID(object->ID) : nullptr;
            auto small = NASGrammarManager::GetPreposition(verb.Preposition, object->IsContainer());
            if (unique) fitting.push_back(" " + small + " " + named(unique->Name));
        }
    return fitting.empty() ? "" : RandomItem(fitting);
}

}

WordDemo MakeWordDemo(const std::string& word, const CoreWord& core) {
    bool isVerb = core.Type == SynonymType::Verb;
    auto actionId = actionFor(core);
    auto heroes = HeroSettingsManager::Get();
    ActionPanelVariables panel;
    panel.Action = actionId;
    panel.ActionSynonym = isVerb ? word : actionId;
    panel.AdverbCategory = Store::GetCategoryOfCoreSynonym(word);
    panel.Characters = {heroes ? heroes->GetHeroTheatreID() : rigOf(HeroSettingsManager::DefaultHeroID)};
    panel.Success = true;

    std::string what = "it";
    auto verb = Store::GetActionByID(actionId);
    auto own = isVerb ? Store::GetSynonymByID(word) : nullptr;
    auto partner = verb ? partnerFor(*verb) : nullptr;
    Store::Found<GenericObject> object;
    Store::Found<UniqueObject> unique;
    bool isFine = partner;                     // a whole sentence, which suits its word and fits into one line
    for (int tries = 0; tries < 40 && !isFine; ++tries) {
        object = objectFor(actionId);
        if (!object) break;
        unique = Store::GetRandomUniqueObject(object->States.front().ObjectTags, {});
        if (!unique) continue;
        auto second = verb ? toWhat(*verb, *unique) : "";
        what = named(unique->Name) + second;
        constexpr std::size_t longest = 39;
        bool isWhole = !verb || verb->TargetType != TargetType::All || !second.empty();
        isFine = isWhole && (!own || own->Suits(object->IsCharacter ? "people" : unique->Name.str()))
            && word.size() + (isVerb ? 0 : actionId.size() + 1) + what.size() <= longest;
    }
    if (partner) {
        what = partner->Name;
        panel.Characters.push_back(partner->Rig);
    } else if (unique && object->IsCharacter) {
        panel.Characters.push_back(rigOf(unique->ID));
    } else if (unique) {
        auto& state = object->States.front();
        panel.UsedObjects = {unique->ID};
        panel.ObjectStates = {state.StateID};
        panel.Footprints = {state.Footprint};
        panel.Heights = {state.Height};
    }
    auto shown = "<b><color=rust>" + InSentence(word) + "</color></b>" + (isVerb ? "" : " " + InSentence(actionId));
    return {"I'll " + (verb ? VerbInLine(*verb, shown) : shown) + " " + what + ".", NASPanelBuilder::BuildPanel(panel)};
}
