// A series, as its writers made it: a story of up to three issues, or a walk through the city (free roam) with an issue for each street.
// The game only reads it. Save files often use other names: they call a series an issue, and an issue an act.
#pragma once
#include "game/MissionsEngine/Actor.h"
#include "game/MissionsEngine/SeriesIssue.h"
#include "game/MissionsEngine/WritersToolScene.h"

struct HeroSequenceOverride {              // comics that replace the series' usual ones if the player has chosen this hero
    Text HeroID;
    Map<WritersToolSceneType, Text> Sequences = EachScene<Text>("");
    // Copies of the comics that `Sequences` names; only the writers tool uses these copies.
    Map<WritersToolSceneType, WritersToolScene> Scenes;

    template<class T> static Map<WritersToolSceneType, T> EachScene(const T& value = {}) {
        Map<WritersToolSceneType, T> scenes;
        for (auto type : valuesOf<WritersToolSceneType>()) scenes[type] = value;
        return scenes;
    }
    DESCRIBED(HeroSequenceOverride);
};

struct Series {
    Guid UniqueID = Guid::random();
    Text Title, Synopsis;
    Array<Text> IssueID = {"", "", ""};    // ids of the issues, by issue number; empty: there is no such issue
    Text Hero;                             // the main hero; `Heroes` contains all playable ones
    List<Text> Heroes;
    Text SelectedLocation, SelectedMastermind, MastermindGroup;
    List<Text> SelectedMasterminds;
    Text SelectedVillain;
    List<Text> SelectedVillains;
    Text SelectedHenchmen, SelectedAlly;
    Text MacGuffin;                        // the kind of object that the story is about
    ::Availability Availability{};
    bool IsInternal = false;
    bool IsFreeRoam = false;
    bool IsNewNas = false;
    List<Text> SelectedHenchmenList = NONE;
    Map<std::string, ActorsPerHero> Actors;
    Map<QuenorWritersToolTag, List<int>> EventIssues;          // the issues in whose street each role appears, numbered from 1
    Map<WritersToolSceneType, WritersToolScene> Scenes;
    Array<SeriesIssue> Issues;                                 // copies of the series' issues; only the writers tool uses these copies
    Array<Text> AlterEgoEvents = {"", "", ""};
    List<HeroSequenceOverride> HeroSequenceOverrides;

    explicit Series(Text title = {});

    // Returns the issues of this series from IssueCollection::Library(). Missing issues are logged and left out.
    std::vector<std::shared_ptr<const SeriesIssue>> IssuesList() const;
    bool HasIssue(int number) const;                                       // `number`: 0 for the first issue
    // Returns the first issue that IssueID names. Null if IssueID contains no ids; throws if the library doesn't have the issue.
    std::shared_ptr<const SeriesIssue> GetOneShotIssue() const;
    int GetIssueIndexOf(const Guid& issue) const;                          // the issue's number, or -1 if it isn't in this series

    bool ContainHero(std::string_view heroId) const;
    std::vector<std::string> AllHenchmen() const;              // the henchmen of the masterminds, and then those of the villains
    Text GetResourceId() const;                                // the title in a form that file names can contain: "SnowInJuly"
    bool IsSeriesPlayable() const { return isPlayable(Availability, IsInternal); }
    DESCRIBED(Series);
};

struct SeriesCollection {
    static constexpr auto DATA_PATH = "WritersTool/SeriesData/SeriesLibrary";

    Map<Guid, std::shared_ptr<const ::Series>> Series;

    std::vector<Guid> GetIssueIdsWhereHeroAvailable(std::string_view heroId) const;        // despite its name, returns the ids of series

    static const std::shared_ptr<const SeriesCollection>& Library();       // the game's own series, read at the first call
    static void Refresh();                                                 // reads the game's series from their file again
    DESCRIBED(SeriesCollection);
};
