#include "engine/core/RecordXml.h"
#include "game/MissionsEngine/MapData.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/MissionsEngine/Series.h"
#include "tests/TestGame.h"

namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;

TEST(StoryRecords, ReadingASeriesReplacesItsDefaultValues) {
    TestGame game;
    Series series("Night Harbour");
    EXPECT_EQ(series.Scenes.size(), 10u);
    EXPECT_EQ(series.EventIssues.size(), 11u);
    series.EventIssues[QuenorWritersToolTag::Hero] = {2};
    series.EventIssues.erase(QuenorWritersToolTag::NPC);
    series.Scenes[WritersToolSceneType::Outro].ScenePanels[0].TheatrePanelID = "Harbour";
    series.IssueID[1] = series.Issues[1].UniqueID.str();
    series.HeroSequenceOverrides.emplace_back().Sequences[WritersToolSceneType::Issue1Intro] = "Dawn";
    auto text = toXml(series);
    auto read = fromXml<Series>(text);
    EXPECT_EQ(toXml(read), text);
    EXPECT_THAT(read.EventIssues[QuenorWritersToolTag::Hero], ElementsAre(2));
    EXPECT_FALSE(read.EventIssues.contains(QuenorWritersToolTag::NPC));
    EXPECT_EQ(read.Scenes[WritersToolSceneType::Outro].ScenePanels[0].TheatrePanelID, "Harbour");
    EXPECT_EQ(read.Issues.size(), 3u);
    EXPECT_EQ(read.IssueID.size(), 3u);
}

// Older stories contain older names of moods. If a name were unknown, none of the stories could be read.
TEST(StoryRecords, OlderNamesOfMoodsCanStillBeRead) {
    TestGame game;
    std::string text = "<SeriesIssue><PedestrianMoodData><item><key><Mood>Goblin</Mood></key><value><int>1</int></value></item>"
                       "</PedestrianMoodData></SeriesIssue>";
    EXPECT_TRUE(fromXml<SeriesIssue>(text).PedestrianMoodData.contains(Mood::Mordrake));
    EXPECT_EQ(nameOf(Mood::Mordrake), "Mordrake") << "the mood's picture has this name";
}

TEST(StoryRecords, SeriesFindsItsIssuesInTheLibrary) {
    TestGame game;
    IssueCollection issues;
    SeriesIssue last;
    last.IssueNumber = 2;
    issues.Issues[last.UniqueID] = std::make_shared<const SeriesIssue>(last);
    game.write("WritersTool/IssueData/IssueLibrary.xml", toXml(issues));

    Series series;
    EXPECT_TRUE(series.IssuesList().empty());
    EXPECT_EQ(series.GetOneShotIssue(), nullptr);
    EXPECT_THAT(game.errors(), ElementsAre("GetOneShotIssue() - Could not find valid issue."));
    series.IssueID[1] = last.UniqueID.str();
    EXPECT_EQ(series.IssuesList().size(), 1u);
    EXPECT_EQ(series.GetIssueIndexOf(last.UniqueID), 2);
    EXPECT_EQ(series.GetIssueIndexOf(Guid()), -1);
    EXPECT_EQ(series.GetOneShotIssue()->UniqueID, last.UniqueID);

    series.IssueID[2] = Guid::random().str();                   // no issue has this id; the story's other issues must still be found
    EXPECT_EQ(series.IssuesList().size(), 1u);
    EXPECT_FALSE(series.HasIssue(2));
    EXPECT_TRUE(series.HasIssue(1));
}

TEST(StoryRecords, InternalIssuesThatAreComingSoonArePlayableOnlyInDevelopmentBuilds) {
    struct { Build build; Availability availability; bool isInternal, isPlayable; } rows[] = {
        {Build::Release, Availability::ComingSoon, true, false}, {Build::Release, Availability::Available, true, true},
        {Build::Development, Availability::ComingSoon, true, true}, {Build::Development, Availability::UnAvailable, true, false},
        {Build::Development, Availability::ComingSoon, false, false}};
    for (auto& row : rows) {
        TestGame game(row.build);
        SeriesIssue issue;
        EXPECT_TRUE(issue.IsInternal);
        issue.Availability = row.availability, issue.IsInternal = row.isInternal;
        EXPECT_EQ(issue.IsIssuePlayable(), row.isPlayable);
    }
}

TEST(StoryRecords, ActorsAreFoundInTheLibrary) {
    TestGame game;
    game.write("WritersTool/ActorLibrary.xml", "<ActorLibrary/>");
    EXPECT_TRUE(QuenorWritersToolActorLibrary::IsNewActor("tovira"));
    EXPECT_TRUE(QuenorWritersToolActorLibrary::GetHeroes().empty());

    ActorLibrary library;
    auto hero = std::make_shared<Hero>("tovira", "Tovira");
    hero->AddRelatedActor(QuenorWritersToolTag::AlterEgo, "mira");
    hero->AddRelatedActor(QuenorWritersToolTag::AlterEgo, "mira");
    auto boss = std::make_shared<Mastermind>("vantor", "Vantor"), other = std::make_shared<Mastermind>("tovira", "Her double");
    boss->AddRelatedActor(QuenorWritersToolTag::Henchmen, "crows");
    library.Actors[QuenorWritersToolTag::Hero] = {hero};
    library.Actors[QuenorWritersToolTag::Mastermind] = {boss, other};
    game.write("WritersTool/ActorLibrary.xml", toXml(library));
    QuenorWritersToolActorLibrary::LoadLibrary();

    EXPECT_EQ(QuenorWritersToolActorLibrary::GetActor("tovira")->Name, "Tovira");
    EXPECT_EQ(QuenorWritersToolActorLibrary::GetActor(QuenorWritersToolTag::Mastermind, "tovira")->Name, "Her double");
    EXPECT_EQ(QuenorWritersToolActorLibrary::GetDefaultActor(QuenorWritersToolTag::NPC), nullptr);
    ASSERT_EQ(QuenorWritersToolActorLibrary::GetHeroes().size(), 1u);
    EXPECT_TRUE(QuenorWritersToolActorLibrary::GetHeroes()[0]->HasAlterEgo());
    EXPECT_THAT(QuenorWritersToolActorLibrary::GetActor("tovira")->GetRelatedActors(QuenorWritersToolTag::AlterEgo), ElementsAre("mira"));

    Series series;
    series.SelectedMasterminds = {"vantor", "nobody"};
    series.SelectedVillains = {"vantor"};
    EXPECT_THAT(series.AllHenchmen(), ElementsAre("crows", "crows"));
}

TEST(StoryRecords, SceneAndMusicOfAPlaceDependOnTheTimeOfDay) {
    TestGame game;
    game.write("Data/Maps/Harbour.xml", R"(<MapData RegionID="H" RegionName="Harbour">
        <MapLocations><MapLocation LocationID="pier" SceneName="13_Pier" MarkerGroup="Pier" MusicOverrideWinter="Ice"/></MapLocations></MapData>)");
    ASSERT_TRUE(MapData::Find("H"));
    EXPECT_FALSE(MapData::Find("h"));
    auto& pier = MapData::Find("H")->MapLocations[0];
    EXPECT_EQ(pier.GetSceneName(TimeOfDay::Night), "13_Pier_Night");
    EXPECT_EQ(pier.GetMarkerGroupFilePath(TimeOfDay::Night), "Prefabs/EventGroup/Pier_Night");
    EXPECT_EQ(pier.GetMusic(TimeOfDay::Winter), "Ice");
    EXPECT_EQ(pier.GetMusic(TimeOfDay::Day), "");
    Location place;
    place.SetAssociatedRegionID("H");
    EXPECT_EQ(place.Name, "Harbour");
}

}
