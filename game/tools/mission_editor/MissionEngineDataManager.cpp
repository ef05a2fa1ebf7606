#include "game/tools/mission_editor/MissionEngineDataManager.h"
#include "engine/core/Describe.h"
#include "engine/core/RecordXml.h"
#include "engine/resources/Resources.h"
#include "engine/system/Files.h"
#include "game/tools/mission_editor/Cast.h"
#include "game/tools/writers/StoryFiles.h"
#include <algorithm>
#include <chrono>
#include <filesystem>
#include <stdexcept>
#include <tuple>

using namespace Tarnwick::MissionSystem;

DESCRIBE(MissionEngineDataManager)

namespace {

// A relation in the tables: the id of an actor, and the role and the id of a related actor or place.
using Relation = std::tuple<std::string, QuenorWritersToolTag, std::string>;

std::vector<Relation> relationsIn(const MissionEngineDataManager& tables) {
    std::vector<Relation> all;
    auto add = [&](const std::string& actor, QuenorWritersToolTag tag, const auto& others) {
        for (auto& other : others) all.emplace_back(actor, tag, other);
    };
    for (auto& id : tables.MasterMindData->GetMasterMindIds()) {
        add(id, QuenorWritersToolTag::Villains, tables.VillainsOf(id));
        add(id, QuenorWritersToolTag::Henchmen, tables.HenchmenOf(id));
    }
    auto* byDay = QuenorWritersToolActorLibrary::GetActors(QuenorWritersToolTag::AlterEgo);
    for (auto& hero : tables.HeroData->GetHeroData()) {
        add(hero.UniqueName, QuenorWritersToolTag::Mastermind, hero.Masterminds);
        add(hero.UniqueName, QuenorWritersToolTag::Location, hero.Locations);
        if (hero.HaveAlterEgo && byDay)
            for (auto& actor : *byDay)
                if (actor->Name == hero.AlterEgoName) all.emplace_back(hero.UniqueName, QuenorWritersToolTag::AlterEgo, actor->UniqueID);
    }
    return all;
}

// Copies changed relations to the actor library, which the stories use.
void updateActorLibrary(const std::vector<Relation>& before, const std::vector<Relation>& after) {
    auto changeActors = [](const std::vector<Relation>& these, const std::vector<Relation>& without, auto change) {
        for (auto& relation : these) {
            auto& [actor, tag, other] = relation;
            if (!std::ranges::count(without, relation) && !QuenorWritersToolActorLibrary::IsNewActor(actor))
                ActorLibraryFile::ChangeActor(actor, [&, tag = tag, &other = other](Actor& changed) { change(changed, tag, other); });
        }
    };
    changeActors(before, after,
        [](Actor& actor, QuenorWritersToolTag tag, const std::string& other) { actor.RemoveRelatedActor(tag, other); });
    changeActors(after, before, [&](Actor& actor, QuenorWritersToolTag tag, const std::string& other) {
        std::vector<std::string> order;
        for (auto& [whose, kind, who] : after) if (whose == actor.UniqueID && kind == tag) order.push_back(who);
        auto& related = actor.RelatedActors[tag];
        if (!std::ranges::count(related, Text(other))) InsertInOrder(related, other, order);
    });
}

template<class Tagged, class All> std::vector<std::string> resolveIds(const List<Text>& list, const Tagged& withTags, const All& all) {
    std::vector<std::string> words(list.begin(), list.end()), ids = withTags(words);
    for (auto& id : all) if (std::ranges::count(words, id) && !std::ranges::count(ids, id)) ids.push_back(id);
    return ids;
}

}

void InsertInOrder(List<Text>& list, const std::string& id, const std::vector<std::string>& order) {
    auto indexOf = [&](const std::string& one) { return std::ranges::find(order, one) - order.begin(); };
    auto next = std::ranges::find_if(list, [&](auto& other) { return indexOf(other) > indexOf(id) && indexOf(other) < std::ssize(order); });
    list.makeNonNull();
    list.insert(next, id);
}

std::vector<std::string> MissionEngineDataManager::VillainsOf(const std::string& mastermind) const {
    auto* row = MasterMindData->GetMastermindFromUniqueName(mastermind);
    if (!row) return {};
    return resolveIds(
        row->BaddiePoolTagsForAssociatedVillains, [&](auto& tags) { return VillainData->GetVillianContainAtLeastSingleTagFromList(tags); },
        VillainData->GetAvailableVillainIds());
}

std::vector<std::string> MissionEngineDataManager::HenchmenOf(const std::string& mastermind) const {
    auto* row = MasterMindData->GetMastermindFromUniqueName(mastermind);
    if (!row) return {};
    return resolveIds(
        row->BaddiePoolTagsForAssociatedHenchmens,
        [&](auto& tags) { return HenchmenData->GetHenchmenContainAtLeastSingleTagFromList(tags); },
        HenchmenData->GetAvailableHemchManIds());
}

// ---- loading the tables, and undoing unfinished steps

void MissionEngineDataManager::Created() {
    VelmoSingleton::Created();
    auto find = [this](auto& table) { table = object().findBelow<std::remove_reference_t<decltype(*table)>>(); };
    find(HeroData), find(MasterMindData), find(VillainData), find(HenchmenData), find(ByStandersData), find(LocationsData);
    find(PlotThemedEventData), find(PlotGeneralEventData), find(ComicBookData), find(BystanderTagPoolData), find(BaddieTagPoolData),
        find(StoriesData);
    Load();
}

// A step writes several files. Until all of them are written, their old contents are kept in this file.
static std::filesystem::path backupFile() { return host().dataFile("Tables before the change.xml"); }

static void writeBackup(const std::map<std::string, std::string>& files) {
    Map<std::string, std::string> all;
    for (auto& [path, text] : files) all[path] = text;
    if (!backupFile().empty()) replaceFile(backupFile(), toXml(all));
}

static void removeBackup() {
    std::error_code none;
    std::filesystem::remove(backupFile(), none);
}

// Restores the files that an unfinished step has changed, but not those that somebody else has written since.
bool MissionEngineDataManager::UndoUnfinishedStep() {
    if (!std::filesystem::exists(backupFile())) return false;
    Map<std::string, std::string> backup;
    try {
        backup = fromXml<Map<std::string, std::string>>(readFile(backupFile()));
    } catch (std::exception& e) {
        setAside(backupFile(), e.what());      // a damaged backup would block all further steps
        return false;
    }
    auto now = ReadFiles(), restored = now;
    auto last = std::filesystem::last_write_time(backupFile());
    std::multimap<std::filesystem::file_time_type, std::string> since;
    for (auto& [path, text] : now) since.emplace(std::filesystem::last_write_time(findResource(path, ".xml")), path);
    since.erase(since.begin(), since.lower_bound(last));
    // A step writes its files quickly, one after the other. Files that follow after a pause of 5 seconds were written by somebody else.
    for (auto& [time, path] : since) {
        if (time - last > std::chrono::seconds(5)) break;
        last = time;
        restored[path] = backup.contains(path) ? backup[path] : "";
    }
    // Restores deleted files, except for stories: a step never deletes a story, so somebody else has done it.
    for (auto& [path, text] : backup) if (!path.starts_with("Stories/")) restored.try_emplace(path, text);
    ReplaceFiles(now, restored);
    std::filesystem::remove(backupFile());
    return now != restored;
}

void MissionEngineDataManager::Started() {
    guarded("undoing an interrupted change", [this] {
        if (UndoUnfinishedStep()) mProblem = "the last change was interrupted, so it was undone";
    });
    for (auto& table : object().findAllBelow<MissionTableBase>()) table->SetUpRelations();
    // Makes figures for those people of the cast who have none yet.
    guarded("updating the cast's figures", [this] { Cast::UpdateFigures(mFiles[Cast::File]); });
}

void MissionEngineDataManager::Load() {
    for (auto& table : object().findAllBelow<MissionTableBase>()) table->Initialize();
    QuenorWritersToolActorLibrary::LoadLibrary();
    mFiles = ReadFiles();
}

void MissionEngineDataManager::ReadAgain() {
    if (ReadFiles() != mFiles) Load();
}

// ---- steps that can be undone

MissionEngineDataManager::Texts MissionEngineDataManager::ReadFiles() const {
    Texts files;
    auto read = [&](const std::string& path) { if (std::string text; readResource(path, ".xml", text)) files[path] = text; };
    for (auto* folder : {"MissionsEngine", "XML/Localization", "Stories"}) for (auto& path : resourcesIn(folder, ".xml")) read(path);
    for (auto* path : {Cast::File, ActorLibraryFile::File, "XML/DialogueData"}) read(path);
    return files;
}

// If the previous step was left half done, for example because the disk was full, undoes it first.
bool MissionEngineDataManager::BeginStep() {
    ReadAgain();
    mProblem.clear();
    try {
        UndoUnfinishedStep();
        writeBackup(mFiles);
    } catch (std::exception& e) {
        mProblem = e.what();
        logError("The tables aren't changed: " + mProblem);
        OnChange();
    }
    return mProblem.empty();
}

void MissionEngineDataManager::Change(const std::function<void()>& how) {
    if (!BeginStep()) return;
    auto before = mFiles;
    try {
        auto relations = relationsIn(*this);
        how();
        for (auto& table : object().findAllBelow<MissionTableBase>())
            if (!table->IsSaved()) throw std::runtime_error(table->FileName() + " can't be written");
        updateActorLibrary(relations, relationsIn(*this));
        Cast::UpdateFigures(before[Cast::File]);
    } catch (std::exception& e) {
        mProblem = e.what();
        logError("The tables aren't changed: " + mProblem);
        auto now = ReadFiles();
        // An empty text means that the file is new, so undoing the step deletes it.
        for (auto& [path, text] : now) before.try_emplace(path);
        bool isUndone = guarded("undoing a failed change", [&] { ReplaceFiles(now, before); });
        ReadAgain();
        if (isUndone) removeBackup();          // if undoing has failed, the next step tries it again
        return OnChange();
    }
    removeBackup();
    mFiles = ReadFiles();
    Step step{.before = {}, .after = {}, .shownItem = ShownItem};
    for (auto& [path, text] : mFiles) if (before[path] != text) step.before[path] = before[path], step.after[path] = text;
    if (!step.after.empty()) {
        mUndoSteps.push_back(step);
        mRedoSteps.clear();
    }
    OnChange();
}

bool MissionEngineDataManager::ReplaceFiles(const Texts& from, const Texts& to) {
    auto now = ReadFiles();
    for (auto& [path, text] : from) {
        // If an earlier attempt failed because the disk was full, some of the files already have the wanted text.
        auto wanted = to.find(path);
        bool isDone = wanted != to.end() && now[path] == wanted->second;
        if (now[path] != text && !isDone) return mProblem = "somebody else has changed " + path + ".xml since then", false;
    }
    for (auto& [path, text] : to) {
        if (text.empty()) removeResource(path, ".xml");       // an empty text means that the file didn't exist before the change
        else if (now[path] != text) writeResource(path, ".xml", text);
    }
    // Also updates the files that are generated from the stories.
    if (std::ranges::any_of(to, [](auto& file) { return file.first.starts_with("Stories/"); })) publish({});
    Load();
    Cast::UpdateFigures(now[Cast::File]);
    return true;
}

void MissionEngineDataManager::GoBack(std::vector<Step>& from, std::vector<Step>& to) {
    if (from.empty() || !BeginStep()) return;
    auto step = from.back();
    bool isRestored = false;
    try {
        isRestored = ReplaceFiles(step.after, step.before);
        removeBackup();
    } catch (std::exception& e) {
        mProblem = e.what();
        logError("The step isn't undone: " + mProblem);
        guarded("restoring the files", [this] { UndoUnfinishedStep(); });
        ReadAgain();
    }
    if (isRestored) {
        from.pop_back();
        // `before` and `after` are swapped, so that this step can be reversed again.
        to.push_back({step.after, step.before, step.shownItem});
    }
    OnChange();
    // Set after OnChange was raised, because the listeners of OnChange change ShownItem.
    if (mProblem.empty()) ShownItem = step.shownItem;
}
