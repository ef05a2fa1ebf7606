// The designer data of the sentence mode: its words, the things in its rooms, what is said, and its events. One store for all.
//
//   NASObjectDataHandler::LoadActions();
//   if (auto verb = NASObjectDataHandler::GetActionByID("Throw")) ...
//
// A list is empty until somebody loads it, and keeps the order of its files; each load reads the folder anew, and who holds the
// list sees the new records. Of two records with one id the first counts. Records are shared: copy what is to change.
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
    template<class T> using Found = std::shared_ptr<const T>;              // or none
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
    static const Names& LoadPropObjects();                     // paths of templates, which whoever shows one loads
    static const Names& LoadObjectStates();

    static const Records<Action>& GetActions();
    static const Records<Synonym>& GetSynonyms();
    static const Map<std::string, Found<Synonym>>& GetSynonymDictionary();     // by id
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
    static void AddState(const std::string& state);            // once

    // By id; the first five log what is missing.
    static Found<GenericObject> GetGenericObjectByID(std::string_view id);
    static Found<Action> GetActionByID(std::string_view id);
    static Found<Adverb> GetAdverbByID(std::string_view id);
    static Found<MapData> GetRegionByID(std::string_view id);
    static Found<AdverbCategory> GetAdverbCategoryByID(std::string_view id);
    static Found<Synonym> GetSynonymByID(std::string_view id);
    static Found<UniqueObject> GetUniqueObjectByID(std::string_view id);
    static Found<ObjectTag> GetTagByID(std::string_view id);
    static Found<DialogueData> GetDialogueByID(std::string_view actionId);
    static Found<DefaultDialogueData> GetDefaultActionDialogueByAction(std::string_view actionId);
    static std::string LikeOf(std::string_view actionId);      // the verb that lends it what it lacks; empty when none does
    static Found<EventData> GetEventByID(std::string_view id);

    static Names GetTagNames(), GetEventIDs(), GetAdverbIds(), GetAdverbCatagoryIDs(), GetSynonymsIDs(), GetActionNames(),
        GetGenericObjectIDs();
    static Records<EventData> GetEventsOfType(MissionEventType);
    static Records<Synonym> GetSynonymsOfType(SynonymType), GetActiveSynonymsOfType(SynonymType);
    static Names GetSynonymIdsOfType(SynonymType);
    static Records<UniqueObject> GetUniqueObjectsWithTags(const List<Text>& tags);          // that carry all of them
    static Names GetGenericObjectIDsWithTags(const List<Text>& tags);                       // in their first state

    // The core words that a synonym stands for: one entry for each time it is listed. Empty, and logged, for the other kind of word.
    static Records<Action> GetCoreOfVerbsSynonym(const Synonym&, bool ignoreDisabled);      // true: disabled ones count as well
    static Records<Adverb> GetCoreOfAdverbsSynonym(const Synonym&, bool ignoreDisabled);
    // The category of its first core word, disabled or not; without one, the first category.
    static std::string GetCategoryOfCoreSynonym(std::string_view synonymId);
    static std::string GetCategoryOfCoreSynonym(const Synonym&);
    static Names GetSynonymsInCategory(std::string_view category);

    static Found<Action> GetRandomAction(bool withSynonym);
    // Carries all tags, and is none of `excluded` as long as there is another one.
    static Found<UniqueObject> GetRandomUniqueObject(const List<Text>& tags, const Names& excluded);
};

}
