#include "game/tools/mission_editor/MissionEngineDataManager.h"
#include "engine/core/Describe.h"
#include "engine/resources/Resources.h"
#include "game/tools/mission_editor/Cast.h"
#include "game/tools/writers/StoryFiles.h"
#include <algorithm>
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
        if (!hero.HaveAlterEgo || !byDay) continue;
        auto person = std::ranges::find(*byDay, hero.AlterEgoName, [](auto& actor) { return actor->Name; });
        if (person != byDay->end()) add(hero.UniqueName, QuenorWritersToolTag::AlterEgo, List<Text>{(*person)->UniqueID});
        // If nobody has this name, it may be mistyped. Then the hero keeps their alter ego in all stories.
        else if (auto actor = QuenorWritersToolActorLibrary::GetActor(hero.UniqueName))
            add(hero.UniqueName, QuenorWritersToolTag::AlterEgo, actor->GetRelatedActors(QuenorWritersToolTag::AlterEgo));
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

// ---- loading the tables

void MissionEngineDataManager::Created() {
    VelmoSingleton::Created();
    auto find = [this](auto& table) { table = object().findBelow<std::remove_reference_t<decltype(*table)>>(); };
    find(HeroData), find(MasterMindData), find(VillainData), find(HenchmenData), find(ByStandersData), find(LocationsData);
    find(PlotThemedEventData), find(PlotGeneralEventData), find(ComicBookData), find(BystanderTagPoolData), find(BaddieTagPoolData),
        find(StoriesData);
    Load();
}

void MissionEngineDataManager::Started() {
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

void MissionEngineDataManager::Change(const std::function<void()>& how) {
    ReadAgain();
    mProblem.clear();
    auto before = mFiles;
    try {
        auto relations = relationsIn(*this);
        how();
        for (auto& table : object().findAllBelow<MissionTableBase>())
            if (!table->IsSaved()) throw std::runtime_error(table->FileName() + " can't be written");
        updateActorLibrary(relations, relationsIn(*this));
        Cast::UpdateFigures(before[Cast::File]);
    } catch (std::exception& e) {
        UndoFailedStep(before, e.what());
        return OnChange();
    }
    mFiles = ReadFiles();
    Step step{.before = {}, .after = {}, .shownItem = ShownItem};
    for (auto& [path, text] : mFiles) if (before[path] != text) step.before[path] = before[path], step.after[path] = text;
    if (!step.after.empty()) {
        mUndoSteps.push_back(step);
        mRedoSteps.clear();
    }
    OnChange();
}

// A step writes several files. If one of them fails, restores all.
void MissionEngineDataManager::UndoFailedStep(Texts before, const std::string& problem) {
    mProblem = problem;
    logError("The tables aren't changed: " + mProblem);
    auto now = ReadFiles();
    for (auto& [path, text] : now) before.try_emplace(path);   // an empty text means that the file is new, so it is deleted
    guarded("undoing a failed change", [&] { ReplaceFiles(now, before); });
    ReadAgain();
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
    if (from.empty()) return;
    ReadAgain();
    mProblem.clear();
    auto step = from.back();
    auto before = mFiles;
    bool isRestored = false;
    try {
        isRestored = ReplaceFiles(step.after, step.before);
    } catch (std::exception& e) {
        UndoFailedStep(before, e.what());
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
