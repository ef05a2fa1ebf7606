#include "engine/core/Describe.h"
#include "engine/system/Background.h"
#include "engine/system/Digest.h"
#include "engine/system/Files.h"
#include "engine/system/Preferences.h"
#include "game/kernel/ApplicationSpecific.h"
#include "game/persistence/SaveFile.h"
#include "tests/TestGame.h"
#include "tests/Trouble.h"
#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

namespace {

namespace fs = std::filesystem;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;
using ::testing::SizeIs;

struct Purse { int Coins = 1; List<std::string> Things; DESCRIBED(Purse); };
DESCRIBE(Purse, MEMBER(Coins), MEMBER(Things))

// A manager whose saved record is a Purse.
struct Keeper {
    Purse purse;
    SaveFile<Purse> file{purse, "Purse.xml"};
    bool isKnown = file.Load();
    bool save(int coins) {
        purse.Coins = coins;
        return file.Save();
    }
};

struct SaveFiles : ::testing::TestWithParam<Build> {
    TestGame game{GetParam()};
    fs::path path = Serialization::AddFullPath("Purse.xml");
    // Damages the save file after its copy was written.
    void damage(const std::string& content = "<Purse><Coins>3") {
        background().finish();
        std::ofstream(path) << content;
    }
};
INSTANTIATE_TEST_SUITE_P(Builds, SaveFiles, ::testing::Values(Build::Development, Build::Release));

TEST_P(SaveFiles, ARecordIsLoadedWhenTheGameStartsAgain) {
    Keeper first;
    EXPECT_FALSE(first.isKnown);
    EXPECT_EQ(first.purse.Coins, 1);
    EXPECT_TRUE(first.save(7));
    Keeper second;
    EXPECT_TRUE(second.isKnown);
    EXPECT_EQ(second.purse.Coins, 7);
    EXPECT_THAT(game.errors(), IsEmpty());
}

TEST_P(SaveFiles, ADamagedOrMissingFileIsReplacedByItsCopy) {
    for (int coins : {10, 20}) Keeper().save(coins);
    damage();
    EXPECT_EQ(Keeper().purse.Coins, 20);
    EXPECT_EQ(readFile(path.string() + ".damaged"), "<Purse><Coins>3");
    EXPECT_THAT(game.errors(), ElementsAre(HasSubstr("Purse.xml.damaged")));
    EXPECT_EQ(Keeper().purse.Coins, 20) << "the copy must also be used if nothing was saved since";
    Keeper().save(21);
    background().finish();
    fs::remove(path);
    EXPECT_EQ(Keeper().purse.Coins, 21);
    for (auto file : {path, lastCopy(path)}) std::ofstream(file) << "nonsense";
    EXPECT_FALSE(Keeper().isKnown);
    EXPECT_TRUE(Keeper().save(6));
    EXPECT_EQ(Keeper().purse.Coins, 6);
}

// The file may belong to another user, for example, or its disk may have failed for a moment.
TEST_P(SaveFiles, AFileThatCantBeReadIsNeverOverwritten) {
    Keeper().save(20);
    background().finish();
    auto before = readFile(path);
    auto play = [&](auto trouble) {
        Keeper keeper;
        EXPECT_FALSE(keeper.save(6));
        trouble.reset();
        EXPECT_FALSE(keeper.save(7)) << "the old file can be read again, so it must not be replaced by a game that was begun without it";
        return keeper.isKnown;
    };
    EXPECT_TRUE(play(std::make_unique<UnreadableFile>(path))) << "the player must continue with the copy";
    EXPECT_FALSE(play(std::make_unique<UnreachableFolder>(path.parent_path())));
    EXPECT_EQ(readFile(path), before);
    EXPECT_FALSE(fs::exists(path.string() + ".damaged"));
    EXPECT_TRUE(game.part<SaveTrouble>().hasHappened);
    EXPECT_EQ(Keeper().purse.Coins, 20);
}

// For example, the data folder is on a USB stick that was pulled out. An empty folder in its place would later hide the one on the stick.
TEST_P(SaveFiles, AMissingDataFolderIsNotCreatedAgain) {
    Keeper keeper;
    keeper.save(10);
    background().finish();
    auto& data = game.host.dataFolder;
    auto away = data.string() + ".away";
    fs::rename(data, away);
    EXPECT_FALSE(keeper.save(11));
    EXPECT_FALSE(Keeper().save(1));
    EXPECT_ANY_THROW(Serialization::WriteAllBytes("Images/a.png", "x"));
    preferences().set("Tree", 1);
    preferences().save();
    EXPECT_FALSE(fs::exists(data));
    fs::rename(away, data);
    EXPECT_TRUE(keeper.file.Save());
    EXPECT_EQ(Keeper().purse.Coins, 11);
}

TEST_P(SaveFiles, NoDataFromADamagedFileStaysInTheRecord) {
    Keeper keeper;
    keeper.purse.Things = {"a shell"};
    keeper.save(1);
    auto text = "<Purse><Things><string>a stone</string></Things><Coins>many</Coins></Purse>";
    damage(GetParam() == Build::Development ? text : encryptDes(text, ApplicationSpecific::Get().ENCRYPTION_SALT_FOR_XML));
    EXPECT_THAT(Keeper().purse.Things, ElementsAre("a shell"));
}

TEST_P(SaveFiles, TheOldFileIsKeptIfTheDiskIsFullAndSavingIsTriedAgainAtTheEnd) {
    Keeper().save(10);
    {
        Keeper keeper;
        keeper.purse.Things.assign(1000, "a shell");
        FullDisk trouble;
        EXPECT_FALSE(keeper.save(20));
        EXPECT_TRUE(game.part<SaveTrouble>().hasHappened);
        EXPECT_EQ(Keeper().purse.Coins, 10);
        EXPECT_FALSE(fs::exists(path.string() + ".new")) << "half a file must not take up the rest of the disk";
    }
    EXPECT_EQ(Keeper().purse.Coins, 20);
}

// The game may be killed at any time, even while it is writing. Everything that was saved before must still be there. If the computer loses
// its power, too, the newest file may be damaged, but its copy never is.
TEST_P(SaveFiles, AKilledGameLosesNothingThatWasSaved) {
    struct Session : TestWorld {
        explicit Session(World& game) : TestWorld(game.host.build) { host = game.host; }
        ~Session() { EXPECT_THAT(errors(), IsEmpty()); }
    };
    for (int kill = 0, coins = 1; kill < 25; ++kill) {
        { Session session(game); Keeper().save(coins); }
        int pipeEnds[2]{};
        ASSERT_EQ(pipe(pipeEnds), 0);
        auto child = fork();
        if (child == 0) {
            Session session(game);
            Keeper keeper;
            for (int now = coins + 1;; ++now) if (!keeper.save(now) || write(pipeEnds[1], &now, sizeof now) < 0) _exit(1);
        }
        close(pipeEnds[1]);
        int saved = 0, before = coins;
        ASSERT_GT(read(pipeEnds[0], &saved, sizeof saved), 0);
        usleep(unsigned(137 * kill));
        ::kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        while (read(pipeEnds[0], &saved, sizeof saved) > 0) {}
        close(pipeEnds[0]);
        coins = Keeper().purse.Coins;
        ASSERT_GE(coins, saved);
        if (kill % 2) continue;
        fs::resize_file(path, fs::file_size(path) / 2);
        coins = Keeper().purse.Coins;
        ASSERT_GE(coins, before);
    }
}

TEST_P(SaveFiles, RandomlyDamagedFilesAreKeptAndTheirBackupIsUsed) {
    std::mt19937 random{3};
    Keeper().save(40);
    for (int time = 0; time < 300; ++time) {
        Keeper().save(41);
        background().finish();
        auto bytes = readFile(path);
        if (time % 3 == 0) bytes.resize(random() % bytes.size());
        else for (int i = 0; i < 20; ++i) bytes[random() % bytes.size()] = char(random());
        std::ofstream(path) << bytes;
        Keeper keeper;
        bool isSetAside = !fs::exists(path);
        auto aside = path.string() + ".damaged";
        ASSERT_TRUE(isSetAside ? readFile(aside) == bytes && keeper.purse.Coins >= 40 : readFile(path) == bytes);
        fs::remove(aside);
    }
}

TEST(SavesInTrouble, ThePlayerIsToldOnce) {
    TestGame game;
    game.add("<object name='Saving'><Canvas/><LocalizationManager/><template from='Prefabs/UI/Popups/SaveNotice'/></object>");
    game.run(1);
    EXPECT_FALSE(game.sees("Please ask a grown-up"));
    for (bool isTold : {false, true}) {
        game.part<SaveTrouble>().hasHappened = true;
        game.run(1);
        EXPECT_EQ(game.sees("Please ask a grown-up"), !isTold);
        if (!isTold) game.picture("save-trouble");
        game.run(13);
        EXPECT_FALSE(game.sees("Please ask a grown-up"));
    }
}

TEST(SmallSettings, PreferencesAreSavedWhileTheGameRuns) {
    TestGame game;
    preferences().set("FirstSteps", 1);
    game.run(1.1f);
    EXPECT_EQ(Preferences(game).number("FirstSteps"), 1);
}

TEST(SaveFilesOfABuild, FilesArentOverwrittenIfTheEncryptionKeyIsMissing) {
    TestGame game{Build::Release};
    game.write("Deployment.xml", "<ApplicationSpecific/>");
    Serialization::WriteAllBytes("Purse.xml", "somebody's saved game");
    Keeper keeper;
    EXPECT_FALSE(keeper.file.Save());
    EXPECT_EQ(Serialization::ReadAllBytes("Purse.xml"), "somebody's saved game");
    EXPECT_THAT(game.errors(), testing::Contains(HasSubstr("ENCRYPTION_SALT_FOR_XML")));
}

}
