#include "engine/system/DataFolder.h"
#include "engine/system/Digest.h"
#include "engine/system/Files.h"
#include "engine/system/KeptFile.h"
#include "engine/system/OneGame.h"
#include "tests/TestFolder.h"
#include <gtest/gtest.h>
#include <optional>
#include <sys/stat.h>
#include <thread>
#include <unistd.h>

namespace engine {
namespace {

namespace fs = std::filesystem;

struct Files : ::testing::Test, TestFolder {};

TEST_F(Files, OldFileStaysUnchangedIfWritingFails) {
    auto file = folder / "deep/save.xml";
    replaceFile(file, "first");
    replaceFile(file, "second");
    EXPECT_EQ(readFile(file), "second");

    fs::create_directory(file.string() + ".new");              // writing fails, because this folder has the name of the new file
    EXPECT_THROW(replaceFile(file, "third"), std::runtime_error);
    EXPECT_EQ(readFile(file), "second");
    EXPECT_THROW(readFile(folder / "missing"), std::runtime_error);
    EXPECT_THROW(readFile(folder), std::runtime_error);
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
    std::thread end([&] { first.reset(); });
    EXPECT_FALSE(second.callFirst());
    EXPECT_TRUE(second.isFirst()) << "a game must start if the previous one ends at that moment";
    end.join();
    EXPECT_TRUE(OneGame(folder / "missing").isFirst()) << "a missing folder must not prevent the game from starting";
}

TEST_F(Files, PlayersCanChooseTheDataFolder) {
    setenv("XDG_DATA_HOME", (folder / "anna").c_str(), 1);
    unsetenv("TARNWICK_DATA");
    EXPECT_EQ(privateDataFolder(), folder / "anna/tarnwick");
    setenv("TARNWICK_DATA", (folder / "ben").c_str(), 1);
    EXPECT_EQ(privateDataFolder(), folder / "ben");
    EXPECT_TRUE(fs::exists(folder / "ben")) << "the folder must be created at the start";
}

TEST_F(Files, FilesOfAGameThatRootHasStartedBelongToTheOwnerOfTheFolder) {
    if (geteuid()) GTEST_SKIP() << "only root can change the owner of a file";
    auto theirs = folder / "theirs";
    fs::create_directories(theirs);
    ASSERT_EQ(chown(theirs.c_str(), 12345, 12345), 0);
    replaceFile(theirs / "Comics/Moon/a.xml", "saved");
    for (auto path : {"Comics", "Comics/Moon", "Comics/Moon/a.xml"}) {
        struct stat status{};
        ASSERT_EQ(stat((theirs / path).c_str(), &status), 0);
        EXPECT_EQ(status.st_uid, 12345u) << path;
    }
}

TEST_F(Files, CopyThatCantBeReadIsNeverReplaced) {
    auto path = folder / "Progress.xml";
    fs::create_directories(lastCopy(path));            // reading a folder fails, as reading somebody else's file does
    KeptFile file(path);
    EXPECT_FALSE(file.read([](std::string&) {}));
    EXPECT_THROW(file.write("new game"), std::runtime_error);
    EXPECT_FALSE(fs::exists(path));
}

// A child could create a symbolic link at a place where the game writes when an adult starts it with sudo.
TEST_F(Files, GameStartedAsRootFollowsNoSymbolicLinkToLockAUsersFolder) {
    if (geteuid()) GTEST_SKIP() << "only root can change the owner of a file";
    auto theirs = folder / "theirs", secret = folder / "secret";
    fs::create_directories(theirs);
    replaceFile(secret, "root's own");
    ASSERT_EQ(chown(theirs.c_str(), 12345, 12345), 0);
    fs::create_symlink(secret, theirs / "Open");
    EXPECT_TRUE(OneGame(theirs).isFirst());
    struct stat status{};
    ASSERT_EQ(stat(secret.c_str(), &status), 0);
    EXPECT_EQ(status.st_uid, 0u);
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
}

}
}
