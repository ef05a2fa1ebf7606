#include "engine/core/Describe.h"
#include "engine/system/Files.h"
#include "engine/system/Preferences.h"
#include "game/services/analytics/AnalyticsAvgTime.h"
#include "game/services/analytics/AnalyticsManager.h"
#include "game/services/net/Downloader.h"
#include "game/services/net/InternetMonitor.h"
#include "tests/TestGame.h"
#include "tests/WaitUntil.h"
#include <netinet/in.h>
#include <set>
#include <sstream>
#include <sys/socket.h>
#include <unistd.h>

namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

struct Recorder : IAnalyticsService {
    std::function<void(std::string)> answer;
    std::vector<std::string> sent;
    std::chrono::seconds sessionTimeout{};
    void CollectData(bool isWanted) override { sent.push_back(isWanted ? "on" : "off"); }
    void SetSessionTimeoutDuration(std::chrono::seconds pause) override { sessionTimeout = pause; }
    void CheckDependencies(std::function<void(std::string)> whenChecked) override { answer = whenChecked; }
    void Send(const std::string& id, const std::vector<AnalyticsParameter>& parameters) override {
        std::string line = id;
        for (auto& p : parameters)
            line += " " + p.name + "="
                + std::visit(
                    [](auto& v) {
                        if constexpr (std::is_arithmetic_v<std::decay_t<decltype(v)>>) return std::to_string(v);
                        else return v;
                    },
                    p.value);
        sent.push_back(line);
    }
};

struct Analytics : ::testing::Test {
    TestGame game;
    std::shared_ptr<Recorder> service = std::make_shared<Recorder>();
    void SetUp() override { AnalyticsManager::Service = service; }
    void TearDown() override { AnalyticsManager::Service = nullptr; }
    void start() {
        game.add("<object name='Analytics'><AnalyticsManager/></object>");
        game.step(0);
    }
};

TEST_F(Analytics, ScreensAndEventsWithParametersAreKeptUntilTheServiceAnswers) {
    start();
    ReportScreen("Company_Logos", ScreenClass::Startup);
    ReportEvent("lost");
    ReportEvent("kept", {{"Count", std::int64_t(3)}});
    EXPECT_THAT(service->sent, IsEmpty());
    service->answer("available");
    game.step(0);
    ReportEvent("now");
    EXPECT_THAT(service->sent, ElementsAre("on", "screen_view Company_Logos=Startup", "kept Count=3", "now"));
    EXPECT_EQ(AnalyticsManager::Get()->CurrentScreenName, "Company_Logos");
    EXPECT_EQ(service->sessionTimeout, std::chrono::minutes(30));
}

TEST_F(Analytics, UnavailableServiceGetsNoEventsButPushMessagesArrive) {
    auto pushes = AnalyticsManager::PushMessages = std::make_shared<IPushMessages>();
    start();
    service->answer("missing");
    game.step(0);
    ReportEvent("a", {{"b", "c"}});
    EXPECT_THAT(service->sent, IsEmpty());
    EXPECT_THAT(game.errors(), ElementsAre(HasSubstr("missing")));
    pushes->TokenReceived("secret");
    pushes->MessageReceived("the town hall");
    EXPECT_THAT(game.log, testing::Contains(HasSubstr("Received a new message from: the town hall")));
    EXPECT_THAT(game.log, testing::Not(testing::Contains(HasSubstr("secret"))));
    AnalyticsManager::PushMessages = nullptr;
}

TEST_F(Analytics, ZoneReportsOnlyThePlayersFirstVisit) {
    start();
    service->answer("available");
    game.add(
        "<object><Collider kind='Zone' size='2 2 2'/><AnalyticsTrigger AnalyticsTriggerTag='Onboarding_Traversal_Obstacle_B'/></object>");
    auto player = game.add("<object tag='Player' position='9 0 0'><Collider size='1 1 1' canMove='true'/></object>");
    for (float x : {9.f, 0.f, 9.f, 0.f}) {
        player->transform.setPosition(Vector3(x, 0, 0));
        game.run(0.1);
    }
    EXPECT_THAT(service->sent, ElementsAre("on", "Onboarding_Traversal_Obstacle_B"));
}

TEST_F(Analytics, EventsAreWrittenToALocalFileIfThereIsNoAnalyticsService) {
    AnalyticsManager::Service = nullptr;
    game.host.clock.setDate(Clock::Date(std::chrono::seconds(1'000'000'000)));
    start();
    game.step(0);
    for (int pause : {0, 1799, 1801}) {
        game.step(float(pause));
        ReportEvent("Nas_Object_Selected", {{"DidWin", std::int64_t(1)}});
    }
    std::set<std::string> sessions;
    std::istringstream lines(readFile(game.host.dataFolder / "Analytics.jsonl"));
    for (std::string line; std::getline(lines, line);) sessions.insert(line.substr(0, line.find(',')));
    EXPECT_EQ(sessions.size(), 2u) << "a pause of more than half an hour must start a new session";
    EXPECT_THAT(
        readFile(game.host.dataFolder / "Analytics.jsonl"), HasSubstr("\"event\":\"Nas_Object_Selected\",\"parameters\":{\"DidWin\":1}"));
    std::filesystem::resize_file(game.host.dataFolder / "Analytics.jsonl", 2 << 20);
    ReportEvent("Nas_Object_Selected", {{"DidWin", std::int64_t(1)}});
    EXPECT_LT(std::filesystem::file_size(game.host.dataFolder / "Analytics.jsonl"), 1000u) << "a new file must begin while the game runs";
    auto rights = std::filesystem::status(game.host.dataFolder / "Analytics.jsonl").permissions();
    using enum std::filesystem::perms;
    EXPECT_EQ(rights, owner_read | owner_write) << "only the owner may read what a child did";
}

TEST_F(Analytics, TimeOnAPageIsReportedWithoutThePauseInBetween) {
    game.host.clock.setDate(Clock::Date(std::chrono::seconds(1000)));
    start();
    service->answer("available");
    game.step(0);
    auto hub = game.add("<object name='Hub'><AnalyticsAvgTime analyticsAvgTimeId='NewsHub_AvgTime'/></object>");
    game.step(0);
    game.step(12.7f);
    game.pause(true);
    EXPECT_EQ(preferences().number("Hub_NewsHub_AvgTime_AVGTimeSaved"), 12);
    game.step(100);
    game.pause(false);
    game.step(5);
    hub->setActive(false);
    EXPECT_THAT(service->sent, ElementsAre("on", "NewsHub_AvgTime Time=12", "NewsHub_AvgTime Time=5"));
}

TEST_F(Analytics, TimeInTheBackgroundIsNotCounted) {
    game.host.clock.setDate(Clock::Date(std::chrono::seconds(1'000'000'000)));
    start();
    service->answer("available");
    game.step(0);
    auto hub = game.add("<object name='Hub'><AnalyticsAvgTime/></object>");
    game.add("<object name='Unused'><AnalyticsAvgTime TriggerCounting='true'/></object>");
    game.step(0);
    game.step(20);
    game.pause(true);
    game.step(36000);                                      // the game is minimised in the evening, and closed in the morning
    hub->setActive(false);
    EXPECT_THAT(service->sent, ElementsAre("on", "NewsHub_AvgTime Time=20"));
    EXPECT_EQ(preferences().number("Hub_NewsHub_AvgTime_AVGTimeSaved"), 0);
    EXPECT_EQ(preferences().number("Unused_NewsHub_AvgTime_AVGTimeSaved"), 0) << "its counting was never started";
}

// Usually, the time is measured while the object with AnalyticsAvgTime is active. With TriggerCounting, other code starts and finishes the
// measurement, for example for walks in the street.
TEST_F(Analytics, TimeWithTriggerCountingIsMeasuredOnlyFromStartToFinish) {
    game.host.clock.setDate(Clock::Date(std::chrono::seconds(1'000'000'000)));
    start();
    service->answer("available");
    game.step(0);
    auto walk = game.add("<object name='Walk'><AnalyticsAvgTime analyticsAvgTimeId='Traversal_AvgTime' TriggerCounting='true'/></object>")
                    ->get<AnalyticsAvgTime>();
    game.step(14);
    walk->FinishCountingTime(false);
    walk->StartCountingTime();
    game.step(5);
    game.pause(true);
    game.step(100);
    game.pause(false);
    game.step(3);
    walk->FinishCountingTime(false);
    game.step(50);
    walk->object().setActive(false);
    EXPECT_THAT(service->sent, ElementsAre("on", "Traversal_AvgTime Time=5", "Traversal_AvgTime Time=3"));
}

struct CountingDownloader : iDownloaderInterface { int times = 0; void AttemptDownload() override { ++times; } };

TEST(Downloads, AreRetriedEveryMinuteUntilOneSucceedsThenEveryHour) {
    TestGame game;
    CountingDownloader downloader;
    DownloadFrequency timer(downloader, 60, 3600);
    auto pass = [&](int seconds) { for (int i = 0; i < seconds; ++i) { game.step(1); timer.Update(); } };
    pass(1);
    EXPECT_EQ(downloader.times, 1);
    timer.OnDownloadFailure();
    pass(59);
    EXPECT_EQ(downloader.times, 1);
    pass(2);
    EXPECT_EQ(downloader.times, 2);
    timer.OnDownloadSuccess();
    timer.OnDownloadSuccess();
    pass(3590);
    EXPECT_EQ(downloader.times, 2);
    pass(12);
    EXPECT_EQ(downloader.times, 3);
    EXPECT_THAT(game.errors(), IsEmpty());
    timer.SetState(eDownloadFrequencyState::SubsequentDownloadMakeRequest);
    timer.OnDownloadFailure();
    EXPECT_THAT(game.errors(),
        ElementsAre("DownloadFrequency object is in an unexpected state (SubsequentDownloadMakeRequest) for OnDownloadFailure()"));
}

struct ListDownloader : Downloader {
    ListDownloader() { mURL = "http://127.0.0.1:1/"; }
    DESCRIBED(ListDownloader);
};
DESCRIBE(ListDownloader, BASE(Downloader))
struct Shop { Text Name; DESCRIBED(Shop); };
DESCRIBE(Shop, MEMBER(Name))

TEST(Downloads, DownloadedDocumentIsParsedOnlyOnceEvenIfItIsDamaged) {
    TestGame game;
    game.add("<object><InternetMonitor/></object>");
    auto d = game.add("<object><ListDownloader/></object>")->get<ListDownloader>();
    game.step(0);
    d->DownloadedByteArray = "\xEF\xBB\xBF<Shop><Name>Toys</Name></Shop>";
    EXPECT_EQ(d->ParseDownloadIfAvailable<Shop>()->Name, "Toys");
    EXPECT_FALSE(d->ParseDownloadIfAvailable<Shop>());
    EXPECT_TRUE(d->IsReady);
    d->DownloadedByteArray = "<html>";
    for (int i = 0; i < 5; ++i) EXPECT_FALSE(d->ParseDownloadIfAvailable<Shop>());
    EXPECT_EQ(game.errors().size(), 1u);
    EXPECT_FALSE(d->DownloadedByteArray.isNone());
}

TEST(Internet, EventsAreRaisedWhenTheConnectionComesAndGoes) {
    TestGame game;
    int server = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    ASSERT_EQ(bind(server, reinterpret_cast<sockaddr*>(&address), size), 0);
    listen(server, 5);
    getsockname(server, reinterpret_cast<sockaddr*>(&address), &size);
    game.write("Deployment.xml",
        "<ApplicationSpecific><PING_ADDRESS>127.0.0.1:" + std::to_string(ntohs(address.sin_port))
            + "</PING_ADDRESS></ApplicationSpecific>");
    auto monitor = game.add("<object><InternetMonitor/></object>")->get<InternetMonitor>();
    Counter up(monitor->InternetIsUp), down(monitor->InternetIsDown);
    EXPECT_TRUE(waitUntil([&] { game.step(0.01f); return up == 1; }));
    close(server);
    game.step(15);
    game.step(0.1f);
    game.step(19.8f);
    EXPECT_EQ(down, 0);
    game.step(0.3f);
    EXPECT_EQ(down, 1);
}

}
