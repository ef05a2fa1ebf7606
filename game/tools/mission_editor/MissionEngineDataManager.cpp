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

// Who belongs to whom, as the tables say: an actor, and the part that the other one plays for them.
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

// What has changed between them is told to the library, which stories are played with.
void tellLibrary(const std::vector<Relation>& before, const std::vector<Relation>& after) {
    auto each = [](const std::vector<Relation>& these, const std::vector<Relation>& without, auto change) {
        for (auto& relation : these) {
            auto& [actor, tag, other] = relation;
            if (!std::ranges::count(without, relation) && !QuenorWritersToolActorLibrary::IsNewActor(actor))
                ActorLibraryFile::ChangeActor(actor, [&, tag = tag, &other = other](Actor& changed) { change(changed, tag, other); });
        }
    };
    each(before, after, [](Actor& actor, QuenorWritersToolTag tag, const std::string& other) { actor.RemoveRelatedActor(tag, other); });
    each(after, before, [&](Actor& actor, QuenorWritersToolTag tag, const std::string& other) {
        std::vector<std::string> order;
        for (auto& [whose, kind, who] : after) if (whose == actor.UniqueID && kind == tag) order.push_back(who);
        auto& related = actor.RelatedActors[tag];
        if (!std::ranges::count(related, Text(other))) InsertInOrder(related, other, order);
    });
}

template<class Tagged, class All> std::vector<std::string> named(const List<Text>& list, const Tagged& withTags, const All& all) {
    std::vector<std::string> words(list.begin(), list.end()), ids = withTags(words);
    for (auto& id : all) if (std::ranges::count(words, id) && !std::ranges::count(ids, id)) ids.push_back(id);
    return ids;
}

}

void InsertInOrder(List<Text>& list, const std::string& id, const std::vector<std::string>& order) {
    auto place = [&](const std::string& one) { return std::ranges::find(order, one) - order.begin(); };
    auto next = std::ranges::find_if(list, [&](auto& other) { return place(other) > place(id) && place(other) < std::ssize(order); });
    list.make();
    list.insert(next, id);
}

std::vector<std::string> MissionEngineDataManager::VillainsOf(const std::string& mastermind) const {
    auto* row = MasterMindData->GetMastermindFromUniqueName(mastermind);
    if (!row) return {};
    return named(
        row->BaddiePoolTagsForAssociatedVillains, [&](auto& tags) { return VillainData->GetVillianContainAtLeastSingleTagFromList(tags); },
        VillainData->GetAvailableVillainIds());
}

std::vector<std::string> MissionEngineDataManager::HenchmenOf(const std::string& mastermind) const {
    auto* row = MasterMindData->GetMastermindFromUniqueName(mastermind);
    if (!row) return {};
    return named(
        row->BaddiePoolTagsForAssociatedHenchmens,
        [&](auto& tags) { return HenchmenData->GetHenchmenContainAtLeastSingleTagFromList(tags); },
        HenchmenData->GetAvailableHemchManIds());
}

// ---- tables

void MissionEngineDataManager::Created() {
    VelmoSingleton::Created();
    auto find = [this](auto& table) { table = object().findBelow<std::remove_reference_t<decltype(*table)>>(); };
    find(HeroData), find(MasterMindData), find(VillainData), find(HenchmenData), find(ByStandersData), find(LocationsData);
    find(PlotThemedEventData), find(PlotGeneralEventData), find(ComicBookData), find(BystanderTagPoolData), find(BaddieTagPoolData),
        find(StoriesData);
    Load();
}

// A step goes into several files. Until all of them are written, what they were is kept here.
static std::filesystem::path unfinished() { return host().dataFile("Tables before the change.xml"); }

static void keepBefore(const std::map<std::string, std::string>& files) {
    Map<std::string, std::string> all;
    for (auto& [path, text] : files) all[path] = text;
    if (!unfinished().empty()) replaceFile(unfinished(), toXml(all));
}

static void forgetBefore() {
    std::error_code none;
    std::filesystem::remove(unfinished(), none);
}

// What was cut off is taken back, and nothing that somebody has written since.
bool MissionEngineDataManager::TakeBackWhatWasCutOff() {
    if (!std::filesystem::exists(unfinished())) return false;
    Map<std::string, std::string> kept;
    try {
        kept = fromXml<Map<std::string, std::string>>(readFile(unfinished()));
    } catch (std::exception& e) {
        setAside(unfinished(), e.what());      // or no step could ever be made again
        return false;
    }
    auto now = ReadFiles(), then = now;
    auto last = std::filesystem::last_write_time(unfinished());
    std::multimap<std::filesystem::file_time_type, std::string> since;
    for (auto& [path, text] : now) since.emplace(std::filesystem::last_write_time(findResource(path, ".xml")), path);
    since.erase(since.begin(), since.lower_bound(last));
    for (auto& [time, path] : since) {         // a step writes one after the other. What comes after a pause is somebody else's
        if (time - last > std::chrono::seconds(5)) break;
        last = time;
        then[path] = kept.contains(path) ? kept[path] : "";
    }
    // It was deleted. No step does that to a story, but their writers do
    for (auto& [path, text] : kept) if (!path.starts_with("Stories/")) then.try_emplace(path, text);
    Take(now, then);
    std::filesystem::remove(unfinished());
    return now != then;
}

void MissionEngineDataManager::Started() {
    guarded("a change that was cut off", [this] {
        if (TakeBackWhatWasCutOff()) mProblem = "the last change was cut off, and is taken back";
    });
    for (auto& table : object().findAllBelow<MissionTableBase>()) table->SetUpRelations();
    guarded("the cast's figures", [this] { Cast::CutOut(mFiles[Cast::File]); });               // that were left undone
}

void MissionEngineDataManager::Load() {
    for (auto& table : object().findAllBelow<MissionTableBase>()) table->Initialize();
    QuenorWritersToolActorLibrary::LoadLibrary();
    mFiles = ReadFiles();
}

void MissionEngineDataManager::ReadAgain() {
    if (ReadFiles() != mFiles) Load();
}

// ---- steps

MissionEngineDataManager::Texts MissionEngineDataManager::ReadFiles() const {
    Texts files;
    auto read = [&](const std::string& path) { if (std::string text; readResource(path, ".xml", text)) files[path] = text; };
    for (auto* folder : {"MissionsEngine", "XML/Localization", "Stories"}) for (auto& path : resourcesIn(folder, ".xml")) read(path);
    for (auto* path : {Cast::File, ActorLibraryFile::File, "XML/DialogueData"}) read(path);
    return files;
}

// The one before may have found no room, neither to be finished nor to be taken back.
bool MissionEngineDataManager::BeginStep() {
    ReadAgain();
    mProblem.clear();
    try {
        TakeBackWhatWasCutOff();
        keepBefore(mFiles);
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
        tellLibrary(relations, relationsIn(*this));
        Cast::CutOut(before[Cast::File]);
    } catch (std::exception& e) {
        mProblem = e.what();
        logError("The tables aren't changed: " + mProblem);
        auto now = ReadFiles();
        for (auto& [path, text] : now) before.try_emplace(path);               // wasn't there
        bool isTakenBack = guarded("taking a change back", [&] { Take(now, before); });
        ReadAgain();
        if (isTakenBack) forgetBefore();       // or the next step does it
        return OnChange();
    }
    forgetBefore();
    mFiles = ReadFiles();
    Step step{.before = {}, .after = {}, .place = Place};
    for (auto& [path, text] : mFiles) if (before[path] != text) step.before[path] = before[path], step.after[path] = text;
    if (!step.after.empty()) {
        mDone.push_back(step);
        mUndone.clear();
    }
    OnChange();
}

bool MissionEngineDataManager::Take(const Texts& from, const Texts& to) {
    auto now = ReadFiles();
    for (auto& [path, text] : from) {
        auto wanted = to.find(path);           // a step that found no room may have got halfway
        bool isDone = wanted != to.end() && now[path] == wanted->second;
        if (now[path] != text && !isDone) return mProblem = "somebody else has changed " + path + ".xml since then", false;
    }
    for (auto& [path, text] : to) {
        if (text.empty()) removeResource(path, ".xml");       // it wasn't there
        else if (now[path] != text) writeResource(path, ".xml", text);
    }
    // And what the game makes of them
    if (std::ranges::any_of(to, [](auto& file) { return file.first.starts_with("Stories/"); })) publish({});
    Load();
    Cast::CutOut(now[Cast::File]);
    return true;
}

void MissionEngineDataManager::GoBack(std::vector<Step>& from, std::vector<Step>& to) {
    if (from.empty() || !BeginStep()) return;
    auto step = from.back();
    bool isTaken = false;
    try {
        isTaken = Take(step.after, step.before);
        forgetBefore();
    } catch (std::exception& e) {
        mProblem = e.what();
        logError("The step isn't undone: " + mProblem);
        guarded("going on from there", [this] { TakeBackWhatWasCutOff(); });
        ReadAgain();
    }
    if (isTaken) {
        from.pop_back();
        to.push_back({step.after, step.before, step.place});   // seen from there, it leads the other way
    }
    OnChange();
    if (mProblem.empty()) Place = step.place;  // last: who listens says where the maker looks
}
