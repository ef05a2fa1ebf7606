#include "game/NAS_PickACard/Model/Runs.h"
#include "engine/core/Describe.h"
#include "game/kernel/MapExtensions.h"
#include "game/kernel/QuenorHeroID.h"

namespace Tarnwick::NASPickACard::Model {

DESCRIBE(NASPickACardRunBase, MEMBER(RunUniqueId), MEMBER(RunDescription), MEMBER(TilesetTemplateId), MEMBER(CollectableType),
    MEMBER(NumberOfCollectibles), MEMBER(OnBoardingRun), MEMBER(EventIds), MEMBER(IntroSequence), MEMBER(OutroSequence), MEMBER(LocationId),
    MEMBER(Region), MEMBER(UniqueToAStory), MEMBER(UniqueStoryId), MEMBER(mastermindId), MEMBER(Position), MEMBER(NumberOfEvents),
    MEMBER(IsThemeRun), MEMBER(Progression), MEMBER(EligableHeroes))
DESCRIBE(GenericRun, BASE(NASPickACardRunBase))
DESCRIBE(EmergencyRun, BASE(NASPickACardRunBase))
DESCRIBE(MastermindRun, BASE(NASPickACardRunBase), MEMBER(NarativeCardId), MEMBER(NarativeCardAmount))
DESCRIBE(StoryRun, BASE(NASPickACardRunBase), MEMBER(NextStoryRun))
DESCRIBE(NASPickACardRunCollection, MEMBER(GenericRunCollection), MEMBER(EmergencyRunCollection), MEMBER(MastermindRunCollection),
    MEMBER(StoryRunCollection))
DESCRIBE(NASPickACardStory, MEMBER(StoryId), MEMBER(StoryDescription), MEMBER(Mastermind), MEMBER(IsOnBoardingStory), MEMBER(GeneralRunsID),
    MEMBER(EmergencyRunID), MEMBER(MastermindRunID), MEMBER(SpawnLocation))
DESCRIBE(NASPickACardStoryCollection, MEMBER(StoryCollection))

namespace {

using Runs = std::vector<DesignedRun>;

template<class T> void append(Runs& runs, const DesignedMap<T>& table) { for (auto& [id, run] : table) runs.push_back(run); }

// Returns the runs from which a random run of this type is chosen. For RunType::Story, returns the general runs, because the runs of
// stories are never chosen at random.
Runs tableOf(const NASPickACardRunCollection& all, RunType type) {
    Runs runs;
    if (type == RunType::Mastermind) append(runs, all.MastermindRunCollection);
    else if (type == RunType::Emergency) append(runs, all.EmergencyRunCollection);
    else append(runs, all.GenericRunCollection);
    return runs;
}

void removeFirst(auto& list, const auto& item) {
    auto found = std::ranges::find(list, item);
    if (found != list.end()) list.erase(found);
}

template<class T> void unassign(DesignedMap<T>& table, const std::string& id) {
    auto* run = table.find(id);
    if (!run) return;
    auto copy = std::make_shared<T>(**run);
    copy->UniqueStoryId = "";
    copy->UniqueToAStory = false;
    *run = copy;
}

bool isUnassigned(const DesignedRun& run) { return !run->UniqueToAStory && !run->OnBoardingRun; }

}

DesignedRun NASPickACardRunCollection::GetRun(RunType type, const std::string& id) const {
    switch (type) {
    case RunType::General: return lookUp(GenericRunCollection, id);
    case RunType::Emergency: return lookUp(EmergencyRunCollection, id);
    case RunType::Mastermind: return lookUp(MastermindRunCollection, id);
    case RunType::Story: return lookUp(StoryRunCollection, id);
    }
    return nullptr;
}

Runs NASPickACardRunCollection::GetAllRuns() const {
    Runs all;
    append(all, GenericRunCollection);
    append(all, EmergencyRunCollection);
    append(all, MastermindRunCollection);
    append(all, StoryRunCollection);
    return all;
}

DesignedRun NASPickACardRunCollection::GetOnboardingMastermind() const {
    return firstWhere(MastermindRunCollection, [](auto& run) { return run.OnBoardingRun; });
}

Runs NASPickACardRunCollection::GetFreeUserGenericRuns() const {
    auto runs = tableOf(*this, RunType::General);
    std::erase_if(runs, [](auto& run) { return !isUnassigned(run); });
    return runs;
}

Runs NASPickACardRunCollection::GetNRandomRuns(RunType type, int count) const {
    Runs randomRuns;
    auto draw = [&](auto& table) {
        for (auto& run : Randomise(table))
            if (int(randomRuns.size()) < count && (type != RunType::General || isUnassigned(run))) randomRuns.push_back(run);
    };
    if (type == RunType::General) draw(GenericRunCollection);
    if (type == RunType::Emergency) draw(EmergencyRunCollection);
    if (type == RunType::Mastermind) draw(MastermindRunCollection);
    return randomRuns;
}

DesignedRun NASPickACardRunCollection::GetRandomRun(RunType type, MastermindId mastermind, const DesignedRun& offeredRun) const {
    auto runs = tableOf(*this, type);
    std::erase_if(runs, [=](auto& run) { return !run->UniqueToAStory || run->mastermindId != mastermind || run->OnBoardingRun; });
    removeFirst(runs, offeredRun);
    return runs.empty() ? GetRandomNonUniqueRun(type, offeredRun) : RandomItem(runs);
}

DesignedRun NASPickACardRunCollection::GetRandomNonUniqueRun(RunType type, const DesignedRun& offeredRun) const {
    auto runs = tableOf(*this, type);
    std::erase_if(runs, [](auto& run) { return !isUnassigned(run); });
    removeFirst(runs, offeredRun);
    return runs.empty() ? GetRandomRun(type) : RandomItem(runs);
}

DesignedRun NASPickACardRunCollection::GetRandomRun(RunType type) const {
    auto runs = tableOf(*this, type);
    if (type != RunType::Mastermind && type != RunType::Emergency) std::erase_if(runs, [](auto& run) { return run->OnBoardingRun; });
    return RandomItem(runs);
}

void NASPickACardRunCollection::CleanRun(RunType type, const std::string& id) {
    if (type == RunType::General) unassign(GenericRunCollection, id);
    else if (type == RunType::Emergency) unassign(EmergencyRunCollection, id);
}

const List<Text>& NASPickACardStory::GetCollection(RunType type) const {
    static const List<Text> none;
    auto* runs = const_cast<NASPickACardStory*>(this)->listOf(type);
    return runs ? *runs : none;
}

List<Text>* NASPickACardStory::listOf(RunType type) {
    return type == RunType::General ? &GeneralRunsID : type == RunType::Emergency ? &EmergencyRunID
        : type == RunType::Mastermind ? &MastermindRunID : nullptr;
}

void NASPickACardStory::AddRun(RunType type, const Text& id) {
    auto* runs = listOf(type);
    if (runs && !std::ranges::count(*runs, id)) runs->push_back(id);
}

void NASPickACardStory::RemoveRun(RunType type, const Text& id) { if (auto* runs = listOf(type)) removeFirst(*runs, id); }

void NASPickACardStory::CleanStoryRuns(NASPickACardRunCollection& runs) const {
    for (auto type : {RunType::General, RunType::Emergency, RunType::Mastermind})
        for (auto& id : GetCollection(type)) runs.CleanRun(type, id);
}

std::vector<Designed<NASPickACardStory>> NASPickACardStoryCollection::GetStoriesByMasterMind(MastermindId mastermind) const {
    return allWhere(StoryCollection, [=](auto& story) { return story.Mastermind == mastermind; });
}

Designed<NASPickACardStory> NASPickACardStoryCollection::GetOnBoardingStory() const {
    return firstWhere(StoryCollection, [](auto& story) { return story.IsOnBoardingStory; });
}

Text NASPickACardStoryCollection::GetRandomRunIdByRunType(RunType type, const std::string& storyId, const DesignedRun& offeredRun) const {
    auto story = GetStoryById(storyId);
    auto ids = story ? story->GetCollection(type) : List<Text>();
    if (offeredRun) removeFirst(ids, offeredRun->RunUniqueId);
    return ids.empty() ? Text("") : RandomItem(ids);
}

MastermindId NASPickACardStoryCollection::GetMasterMindByStory(const std::string& storyId, MastermindId fallback) const {
    auto story = GetStoryById(storyId);
    return story ? story->GetMastermindId() : fallback;
}

}
