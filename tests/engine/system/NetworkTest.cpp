#include "engine/system/Network.h"
#include "engine/system/Preferences.h"
#include "engine/system/Files.h"
#include "tests/TestGame.h"
#include <atomic>
#include <netinet/in.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

namespace engine {
namespace {

using ::testing::HasSubstr;

// Answers each request on this machine with what `answer` makes of it.
class LocalServer {
public:
    explicit LocalServer(std::function<std::string(const std::string&)> answer) : mAnswer(std::move(answer)), mSocket(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        if (bind(mSocket, reinterpret_cast<sockaddr*>(&address), size) || listen(mSocket, 5)) throw std::runtime_error("no server");
        getsockname(mSocket, reinterpret_cast<sockaddr*>(&address), &size);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
        mThread = std::thread([this] { serve(); });
    }
    ~LocalServer() {
        shutdown(mSocket, SHUT_RDWR);
        mThread.join();
        close(mSocket);
    }
    std::string url;
private:
    void serve() {
        for (int client; (client = accept(mSocket, nullptr, nullptr)) >= 0; close(client)) {
            std::string request(4096, '\0');
            request.resize(std::size_t(std::max<ssize_t>(recv(client, request.data(), request.size(), 0), 0)));
            auto reply = mAnswer(request);
            for (std::size_t at = 0; at < reply.size();) {
                auto sent = ::send(client, reply.data() + at, reply.size() - at, MSG_NOSIGNAL);
                if (sent <= 0) break;
                at += std::size_t(sent);
            }
            shutdown(client, SHUT_WR);
            char rest;
            while (recv(client, &rest, 1, 0) > 0) {}
        }
    }
    std::function<std::string(const std::string&)> mAnswer;
    int mSocket;
    std::thread mThread;
};

struct Web : ::testing::Test {
    TestGame game;
    Target owner;
    Reply ask(WebRequest request) {
        Reply got;
        bool isDone = false;
        network().send(std::move(request), ActionOf<const Reply&>(&owner, [&](const Reply& r) { got = r; isDone = true; }));
        for (int i = 0; i < 500 && !isDone; ++i) {
            usleep(10000);
            game.step(0);
        }
        EXPECT_TRUE(isDone);
        return got;
    }
};

TEST_F(Web, RepliesArriveWithTheirErrors) {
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

TEST_F(Web, ACancelledRequestStaysSilent) {
    LocalServer server([](const std::string&) { return std::string("HTTP/1.0 200 OK\r\n\r\nhi"); });
    auto request = network().send({.address = server.url}, ActionOf<const Reply&>(&owner, [](const Reply&) { ADD_FAILURE(); }));
    EXPECT_TRUE(request.isBusy());
    request.cancel();
    EXPECT_FALSE(request.isBusy());
    usleep(100000);
    game.step(0);
}

TEST_F(Web, TheGameEndsAtOnceWhateverIsStillAsked) {
    LocalServer server([](const std::string&) { usleep(600000); return std::string(); });
    auto world = std::make_unique<TestWorld>();
    network().send({.address = server.url}, ActionOf<const Reply&>(&owner, [](const Reply&) { ADD_FAILURE(); }));
    usleep(50000);
    auto start = std::chrono::steady_clock::now();
    world.reset();
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(300));
}

TEST(PreferencesTest, AreThereInTheNextRunAndSurviveDamage) {
    auto folder = std::filesystem::temp_directory_path() / "tarnwick-preferences";
    std::filesystem::remove_all(folder);
    auto run = [&](auto use) {
        TestWorld world;
        world.host.dataFolder = folder;
        use(preferences());
    };
    run([](Preferences& p) {
        EXPECT_FALSE(p.has("dyslexicMode"));
        p.set("dyslexicMode", 1);
        p.set("name", "Ada & Bo");
    });
    run([](Preferences& p) {
        EXPECT_EQ(p.number("dyslexicMode"), 1);
        EXPECT_EQ(p.text("name"), "Ada & Bo");
        EXPECT_EQ(p.number("name", 7), 7);
    });
    replaceFile(folder / "Preferences.xml", "<dictionary><item>");
    run([&](Preferences& p) {
        EXPECT_FALSE(p.has("name"));
        EXPECT_TRUE(std::filesystem::exists(folder / "Preferences.xml.damaged"));
    });
    std::filesystem::remove_all(folder);
}

}
}
