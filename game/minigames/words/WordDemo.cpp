#include "game/minigames/words/WordDemo.h"
#include "engine/core/Log.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/VelmoTheater/Rig.h"
#include "game/kernel/ListExtensions.h"
#include "game/nas/ActionPanelVariables.h"
#include "game/nas/RoomObjects.h"
#include "game/nas/VerbWithPreposition.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/nas/mode/NASPanelBuilder.h"
#include "game/nas/ui/NASGrammarManager.h"
#include <algorithm>
#include <cctype>

namespace Tarnwick::NAS {
namespace {

using Store = NASObjectDataHandler;
constexpr auto DEFAULT_ACTION = "Throw";
struct Partner { const char *Name, *Rig; };
constexpr Partner Pedestrian{"the pedestrian", "Female_01Pedestrian_Theatre_Rig"}, Mercenary{"the mercenary", "Mercenary_01_Theatre_Rig"};

// Returns the person whom the hero talks to or bumps into in the panel. Null if the verb needs no such person.
const Partner* partnerFor(const Tarnwick::NAS::Action& verb) {
    if (verb.IsDialogue) return &Pedestrian;
    return verb.IsCombatAction && verb.TargetType == TargetType::Self ? &Mercenary : nullptr;
}

// Returns the core word of the sentence's verb. For an adverb, this is the first verb that can be combined with the adverb.
std::string actionFor(const CoreWord& core) {
    if (core.Type == SynonymType::Verb) return core.ID;
    auto suits = [&](auto& action) {
        return !action->IsDisabled && std::ranges::any_of(action->Adverbs, [&](auto& adverb) { return adverb == core.ID; });
    };
    auto found = std::ranges::find_if(Store::GetActions(), suits);
    return found == Store::GetActions().end() ? DEFAULT_ACTION : (*found)->ID.str();
}

// Returns a random object with which this action is possible. Null if there is no such object.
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

struct Target {
    Store::Record<GenericObject> generic;
    Store::Record<UniqueObject> unique;
};

// Returns the second object of sentences that need one, such as the gull in "I'll put the hat on the gull". It comes from the rules of the
// city's rooms. Empty if the verb needs no second object, or if no rule matches.
Target targetFor(const Tarnwick::NAS::Action& verb, const UniqueObject& first) {
    std::vector<Target> fitting;
    if (verb.TargetType != TargetType::All) return {};
    bool couldHurt = verb.ID == "Throw" || verb.ID == "Push";  // examples throw nothing at people
    for (auto& object : Store::GetGenericObjects()) {
        if (couldHurt && object->IsCharacter) continue;
        for (auto& rule : object->States.front().Behaviours) {
            bool isDoneToIt = rule.Action == verb.ID && rule.Target == BehaviourTarget::ReactTo
                && std::ranges::any_of(first.Tags, [&](auto& tag) { return tag == rule.Tag; });
            auto unique = isDoneToIt ? Store::GetUniqueObjectByID(object->ID) : nullptr;
            if (unique) fitting.push_back({object, unique});
        }
    }
    return fitting.empty() ? Target() : RandomItem(fitting);
}

PanelActor actorOf(const GenericObject& generic, const UniqueObject& unique) {
    auto& state = generic.States.front();
    return {unique.ID, generic.IsCharacter ? rigOf(unique.ID) : "", state.StateID, state.Footprint, state.Height};
}

struct DemoObject {
    Store::Record<GenericObject> generic;
    Store::Record<UniqueObject> unique;
    Target target;
    std::string text = "it";                   // the end of the sentence, such as "the hat on the gull"
};

// Chooses random objects until the sentence is complete, suits the word and fits into one line. If no object is suitable, returns the last
// one that was tried.
DemoObject chooseObject(const std::string& word, bool isVerb, const std::string& actionId) {
    constexpr int maxTries = 40;
    constexpr std::size_t maxLength = 39;
    auto verb = Store::GetActionByID(actionId);
    auto synonym = isVerb ? Store::GetSynonymByID(word) : nullptr;
    auto wordsLength = word.size() + (isVerb ? 0 : actionId.size() + 1);
    DemoObject object;
    for (int tries = 0; tries < maxTries; ++tries) {
        object.generic = objectFor(actionId);
        if (!object.generic) break;
        object.unique = Store::GetRandomUniqueObject(object.generic->States.front().ObjectTags, {});
        if (!object.unique) continue;
        object.text = withArticle(object.unique->Name);
        object.target = verb ? targetFor(*verb, *object.unique) : Target();
        if (auto& [generic, unique] = object.target; unique) {
            auto preposition = NASGrammarManager::GetPreposition(verb->Preposition, generic->IsContainer());
            object.text += " " + preposition + " " + withArticle(unique->Name);
        }
        bool isComplete = !verb || verb->TargetType != TargetType::All || object.target.unique;
        bool isFitting = !synonym || synonym->Suits(object.generic->IsCharacter ? "people" : object.unique->Name.str());
        if (isComplete && isFitting && wordsLength + object.text.size() <= maxLength) break;
    }
    return object;
}

}
}

WordDemo MakeWordDemo(const std::string& word, const CoreWord& core) {
    using namespace Tarnwick::NAS;
    bool isVerb = core.Type == SynonymType::Verb;
    auto actionId = actionFor(core);
    ActionPanelVariables panel;
    panel.Action = actionId;
    panel.ActionSynonym = isVerb ? word : actionId;
    panel.AdverbCategory = Store::GetCategoryOfCoreSynonym(word);
    panel.Characters = {HeroSettingsManager::Get()->GetHeroTheatreID()};

    auto verb = Store::GetActionByID(actionId);
    auto partner = verb ? partnerFor(*verb) : nullptr;
    auto object = partner ? DemoObject() : chooseObject(word, isVerb, actionId);
    if (partner) {
        object.text = partner->Name;
        panel.Add({.Rig = partner->Rig});
    } else if (object.unique) {
        panel.Add(actorOf(*object.generic, *object.unique), object.target.unique != nullptr);
    }
    if (auto& [generic, unique] = object.target; unique) panel.Add(actorOf(*generic, *unique));
    auto markedWord = "<size=" + std::string(isVerb ? "50" : "70") + "><b><color=rust>" + LowerFirstLetter(word) + "</color></b></size>"
        + (isVerb ? "" : " " + LowerFirstLetter(actionId));
    auto sentence = "I'll " + (verb ? VerbWithPreposition(*verb, markedWord) : markedWord) + " " + object.text + ".";
    return {sentence, NASPanelBuilder::BuildPanel(panel)};
}
