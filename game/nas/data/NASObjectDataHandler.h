// The records that designers have written for rooms: words, objects, dialogue and events. The whole game uses the same records.
//
//   NASObjectDataHandler::LoadActions();
//   if (auto verb = NASObjectDataHandler::GetActionByID("Throw")) ...
//
// The lists that Get... functions return are empty until the Load... function was called. The lists have the order of the files. Each load
// reads the folder again, and changes the lists that were returned before. Regions are different: they are always loaded, and never read
// again. If two records have the same id, the first one counts. Records are shared: copy a record to change it.
#pragma once
#include "game/MissionsEngine/MapData.h"
#include "game/MissionsEngine/MissionEvents.h"
#include "game/MissionsEngine/ScheduleData.h"
#include "game/nas/Words.h"

namespace Tarnwick::NAS {

struct DefaultDialogueData;
struct DialogueData;
struct EventData;
struct GenericObject;
struct ObjectTag;
struct UniqueObject;

class NASObjectDataHandler {
public:
    template<class T> using Record = std::shared_ptr<const T>; // null if nothing was found
    template<class T> using Records = std::vector<std::shared_ptr<const T>>;
    using Names = std::vector<std::string>;

    static const Records<Action>& LoadActions();
    static const Records<Synonym>& LoadSynonyms();
    static const Records<Adverb>& LoadAdverbs();
    static const Records<AdverbCategory>& LoadAdverbCategories();
    static const Records<UniqueObject>& LoadUniqueObjects();
    static const Records<GenericObject>& LoadGenericObjects();
    static const Records<ObjectTag>& LoadTags();
    static const Records<DialogueData>& LoadDialogue();
    static const Records<DefaultDialogueData>& LoadDefaultActionDialogue();
    static const Records<EventData>& LoadEvents();
    static const Records<MapData>& LoadRegions();
    static const Records<ScheduleData>& LoadScheduleData();
    static const Names& LoadPropObjects();                     // returns the paths of the props' templates, without loading the templates
    static const Names& LoadObjectStates();

    static const Records<Action>& GetActions();
    static const Records<Synonym>& GetSynonyms();
    static const Map<std::string, Record<Synonym>>& GetSynonymDictionary();    // all synonyms, by id
    static const Records<Adverb>& GetAdverbs();
    static const Records<AdverbCategory>& GetAdverbCategories();
    static const Records<UniqueObject>& GetUniqueObjects();
    static const Records<GenericObject>& GetGenericObjects();
    static const Records<ObjectTag>& GetTags();
    static const Records<DialogueData>& GetDialogue();
    static const Records<DefaultDialogueData>& GetDefaultDialogue();
    static const Records<EventData>& GetEvents();
    static const Records<MapData>& GetRegions();
    static const Records<ScheduleData>& GetScheduleData();
    static const Names& GetPropObjects();
    static const Names& ObjectStates();
    static void AddState(const std::string& state);            // does nothing if the list of states already contains it

    // These functions find a record by its id. The first five also log an error if there is no such record.
    static Record<GenericObject> GetGenericObjectByID(std::string_view id);
    static Record<Action> GetActionByID(std::string_view id);
    static Record<Adverb> GetAdverbByID(std::string_view id);
    static Record<MapData> GetRegionByID(std::string_view id);
    static Record<AdverbCategory> GetAdverbCategoryByID(std::string_view id);
    static Record<Synonym> GetSynonymByID(std::string_view id);
    static Record<UniqueObject> GetUniqueObjectByID(std::string_view id);
    static Record<ObjectTag> GetTagByID(std::string_view id);
    static Record<DialogueData> GetDialogueByID(std::string_view actionId);
    static Record<DefaultDialogueData> GetDefaultActionDialogueByAction(std::string_view actionId);
    static Record<EventData> GetEventByID(std::string_view id);

    static Names GetTagNames(), GetEventIDs(), GetAdverbIds(), GetAdverbCatagoryIDs(), GetSynonymsIDs(), GetActionNames(),
        GetGenericObjectIDs();
    static Records<EventData> GetEventsOfType(MissionEventType);
    static Records<Synonym> GetSynonymsOfType(SynonymType), GetActiveSynonymsOfType(SynonymType);
    static Names GetSynonymIdsOfType(SynonymType);
    static Records<UniqueObject> GetUniqueObjectsWithTags(const List<Text>& tags);          // objects that have all of the tags
    static Names GetGenericObjectIDsWithTags(const List<Text>& tags); // ids of objects whose first state has all of the tags

    // Return the core words that have this synonym in their list, once for each time that it is listed. The first function is only for
    // verbs, the second one only for adverbs: for other synonyms, they log an error and return nothing. `ignoreDisabled`: true also returns
    // core words that are disabled.
    static Records<Action> GetCoreOfVerbsSynonym(const Synonym&, bool ignoreDisabled);
    static Records<Adverb> GetCoreOfAdverbsSynonym(const Synonym&, bool ignoreDisabled);
    // Returns the category of the synonym's first core word, even if that core word is disabled. If the synonym has no core word, returns
    // the first of all categories.
    static std::string GetCategoryOfCoreSynonym(std::string_view synonymId);
    static std::string GetCategoryOfCoreSynonym(const Synonym&);
    static Names GetSynonymsInCategory(std::string_view category);

    static Record<Action> GetRandomAction(bool withSynonym);
    // Returns a random object that has all of the tags. Returns one of `excluded` only if there is no other. Logs an error and returns null
    // if no object has all of the tags.
    static Record<UniqueObject> GetRandomUniqueObject(const List<Text>& tags, const Names& excluded);
};

}
