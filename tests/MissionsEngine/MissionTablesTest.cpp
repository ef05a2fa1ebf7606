#include "engine/screen/Form.h"
#include "engine/screen/TextField.h"
#include "engine/system/Files.h"
#include "game/MissionsEngine/tables/MissionTableHandlers.h"
#include "tests/TestGame.h"
#include "tests/Trouble.h"
#include <map>

namespace {

using namespace Tarnwick::MissionSystem;
using ::testing::ElementsAre;
using ::testing::HasSubstr;

// Reads the game's own tables. Changes are saved in the test's folder.
struct MissionTables : testing::Test {
    TestGame game;
    Ref<Object> tables;

    static std::string textOf(const std::string& path) {
        std::string text;
        readResource(path, ".xml", text);
        return text;
    }
    void open() {
        tables = game.add(
            "<object "
            "name='Tables'><HeroDataHandler/><VillainDataHandler/><HenchmenDataHandler/><MasterMindDataHandler/><BystandersDataHandler/>"
            "<BaddieTagsDataHandler/><ByStanderTagsDataHandler/><MissionLocationDataHandler/><StoriesDataHandler/"
            "><GeneralPlotEventsHandler/><ThemedEventsHandler/>"
            "<ComicIssuesDataHandler/></object>");
        for (auto table : all()) table->Initialize();
        for (auto table : all()) table->SetUpRelations();
    }
    std::vector<Ref<MissionTableBase>> all() { return tables->findAllBelow<MissionTableBase>(); }
    template<class T> T& get() { return *tables->get<T>(); }
};

TEST_F(MissionTables, EveryMastermindOfAHeroExistsInTheMastermindTable) {
    open();
    EXPECT_THAT(get<HeroDataHandler>().GetHeroDataIds(), testing::Contains("tovira"));
    EXPECT_FALSE(get<HeroDataHandler>().GetHeroData("tovira").Masterminds.empty());
    for (auto& hero : get<HeroDataHandler>().GetHeroData())
        for (auto& id : hero.Masterminds) EXPECT_TRUE(get<MasterMindDataHandler>().GetMastermind(id.str())) << id.str();
}

TEST_F(MissionTables, RowsCanBeAddedReplacedAndLoadedAgain) {
    open();
    auto& events = get<ThemedEventsHandler>();
    events.AddOrUpdateData(ThemedEvent("Rain", "It rains", "Weather", "Frogs, mostly"));
    events.AddOrUpdateData(ThemedEvent("Rain", "It pours", "Weather", "Frogs, mostly"));
    events.Load();
    ASSERT_TRUE(events.GetThemedEvent("Rain"));
    EXPECT_EQ(events.GetThemedEvent("Rain")->Title, "It pours");
    EXPECT_EQ(events.GetThemedEvent("Rain")->Theme, "Weather");
    EXPECT_FALSE(events.GetThemedEvent("Snow"));

    auto& schemes = get<StoriesDataHandler>();
    schemes.AddOrUpdateData(EvilScheme("Tea"));
    schemes.Load();
    EXPECT_TRUE(schemes.GetStoryScheme("Tea").AvailableQuestIds.isNone());
}

TEST_F(MissionTables, RemovingARowRemovesAllReferencesToIt) {
    open();
    HeroOld hero("Ada");
    hero.Masterminds = {"Zorvath", "Vantor"};
    hero.Locations = {"Pond"};
    get<HeroDataHandler>().AddOrUpdateHeroData(hero);
    get<MasterMindDataHandler>().AddOrUpdateHeroData(MasterMindOld("Zorvath"));
    get<MasterMindDataHandler>().RemoveMasterMind("Zorvath");
    get<HeroDataHandler>().Load();                 // reads the table again, to check that the removal was saved
    EXPECT_THAT(get<HeroDataHandler>().GetHeroData("Ada").Masterminds, ElementsAre("Vantor"));
    EXPECT_THAT(get<HeroDataHandler>().GetHeroData("Ada").Locations, ElementsAre("Pond"));

    // Ada2 must keep her comic, although her id begins like Ada's.
    get<HeroDataHandler>().AddOrUpdateHeroData(HeroOld("Ada2"));
    for (auto* id : {"Ada", "Ada2"}) {
        CommicBookIssueNew comic{Text(id + std::string("'s comic"))};
        comic.HeroId = id;
        get<ComicIssuesDataHandler>().AddOrUpdateData(comic);
    }
    get<HeroDataHandler>().RemoveHero("Ada");
    EXPECT_EQ(get<ComicIssuesDataHandler>().GetComicIssue("Ada's comic").HeroId, "");
    EXPECT_EQ(get<ComicIssuesDataHandler>().GetComicIssue("Ada2's comic").HeroId, "Ada2");
}

TEST_F(MissionTables, SavingKeepsUnchangedFilesExactlyAsTheyWere) {
    auto villains = textOf("MissionsEngine/VillainDb");
    villains.insert(villains.rfind("  <item>"), "\n  <!-- Hot:\n       mind the toast. -->\n");
    game.write("MissionsEngine/VillainDb.xml", villains.insert(villains.rfind("</"), "  <!-- Who is next? -->\n"));
    std::map<std::string, std::string> before;
    for (auto& path : resourcesIn("MissionsEngine", ".xml")) before[path] = textOf(path);
    open();
    for (auto table : all()) table->RefreshSaveData = true;
    game.frames(1);
    for (auto& [path, text] : before) {
        EXPECT_EQ(textOf(path), text);
        EXPECT_EQ(readFile("resources/" + path + ".xml") == text, !path.ends_with("VillainDb"))
            << "the test must only write to its own folder";
        EXPECT_TRUE(std::filesystem::exists(game.host.resourceFolders[0] / (path + ".xml")));
    }
    get<VillainDataHandler>().AddOrUpdateVillainData(VillainOld("Somebody & Sons"));
    auto now = textOf("MissionsEngine/VillainDb"), was = before["MissionsEngine/VillainDb"];
    EXPECT_EQ(std::ranges::count(now, '\n'), std::ranges::count(was, '\n') + 1) << "a new row must add one line";
}

// If a table with a mistyped tag were overwritten, its 18 heroes would be lost, and only the hero that is added here would be left.
TEST_F(MissionTables, DamagedTableIsNeverOverwritten) {
    auto text = textOf("MissionsEngine/HeroDb");
    auto at = text.rfind("<AlterEgoName>");
    auto mistyped = text.substr(0, at) + "<AlterEgoNane>" + text.substr(at + 14);
    game.write("MissionsEngine/HeroDb.xml", mistyped);
    open();
    EXPECT_THAT(game.errors(), testing::Contains(HasSubstr("HeroDb.xml")));
    EXPECT_THAT(get<HeroDataHandler>().Mistake(), HasSubstr("HeroDb.xml can't be read: line ")) << "the page shows this text";
    get<HeroDataHandler>().AddOrUpdateHeroData(HeroOld("Ada"));
    EXPECT_EQ(textOf("MissionsEngine/HeroDb"), mistyped);
    game.write("MissionsEngine/HeroDb.xml", text);
    get<HeroDataHandler>().Load();
    get<HeroDataHandler>().AddOrUpdateHeroData(HeroOld("Ada"));
    get<HeroDataHandler>().Load();
    EXPECT_THAT(get<HeroDataHandler>().GetHeroDataIds(), testing::IsSupersetOf({"tovira", "Ada"}));
}

// After a careless merge, a file can have a row twice.
TEST_F(MissionTables, OnlyTheFirstOfTwoRowsWithTheSameKeyIsLoaded) {
    auto row = [](const char* tag) {
        return "<item><key><string>Thief</string></key><value><VillainOld><UniqueName>Thief</UniqueName><BadiePoolTags><string>"
            + std::string(tag) + "</string></BadiePoolTags></VillainOld></value></item>\n";
    };
    game.write("MissionsEngine/VillainDb.xml", "<dictionary>\n" + row("First") + row("Second") + "</dictionary>");
    open();
    auto& villains = get<VillainDataHandler>();
    EXPECT_THAT(villains.GetVillianContainAtLeastSingleTagFromList({"First", "Second"}), ElementsAre("Thief"));
    EXPECT_TRUE(villains.GetVillianContainAtLeastSingleTagFromList({"Second"}).empty());
    EXPECT_THAT(villains.Mistake(), HasSubstr("MissionsEngine/VillainDb.xml, line 3: this key occurs twice"));
    EXPECT_THAT(game.errors(), testing::IsEmpty());
    villains.AddOrUpdateVillainData(VillainOld("Ada"));
    EXPECT_TRUE(villains.IsSaved());
    EXPECT_EQ(villains.Mistake(), "") << "the file no longer has the second row";
}

TEST_F(MissionTables, UnreadableFileIsNeverOverwritten) {
    game.write("MissionsEngine/HeroDb.xml", "<dictionary/>");
    UnreadableFile trouble(game.host.resourceFolders[0] / "MissionsEngine/HeroDb.xml");
    open();
    get<HeroDataHandler>().AddOrUpdateHeroData(HeroOld("Ada"));
    EXPECT_TRUE(std::filesystem::is_symlink(game.host.resourceFolders[0] / "MissionsEngine/HeroDb.xml"));
}

TEST_F(MissionTables, RemovedRowsStayRemovedAfterLoading) {
    open();
    get<HeroDataHandler>().RemoveHero("tovira");
    get<HeroDataHandler>().Load();
    EXPECT_THAT(get<HeroDataHandler>().GetHeroDataIds(), testing::Not(testing::Contains("tovira")));
    get<BaddieTagsDataHandler>().RemoveTag("WithMordrake");
    get<VillainDataHandler>().Load();
    EXPECT_THAT(get<VillainDataHandler>().GetVillianContainAtLeastSingleTagFromList({"WithMordrake"}), testing::IsEmpty());
}

TEST_F(MissionTables, VillainWithSeveralOfTheRequestedTagsIsReturnedOnlyOnce) {
    open();
    VillainOld both("Both"), none("None");
    both.BadiePoolTags = {"loud", "green"};
    get<VillainDataHandler>().AddOrUpdateVillainData(both);
    get<VillainDataHandler>().AddOrUpdateVillainData(none);
    EXPECT_THAT(get<VillainDataHandler>().GetVillianContainAtLeastSingleTagFromList({"loud", "green"}), ElementsAre("Both"));
    get<BaddieTagsDataHandler>().AddTag("loud", "Loud");
    get<BaddieTagsDataHandler>().RemoveTag("loud");
    EXPECT_THAT(get<VillainDataHandler>().GetVillianContainAtLeastSingleTagFromList({"loud"}), ElementsAre());
}

TEST_F(MissionTables, RowCanBeEditedInAFormWithStandardControls) {
    open();
    auto& heroes = get<HeroDataHandler>();
    auto form = game.add("<object name='Form'><template from='Prefabs/Controls/TextField' name='AlterEgoName'/><template "
                         "from='Prefabs/Controls/Toggle' name='HaveAlterEgo'/></object>");
    auto hero = heroes.GetHeroData("tovira");
    fillForm(*form, hero);
    auto name = form->find("AlterEgoName")->get<TextField>();
    EXPECT_EQ(name->text(), hero.AlterEgoName.str());
    name->setQuietly("Tilly <Tea> & Co");
    readForm(*form, hero);
    heroes.AddOrUpdateHeroData(hero);
    heroes.Load();
    EXPECT_EQ(heroes.GetHeroData("tovira").AlterEgoName, "Tilly <Tea> & Co");
    EXPECT_EQ(heroes.GetHeroData("tovira").HaveAlterEgo, hero.HaveAlterEgo);
    EXPECT_FALSE(heroes.GetHeroData("tovira").Masterminds.empty()) << "members that the form doesn't show must stay";
}

// Each developer command must work in every table.
TEST_F(MissionTables, DeveloperCommandsRunOnceAndSaveTheirResults) {
    open();
    for (auto table : all()) table->TestData = table->AssignRandomTags = table->DebugLoadData = table->RefreshSaveData = true;
    game.run(0.1f);
    for (auto table : all()) EXPECT_FALSE(table->TestData || table->AssignRandomTags || table->DebugLoadData || table->RefreshSaveData);
    EXPECT_THAT(get<HeroDataHandler>().GetHeroDataIds(), ElementsAre("Quarrix"));
    EXPECT_EQ(get<ByStanderTagsDataHandler>().GetAllBystanderTagValue("Young_ID"), "Young");
    EXPECT_EQ(get<MasterMindDataHandler>().GetMasterMinds().size(), 7u);
    EXPECT_TRUE(hasResource("MissionsEngine/ComicBookIssuesDb", ".xml"));
}

}
