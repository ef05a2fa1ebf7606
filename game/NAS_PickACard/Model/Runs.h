// A run is one trip across the city through a row of events. Which run comes next is drawn here: from those made for one
// mastermind, then from the shared ones, then from all. The run on offer now is told to each draw, so that it doesn't come again.
#pragma once
#include "game/NAS_PickACard/Model/Record.h"

enum class QuenorHeroID : int;

namespace Tarnwick::NASPickACard::Model {

struct NASPickACardRunBase {
    Text RunUniqueId, RunDescription;
    Text TilesetTemplateId;                // the scene of the course
    CollectableTypes CollectableType{};
    int NumberOfCollectibles = 1;
    bool OnBoardingRun = false;            // never drawn at random
    List<Text> EventIds = EMPTY;           // in their order on the course
    Text IntroSequence, OutroSequence;     // comics
    QuenorUniverseLocation LocationId{};
    QuenorUniverseRegion Region = QuenorUniverseRegion::City;
    bool UniqueToAStory = false;           // drawn only for its mastermind
    Text UniqueStoryId;
    MastermindId mastermindId{};
    List<MapIconPosition> Position;
    int NumberOfEvents = 3;
    bool IsThemeRun = false;
    int Progression = 0;
    List<QuenorHeroID> EligableHeroes = EMPTY;                 // none: all

    explicit NASPickACardRunBase(Text id = {}) : RunUniqueId(std::move(id)) {}
    virtual ~NASPickACardRunBase() = default;
    virtual RunType GetRunType() const = 0;
    bool HaveIntroSequence() const { return !IntroSequence.empty(); }
    DESCRIBED(NASPickACardRunBase);
};
struct GenericRun : NASPickACardRunBase {
    using NASPickACardRunBase::NASPickACardRunBase;
    RunType GetRunType() const override { return RunType::General; }
    DESCRIBED(GenericRun);
};
struct EmergencyRun : NASPickACardRunBase {
    using NASPickACardRunBase::NASPickACardRunBase;
    RunType GetRunType() const override { return RunType::Emergency; }
    DESCRIBED(EmergencyRun);
};
struct MastermindRun : NASPickACardRunBase {
    Text NarativeCardId;
    int NarativeCardAmount = 0;
    using NASPickACardRunBase::NASPickACardRunBase;
    RunType GetRunType() const override { return RunType::Mastermind; }
    DESCRIBED(MastermindRun);
};
struct StoryRun : NASPickACardRunBase {
    Text NextStoryRun;
    using NASPickACardRunBase::NASPickACardRunBase;
    RunType GetRunType() const override { return RunType::Story; }
    DESCRIBED(StoryRun);
};

using DesignedRun = Designed<NASPickACardRunBase>;

struct NASPickACardRunCollection {
    static constexpr auto FILE_NAME = "NASPickACardRunCollection";

    DesignedMap<GenericRun> GenericRunCollection = EMPTY;
    DesignedMap<EmergencyRun> EmergencyRunCollection = EMPTY;
    DesignedMap<MastermindRun> MastermindRunCollection = EMPTY;
    DesignedMap<StoryRun> StoryRunCollection = EMPTY;

    DesignedRun GetRun(RunType, const std::string& id) const;
    std::vector<DesignedRun> GetAllRuns() const;
    DesignedRun GetOnboardingMastermind() const;
    std::vector<DesignedRun> GetFreeUserGenericRuns() const;             // neither a story's nor the tutorial's
    std::vector<DesignedRun> GetNRandomRuns(RunType, int count) const;   // each once; fewer when there are no more

    // None only when the table holds nothing to draw.
    DesignedRun GetRandomRun(RunType, MastermindId, const DesignedRun& onOffer) const;
    DesignedRun GetRandomNonUniqueRun(RunType, const DesignedRun& onOffer) const;
    DesignedRun GetRandomRun(RunType) const;

    void CleanRun(RunType, const std::string& id);             // no story's own any more: a general or an emergency run is free for all
    DESCRIBED(NASPickACardRunCollection);
};

// A mastermind's arc, which owns a set of runs.
struct NASPickACardStory {
    Text StoryId, StoryDescription;
    MastermindId Mastermind{};
    bool IsOnBoardingStory = false;
    List<Text> GeneralRunsID = EMPTY, EmergencyRunID = EMPTY, MastermindRunID = EMPTY;
    List<QuenorUniverseRegion> SpawnLocation;

    explicit NASPickACardStory(Text id = {}) : StoryId(std::move(id)) {}
    MastermindId GetMastermindId() const { return Mastermind; }
    const List<Text>& GetCollection(RunType) const;            // empty for story runs, which no story owns

    // For makers' tools
    void AddRun(RunType, const Text& id);                      // once
    void RemoveRun(RunType, const Text& id);
    void CleanStoryRuns(NASPickACardRunCollection&) const;     // before the story goes: its runs are everybody's
    DESCRIBED(NASPickACardStory);

private:
    List<Text>* listOf(RunType);                               // none for story runs
};

struct NASPickACardStoryCollection {
    static constexpr auto FILE_NAME = "NASPickACardStoryCollection";

    DesignedMap<NASPickACardStory> StoryCollection = EMPTY;

    std::vector<Designed<NASPickACardStory>> GetStoriesByMasterMind(MastermindId) const;
    Designed<NASPickACardStory> GetStoryById(const std::string& id) const { return lookUp(StoryCollection, id); }
    Designed<NASPickACardStory> GetOnBoardingStory() const;
    Text GetRandomRunIdByRunType(RunType, const std::string& storyId, const DesignedRun& onOffer) const;      // empty: none left
    MastermindId GetMasterMindByStory(const std::string& storyId, MastermindId otherwise) const;
    DESCRIBED(NASPickACardStoryCollection);
};

}
