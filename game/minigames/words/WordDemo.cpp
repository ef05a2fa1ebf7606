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

// Returns the other character of the panel: somebody to talk to, or to bump into. Null for verbs that are done to things.
const Partner* partnerFor(const Tarnwick::NAS::Action& verb) {
    if (verb.IsDialogue) return &Pedestrian;
    return verb.IsCombatAction && verb.TargetType == TargetType::Self ? &Mercenary : nullptr;
}

// Returns the verb for the sentence: the word's own core word, or for an adverb, the first verb that can be combined with it.
std::string actionFor(const CoreWord& core) {
    if (core.Type == SynonymType::Verb) return core.ID;
    auto suits = [&](auto& action) {
        return !action->IsDisabled && std::ranges::any_of(action->Adverbs, [&](auto& adverb) { return adverb == core.ID; });
    };
    auto found = std::ranges::find_if(Store::GetActions(), suits);
    return found == Store::GetActions().end() ? DEFAULT_ACTION : (*found)->ID.str();
}

// Returns a random object with which this action is possible. Null if no room has one.
Store::Record<GenericObject> objectFor(const std::string& action) {
    Store::Records<GenericObject> fitting;
    for (auto& object : Store::GetGenericObjects())
        if (std::ranges::any_of(object->States, [&](auto& state) { return state.ActionExists(action); })) fitting.push_back(object);
    if (!fitting.empty()) return RandomItem(fitting);
    logWarning("Can't find a generic object associated with action [" + action + "]");
    return nullptr;
}

std::string withArticle(const std::string& name) {
    bool isSomebody = std::isupper(static_cast<unsigned char>(name[0]));
    return isSomebody ? name : "the " + name;
}

// Returns the end of sentences that need a second object: " on the gull" completes "I'll put the hat". The object comes from the rules of
// the city's rooms. Empty if the verb needs none, or if no rule matches.
std::string secondObject(const Tarnwick::NAS::Action& verb, const UniqueObject& first) {
    std::vector<std::string> fitting;
    if (verb.TargetType != TargetType::All) return "";
    for (auto& object : Store::GetGenericObjects())
        for (auto& rule : object->States.front().Behaviours) {
            bool isDoneToIt = rule.Action == verb.ID && rule.Target == BehaviourTarget::ReactTo
                && std::ranges::any_of(first.Tags, [&](auto& tag) { return tag == rule.Tag; });
            auto unique = isDoneToIt ? Store::GetUniqueObjectByID(object->ID) : nullptr;
            auto preposition = NASGrammarManager::GetPreposition(verb.Preposition, object->IsContainer());
            if (unique) fitting.push_back(" " + preposition + " " + withArticle(unique->Name));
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

    std::string objectText = "it";
    auto verb = Store::GetActionByID(actionId);
    auto own = isVerb ? Store::GetSynonymByID(word) : nullptr;
    auto partner = verb ? partnerFor(*verb) : nullptr;
    Store::Record<GenericObject> object;
    Store::Record<UniqueObject> unique;
    bool isSuitable = partner;                 // true if the sentence is complete, suits the word and fits into one line
    for (int tries = 0; tries < 40 && !isSuitable; ++tries) {
        object = objectFor(actionId);
        if (!object) break;
        unique = Store::GetRandomUniqueObject(object->States.front().ObjectTags, {});
        if (!unique) continue;
        auto second = verb ? secondObject(*verb, *unique) : "";
        objectText = withArticle(unique->Name) + second;
        constexpr std::size_t maxLength = 39;
        bool isComplete = !verb || verb->TargetType != TargetType::All || !second.empty();
        isSuitable = isComplete && (!own || own->Suits(object->IsCharacter ? "people" : unique->Name.str()))
            && word.size() + (isVerb ? 0 : actionId.size() + 1) + objectText.size() <= maxLength;
    }
    if (partner) {
        objectText = partner->Name;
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
    auto markedWord = "<b><color=rust>" + LowerFirstLetter(word) + "</color></b>" + (isVerb ? "" : " " + LowerFirstLetter(actionId));
    return {"I'll " + (verb ? VerbInLine(*verb, markedWord) : markedWord) + " " + objectText + ".", NASPanelBuilder::BuildPanel(panel)};
}
