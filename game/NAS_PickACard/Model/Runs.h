// A run is one trip across the city, with several events in a row. The collection can also choose a random run: one that belongs to a given
// mastermind; if there is none, one that all masterminds share; if there is none either, any run. Only the last step can choose the run
// that the map already offers.
#pragma once
#include "game/NAS_PickACard/Model/Record.h"

enum class QuenorHeroID : int;

namespace Tarnwick::NASPickACard::Model {

struct NASPickACardRunBase {
    Text RunUniqueId, RunDescription;
    Text TilesetTemplateId;                // name of the scene with the run's street
    CollectableTypes CollectableType{};
    int NumberOfCollectibles = 1;
    // True: a run for new players, such as the tutorial. When a random run of one type is chosen, it is used only if no other run of this
    // type fits.
    bool OnBoardingRun = false;
    List<Text> EventIds;                   // ids of the run's events, in the order in which the hero meets them
    Text IntroSequence, OutroSequence;     // ids of comics; empty: none
    QuenorUniverseLocation LocationId{};
    QuenorUniverseRegion Region = QuenorUniverseRegion::City;
    bool UniqueToAStory = false;           // true: the run belongs to the mastermind `mastermindId`; false: all masterminds share it
    Text UniqueStoryId;
    MastermindId mastermindId{};
    List<MapIconPosition> Position = NONE;
    int NumberOfEvents = 3;
    bool IsThemeRun = false;
    int Progression = 0;
    List<QuenorHeroID> EligableHeroes;                         // heroes who can play this run; empty: all heroes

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

    DesignedMap<GenericRun> GenericRunCollection;
    DesignedMap<EmergencyRun> EmergencyRunCollection;
    DesignedMap<MastermindRun> MastermindRunCollection;
    DesignedMap<StoryRun> StoryRunCollection;

    DesignedRun GetRun(RunType, const std::string& id) const;
    std::vector<DesignedRun> GetAllRuns() const;
    DesignedRun GetOnboardingMastermind() const;
    std::vector<DesignedRun> GetFreeUserGenericRuns() const;             // general runs for all masterminds, except those for new players
    // Returns different runs of this type; fewer than `count` if there aren't enough. Of general runs, returns only those that
    // GetFreeUserGenericRuns() returns.
    std::vector<DesignedRun> GetNRandomRuns(RunType, int count) const;

    // These functions return a random run. They return null only if the table has no run that can be chosen.
    DesignedRun GetRandomRun(RunType, MastermindId, const DesignedRun& offeredRun) const;
    DesignedRun GetRandomNonUniqueRun(RunType, const DesignedRun& offeredRun) const;
    DesignedRun GetRandomRun(RunType) const;

    void CleanRun(RunType, const std::string& id);             // makes a general or emergency run available to all stories
    DESCRIBED(NASPickACardRunCollection);
};

// A story about one mastermind, and the runs that can be chosen for it. Several stories can have the same run.
struct NASPickACardStory {
    Text StoryId, StoryDescription;
    MastermindId Mastermind{};
    bool IsOnBoardingStory = false;
    List<Text> GeneralRunsID, EmergencyRunID, MastermindRunID;
    List<QuenorUniverseRegion> SpawnLocation = NONE;

    explicit NASPickACardStory(Text id = {}) : StoryId(std::move(id)) {}
    MastermindId GetMastermindId() const { return Mastermind; }
    const List<Text>& GetCollection(RunType) const;            // empty for RunType::Story, because stories don't own such runs

    // These functions are for the tools with which developers edit stories.
    void AddRun(RunType, const Text& id);                      // does nothing if the story already has this run
    void RemoveRun(RunType, const Text& id);
    // Makes the story's general and emergency runs available to all stories. Call this before the story is deleted.
    void CleanStoryRuns(NASPickACardRunCollection&) const;
    DESCRIBED(NASPickACardStory);

private:
    List<Text>* listOf(RunType);                               // the story's runs of this type; null for RunType::Story
};

struct NASPickACardStoryCollection {
    static constexpr auto FILE_NAME = "NASPickACardStoryCollection";

    DesignedMap<NASPickACardStory> StoryCollection;

    std::vector<Designed<NASPickACardStory>> GetStoriesByMasterMind(MastermindId) const;
    Designed<NASPickACardStory> GetStoryById(const std::string& id) const { return lookUp(StoryCollection, id); }
    Designed<NASPickACardStory> GetOnBoardingStory() const;
    // Returns a random run of the story, but not `offeredRun`. Returns an empty text if the story has no other run of this type.
    Text GetRandomRunIdByRunType(RunType, const std::string& storyId, const DesignedRun& offeredRun) const;
    MastermindId GetMasterMindByStory(const std::string& storyId, MastermindId fallback) const;
    DESCRIBED(NASPickACardStoryCollection);
};

}
