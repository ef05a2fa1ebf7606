#include "engine/core/Template.h"
#include "engine/screen/FigureAtlas.h"
#include "engine/screen/Input.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/TextField.h"
#include "engine/system/Files.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/VelmoTheater/TheaterComicPanelDesignData.h"
#include "game/kernel/Manager.h"
#include "game/tools/mission_editor/ActView.h"
#include "game/tools/mission_editor/Cast.h"
#include "game/tools/mission_editor/EditorTables.h"
#include "game/tools/mission_editor/MissionEngineDataEditorAddOrModify.h"
#include "game/tools/mission_editor/MissionEngineDataEditorPanelRight.h"
#include "game/tools/mission_editor/MissionManager.h"
#include "game/ui/VelmoUIManager.h"
#include "tests/TestGame.h"
#include "tests/Trouble.h"
#include "tests/WildHands.h"
#include <algorithm>
#include <map>
#include <optional>

namespace {

using namespace Tarnwick::MissionSystem;
using ::testing::Contains;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;
using ::testing::Not;

// Works on copies of the tables, the cast, and the files that are generated from them.
struct TableEditor : ::testing::Test {
    TestGame game;
    std::map<std::string, std::string> before;
    TableEditor() {
        for (auto& path : files()) game.write(path + ".xml", before[path] = textOf(path));
        auto offered = TheaterComicPanel3DAssestCollection::DataPath();
        game.write(offered + ".xml", textOf(offered));
        game.write("Figures/tovira.figure", readFile(findResource("Figures/tovira", ".figure")));
        game.write("VelmoTheater/Characters/tovira_Theatre_Rig.xml", textOf("VelmoTheater/Characters/tovira_Theatre_Rig"));
        game.load("VelmoEngineMain");
        game.wait("Tables");
    }
    static std::vector<std::string> files() {
        auto all = resourcesIn("MissionsEngine", ".xml");
        all.insert(all.end(), {Cast::File, ActorLibraryFile::File});
        return all;
    }
    static std::string textOf(const std::string& path) {
        std::string text;
        readResource(path, ".xml", text);
        return text;
    }
    static MissionEngineDataManager& tables() { return *MissionEngineDataManager::Get(); }
    static void open(EditorPanel panel, const std::string& id = {}) { manager<MissionEngineDataEditorPanelRight>()->ShowPanel(panel, id); }
    void add(EditorPanel panel, const std::string& name) {
        open(panel);
        game.frames(2);
        game.tap("New");
        game.type(name);
        game.tap("Add");
        game.frames(2);
        EXPECT_EQ(tables().Problem(), "");
    }
    static std::string firstDifference(const std::string& was, const std::string& is) {
        auto at = std::size_t(std::ranges::mismatch(was, is).in1 - was.begin());
        at -= std::min<std::size_t>(at, 80);
        return "\nwas: " + was.substr(at, 200) + "\nis:  " + is.substr(std::min(at, is.size()), 200);
    }
    void expectAsBefore() {
        for (auto& [path, text] : before) EXPECT_TRUE(textOf(path) == text) << path << firstDifference(text, textOf(path));
    }
};

List<Text> relatedActors(const char* mastermind, QuenorWritersToolTag tag) {
    return QuenorWritersToolActorLibrary::GetActor(mastermind)->GetRelatedActors(tag);
}

// New characters can be used in stories at once. When all steps are undone, the files must be as before.
TEST_F(TableEditor, NewCharactersWorkAtOnceAndCanBeUndoneCompletely) {
    add(EditorPanel::VillainAddOrModifyData, "Lady Crumble");
    game.tap("WithMordrake");
    add(EditorPanel::HenchmenAddOrModifyData, "Little Crumb");
    add(EditorPanel::ThemesEventsAddOrModifyData, "All buns are square");
    open(EditorPanel::MasterMindAddOrModifyData, "Mordrake");
    game.frames(3);
    game.drag("1600,300", "1600,900");
    game.run(1);
    game.tap("LittleCrumb");

    EXPECT_EQ(heroName("LadyCrumble"), "Lady Crumble");
    for (auto* id : {"LadyCrumble", "LittleCrumb"}) {          // both need a rig and a figure for comic panels
        auto rig = loadTemplate("VelmoTheater/Characters/" + std::string(id) + "_Theatre_Rig");
        ASSERT_TRUE(rig) << id;
        EXPECT_EQ(rig->findBelow<Puppet>(Find::All)->figure, id);
        EXPECT_TRUE(FigureAtlas::load(id)) << id;
        EXPECT_THAT(Theater3DAssestsDataHandler::Get3DAssests().AvailableCharacters, Contains(std::string(id) + "_Theatre_Rig"));
    }
    EXPECT_THAT(relatedActors("Mordrake", QuenorWritersToolTag::Villains), Contains("LadyCrumble")) << "connected by a tag";
    EXPECT_THAT(relatedActors("Mordrake", QuenorWritersToolTag::Henchmen), Contains("LittleCrumb")) << "connected by name";
    EXPECT_THAT(relatedActors("Zorvath", QuenorWritersToolTag::Villains), Not(Contains("LadyCrumble")));
    for (auto& path : {std::string(Cast::File), std::string("MissionsEngine/VillainDb")})
        EXPECT_LE(std::ranges::count(textOf(path), '\n') - std::ranges::count(before[path], '\n'), 4)
            << path << ": all other lines must stay as they were";

    for (int i = 0; i < 9 && tables().CanUndo(); ++i) game.tap("Undo"), game.frames(2);
    expectAsBefore();
    auto figure = game.host.resourceFolders[0] / "Figures/LadyCrumble.figure";
    EXPECT_FALSE(std::filesystem::exists(figure));
    for (int i = 0; i < 9 && tables().CanRedo(); ++i) game.tap("Redo"), game.frames(2);
    EXPECT_THAT(relatedActors("Mordrake", QuenorWritersToolTag::Henchmen), Contains("LittleCrumb"));
    EXPECT_TRUE(std::filesystem::exists(figure));
    EXPECT_THAT(game.errors(), IsEmpty());
}

TEST_F(TableEditor, DeletingARowShowsWhichRowsAreAffectedAndCanBeUndone) {
    add(EditorPanel::VillainAddOrModifyData, "Lady Crumble");
    tables().Change([] { MissionEngineDataManager::Get()->MasterMindData->AddOrUpdateHeroData([] {
        auto row = *MissionEngineDataManager::Get()->MasterMindData->GetMastermind("Zorvath");
        row.BaddiePoolTagsForAssociatedVillains.push_back("LadyCrumble");
        return row;
    }()); });
    open(EditorPanel::VillainAddOrModifyData, "LadyCrumble");
    game.frames(2);
    EXPECT_TRUE(game.sees("Zorvath would forget"));
    game.tap("Delete");
    EXPECT_FALSE(tables().VillainData->FindRow("LadyCrumble"));
    EXPECT_THAT(tables().MasterMindData->GetMastermind("Zorvath")->BaddiePoolTagsForAssociatedVillains, Not(Contains("LadyCrumble")));
    EXPECT_FALSE(Cast::Has("LadyCrumble")) << "she must leave the cast, because nothing refers to her";
    game.tap("Undo");
    EXPECT_TRUE(tables().VillainData->FindRow("LadyCrumble"));
    EXPECT_TRUE(Cast::Has("LadyCrumble"));
    open(EditorPanel::VillainAddOrModifyData, "Flarrock");
    game.frames(2);
    game.tap("Delete");
    EXPECT_TRUE(Cast::Has("Flarrock")) << "he must stay in the cast, because stories refer to him";
    while (tables().CanUndo() && tables().Problem().empty()) tables().Undo();
    expectAsBefore();
}

TEST_F(TableEditor, DeletedHeroCanBeAddedAgain) {
    auto& heroes = TableOf(EditorPanel::HeroAddOrModifyData);
    tables().Change([&] { heroes.Remove("quarrix"); });
    EXPECT_FALSE(tables().HeroData->FindRow("quarrix"));
    EXPECT_THAT(heroes.PeopleToAdd(), Contains(::testing::Field(&EditorOption::id, "quarrix")));
}

// Deletes the new rows one by one, not with the button Undo, as if this happened on another day.
TEST_F(TableEditor, AddingAndDeletingRowsLeavesTheFilesAsBefore) {
    add(EditorPanel::VillainAddOrModifyData, "Button");        // a name that the files also use for something else
    game.tap("Delete");
    game.frames(2);
    EXPECT_FALSE(game.sees("Nothing else in the tables")) << "a second click would delete another row";
    expectAsBefore();
    add(EditorPanel::MasterMindAddOrModifyData, "Count Sheep");
    EXPECT_THAT(relatedActors("tovira", QuenorWritersToolTag::Mastermind), Contains("CountSheep"))
        << "heroes must know a new mastermind, or no story could be about him";
    manager<MissionEngineDataEditorAddOrModify>()->OnClickDeleteItem();
    expectAsBefore();
    add(EditorPanel::VillainAddOrModifyData, "Lady Crumble");
    game.tap("WithMordrake");
    add(EditorPanel::HenchmenAddOrModifyData, "Little Crumb");
    game.tap("ChangeLook");
    game.frames(2);
    game.tap("mohawk");
    EXPECT_EQ(Cast::Get("LittleCrumb", "hairstyle"), "mohawk");
    open(EditorPanel::VillainAddOrModifyData, "LadyCrumble");
    game.frames(3);
    game.tap("Search");
    game.type("Nobody");                       // finds nobody; otherwise the next tap could hit the LittleCrumb among the search results
    game.frames(3);
    game.tap("LittleCrumb");
    EXPECT_THAT(relatedActors("LadyCrumble", QuenorWritersToolTag::Henchmen), ElementsAre("LittleCrumb"));
    open(EditorPanel::VillainAddOrModifyData, "Thief");
    game.frames(3);
    game.tap("LittleCrumb");
    add(EditorPanel::ThemesEventsAddOrModifyData, "All buns are square");
    for (auto& [panel, id] : {std::pair(EditorPanel::VillainAddOrModifyData, "LadyCrumble"),
             {EditorPanel::HenchmenAddOrModifyData, "LittleCrumb"}, {EditorPanel::ThemesEventsAddOrModifyData, "AllBunsAreSquare"}}) {
        open(panel, id);
        game.frames(2);
        game.tap("Delete");
    }
    expectAsBefore();
}

TEST_F(TableEditor, TogglingAnOptionTwiceLeavesTheFilesAsBefore) {
    for (auto& [panel, id, options] : {std::tuple(EditorPanel::HeroAddOrModifyData, "tovira", std::vector{"Zorvath", "HighStreet"}),
             {EditorPanel::VillainAddOrModifyData, "Thief", {"WithMordrake", "WithZorvath"}}})
        for (auto* option : options) {
            open(panel, id);
            game.frames(3);
            for (int i = 0; i < 2; ++i) {
                game.tap(option);
                game.frames(2);
                EXPECT_EQ(textOf(ActorLibraryFile::File) == before[ActorLibraryFile::File], i == 1) << option;
            }
        }
    expectAsBefore();
}

TEST_F(TableEditor, ChangesMadeOutsideTheEditorAreNeitherLostNorUndone) {
    add(EditorPanel::BaddieTagAddOrModifyData, "Loud");
    auto theirs = textOf("MissionsEngine/BaddieTagsDb");
    theirs.insert(theirs.rfind("</dictionary>"), "  <item><key><string>Shy</string></key><value><string>Shy</string></value></item>\n");
    game.write("MissionsEngine/BaddieTagsDb.xml", theirs);
    game.tap("Undo");
    EXPECT_THAT(tables().Problem(), HasSubstr("somebody else"));
    EXPECT_EQ(textOf("MissionsEngine/BaddieTagsDb"), theirs);
    add(EditorPanel::BaddieTagAddOrModifyData, "Green");
    EXPECT_THAT(tables().BaddieTagPoolData->RowIds(), testing::IsSupersetOf({"Loud", "Shy", "Green"}));
}

TEST_F(TableEditor, FailedChangeIsRolledBackCompletely) {
    tables().Change([] {
        MissionEngineDataManager::Get()->VillainData->RemoveVillain("Thief");
        Cast::Set("Nobody at all", "name", "Nobody");
    });
    EXPECT_THAT(tables().Problem(), HasSubstr("Nobody at all"));
    EXPECT_TRUE(tables().VillainData->FindRow("Thief"));
    expectAsBefore();
}

TEST_F(TableEditor, FullDiskIsReportedAndPreventsChanges) {
    auto text = before["MissionsEngine/VillainDb"];
    for (auto bytes : {text.size() + 200, std::size_t(100)}) {
        {
            FullDisk disk(bytes);
            tables().Change([] { TableOf(EditorPanel::VillainAddOrModifyData).Remove("Flarrock"); });
            tables().Change([] { TableOf(EditorPanel::VillainAddOrModifyData).Add("Lady Crumble"); });
        }
        EXPECT_THAT(tables().Problem(), HasSubstr("can't be written"));
        EXPECT_FALSE(tables().VillainData->FindRow("LadyCrumble"));
        while (tables().CanUndo()) tables().Undo();
        expectAsBefore();
    }
    add(EditorPanel::VillainAddOrModifyData, "Lady Crumble");
    EXPECT_TRUE(tables().VillainData->FindRow("LadyCrumble"));
    {
        FullDisk disk(text.size() + 200);
        tables().Undo();                       // fails, because there is no space for the actor library
    }
    EXPECT_NE(tables().Problem(), "");
    while (tables().CanUndo()) {
        tables().Undo();
        ASSERT_EQ(tables().Problem(), "");
    }
    expectAsBefore();
}

// Opens each row of each table in its form. This must change nothing.
TEST_F(TableEditor, OpeningARowDoesNotChangeTheFiles) {
    for (auto& table : EditorTables()) for (auto& id : table.rows()->RowIds()) {
        open(table.form, id);
        game.frames(1);
        EXPECT_TRUE(game.sees(table.TitleOf(id))) << id;
    }
    EXPECT_FALSE(tables().CanUndo());
    expectAsBefore();
    EXPECT_THAT(game.errors(), IsEmpty());
}

// Plays three acts of a planned comic. Four events give enough points for the story event ("story beat") that ends the act.
TEST_F(TableEditor, PlannedComicCanBePlayedWithEventsFromTheTables) {
    auto outline = game.add("<object name='Outline'><MissionManager/></object>")->get<MissionManager>();
    outline->StartNewMission();
    auto& heroes = outline->GetHeroSelection();
    outline->SetHero(int(std::ranges::find(heroes, "tovira") - heroes.begin()));
    ASSERT_THAT(outline->GetIssueSelection(), Not(IsEmpty()));
    outline->SetStory(0);
    outline->StartMission();
    outline->SetUpVillainPool();
    std::vector<std::string> met;
    for (auto villain = outline->GetRandomVillain(); !villain.empty(); villain = outline->GetRandomVillain()) met.push_back(villain);
    EXPECT_THAT(met, testing::UnorderedElementsAreArray(tables().VillainsOf("Mordrake"))) << "each villain must appear once";
    EXPECT_THAT(met, Contains("Thief"));
    for (int act = 0; act < 3; ++act) {
        EXPECT_EQ(outline->ActiveMission().CurrentActNumber, act);
        EXPECT_TRUE(outline->GetActByID(outline->ActiveMission().CurrentActID));
        for (int i = 0; i < 4; ++i) {
            EXPECT_EQ(outline->ActiveMission().CurrentPlotEvents.size(), 3u);
            EXPECT_FALSE(outline->ShouldSpawnStoryBeat());
            outline->SetEvent(2);
        }
        EXPECT_EQ(outline->ActiveMission().CurrentPlotEvents.size(), 2u) << "no new event must come when there are enough points";
        EXPECT_TRUE(outline->ShouldSpawnStoryBeat());
        auto first = outline->GetEventInformation(0);
        outline->SetStoryBeatAsSpawned();
        EXPECT_EQ(outline->GetEventInformation(1), first);
        outline->SetEvent(0);
        EXPECT_TRUE(outline->ShouldProgress());
        EXPECT_EQ(outline->AreActsComplete(), act == 2);
        outline->NextAct();
    }
    EXPECT_EQ(outline->NumberOfCompletedEvents(), 12);
    EXPECT_EQ(outline->NumberOfCompletedStoryBeats(), 3);
}

TEST_F(TableEditor, PlannedComicOffersOnlyPeopleOfItsHeroAndMastermind) {
    auto& table = TableOf(EditorPanel::ComicBookAddOeModifyData);
    auto offered = [&](const char* member, const std::string& comic) {
        auto field = std::ranges::find_if(table.fields, [&](auto& each) { return each.member == std::string(member); });
        std::vector<std::string> ids;
        for (auto& option : table.Options(*field, comic)) ids.push_back(option.id);
        return ids;
    };
    for (auto& comic : tables().ComicBookData->GetComicIssues()) {
        auto theirs = tables().VillainsOf(comic.MasterMindId);
        for (auto& chosen : comic.FixedVillains) if (!std::ranges::count(theirs, chosen.str())) theirs.push_back(chosen);
        EXPECT_THAT(offered("FixedVillains", comic.UniqueIssueId), testing::UnorderedElementsAreArray(theirs)) << comic.Title.str();
    }
    std::string id;
    tables().Change([&] { id = table.Add("Nobody's comic"); });
    EXPECT_THAT(offered("MasterMindId", id), IsEmpty());
    open(EditorPanel::ComicBookAddOeModifyData, id);
    game.frames(2);
    EXPECT_TRUE(game.sees("choose a hero first"));
}

// A hero's alter ego can be typed. A name that nobody has must not remove the alter ego from all stories.
TEST_F(TableEditor, MistypedAlterEgoChangesNoStory) {
    auto& heroes = *tables().HeroData;
    auto alterEgos = [] { return QuenorWritersToolActorLibrary::GetActor("tovira")->GetRelatedActors(QuenorWritersToolTag::AlterEgo); };
    auto before = alterEgos();
    ASSERT_EQ(before.size(), 1u);
    auto name = [&](const std::string& typed) {
        tables().Change([&] {
            auto hero = heroes.GetHeroData("tovira");
            hero.AlterEgoName = typed;
            hero.HaveAlterEgo = true;
            heroes.AddOrUpdateHeroData(hero);
        });
    };
    name("Yelnaaa");
    EXPECT_EQ(alterEgos(), before);
    auto others = *QuenorWritersToolActorLibrary::GetActors(QuenorWritersToolTag::AlterEgo);
    auto other = *std::ranges::find_if(others, [&](auto& actor) { return actor->UniqueID != before[0]; });
    name(other->Name);
    EXPECT_EQ(alterEgos(), List<Text>{other->UniqueID});
}

TEST_F(TableEditor, ComicsAndActsWithTheSameTitleGetDifferentIds) {
    std::vector<std::string> ids;
    tables().Change([&] { for (int i = 0; i < 2; ++i) ids.push_back(TableOf(EditorPanel::ComicBookAddOeModifyData).Add("Tea")); });
    EXPECT_THAT(ids, testing::Each(testing::StartsWith("ComicUniqueID_")));
    EXPECT_NE(ids[0], ids[1]);
    open(EditorPanel::ComicBookAddOeModifyData, ids[1]);
    game.frames(3);
    auto acts = [&] {
        std::vector<std::string> all;
        for (auto& act : tables().ComicBookData->GetComicIssue(ids[1]).Acts) all.push_back(act.UniqueActId);
        return all;
    };
    EXPECT_THAT(acts(), ElementsAre("Act 1", "Act 2", "Act 3"));
    auto rows = manager<ActView>()->object().find("Rows")->children();
    for (std::size_t row : {rows.size() - 3, rows.size() - 2}) {
        rows[row]->find("Title")->get<TextField>()->setQuietly("Tea");
        rows[row]->find("Title")->get<TextField>()->OnEnd("Tea");
    }
    EXPECT_THAT(acts(), ElementsAre("Tea", "Tea2", "Act 3"));
}

TEST_F(TableEditor, UndoOpensTheFormThatItChanges) {
    add(EditorPanel::VillainAddOrModifyData, "Lady Crumble");
    game.tap("WithMordrake");
    open(EditorPanel::GeneralEventsAddOrModifyData);
    game.frames(2);
    game.tap("Undo");
    game.frames(2);
    EXPECT_TRUE(game.sees("New villain"));
    EXPECT_TRUE(game.sees("Lady Crumble"));
}

TEST_F(TableEditor, WildTouchesCauseNoErrorsAndCanBeUndone) {
    int seed = settingOr("SEED", 1);
    Counter changes(tables().OnChange);
    for (int round = 0; round < settingOr("RUNS", 3); ++round, ++seed) {
        WildHands hands(game, unsigned(seed), 30);
        hands.play(30);
        ASSERT_THAT(game.errors(), IsEmpty()) << "seed " << seed << ", last: " << testing::PrintToString(hands.last);
        input().focus(nullptr);
        EXPECT_EQ(tables().Problem(), "") << "seed " << seed;
        VelmoUIManager::Get()->ShowScreen(EnumName("Tables"));
        game.run(0.5);
    }
    EXPECT_GE(changes, 3);
    while (tables().CanUndo() && tables().Problem().empty()) tables().Undo();
    expectAsBefore();
}

}
