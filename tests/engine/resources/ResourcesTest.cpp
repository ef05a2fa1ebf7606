#include "engine/core/Describe.h"
#include "engine/resources/Records.h"
#include "engine/resources/ToolFolder.h"
#include "tests/TestGame.h"

namespace engine {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;

struct Verse {
    std::string line;
    std::shared_ptr<const Verse> next;
    DESCRIBED(Verse);
};
SHARED_RECORD(Verse)
DESCRIBE(Verse, MEMBER(line), MEMBER(next))

struct Resources : ::testing::Test {
    TestGame game;
    std::string text(std::string_view path) {
        std::string bytes;
        return readResource(path, ".txt", bytes) ? bytes : "none";
    }
};

TEST_F(Resources, FoldersAreMergedAndTheFirstFolderWins) {
    game.write("Songs/Late EN.txt", "late");
    game.write("Songs/late EN.txt", "own");
    game.write("Songs/b.txt", "");
    game.write("Songs/B.txt", "");
    game.write("Songs/b.xml", "");
    EXPECT_EQ(text("Songs/late EN"), "own");
    EXPECT_EQ(text("songs/LATE en"), "late");
    EXPECT_THAT(resourcesIn("Songs", ".txt"), ElementsAre("Songs/B", "Songs/Late EN", "Songs/b", "Songs/late EN"));
    game.write("Songs/Sea/Old/c.txt", "");
    EXPECT_THAT(resourcesBelow("Songs", ".txt"), ElementsAre("Songs/B", "Songs/Late EN", "Songs/Sea/Old/c", "Songs/b", "Songs/late EN"));
    EXPECT_TRUE(hasResource("Palette", ".txt"));
    game.write("Palette.txt", "mine");
    EXPECT_EQ(text("Palette"), "mine");
}

TEST_F(Resources, PathsCantLeadOutOfTheResourceFolders) {
    game.write("a.txt", "a");
    auto outside = (game.host.dataFolder / "secret.txt").string();
    std::ofstream(outside) << "secret";
    auto withoutExtension = outside.substr(0, outside.size() - 4);
    for (std::string path : {withoutExtension, std::string("../data/secret"), std::string("scenes/../../data/secret"),
             std::string("a.txt\0x", 7), std::string()})
        EXPECT_EQ(text(path), "none") << path;
    EXPECT_THROW(writeResource("../data/secret", ".txt", "x"), std::runtime_error);
    EXPECT_TRUE(resourcesIn("../data", ".txt").empty());
}

// A developer has put a folder with settings in front of the project's resources.
TEST_F(Resources, ToolsSaveInTheirOwnFolderUnlessAnotherOneHidesIt) {
    auto project = game.host.resourceFolders[0], settings = game.host.dataFolder / "settings";
    std::filesystem::create_directories(settings);
    std::ofstream(settings / "Deployment.txt") << "old";
    game.host.resourceFolders.insert(game.host.resourceFolders.begin(), settings);
    game.part<ToolFolder>().path = project;
    writeResource("Song", ".txt", "la");
    EXPECT_TRUE(std::filesystem::exists(project / "Song.txt"));
    writeResource("Deployment", ".txt", "new");
    EXPECT_EQ(text("Deployment"), "new");
    writeResource("Refrain", ".txt", "la la", "Deployment");
    EXPECT_TRUE(std::filesystem::exists(settings / "Refrain.txt")) << "tools can keep a file beside another one";
}

TEST_F(Resources, RecordsStayCachedUntilTheGameWritesTheirFileOrTheyAreUnused) {
    game.write("Verse.xml", "<Verse line='one' next='Verse'/>");
    auto first = sharedRecord<Verse>("Verse");
    EXPECT_EQ(first, sharedRecord<Verse>("Verse"));
    EXPECT_EQ(first->next, nullptr);               // Verse names itself as `next`, but a record can't contain itself
    releaseMemory();
    EXPECT_EQ(first, sharedRecord<Verse>("Verse"));

    writeResource("Verse", ".xml", "<Verse line='two' next='Missing'/>");
    EXPECT_EQ(first->line, "one");
    std::weak_ptr<const Verse> second = sharedRecord<Verse>("Verse");
    EXPECT_EQ(second.lock()->line, "two");
    sharedRecord<Verse>("Missing");
    EXPECT_THAT(game.errors(), ElementsAre(HasSubstr("no Verse Missing")));       // logged only once
    releaseMemory();
    EXPECT_TRUE(second.expired());
}

TEST_F(Resources, ARecordWithAMistakeIsSkippedButNotTheRecordsBeforeIt) {
    game.write("Verses/All.xml", "<Verses><Verse line='one'/><Verse line='two' length='3'/></Verses>");
    auto all = recordsIn<Verse>("Verses");
    ASSERT_EQ(all.size(), 1u);
    EXPECT_EQ(all[0]->line, "one");
}

}
}
