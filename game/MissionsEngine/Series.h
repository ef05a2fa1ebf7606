// A story series of up to three issues, as its writers made it. Play only reads it. What the save files call an issue is a
// series here, and what they call an act is an issue.
#pragma once
#include "game/MissionsEngine/Actor.h"
#include "game/MissionsEngine/SeriesIssue.h"
#include "game/MissionsEngine/WritersToolScene.h"

struct HeroSequenceOverride {              // the comics that this hero sees instead
    Text HeroID;
    Map<WritersToolSceneType, Text> Sequences = EachScene<Text>("");
    Map<WritersToolSceneType, WritersToolScene> Scenes = EMPTY;            // the writers' working copies

    template<class T> static Map<WritersToolSceneType, T> EachScene(const T& value = {}) {
        Map<WritersToolSceneType, T> scenes = EMPTY;
        for (auto type : valuesOf<WritersToolSceneType>()) scenes[type] = value;
        return scenes;
    }
    DESCRIBED(HeroSequenceOverride);
};

struct Series {
    Guid UniqueID = Guid::fresh();
    Text Title, Synopsis;
    Array<Text> IssueID = {"", "", ""};    // by issue number; an empty one is no issue
    Text Hero;                             // the writers' choice; Heroes are those who may play
    List<Text> Heroes = EMPTY;
    Text SelectedLocation, SelectedMastermind, MastermindGroup;
    List<Text> SelectedMasterminds = EMPTY;
    Text SelectedVillain;
    List<Text> SelectedVillains = EMPTY;
    Text SelectedHenchmen, SelectedAlly;
    Text MacGuffin;                        // the object that the story is after
    ::Availability Availability{};
    bool IsInternal = false;
    bool IsFreeRoam = false;
    bool IsNewNas = false;
    List<Text> SelectedHenchmenList;
    Map<std::string, ActorsPerHero> Actors = EMPTY;
    Map<QuenorWritersToolTag, List<int>> EventIssues;          // the acts, from 1, that each role takes part in
    Map<WritersToolSceneType, WritersToolScene> Scenes;
    Array<SeriesIssue> Issues;                                 // the writers' working copies
    Array<Text> AlterEgoEvents = {"", "", ""};
    List<HeroSequenceOverride> HeroSequenceOverrides = EMPTY;

    explicit Series(Text title = {});

    // From the issue library; those that it lacks are reported, and left out.
    std::vector<std::shared_ptr<const SeriesIssue>> IssuesList() const;
    bool HasIssue(int number) const;                                       // from 0
    std::shared_ptr<const SeriesIssue> GetOneShotIssue() const;            // the first, or none
    int GetIssueIndexOf(const Guid& issue) const;                          // its number, or -1

    bool ContainHero(std::string_view heroId) const;
    std::vector<std::string> AllHenchmen() const;              // of its masterminds, then of its villains
    Text GetResourceId() const;                                // names its pictures
    bool IsSeriesPlayable() const { return isPlayable(Availability, IsInternal); }
    DESCRIBED(Series);
};

struct SeriesCollection {
    static constexpr auto DATA_PATH = "WritersTool/SeriesData/SeriesLibrary";

    Map<Guid, std::shared_ptr<const ::Series>> Series = EMPTY;

    std::vector<Guid> GetIssueIdsWhereHeroAvailable(std::string_view heroId) const;        // of the series, in spite of the name

    static const std::shared_ptr<const SeriesCollection>& Library();       // the game's own, read when it is first asked for
    static void Refresh();                                                 // reads it again
    DESCRIBED(SeriesCollection);
};
