#include "game/nas/data/NASObjectDataHandler.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/resources/Records.h"
#include "engine/resources/Resources.h"
#include "game/nas/EventData.h"
#include "game/nas/EventDialogue.h"
#include "game/nas/RoomObjects.h"
#include <algorithm>
#include <functional>

namespace Tarnwick::NAS {

namespace {

using Store = NASObjectDataHandler;

// The folder of each type of record, and the member that holds the id.
template<class Id> struct Kind { const char* folder; Id id; };
template<class T> constexpr auto kindOf = nullptr;
template<> constexpr auto kindOf<Action> = Kind{"SerialisedData/Actions/", &Action::ID};
template<> constexpr auto kindOf<Synonym> = Kind{"SerialisedData/Synonyms/", &Synonym::SynonymID};
template<> constexpr auto kindOf<Adverb> = Kind{"SerialisedData/Adverbs/", &Adverb::AdverbID};
template<> constexpr auto kindOf<AdverbCategory> = Kind{"SerialisedData/AdverbCategories/", &AdverbCategory::CategoryID};
template<> constexpr auto kindOf<UniqueObject> = Kind{"SerialisedData/UniqueObjects/", &UniqueObject::ID};
template<> constexpr auto kindOf<GenericObject> = Kind{"SerialisedData/GenericObjects/", &GenericObject::ID};
template<> constexpr auto kindOf<ObjectTag> = Kind{"SerialisedData/Tags/", &ObjectTag::ID};
template<> constexpr auto kindOf<DialogueData> = Kind{"SerialisedData/Dialogue/ActionDialogue/", &DialogueData::ActionID};
template<> constexpr auto kindOf<DefaultDialogueData> = Kind{"SerialisedData/Dialogue/DefaultDialogue/", &DefaultDialogueData::ActionID};
template<> constexpr auto kindOf<EventData> = Kind{"SerialisedData/EventData/", &EventData::ID};
template<> constexpr auto kindOf<ScheduleData> = Kind{"SerialisedData/NASEventSchedules/", &ScheduleData::ID};

template<class T> struct RecordCache {
    explicit RecordCache(World&) {}
    Store::Records<T> all;
};
template<class T> Store::Records<T>& all() { return World::current().part<RecordCache<T>>().all; }
template<class T> const Store::Records<T>& load() { return all<T>() = recordsIn<T>(kindOf<T>.folder); }

struct NameCache {
    explicit NameCache(World&) {}
    Store::Names props, states;
};
NameCache& names() { return World::current().part<NameCache>(); }

struct SynonymIndex {
    explicit SynonymIndex(World&) {}
    Map<std::string, Store::Record<Synonym>> byId;
};
Map<std::string, Store::Record<Synonym>>& synonymIndex() { return World::current().part<SynonymIndex>().byId; }

template<class T> Store::Record<T> find(std::string_view id, const char* whatIsMissing = nullptr) {
    auto found = std::ranges::find_if(all<T>(), [=](auto& record) { return *record.*kindOf<T>.id == id; });
    if (found != all<T>().end()) return *found;
    if (whatIsMissing) logError("No data for " + std::string(whatIsMissing) + " id [" + std::string(id) + "]");
    return nullptr;
}

template<class T, class Test> Store::Records<T> recordsWhere(const Test& test) {
    Store::Records<T> found;
    std::ranges::copy_if(all<T>(), std::back_inserter(found), [&](auto& record) { return std::invoke(test, *record); });
    return found;
}
template<class T> Store::Names namesOf(const Store::Records<T>& records, Text T::* name = kindOf<T>.id) {
    Store::Names found;
    for (auto& record : records) found.push_back(*record.*name);
    return found;
}

bool holdsAll(const List<Text>& carried, const List<Text>& tags) {
    return std::ranges::all_of(tags, [&](auto& tag) { return std::ranges::find(carried, tag) != carried.end(); });
}

template<class T> Store::Records<T> coreWords(const Synonym& synonym, SynonymType type, bool ignoreDisabled) {
    Store::Records<T> found;
    if (synonym.Type != type) {
        logError("The synonym [" + synonym.SynonymID.str() + "] is not " + (type == SynonymType::Verb ? "a Verb" : "an Adverb"));
        return found;
    }
    for (auto& word : all<T>()) {
        if (word->IsDisabled && !ignoreDisabled) continue;
        for (auto& listed : word->Synonyms) if (listed.SynonymID == synonym.SynonymID) found.push_back(word);
    }
    return found;
}

template<class T> Store::Record<T> randomOf(const Store::Records<T>& candidates, const char* what) {
    if (!candidates.empty()) return candidates[std::size_t(World::current().host.chance.between(0, int(candidates.size())))];
    logError("There is no " + std::string(what) + ".");
    return nullptr;
}

}

// Creates records for words that are in a verb's list, but don't have their own record yet. Every player has them from the start.
static void addWordsOfVerbs() {
    auto& words = all<Synonym>();
    auto& index = synonymIndex();
    index.clear();
    for (auto& word : words) if (!index.contains(word->SynonymID)) index[word->SynonymID] = word;
    for (auto& verb : all<Action>())
        for (auto& word : verb->Synonyms) {
            if (words.empty() || index.contains(word.SynonymID)) continue;
            auto synonym = std::make_shared<Synonym>(word.SynonymID);
            synonym->SplittedWord = word.SynonymID;
            synonym->IsBaseSynonym = synonym->IsActive = true;
            index[word.SynonymID] = synonym;
            words.push_back(std::move(synonym));
        }
}

const Store::Records<Action>& Store::LoadActions() {
    load<Action>();
    addWordsOfVerbs();
    return all<Action>();
}
const Store::Records<Synonym>& Store::LoadSynonyms() {
    load<Synonym>();
    addWordsOfVerbs();
    return all<Synonym>();
}
const Store::Records<Adverb>& Store::LoadAdverbs() { return load<Adverb>(); }
const Store::Records<AdverbCategory>& Store::LoadAdverbCategories() { return load<AdverbCategory>(); }
const Store::Records<UniqueObject>& Store::LoadUniqueObjects() { return load<UniqueObject>(); }
const Store::Records<GenericObject>& Store::LoadGenericObjects() { return load<GenericObject>(); }
const Store::Records<ObjectTag>& Store::LoadTags() { return load<ObjectTag>(); }
const Store::Records<DialogueData>& Store::LoadDialogue() { return load<DialogueData>(); }
const Store::Records<DefaultDialogueData>& Store::LoadDefaultActionDialogue() { return load<DefaultDialogueData>(); }
const Store::Records<EventData>& Store::LoadEvents() { return load<EventData>(); }
const Store::Records<MapData>& Store::LoadRegions() { return MapData::All(); }
const Store::Records<ScheduleData>& Store::LoadScheduleData() { return load<ScheduleData>(); }

const Store::Names& Store::LoadPropObjects() { return names().props = resourcesIn("VelmoTheater/Props/", ".xml"); }
const Store::Names& Store::LoadObjectStates() {
    names().states.clear();
    constexpr auto path = "SerialisedData/States/ObjectStates";
    if (hasResource(path, ".xml"))
        if (auto states = sharedRecord<NAS::ObjectStates>(path)) names().states.assign(states->States.begin(), states->States.end());
    return names().states;
}

const Store::Records<Action>& Store::GetActions() { return all<Action>(); }
const Store::Records<Synonym>& Store::GetSynonyms() { return all<Synonym>(); }
const Map<std::string, Store::Record<Synonym>>& Store::GetSynonymDictionary() { return synonymIndex(); }
const Store::Records<Adverb>& Store::GetAdverbs() { return all<Adverb>(); }
const Store::Records<AdverbCategory>& Store::GetAdverbCategories() { return all<AdverbCategory>(); }
const Store::Records<UniqueObject>& Store::GetUniqueObjects() { return all<UniqueObject>(); }
const Store::Records<GenericObject>& Store::GetGenericObjects() { return all<GenericObject>(); }
const Store::Records<ObjectTag>& Store::GetTags() { return all<ObjectTag>(); }
const Store::Records<DialogueData>& Store::GetDialogue() { return all<DialogueData>(); }
const Store::Records<DefaultDialogueData>& Store::GetDefaultDialogue() { return all<DefaultDialogueData>(); }
const Store::Records<EventData>& Store::GetEvents() { return all<EventData>(); }
const Store::Records<MapData>& Store::GetRegions() { return MapData::All(); }
const Store::Records<ScheduleData>& Store::GetScheduleData() { return all<ScheduleData>(); }
const Store::Names& Store::GetPropObjects() { return names().props; }
const Store::Names& Store::ObjectStates() { return names().states; }
void Store::AddState(const std::string& state) {
    if (std::ranges::find(names().states, state) == names().states.end()) names().states.push_back(state);
}

Store::Record<GenericObject> Store::GetGenericObjectByID(std::string_view id) { return find<GenericObject>(id, "Generic Object"); }
Store::Record<Action> Store::GetActionByID(std::string_view id) { return find<Action>(id, "Action"); }
Store::Record<Adverb> Store::GetAdverbByID(std::string_view id) { return find<Adverb>(id, "Adverb"); }
Store::Record<AdverbCategory> Store::GetAdverbCategoryByID(std::string_view id) { return find<AdverbCategory>(id, "Adverb Category"); }
Store::Record<Synonym> Store::GetSynonymByID(std::string_view id) {
    auto* found = GetSynonymDictionary().find(std::string(id));
    return found ? *found : nullptr;
}
Store::Record<UniqueObject> Store::GetUniqueObjectByID(std::string_view id) { return find<UniqueObject>(id); }
Store::Record<ObjectTag> Store::GetTagByID(std::string_view id) { return find<ObjectTag>(id); }
Store::Record<DialogueData> Store::GetDialogueByID(std::string_view actionId) { return find<DialogueData>(actionId); }
Store::Record<DefaultDialogueData> Store::GetDefaultActionDialogueByAction(std::string_view actionId) {
    return find<DefaultDialogueData>(actionId);
}
Store::Record<EventData> Store::GetEventByID(std::string_view id) { return find<EventData>(id); }
Store::Record<MapData> Store::GetRegionByID(std::string_view id) {
    auto region = MapData::Find(id);
    if (!region) logError("No data for Region id [" + std::string(id) + "]");
    return region;
}

Store::Names Store::GetTagNames() { return namesOf(GetTags(), &ObjectTag::Name); }
Store::Names Store::GetEventIDs() { return namesOf(GetEvents()); }
Store::Names Store::GetAdverbIds() { return namesOf(GetAdverbs()); }
Store::Names Store::GetAdverbCatagoryIDs() { return namesOf(GetAdverbCategories()); }
Store::Names Store::GetSynonymsIDs() { return namesOf(GetSynonyms()); }
Store::Names Store::GetActionNames() { return namesOf(GetActions(), &Action::Name); }
Store::Names Store::GetGenericObjectIDs() { return namesOf(GetGenericObjects()); }

Store::Records<EventData> Store::GetEventsOfType(MissionEventType type) {
    return recordsWhere<EventData>([=](auto& event) { return event.MissionEventType == type; });
}
Store::Records<Synonym> Store::GetSynonymsOfType(SynonymType type) {
    return recordsWhere<Synonym>([=](auto& word) { return word.Type == type; });
}
Store::Records<Synonym> Store::GetActiveSynonymsOfType(SynonymType type) {
    return recordsWhere<Synonym>([=](auto& word) { return word.Type == type && word.IsActive; });
}
Store::Names Store::GetSynonymIdsOfType(SynonymType type) { return namesOf(GetSynonymsOfType(type)); }
Store::Records<UniqueObject> Store::GetUniqueObjectsWithTags(const List<Text>& tags) {
    return recordsWhere<UniqueObject>([&](auto& object) { return holdsAll(object.Tags, tags); });
}
Store::Names Store::GetGenericObjectIDsWithTags(const List<Text>& tags) {
    return namesOf(recordsWhere<GenericObject>(
        [&](auto& object) { return !object.States.empty() && holdsAll(object.States.front().ObjectTags, tags); }));
}

Store::Records<Action> Store::GetCoreOfVerbsSynonym(const Synonym& synonym, bool ignoreDisabled) {
    return coreWords<Action>(synonym, SynonymType::Verb, ignoreDisabled);
}
Store::Records<Adverb> Store::GetCoreOfAdverbsSynonym(const Synonym& synonym, bool ignoreDisabled) {
    return coreWords<Adverb>(synonym, SynonymType::Adverb, ignoreDisabled);
}

std::string Store::GetCategoryOfCoreSynonym(std::string_view synonymId) {
    auto synonym = GetSynonymByID(synonymId);
    return GetCategoryOfCoreSynonym(synonym ? *synonym : Synonym());
}

std::string Store::GetCategoryOfCoreSynonym(const Synonym& synonym) {
    auto categoryOf = [](const auto& coreWords) {
        return !coreWords.empty()           ? coreWords.front()->Category.str()
            : GetAdverbCategories().empty() ? ""
                                            : GetAdverbCategories().front()->CategoryID.str();
    };
    return synonym.Type == SynonymType::Verb ? categoryOf(GetCoreOfVerbsSynonym(synonym, true))
                                             : categoryOf(GetCoreOfAdverbsSynonym(synonym, true));
}

Store::Names Store::GetSynonymsInCategory(std::string_view category) {
    return namesOf(recordsWhere<Synonym>([=](auto& word) { return GetCategoryOfCoreSynonym(word) == category; }));
}

Store::Record<Action> Store::GetRandomAction(bool withSynonym) {
    return randomOf(recordsWhere<Action>([=](auto& action) { return !withSynonym || !action.Synonyms.empty(); }), "verb to choose from");
}

Store::Record<UniqueObject> Store::GetRandomUniqueObject(const List<Text>& tags, const Names& excluded) {
    auto candidates = GetUniqueObjectsWithTags(tags);
    for (auto& id : excluded) {
        if (candidates.size() < 2) break;
        auto found = std::ranges::find_if(candidates, [&](auto& object) { return object->ID == id; });
        if (found != candidates.end()) candidates.erase(found);
    }
    return randomOf(candidates, "UniqueObject that has all of the required tags");
}

}
