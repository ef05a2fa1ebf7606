#include "engine/core/Log.h"
#include "engine/system/DataFolder.h"
#include "engine/system/Digest.h"
#include "engine/system/Files.h"
#include "engine/system/KeptFile.h"
#include "engine/system/OneGame.h"
#include "tests/TestFolder.h"
#include <fstream>
#include <gtest/gtest.h>
#include <optional>
#include <sys/stat.h>
#include <thread>
#include <tuple>
#include <unistd.h>

namespace engine {
namespace {

namespace fs = std::filesystem;

struct Files : ::testing::Test, TestFolder {};

// Runs the test as an ordinary user while this object exists, because root can write everywhere.
struct OrdinaryUser {
    static constexpr uid_t id = 12345;
    OrdinaryUser() { if (!geteuid()) std::ignore = setresuid(id, id, 0); }
    ~OrdinaryUser() { if (geteuid() == id) std::ignore = setresuid(0, 0, 0); }
};

TEST_F(Files, OldFileStaysUnchangedIfWritingFails) {
    auto file = folder / "deep/save.xml";
    replaceFile(file, "first");
    replaceFile(file, "second");
    EXPECT_EQ(readFile(file), "second");

    auto temporaryFile = file.string() + "." + std::to_string(getpid()) + ".new";
    fs::create_directory(temporaryFile);       // writing fails, because this folder has the name of the temporary file
    EXPECT_THROW(replaceFile(file, "third"), std::runtime_error);
    EXPECT_EQ(readFile(file), "second");
    EXPECT_THROW(readFile(folder / "missing"), std::runtime_error);
    EXPECT_THROW(readFile(folder), std::runtime_error);
}

// USB sticks don't support hard links, so the old file is renamed to become the backup. A copy might not be written yet when the stick is
// pulled out. The test uses a file that belongs to another user, because the system doesn't allow hard links to such files, either.
TEST_F(Files, OldFileIsRenamedToTheBackupIfHardLinksAreNotSupported) {
    auto file = folder / "save.xml";
    std::ofstream(file) << "first";
    std::ignore = chown(folder.c_str(), OrdinaryUser::id, OrdinaryUser::id);
    struct stat before{}, after{};
    stat(file.c_str(), &before);
    OrdinaryUser user;
    replaceUnflushed(file, "second")();
    EXPECT_EQ(readFile(file), "second");
    EXPECT_EQ(readFile(lastCopy(file)), "first");
    EXPECT_EQ(stat(lastCopy(file).c_str(), &after), 0);
    EXPECT_EQ(after.st_ino, before.st_ino);
}

TEST_F(Files, DamagedFilesAreKeptUnderAnotherName) {
    setLogQuiet(true);
    auto file = folder / "save.xml";
    for (auto text : {"one", "two"}) {
        replaceFile(file, text);
        setAside(file, "it is damaged");
        EXPECT_FALSE(fs::exists(file));
    }
    EXPECT_EQ(readFile(folder / "save.xml.damaged"), "one");
    EXPECT_EQ(readFile(folder / "save.xml.damaged2"), "two");
}

TEST_F(Files, SecondGameWithTheSameDataFolderIsDetectedAndCanNotifyTheFirst) {
    std::optional<OneGame> first(std::in_place, folder);
    OneGame second(folder);
    EXPECT_TRUE(first->isFirst());
    EXPECT_FALSE(second.isFirst());
    EXPECT_FALSE(first->wasCalled());
    std::thread caller([&] { EXPECT_TRUE(second.callFirst()); });
    while (!first->wasCalled()) std::this_thread::yield();
    caller.join();
    EXPECT_FALSE(first->wasCalled());
    first.reset();
    EXPECT_TRUE(OneGame(folder).isFirst());
    EXPECT_TRUE(OneGame(folder / "missing").isFirst()) << "a missing folder must not prevent the game from starting";
}

// The data folder may belong to another user, such as root. Files are then saved in the fallback folder.
TEST_F(Files, FallbackFolderIsUsedIfTheDataFolderIsNotWritable) {
    setLogQuiet(true);
    setenv("HOME", folder.c_str(), 1);
    setenv("TARNWICK_DATA", "/proc/tarnwick", 1);
    auto fallback = privateDataFolder();
    EXPECT_EQ(fallback, fallbackDataFolder());
    replaceFile(fallback / "save.xml", "played");
    setenv("TARNWICK_DATA", (folder / "mine").c_str(), 1);
    EXPECT_EQ(privateDataFolder(), folder / "mine");
    EXPECT_TRUE(std::filesystem::exists(fallback / "save.xml")) << "the file belongs to another data folder, so it must stay";
}

TEST_F(Files, FilesAreMovedBackWhenTheDataFolderIsWritableAgain) {
    setLogQuiet(true);
    setenv("HOME", folder.c_str(), 1);
    setenv("TARNWICK_DATA", (folder / "mine").c_str(), 1);
    replaceFile(folder / "mine", "in the way");
    replaceFile(privateDataFolder() / "save.xml", "played");
    std::filesystem::remove(folder / "mine");
    EXPECT_EQ(privateDataFolder(), folder / "mine");
    EXPECT_EQ(readFile(folder / "mine/save.xml"), "played");
    EXPECT_FALSE(std::filesystem::exists(fallbackDataFolder()));
}

// The data folder is on a USB stick that is missing for a while, so its files can't be copied. Files that are begun in the fallback folder
// during that time must not replace those on the stick.
TEST_F(Files, DataFolderThatWasMissingHasPriorityOverTheFallbackFolder) {
    setLogQuiet(true);
    setenv("HOME", folder.c_str(), 1);
    auto mine = folder / "mine", away = folder / "away";
    setenv("TARNWICK_DATA", mine.c_str(), 1);
    auto leave = [&] {
        std::filesystem::rename(mine, away);
        replaceFile(mine, "in the way");
    };
    auto comeBack = [&] {
        std::filesystem::remove(mine);
        std::filesystem::rename(away, mine);
    };
    for (auto name : {"save.xml.played", "save.xml"}) {
        replaceFile(mine / name, "a year");
        std::filesystem::last_write_time(mine / name, std::filesystem::file_time_type::clock::now() - std::chrono::hours(1));
    }
    leave();
    auto fallback = privateDataFolder();
    ASSERT_EQ(fallback, fallbackDataFolder());
    for (auto played : {"an hour", "two hours"}) replaceFile(fallback / "save.xml", played, Backup::Keep);
    replaceFile(fallback / "save.xml.played", "a minute");
    replaceFile(fallback / "Comics/new.xml", "a comic");
    comeBack();
    EXPECT_EQ(privateDataFolder(), mine);
    EXPECT_EQ(readFile(mine / "save.xml"), "a year");
    EXPECT_EQ(readFile(mine / "save.xml.meanwhile"), "two hours");
    EXPECT_EQ(readFile(mine / "save.xml.played2"), "a minute") << "the name must not get a second .played";
    EXPECT_EQ(readFile(mine / "Comics/new.xml"), "a comic");
    EXPECT_FALSE(std::filesystem::exists(mine / "save.xml.last"));
    EXPECT_FALSE(std::filesystem::exists(fallback));
}

// A full disk may have no room for the list of files that were copied to the fallback folder. Without this list, a game that was started in
// the fallback folder would later replace the player's old game.
TEST_F(Files, FallbackFolderIsNotUsedIfTheListOfItsFilesCannotBeWritten) {
    setLogQuiet(true);
    setenv("HOME", folder.c_str(), 1);
    auto mine = folder / "mine";
    setenv("TARNWICK_DATA", mine.c_str(), 1);
    replaceFile(mine, "in the way");
    fs::create_directories(fallbackDataFolder() / ("StandsInFor." + std::to_string(getpid()) + ".new"));
    EXPECT_EQ(privateDataFolder(), mine);
}

// On a disk that is nearly full, only some of the files would fit. The child would think that the others are lost.
TEST_F(Files, DataFolderIsCopiedToTheFallbackFolderAsAWholeOrNotAtAll) {
    setLogQuiet(true);
    setenv("HOME", folder.c_str(), 1);
    auto mine = folder / "mine";
    setenv("TARNWICK_DATA", mine.c_str(), 1);
    std::ignore = chown(folder.c_str(), OrdinaryUser::id, OrdinaryUser::id);
    for (auto name : {"1.xml", "2.xml", "3.xml", "comic.xml", "deleted.xml", "elsewhere.xml"}) replaceFile(mine / name, "a year");
    fs::permissions(mine, fs::perms::owner_read | fs::perms::owner_exec);
    OrdinaryUser user;
    auto fallback = fallbackDataFolder();
    auto blockerIn = [](const fs::path& in, const char* file = "2.xml.") { return in / (file + std::to_string(getpid()) + ".new"); };
    fs::create_directories(blockerIn(fallback));
    EXPECT_EQ(privateDataFolder(), mine);
    fs::remove(blockerIn(fallback));
    EXPECT_TRUE(fs::is_empty(fallback));
    EXPECT_EQ(privateDataFolder(), fallback);
    for (auto name : {"1.xml", "2.xml", "3.xml"}) {
        EXPECT_EQ(readFile(fallback / name), "a year");
        replaceFile(fallback / name, "a year and a day");
    }
    fs::permissions(mine, fs::perms::owner_all);
    fs::create_directory(blockerIn(mine));
    fs::create_directory(blockerIn(mine, "comic.xml."));       // blocks nothing: comic.xml is unchanged, so it isn't written
    for (auto name : {"deleted.xml", "elsewhere.xml"}) fs::remove(fallback / name);
    replaceFile(mine / "elsewhere.xml", "two years");
    EXPECT_EQ(privateDataFolder(), fallback);
    for (auto name : {"1.xml", "3.xml"}) EXPECT_EQ(readFile(mine / name), "a year");
    fs::remove(blockerIn(mine));
    EXPECT_EQ(privateDataFolder(), mine);
    for (auto name : {"1.xml", "2.xml", "3.xml"}) EXPECT_EQ(readFile(mine / name), "a year and a day");
    EXPECT_FALSE(fs::exists(mine / "deleted.xml"));
    EXPECT_TRUE(fs::exists(mine / "elsewhere.xml")) << "the file was changed on another computer, so it must not be deleted";
    EXPECT_FALSE(fs::exists(fallback));
}

TEST_F(Files, FilesInTheFallbackFolderAreRenamedIfTheDataFolderHasThemToo) {
    setLogQuiet(true);
    setenv("HOME", folder.c_str(), 1);
    auto mine = folder / "mine";
    setenv("TARNWICK_DATA", mine.c_str(), 1);
    std::ignore = chown(folder.c_str(), OrdinaryUser::id, OrdinaryUser::id);
    // The order in which these files are created must not matter.
    for (auto name : {"a.xml.meanwhile", "a.xml", "b.xml", "b.xml.meanwhile"}) replaceFile(mine / name, "a year");
    fs::permissions(mine, fs::perms::owner_read | fs::perms::owner_exec);
    OrdinaryUser user;
    auto fallback = fallbackDataFolder();
    replaceFile(fallback / "StandsInFor", mine.string() + "\n");
    for (auto name : {"a.xml", "b.xml"}) replaceFile(fallback / name, "an hour");
    EXPECT_EQ(privateDataFolder(), fallback);
    for (auto name : {"a.xml.played", "b.xml.played"}) EXPECT_EQ(readFile(fallback / name), "an hour");
    fs::permissions(mine, fs::perms::owner_all);
}

// The temporary files can be as large as all of the player's files, and leave no space for the next start.
TEST_F(Files, TemporaryFilesOfAnInterruptedStartAreDeleted) {
    setenv("HOME", folder.c_str(), 1);
    setenv("TARNWICK_DATA", (folder / "mine").c_str(), 1);
    auto temporaryFiles = {folder / "mine/Comics/a.xml.123.new", fallbackDataFolder() / "StandsInFor.123.new"};
    for (auto& file : temporaryFiles) {
        replaceFile(file, "half");
        fs::last_write_time(file, fs::file_time_type::clock::now() - std::chrono::hours(2));
    }
    privateDataFolder();
    for (auto& file : temporaryFiles) EXPECT_FALSE(fs::exists(file)) << file;
}

// A child plays at two computers with the same USB stick, and one of them can't write to it. USB sticks store no time zones, so their dates
// may be wrong.
TEST_F(Files, ProgressOnTwoComputersIsKeptIfOneCannotWriteToTheUsbStick) {
    setLogQuiet(true);
    setenv("HOME", folder.c_str(), 1);
    auto stick = folder / "stick", save = stick / "save.xml";
    setenv("TARNWICK_DATA", stick.c_str(), 1);
    std::ignore = chown(folder.c_str(), OrdinaryUser::id, OrdinaryUser::id);
    OrdinaryUser user;
    auto now = fs::file_time_type::clock::now();
    auto write = [&](const fs::path& file, const char* text, int hour) {
        replaceFile(file, text);
        fs::last_write_time(file, now + std::chrono::hours(hour));
    };
    auto start = [&](bool canWrite) {
        fs::permissions(stick, canWrite ? fs::perms::owner_all : fs::perms::owner_read | fs::perms::owner_exec);
        auto chosen = privateDataFolder();
        fs::permissions(stick, fs::perms::owner_all);
        return chosen;
    };
    write(save, "1", 1);
    write(KeptFile::meanwhileFile(save), "begun", 1);
    auto fallback = start(false), there = fallback / "save.xml";
    EXPECT_EQ(readFile(there), "1");
    write(save, "1 2", 2);
    start(false);
    EXPECT_EQ(readFile(there), "1 2");
    write(there, "1 2 3", 3);
    fs::last_write_time(save, now + std::chrono::hours(4));
    start(false);
    EXPECT_EQ(readFile(there), "1 2 3");
    EXPECT_EQ(start(true), stick);
    EXPECT_EQ(readFile(save), "1 2 3");

    start(false);
    write(there, "1 2 3 4", 5);
    write(save, "1 2 3 5", 6);
    // Removes the .meanwhile files, as if the game had read them. It renames them afterwards.
    for (auto& file : {there, save}) fs::remove(KeptFile::meanwhileFile(file));
    EXPECT_EQ(start(true), stick);
    EXPECT_EQ(readFile(save), "1 2 3 5");
    EXPECT_EQ(readFile(KeptFile::meanwhileFile(save)), "1 2 3 4");

    start(false);
    fs::rename(fallback / "StandsInFor", fallback / "IsBeingCopied");          // as after an interrupted start
    replaceFile(fallback / "StandsInFor", stick.string() + "\n");
    fs::permissions(stick, fs::perms::none);
    EXPECT_EQ(privateDataFolder(), fallback);
    write(there, "1 2 3 5 6", 7);
    fs::permissions(stick, fs::perms::owner_all);
    EXPECT_EQ(start(true), stick);
    EXPECT_EQ(readFile(save), "1 2 3 5 6");
}

TEST_F(Files, BackupInTheDataFolderHasPriorityOverANewlyStartedGame) {
    setLogQuiet(true);
    setenv("HOME", folder.c_str(), 1);
    auto mine = folder / "mine", away = folder / "away";
    setenv("TARNWICK_DATA", mine.c_str(), 1);
    replaceFile(away / "save.xml.last", "a year");
    replaceFile(mine, "in the way");
    auto fallback = privateDataFolder();
    for (auto played : {"a minute", "an hour"}) replaceFile(fallback / "save.xml", played, Backup::Keep);
    fs::remove(mine);
    fs::rename(away, mine);
    EXPECT_EQ(privateDataFolder(), mine);
    EXPECT_EQ(readFile(mine / "save.xml"), "a year");
    EXPECT_EQ(readFile(mine / "save.xml.meanwhile"), "an hour");
}

// The files were moved back to a USB stick, but their copies weren't deleted yet. Now the stick is missing again. The player must not
// continue with the old copies.
TEST_F(Files, OldCopiesInTheFallbackFolderAreNotUsedAfterFilesWereMovedBack) {
    setLogQuiet(true);
    setenv("HOME", folder.c_str(), 1);
    setenv("TARNWICK_DATA", (folder / "mine").c_str(), 1);
    replaceFile(folder / "mine", "in the way");
    for (auto name : {"IsHome", "Comics/a.xml", "save.xml"}) replaceFile(fallbackDataFolder() / name, "a year");
    auto fallback = privateDataFolder();
    for (auto name : {"IsHome", "Comics", "save.xml"}) EXPECT_FALSE(fs::exists(fallback / name)) << name;
}

// A USB stick may be pulled out while files are moved back to it. Progress that is saved until the stick is back must be kept.
TEST_F(Files, LatestProgressIsKeptIfMovingFilesBackWasInterrupted) {
    setLogQuiet(true);
    setenv("HOME", folder.c_str(), 1);
    auto mine = folder / "mine";
    setenv("TARNWICK_DATA", mine.c_str(), 1);
    replaceFile(mine, "in the way");
    auto fallback = privateDataFolder();
    for (auto name : {"save.xml", "old.xml", "Comics/new.xml"}) replaceFile(fallback / name, "an hour");
    std::filesystem::remove(mine);
    auto stays = mine / "Comics/new.xml";
    fs::create_directories(stays);             // a folder with the file's name, so that the file can't be written
    std::ofstream(fallback / "StandsInFor", std::ios::app) << "Comics/new.xml\n";
    EXPECT_EQ(privateDataFolder(), fallback);
    ASSERT_TRUE(std::filesystem::exists(mine / "save.xml")) << "without this file, the test proves nothing";
    replaceFile(fallback / "save.xml", "two hours");
    std::filesystem::remove(fallback / "old.xml");
    fs::remove(stays);
    EXPECT_EQ(privateDataFolder(), mine);
    EXPECT_EQ(readFile(mine / "save.xml"), "two hours");
    EXPECT_FALSE(std::filesystem::exists(mine / "old.xml")) << "the file was deleted in the fallback folder, so it must be deleted here";
}

// An older version of the game listed the copied files without digests. The player has continued in the fallback folder since then.
TEST_F(Files, FallbackFolderOfAnOlderGameVersionIsStillUsed) {
    setLogQuiet(true);
    setenv("HOME", folder.c_str(), 1);
    auto mine = folder / "mine", away = folder / "away", fallback = folder / ".tarnwick";
    setenv("TARNWICK_DATA", mine.c_str(), 1);
    for (auto name : {"1save.xml", "gone.xml", "damaged.xml", "damaged.xml.last"}) {
        replaceFile(mine / name, "a year");
        fs::last_write_time(mine / name, fs::file_time_type::clock::now() - std::chrono::hours(1));
    }
    replaceFile(fallback / "StandsInFor", mine.string() + "\n1save.xml\ndamaged.xml\ndamaged.xml.last\ngone.xml\n");
    replaceFile(fallback / "1save.xml", "a year and a day");
    replaceFile(fallback / "damaged.xml.last", "nearly a year");
    fs::rename(mine, away);
    replaceFile(mine, "in the way");
    EXPECT_EQ(privateDataFolder(), fallback);
    EXPECT_EQ(readFile(fallback / "1save.xml"), "a year and a day");
    fs::remove(mine);
    fs::rename(away, mine);
    EXPECT_EQ(privateDataFolder(), mine);
    EXPECT_EQ(readFile(mine / "1save.xml"), "a year and a day");
    EXPECT_EQ(readFile(mine / "1save.xml.meanwhile"), "a year")
        << "the old file must be kept, because it may be progress from another computer";
    EXPECT_EQ(readFile(mine / "damaged.xml"), "a year") << "the fallback folder lacks this file because it was damaged, not deleted";
    EXPECT_FALSE(fs::exists(mine / "gone.xml"));
}

// At a school, several children may share an account. Each has a data folder of their own, and all of these can be missing at the same
// time.
TEST_F(Files, PlayersWhoShareAnAccountHaveSeparateFallbackFolders) {
    setLogQuiet(true);
    setenv("HOME", folder.c_str(), 1);
    auto school = folder / "school";
    auto start = [&](const char* child) {
        setenv("TARNWICK_DATA", (school / child).c_str(), 1);
        return privateDataFolder();
    };
    replaceFile(school, "in the way");
    for (auto child : {"anna", "ben"}) {
        auto fallback = start(child);
        EXPECT_FALSE(fs::exists(fallback / "save.xml")) << "another child's file must not be found";
        replaceFile(fallback / "save.xml", child);
    }
    fs::remove(school);
    for (auto child : {"ben", "anna"}) {
        EXPECT_EQ(start(child), school / child);
        EXPECT_EQ(readFile(school / child / "save.xml"), child);
    }
}

// Older versions of the game used ~/.tarnwick for all players. It may still contain another player's files.
TEST_F(Files, FilesOfAnotherPlayerInTheFallbackFolderAreNotUsed) {
    setLogQuiet(true);
    setenv("HOME", folder.c_str(), 1);
    auto anna = folder / "anna";
    auto start = [&](const char* data) {
        if (*data) setenv("TARNWICK_DATA", data, 1); else unsetenv("TARNWICK_DATA");
        unsetenv("XDG_DATA_HOME");
        return privateDataFolder();
    };
    replaceFile(folder / ".tarnwick/StandsInFor", anna.string() + "\n");
    replaceFile(folder / ".tarnwick/save.xml", "anna");
    replaceFile(folder / ".local", "in the way");
    auto fallback = start("");
    EXPECT_FALSE(fs::exists(fallback / "save.xml")) << "another child's file must not be found";
    replaceFile(fallback / "save.xml", "ben");
    EXPECT_EQ(readFile(start(anna.c_str()) / "save.xml"), "anna");
    EXPECT_EQ(start(""), fallback) << "the folder must stay the same when the usual one is free again";
    fs::remove(folder / ".local");
    EXPECT_EQ(readFile(start("") / "save.xml"), "ben");
    EXPECT_FALSE(fs::exists(fallback));
}

// The list of the files in the fallback folder may be unreadable for a moment because of a disk error. If the data folder were used at that
// moment, the player would continue an older game.
TEST_F(Files, FallbackFolderStaysInUseWhileTheListOfItsFilesCannotBeRead) {
    setLogQuiet(true);
    setenv("HOME", folder.c_str(), 1);
    auto mine = folder / "mine";
    setenv("TARNWICK_DATA", mine.c_str(), 1);
    replaceFile(mine, "in the way");
    auto fallback = privateDataFolder(), list = fallback / "StandsInFor", away = folder / "told";
    replaceFile(fallback / "save.xml", "an hour");
    fs::remove(mine);
    fs::rename(list, away);
    fs::create_directory(list);                // a folder can't be read as a list
    EXPECT_EQ(privateDataFolder(), fallback);
    fs::remove(list);
    fs::rename(away, list);
    EXPECT_EQ(privateDataFolder(), mine);
    EXPECT_EQ(readFile(mine / "save.xml"), "an hour");
}

// A child could put symbolic links into the fallback folder, or a list with paths that lead elsewhere. An adult might then start the game
// with sudo.
TEST_F(Files, LinksAndPathsInTheFallbackFolderCannotLeadOutOfIt) {
    setLogQuiet(true);
    setenv("HOME", folder.c_str(), 1);
    auto mine = folder / "mine";
    setenv("TARNWICK_DATA", mine.c_str(), 1);
    auto fallback = fallbackDataFolder(), far = folder / "far/away";
    replaceFile(folder / "secret", "of root");
    fs::create_directories(far);
    fs::create_directory_symlink(far, fallback);
    fs::create_symlink(folder / "secret", fallback / "link.xml");
    replaceFile(fallback / "StandsInFor", mine.string() + "\n1 ../secret\n");
    EXPECT_EQ(privateDataFolder(), mine);
    EXPECT_TRUE(fs::exists(folder / "secret"));
    EXPECT_FALSE(fs::exists(mine / "link.xml"));
}

TEST_F(Files, FilesThatTheRootUserCreatesInAUsersFolderBelongToThatUser) {
    if (geteuid()) GTEST_SKIP() << "only root can change the owner of a file";
    constexpr uid_t user = 12345;
    ASSERT_EQ(chown(folder.c_str(), user, user), 0);
    replaceFile(folder / "deep/er/save.xml", "played");
    for (auto made : {"deep", "deep/er", "deep/er/save.xml"}) {
        struct stat status{};
        ASSERT_EQ(stat((folder / made).c_str(), &status), 0);
        EXPECT_EQ(status.st_uid, user) << made;
    }
}

// A child could create a symbolic link at a place where the game writes when an adult starts it with sudo.
TEST_F(Files, GameStartedAsRootFollowsNoSymbolicLinksInAUsersFolder) {
    if (geteuid()) GTEST_SKIP() << "only root can change the owner of a file";
    auto theirs = folder / "theirs", secret = folder / "secret";
    fs::create_directories(theirs);
    replaceFile(secret, "root's own");
    ASSERT_EQ(chown(theirs.c_str(), 12345, 12345), 0);
    fs::create_symlink(secret, theirs / "Open");
    fs::create_symlink(secret, theirs / ("save.xml." + std::to_string(getpid()) + ".new"));
    EXPECT_TRUE(OneGame(theirs).isFirst());
    EXPECT_THROW(replaceFile(theirs / "save.xml", "played"), std::exception);
    struct stat status{};
    ASSERT_EQ(stat(secret.c_str(), &status), 0);
    EXPECT_EQ(status.st_uid, 0u);
    EXPECT_EQ(readFile(secret), "root's own");
}

TEST(FileNames, OnlyPlainFileNamesAreAccepted) {
    for (auto name : {"Night of the Kites_1", "a.xml", "Été: 100%?", "..x"}) EXPECT_TRUE(isPlainFileName(name)) << name;
    for (auto name : {"", ".", "..", "a/b", "../x", "a\\b", "a\nb"}) EXPECT_FALSE(isPlainFileName(name)) << name;
    EXPECT_FALSE(isPlainFileName(std::string_view("a\0b", 3)));
}

TEST(Digest, HashesAreCorrectAndEncryptedTextCanBeDecrypted) {
    EXPECT_EQ(md5("abc"), "900150983CD24FB0D6963F7D28E17F72");
    EXPECT_EQ(base64("any carnal"), "YW55IGNhcm5hbA==");
    EXPECT_EQ(base64(hmacSha1("key", "The quick brown fox jumps over the lazy dog")), "3nybhbi3iqa8ino29wqQcBydtNk=");
    EXPECT_EQ(encryptDes("12345678", "abcdefgh").size(), 16u);
    EXPECT_EQ(decryptDes(encryptDes("Once upon a time", "abcdefgh"), "abcdefgh"), "Once upon a time");
    for (auto bytes : {"", "short", "<?xml version=\"1.0\"?><a/>"})
        EXPECT_THROW(decryptDes(bytes, "abcdefgh"), std::runtime_error) << bytes;
    EXPECT_THROW(encryptDes("x", "short"), std::invalid_argument);
    std::string text = "Once upon a time there was a cat", key = "abcdefgh";
    for (std::size_t same = 0; same <= text.size(); ++same) {
        auto longer = text.substr(0, same) + " and so on";
        EXPECT_EQ(encryptDes(longer, key, encryptDes(text, key), same), encryptDes(longer, key)) << same;
    }
}

}
}
