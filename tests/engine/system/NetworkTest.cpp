#include "engine/system/Network.h"
#include "engine/system/Preferences.h"
#include "engine/system/Files.h"
#include "tests/LocalServer.h"
#include "tests/TestGame.h"
#include "tests/WaitUntil.h"
#include <chrono>
#include <unistd.h>

namespace engine {
namespace {

using ::testing::HasSubstr;

struct Web : ::testing::Test {
    TestGame game;
    Target owner;
    Reply ask(WebRequest request) {
        Reply got;
        bool isDone = false;
        network().send(std::move(request), ActionOf<const Reply&>(&owner, [&](const Reply& r) { got = r; isDone = true; }));
        EXPECT_TRUE(waitUntil([&] { game.step(0); return isDone; }));
        return got;
    }
};

TEST_F(Web, RepliesContainTheBodyOrAnError) {
    LocalServer server([](const std::string& request) -> std::string {
        if (request.find("/missing") != request.npos) return "HTTP/1.0 404 Not Found\r\n\r\nan error page";
        if (request.find("/long") != request.npos) return "HTTP/1.0 200 OK\r\n\r\n" + std::string(5000, 'x');
        if (request.find("/form") != request.npos) return "HTTP/1.0 302 Found\r\nLocation: /result\r\n\r\n";
        if (request.find("/unchanged") != request.npos) return "HTTP/1.0 304 Not Modified\r\n\r\n";
        if (request.find("/slow") != request.npos) { usleep(400000); return ""; }
        return "HTTP/1.0 200 OK\r\n\r\n" + request;
    });
    auto fine = ask({.address = server.url, .headers = {{"X-Key", "k"}}, .form = {{"a b", "1&2"}}});
    EXPECT_TRUE(fine.isFine());
    EXPECT_THAT(fine.body, HasSubstr("POST / HTTP"));
    EXPECT_THAT(fine.body, HasSubstr("X-Key: k"));
    EXPECT_THAT(fine.body, HasSubstr("a%20b=1%262"));
    EXPECT_EQ(ask({.address = server.url + "missing"}).error, "the server answered 404");
    EXPECT_FALSE(ask({.address = server.url + "unchanged"}).isFine());
    EXPECT_THAT(ask({.address = server.url + "form", .method = "POST", .body = "story"}).body, HasSubstr("GET /result HTTP"));
    EXPECT_THAT(ask({.address = server.url + "long", .bytesAtMost = 1000}).error, HasSubstr("longer than 1000"));
    EXPECT_FALSE(ask({.address = server.url + "slow", .secondsAtMost = 0.1f}).isFine());
    EXPECT_FALSE(ask({.address = "file:///etc/passwd"}).isFine());
    EXPECT_FALSE(openAddress("file:///etc/passwd"));
}

// After a redirect, another server must get neither the keys in the request's headers nor the body, which may contain a parent's e-mail
// address.
TEST_F(Web, RedirectsToOtherServersForwardNeitherKeysNorBody) {
    std::string received;
    LocalServer otherServer([&](const std::string& request) { received += request; return "HTTP/1.0 200 OK\r\n\r\nhello"; });
    LocalServer server([&](const std::string& request) -> std::string {
        if (request.find(" /here ") != request.npos) return "HTTP/1.0 200 OK\r\n\r\n" + request;
        bool isSameServer = request.find(" /moved ") != request.npos;
        std::string status = request.find(" /found ") != request.npos ? "302 Found" : "307 Temporary Redirect";
        return "HTTP/1.0 " + status + "\r\nLocation: " + (isSameServer ? "/here" : otherServer.url) + "\r\n\r\nIt has moved.";
    });
    auto postTo = [&](const char* path) {
        return WebRequest{.address = server.url + path, .method = "POST", .headers = {{"X-Key", "secret"}}, .body = "sam@example.org"};
    };
    auto moved = ask(postTo("moved")).body;
    EXPECT_THAT(moved, ::testing::StartsWith("POST /here")) << "the text of the redirect must not be part of the reply";
    EXPECT_THAT(moved, HasSubstr("X-Key: secret"));
    EXPECT_THAT(moved, HasSubstr("sam@example.org"));
    EXPECT_TRUE(ask(postTo("found")).isFine());            // a 302 redirect is followed without the body
    EXPECT_THAT(received, HasSubstr("GET / HTTP"));
    EXPECT_FALSE(ask(postTo("elsewhere")).isFine());
    auto withoutKeys = postTo("elsewhere");
    withoutKeys.headers.clear();
    EXPECT_FALSE(ask(withoutKeys).isFine());
    EXPECT_THAT(received, ::testing::Not(HasSubstr("secret")));
    EXPECT_THAT(received, ::testing::Not(HasSubstr("sam@example.org")));
}

TEST_F(Web, CancelledRequestsDontCallTheirCallback) {
    LocalServer server([](const std::string&) { return std::string("HTTP/1.0 200 OK\r\n\r\nhi"); });
    auto request = network().send({.address = server.url}, ActionOf<const Reply&>(&owner, [](const Reply&) { ADD_FAILURE(); }));
    EXPECT_TRUE(request.isBusy());
    request.cancel();
    EXPECT_FALSE(request.isBusy());
    usleep(100000);
    game.step(0);
}

TEST_F(Web, PendingRequestsDontDelayClosingTheGame) {
    LocalServer server([](const std::string&) { usleep(2000000); return std::string(); });
    auto world = std::make_unique<TestWorld>();
    network().send({.address = server.url}, ActionOf<const Reply&>(&owner, [](const Reply&) { ADD_FAILURE(); }));
    usleep(50000);
    auto start = std::chrono::steady_clock::now();
    world.reset();
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(1500));
}

TEST(PreferencesTest, PreferencesAreSavedBetweenRunsAndDamagedFilesAreRenamed) {
    auto folder = std::filesystem::temp_directory_path() / "tarnwick-preferences";
    std::filesystem::remove_all(folder);
    std::filesystem::create_directory(folder);
    auto run = [&](auto use) {
        TestWorld world;
        world.host.dataFolder = folder;
        use(preferences());
    };
    run([](Preferences& p) {
        EXPECT_FALSE(p.has("dyslexicMode"));
        p.set("dyslexicMode", 1);
        p.set("name", "Ada & Bo");
        p.set("volume", 0.3f);
    });
    run([](Preferences& p) {
        EXPECT_EQ(p.number("dyslexicMode"), 1);
        EXPECT_EQ(p.text("name"), "Ada & Bo");
        EXPECT_EQ(p.real("volume"), 0.3f);
        EXPECT_EQ(p.number("name", 7), 7);
    });
    replaceFile(folder / "Preferences.xml", "<dictionary><item>");
    run([&](Preferences& p) {
        EXPECT_EQ(p.text("name"), "Ada & Bo") << "the copy must be used";
        EXPECT_TRUE(std::filesystem::exists(folder / "Preferences.xml.damaged"));
    });
    std::filesystem::remove_all(folder);
}

}
}
