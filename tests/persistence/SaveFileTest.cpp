#include "engine/core/Describe.h"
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
    bool isKnown = file.Load([this](bool isFresh) { if (isFresh) purse.Coins = 5; });
    bool save(int coins) {
        purse.Coins = coins;
        return file.Save();
    }
};

struct SaveFiles : ::testing::TestWithParam<Build> {
    TestGame game{GetParam()};
    fs::path path = Serialization::AddFullPath("Purse.xml");
    int coinsIn(const char* ending) { return Serialization::ReadFileFromXML<Purse>("Purse.xml" + std::string(ending)).Coins; }
};
INSTANTIATE_TEST_SUITE_P(Builds, SaveFiles, ::testing::Values(Build::Development, Build::Release));

TEST_P(SaveFiles, ARecordIsLoadedWhenTheGameStartsAgain) {
    Keeper first;
    EXPECT_FALSE(first.isKnown);
    EXPECT_EQ(first.purse.Coins, 5);
    EXPECT_TRUE(first.save(7));
    Keeper second;
    EXPECT_TRUE(second.isKnown);
    EXPECT_EQ(second.purse.Coins, 7);
    EXPECT_THAT(game.errors(), IsEmpty());
}

TEST_P(SaveFiles, ADamagedFileIsRenamedAndItsLastGoodCopyIsUsed) {
    Keeper keeper;
    for (int coins : {10, 20, 30}) keeper.save(coins);
    std::ofstream(path) << "<Purse><Coins>3";
    Keeper next;
    EXPECT_EQ(next.purse.Coins, 20);
    EXPECT_EQ(readFile(path.string() + ".damaged"), "<Purse><Coins>3");
    EXPECT_THAT(game.errors(), ElementsAre(HasSubstr("Purse.xml.damaged")));
    EXPECT_EQ(Keeper().purse.Coins, 20) << "the good copy must also be used if nothing was saved since";
    next.save(21);
    EXPECT_EQ(Keeper().purse.Coins, 21);
    for (auto file : {path, lastCopy(path)}) std::ofstream(file) << "nonsense";
    EXPECT_EQ(Keeper().purse.Coins, 5);
    for (int coins : {6, 7}) Keeper().save(coins);
    EXPECT_EQ(readFile(path.string() + ".played"), "nonsense")
        << "the damaged file must be kept, because the disk may have failed only for a moment";
}

TEST_P(SaveFiles, AFileThatCantBeOpenedIsNeverOverwritten) {
    for (int coins : {10, 20}) Keeper().save(coins);
    auto before = readFile(path);
    std::optional<UnreachableFolder> trouble(std::in_place, path.parent_path());
    Keeper keeper;
    EXPECT_EQ(keeper.purse.Coins, 5);
    EXPECT_FALSE(keeper.save(6));
    trouble.reset();
    EXPECT_EQ(readFile(path), before);
    EXPECT_FALSE(fs::exists(path.string() + ".damaged"));
    EXPECT_TRUE(keeper.file.Save());
    EXPECT_EQ(keeper.purse.Coins, 20) << "the saved coins must be back";
    keeper.save(21);
    EXPECT_EQ(Keeper().purse.Coins, 21);
}

// A file can be unreadable because it belongs to another user, for example, or because the disk is damaged there. This may never be
// repaired, so the game saves to another file beside it, and loads that file until the first one can be read again.
TEST_P(SaveFiles, UnreadableFileIsKeptAndTheGameSavesToAnotherFileBesideIt) {
    for (int coins : {10, 20}) Keeper().save(coins);
    std::optional<UnreadableFile> trouble(std::in_place, path);
    Keeper keeper;
    EXPECT_EQ(keeper.purse.Coins, 10) << "the last good copy must be used";
    for (int coins : {11, 12}) EXPECT_TRUE(keeper.save(coins));
    Keeper next;
    EXPECT_EQ(next.purse.Coins, 12);
    EXPECT_TRUE(next.save(13));
    std::ofstream(KeptFile::meanwhileFile(path)) << "nonsense";
    EXPECT_EQ(Keeper().purse.Coins, 12);
    Keeper().save(14);
    trouble.reset();
    EXPECT_EQ(Keeper().purse.Coins, 20);
    EXPECT_EQ(coinsIn(".played"), 14) << "progress from the time without the file must be kept";

    trouble.emplace(path);
    EXPECT_EQ(Keeper().purse.Coins, 10) << "progress from the first failure must not be used in the second";
    Keeper().save(30);
    trouble.reset();
    fs::remove(path);                          // as if an adult deleted the save file
    EXPECT_EQ(Keeper().purse.Coins, 30);
    EXPECT_EQ(coinsIn(".played2"), 10) << "the last good copy must be kept, because it may be all that is left";
}

// A USB stick was pulled out while the game was writing to it. The player continued without it for an hour.
TEST_P(SaveFiles, BackupHasPriorityOverAGameThatWasStartedWithoutTheSaveFile) {
    Keeper().save(1);
    auto begun = readFile(path);
    for (int coins : {10, 20}) Keeper().save(coins);
    replaceFile(KeptFile::meanwhileFile(path), begun);
    std::ofstream(path) << "nonsense";
    EXPECT_EQ(Keeper().purse.Coins, 10);
    EXPECT_EQ(coinsIn(".played"), 1);
}

// The save folder may appear only after the game has started, for example if it is a home folder, disk or synchronised folder.
TEST_P(SaveFiles, SaveFilesInAFolderThatAppearsLateAreReadBeforeTheyAreOverwritten) {
    Keeper().save(9);
    auto folder = path.parent_path(), late = folder.parent_path() / "late", placeholder = folder.parent_path() / "placeholder";
    fs::rename(folder, late);
    Keeper keeper;
    EXPECT_TRUE(keeper.save(2));
    EXPECT_TRUE(keeper.save(3));
    fs::rename(folder, placeholder);
    fs::rename(late, folder);
    keeper.purse.Coins = 4;
    EXPECT_TRUE(keeper.file.Save());
    EXPECT_EQ(keeper.purse.Coins, 9);
    EXPECT_EQ(Keeper().purse.Coins, 9);
    EXPECT_EQ(coinsIn(".played"), 4);
    EXPECT_EQ(NextSaveTrouble(), SaveTrouble::OldFileIsBack);

    keeper.save(10);                           // when the folder is back, it contains only what this game has saved
    fs::rename(folder, late);
    EXPECT_TRUE(keeper.save(11));
    fs::remove_all(folder);
    fs::rename(late, folder);
    EXPECT_TRUE(keeper.save(12));
    EXPECT_EQ(Keeper().purse.Coins, 12);
}

TEST_P(SaveFiles, NoDataFromADamagedFileStaysInTheRecord) {
    Keeper keeper;
    keeper.purse.Things = {"a shell"};
    for (int coins : {1, 2}) keeper.save(coins);
    auto text = "<Purse><Things><string>a stone</string></Things><Coins>many</Coins></Purse>";
    std::ofstream(path) << (GetParam() == Build::Development ? text : encryptDes(text, ApplicationSpecific::Get().ENCRYPTION_SALT_FOR_XML));
    EXPECT_THAT(Keeper().purse.Things, ElementsAre("a shell"));
}

TEST_P(SaveFiles, TheOldFileIsKeptIfTheDiskIsFull) {
    Keeper keeper;
    keeper.save(10);
    keeper.purse.Things.assign(1000, "a shell");
    std::optional<FullDisk> trouble(std::in_place);
    EXPECT_FALSE(keeper.save(20));
    EXPECT_EQ(NextSaveTrouble(), SaveTrouble::NotSaved);
    trouble.reset();
    EXPECT_EQ(Keeper().purse.Coins, 10);
    EXPECT_TRUE(keeper.file.Save());
    EXPECT_EQ(Keeper().purse.Coins, 20);
}

// The game may be killed at any time, even while it is writing. Everything that was saved before must still be there.
TEST_P(SaveFiles, AKilledGameLosesNothingThatWasSaved) {
    Keeper().save(1);
    for (int kill = 0; kill < 25; ++kill) {
        int before = Keeper().purse.Coins, pipeEnds[2]{};
        ASSERT_EQ(pipe(pipeEnds), 0);
        auto child = fork();
        if (child == 0) {
            Keeper keeper;
            for (int coins = before + 1;; ++coins) if (!keeper.save(coins) || write(pipeEnds[1], &coins, sizeof coins) < 0) _exit(1);
        }
        close(pipeEnds[1]);
        usleep(unsigned(2000 + 137 * kill));
        ::kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        int saved = before;
        while (read(pipeEnds[0], &saved, sizeof saved) > 0) {}
        close(pipeEnds[0]);
        ASSERT_GE(Keeper().purse.Coins, saved);
    }
    EXPECT_THAT(game.errors(), IsEmpty());
}

TEST_P(SaveFiles, RandomlyDamagedFilesAreKeptAndTheirBackupIsUsed) {
    std::mt19937 random{3};
    Keeper().save(40);
    for (int time = 0; time < 300; ++time) {
        Keeper().save(41);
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

TEST(SavesInTrouble, SaveErrorsAreShownToThePlayer) {
    TestGame game;
    game.add("<object name='Saving'><Canvas/><LocalizationManager/><template from='Prefabs/UI/Popups/SaveNotice'/></object>");
    game.run(1);
    EXPECT_FALSE(game.sees("Please ask a grown-up"));
    ReportSaveTrouble(SaveTrouble::NotSaved);
    ReportSaveTrouble(SaveTrouble::SavedElsewhere);
    game.run(1);
    EXPECT_TRUE(game.sees("Please ask a grown-up"));
    game.picture("save-trouble");
    game.run(13);
    EXPECT_TRUE(game.sees("Play on!"));
    game.run(13);
    EXPECT_FALSE(game.sees("Play on!"));
}

TEST(SmallSettings, PreferencesAreSavedWhileTheGameRuns) {
    TestGame game;
    preferences().set("FirstSteps", 1);
    game.run(1.1f);
    EXPECT_EQ(Preferences(game).number("FirstSteps"), 1);
}

TEST(SmallSettings, TwoGamesDontOverwriteEachOthersPreferences) {
    TestGame game;
    Preferences first(game);
    first.set("Tree", 1);
    first.set("Pond", 1);
    first.save();
    Preferences second(game);
    first.set("Pond", 2);
    first.remove("Tree");
    first.save();
    second.set("Duck", 3);
    second.save();
    Preferences both(game);
    EXPECT_EQ(both.number("Pond"), 2);
    EXPECT_EQ(both.number("Duck"), 3);
    EXPECT_FALSE(both.has("Tree"));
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
