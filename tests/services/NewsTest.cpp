// Tests the news: they are downloaded from a storage bucket, kept on the device, and marked as new until they were read. Damaged and
// malicious feeds must do no harm.
#include "engine/core/RecordXml.h"
#include "engine/screen/Jpeg.h"
#include "engine/screen/Label.h"
#include "engine/system/Background.h"
#include "engine/system/Digest.h"
#include "engine/system/Files.h"
#include "game/frontend/hub/OpenOtherModes.h"
#include "game/frontend/news/LayoutBlockPopup.h"
#include "game/frontend/news/NewsPage.h"
#include "game/kernel/GameContextManager.h"
#include "game/persistence/FilePaths.h"
#include "game/persistence/Serialization.h"
#include "game/services/cloud/VelmoCloudStorageClient.h"
#include "game/services/net/VelmoNetworkTime.h"
#include "game/services/net/WebMethod.h"
#include "game/services/news/NewsUserSaveDataController.h"
#include "game/services/storefront/StoreFront.h"
#include "game/ui/UIPopupCollection.h"
#include "game/ui/VelmoUIManager.h"
#include "tests/LocalServer.h"
#include "tests/TestGame.h"
#include "tests/WaitUntil.h"
#include <cstdio>
#include <cstdlib>
#include <gtest/gtest.h>
#include <jpeglib.h>

using namespace Tarnwick::NewsAndPollSystem;

namespace {

std::string feedOf(const std::string& blocks, int edition = 3) {
    return "<NewsAndPollFeed xmlns:xsi='http://www.w3.org/2001/XMLSchema-instance'><Version>" + std::to_string(edition)
        + "</Version><LayoutBlocks>" + blocks + "</LayoutBlocks></NewsAndPollFeed>";
}
std::string block(const std::string& id, const std::string& image, const std::string& more = {}) {
    return "<VelmoNewsBlockLayoutBase xsi:type='VelmoNewsFullBlockImageRectangleBlockLayout'><UUID>" + id + "</UUID>" + more
        + "<GoLiveDate>2026-12-23T11:15:00.5+01:00</GoLiveDate><NotKnownYet>1</NotKnownYet><ImageBlockContent><IsInteractable>true</"
          "IsInteractable><BlockPopups><VelmoNewsPopUp><ListOfPopUps>"
          "<VelmoNewsPopUpContent><UUID>"
        + id + "/1</UUID><Title>One</Title></VelmoNewsPopUpContent><VelmoNewsPopUpContent><UUID>" + id
        + "/2</UUID><Title>Two</Title></VelmoNewsPopUpContent>"
          "</ListOfPopUps></VelmoNewsPopUp></BlockPopups><NewsTitle>"
        + id + "</NewsTitle><ImageUniqueId>" + image
        + "</ImageUniqueId><ImageUrl>pictures/Dot.png</ImageUrl></ImageBlockContent></VelmoNewsBlockLayoutBase>";
}

struct News : ::testing::Test {
    TestGame game;
    News() {
        game.write("Deployment.xml", "<ApplicationSpecific><STORAGE_BUCKET>Bucket</STORAGE_BUCKET></ApplicationSpecific>");
        Pixels dot{1, 1, {255, 0, 0, 255}};
        game.write("Bucket/pictures/Dot.png", "");
        writePng(game.host.resourceFolders[0] / "Bucket/pictures/Dot.png", dot);
    }
    void publish(const std::string& feed) { game.write("Bucket/velmo_news/VelmoNews_5.xml", feed); }
    void start() {
        if (auto old = game.scenes.find("News")) old->destroyNow();
        game.add("<object name='News'><NewsUserSaveDataController/><ReadersNewsDataController/></object>");
        settle();
    }
    void settle() { for (int i = 0; i < 100; ++i) { game.step(0.01f); background().finish(); } }
    void enter() {
        game.load("12_UI");
        game.add("<object><GameContextManager/><object><VelmoNewsContext ContextId='VelmoNews' View='VelmoNewsView'/></object></object>");
        GameContextManager::Get()->ChangeContext(GameContextId::VelmoNews);
        settle();
        game.tap("Screen");                    // leaves the login page
    }
    static auto& feed() { return ReadersNewsDataController::Get()->ActiveNewsFeed; }
};

TEST_F(News, AreDownloadedWithTheirPicturesAndKeptForOfflineUse) {
    publish(feedOf(block("snow", "Dot") + block("secret", "Dot", "<IsNotAvailbleToPublic>true</IsNotAvailbleToPublic>")));
    start();
    ASSERT_TRUE(feed());
    ASSERT_EQ(feed()->LayoutBlocks.size(), 2u);
    EXPECT_TRUE(ReadersNewsDataController::HaveGotAllImagesInImageCache(*feed()->LayoutBlocks[0]));
    EXPECT_TRUE(CanRenderNewsUI());
    publish(feedOf(block("snow", "Dot") + block("thaw", ""), 4));
    ReadersNewsDataController::Get()->AttemptDownload();
    settle();
    EXPECT_TRUE(CanRenderNewsUI()) << "only one item lacks its picture";
    publish(feedOf(block("snow", "Dot"), 5));
    ReadersNewsDataController::Get()->AttemptDownload();
    settle();
    std::filesystem::remove_all(game.host.resourceFolders[0] / "Bucket");
    start();                                               // the next start, without a connection
    EXPECT_TRUE(CanRenderNewsUI());
}

TEST_F(News, DamagedFeedRemovesTheNewsUntilAValidOneArrives) {
    publish(feedOf(block("snow", "Dot")));
    start();
    publish("<NewsAndPollFeed><LayoutBlocks>");
    ReadersNewsDataController::Get()->RefreshNewsConfigDataAsync();
    settle();
    EXPECT_FALSE(feed());
    EXPECT_FALSE(CanRenderNewsUI());
    publish(feedOf(block("thaw", "Dot")));
    ReadersNewsDataController::Get()->RefreshNewsConfigDataAsync();
    settle();
    ASSERT_TRUE(feed());
    EXPECT_EQ(feed()->LayoutBlocks[0]->UUID, "thaw");
}

// Wireless networks on trains, for example, answer every request with their own login page.
TEST_F(News, RequestIsRepeatedSoonIfTheAnswerIsNotANewsFeed) {
    game.add("<object name='News'><NewsUserSaveDataController/><ReadersNewsDataController InitialRequestInterval='0.2'/></object>");
    for (int visit = 0; visit < 2; ++visit) {
        publish("<html>Please log in</html>");
        ReadersNewsDataController::Get()->RefreshNewsConfigDataAsync();
        settle();
        EXPECT_FALSE(feed());
        publish(feedOf(block("snow", "Dot")));
        settle();
        EXPECT_TRUE(feed());
    }
}

TEST_F(News, PicturesAreNotRequestedWithoutAValidFeed) {
    publish(feedOf(block("snow", "Dot")));
    std::filesystem::remove_all(game.host.resourceFolders[0] / "Bucket/pictures");
    start();
    publish("<NewsAndPollFeed><LayoutBlocks>");
    ReadersNewsDataController::Get()->RefreshNewsConfigDataAsync();
    settle();
    ReadersNewsDataController::Get()->AttemptDownload();
    settle();
    EXPECT_FALSE(feed());
}

TEST_F(News, NewerFeedIsLoadedWhileTheGameRuns) {
    publish(feedOf(block("snow", "Dot")));
    start();
    ReadersNewsDataController::Get()->object().destroyNow();
    game.add("<object name='News'><NewsUserSaveDataController/><ReadersNewsDataController SubsequentRequestInterval='0.5'/></object>");
    settle();
    auto askAgain = [&] {
        settle();
        return feed()->LayoutBlocks[0]->UUID.str();
    };
    publish(feedOf(block("older", "Dot"), 3));
    EXPECT_EQ(askAgain(), "snow");
    publish("<NewsAndPoll");
    EXPECT_EQ(askAgain(), "snow") << "a damaged feed must not replace a valid one";
    publish(feedOf(block("thaw", "Dot"), 4));
    EXPECT_EQ(askAgain(), "thaw");
}

TEST_F(News, OpeningTheNewsLoadsTheCurrentFeed) {
    publish(feedOf(block("snow", "Dot")));
    start();
    publish(feedOf(block("thaw", "Dot")));     // a corrected feed with the same version number
    enter();
    EXPECT_TRUE(game.sees("thaw"));
}

TEST_F(News, NewsFeedThatIsWrittenByTheGamesOwnToolsCanBeRead) {
    NewsAndPollFeed written;
    written.LayoutBlocks.push_back(
        VelmoNewsBlockLayoutFactory::CreateObject(VelmoNewsBlockLayoutId::BlockLayout_FullBlock_Image_Rectangle));
    EXPECT_FALSE(VelmoNewsBlockLayoutFactory::CreateObject(VelmoNewsBlockLayoutId::NOT_DEFINED));
    publish(toXml(written));
    start();
    ASSERT_TRUE(feed());
    EXPECT_EQ(feed()->LayoutBlocks.at(0)->UUID, written.LayoutBlocks[0]->UUID);
    EXPECT_EQ(feed()->LayoutBlocks[0]->UUID.str().size(), 36u);
}

TEST_F(News, ItemsWithoutAValidPictureAreNotShown) {
    game.write("Bucket/pictures/Dot.png", "<html>Please log in</html>");
    publish(feedOf(block("snow", "Dot") + block("way-out", "../../Preferences") + block("none", "")));
    start();
    ASSERT_TRUE(feed());
    for (auto& piece : feed()->LayoutBlocks)
        EXPECT_FALSE(ReadersNewsDataController::HaveGotAllImagesInImageCache(*piece)) << piece->UUID.str();
    EXPECT_FALSE(std::filesystem::exists(game.host.dataFolder / "Preferences.png"));
    EXPECT_FALSE(CanRenderNewsUI());
}

TEST_F(News, DamagedPictureOnTheDeviceIsDownloadedAgain) {
    auto has = [] { return ReadersNewsImageController::HasImage("Dot"); };
    publish(feedOf(block("snow", "Dot")));
    start();
    ASSERT_TRUE(has());
    replaceFile(Serialization::AddFullPath(std::string(FilePaths::VELMO_NEWS_IMAGE_SAVE_FOLDER) + "/Dot.png"), "half a pict");
    enter();
    EXPECT_FALSE(has());
    EXPECT_TRUE(game.sees("Back soon"));
    start();
    EXPECT_TRUE(has());
}

static std::string photograph(int width, int height) {
    jpeg_compress_struct picture;
    jpeg_error_mgr errors;
    picture.err = jpeg_std_error(&errors);
    jpeg_create_compress(&picture);
    unsigned char* file = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&picture, &file, &size);
    picture.image_width = JDIMENSION(width);
    picture.image_height = JDIMENSION(height);
    picture.input_components = 3;
    picture.in_color_space = JCS_RGB;
    jpeg_set_defaults(&picture);
    jpeg_start_compress(&picture, TRUE);
    std::vector<JSAMPLE> line;
    for (int x = 0; x < width; ++x) line.insert(line.end(), {250, 120, 10});
    for (JSAMPROW row = line.data(); picture.next_scanline < picture.image_height;) jpeg_write_scanlines(&picture, &row, 1);
    jpeg_finish_compress(&picture);
    jpeg_destroy_compress(&picture);
    std::string bytes(reinterpret_cast<char*>(file), size);
    std::free(file);
    return bytes;
}

TEST_F(News, JpegPictureIsShownUnlessItIsDamagedOrTooLarge) {
    auto fine = photograph(8, 4), large = photograph(1500, 4), damaged = fine.substr(0, 60);
    for (auto* file : {&large, &damaged, &fine}) {
        game.write("Bucket/pictures/Dot.png", *file);
        publish(feedOf(block("snow", "Dot")));
        start();
        EXPECT_EQ(CanRenderNewsUI(), file == &fine);
    }
    auto pixels = readJpeg(bytesOf(fine));
    EXPECT_EQ(std::pair(pixels.width, pixels.height), std::pair(8, 4));
    for (int x : {0, 7}) {
        auto* dot = &pixels.bytes[std::size_t(3 * 8 + x) * 4];
        EXPECT_TRUE(std::abs(dot[0] - 250) < 6 && std::abs(dot[1] - 120) < 6 && std::abs(dot[2] - 10) < 6 && dot[3] == 255);
    }
}

TEST_F(News, TooLargePictureIsNotKept) {
    writePng(game.host.resourceFolders[0] / "Bucket/pictures/Dot.png", {1, 2049, std::vector<std::uint8_t>(2049 * 4, 255)});
    publish(feedOf(block("snow", "Dot")));
    start();
    EXPECT_FALSE(CanRenderNewsUI());
}

TEST_F(News, InvalidItemDoesNotHideTheOthers) {
    struct Case { const char* fault; std::string piece; };
    for (auto& c : {Case{"an empty item", "<VelmoNewsBlockLayoutBase xsi:nil='true'/>"},
             {"an id that is too long for a file name", block("wicked", std::string(254, 'x'))}}) {
        SCOPED_TRACE(c.fault);
        publish(feedOf(c.piece + block("snow", "Dot")));
        for (int day = 0; day < 2; ++day) {                // the second start uses the saved news
            start();
            game.load("12_UI");
            VelmoUIManager::Get()->OpenUIView(ViewID::VelmoNewsView);
            game.run(0.5);
            EXPECT_TRUE(game.sees("snow"));
        }
    }
}

TEST_F(News, AreNewUntilEachPageWasSeen) {
    publish(feedOf(block("snow", "Dot")));
    start();
    game.load("12_UI");
    auto seen = NewsUserSaveDataController::Get();
    VelmoUIManager::Get()->OpenUIView(ViewID::VelmoNewsView);
    game.run(1);
    game.tap("\"snow");
    game.run(1);
    EXPECT_TRUE(game.sees("One"));
    EXPECT_FALSE(game.findAll<FullscreenPopupElement>().at(0)->object().find("Photo")->isActive())
        << "there is no photo, so there must be no frame";
    game.picture("news-words-alone");
    EXPECT_FALSE(seen->IsNewContent("snow/1"));
    EXPECT_TRUE(HaveNewNewsItems(*feed())) << "the second page is still unread";
    game.tap("Next");
    game.run(1);
    EXPECT_FALSE(HaveNewNewsItems(*feed()));
    game.tap("Close");
    start();
    EXPECT_FALSE(HaveNewNewsItems(*feed())) << "read pages must be remembered";
}

TEST_F(News, NewsItemShowsWhetherThereIsMoreToRead) {
    auto open = block("snow", "Dot"), closed = open;
    closed.replace(closed.find("true</"), 4, "false");
    publish(feedOf(open + closed));
    start();
    game.load("12_UI");
    VelmoUIManager::Get()->OpenUIView(ViewID::VelmoNewsView);
    game.run(1);
    auto pieces = game.findAll<UIBlockLayoutFullBlockImageRectangle>();
    auto colourOf = [](auto& piece) { return piece->object().find("Card/Name")->template get<Label>()->colour; };
    EXPECT_TRUE(pieces.at(0)->object().find("More")->isActive());
    EXPECT_FALSE(pieces.at(1)->object().find("More")->isActive());
    EXPECT_EQ(colourOf(pieces[0]), colourOf(pieces[1])) << "both titles must be easy to read";
}

TEST_F(News, ItemOpensAtItsLastChapter) {
    auto piece = block("snow", "Dot");
    piece.insert(piece.find("</BlockPopups>"),
        "<VelmoNewsPopUp><ListOfPopUps><VelmoNewsPopUpContent><Title>Three</Title></VelmoNewsPopUpContent></ListOfPopUps>"
        "</VelmoNewsPopUp>");
    publish(feedOf(piece));
    start();
    game.load("12_UI");
    VelmoUIManager::Get()->OpenUIView(ViewID::VelmoNewsView);
    game.run(1);
    game.tap("\"snow");
    game.run(1);
    EXPECT_TRUE(game.sees("Three"));
    EXPECT_FALSE(game.sees("One"));
    game.tap("Up");
    game.run(1);
    EXPECT_TRUE(game.sees("One"));
    game.picture("news-chapters");
    game.tap("Next");
    game.run(1);
    game.drag("960,700", "960,300");
    game.run(1);
    EXPECT_TRUE(game.sees("Two")) << "there is no chapter above, and the page must stay open";
    game.drag("960,300", "960,700");           // drags the page up, which shows the chapter below
    game.run(1);
    EXPECT_TRUE(game.sees("Three"));
}

// The bucket's server only answers signed requests. The game gets the keys for signing from another address, and uses them until they
// expire.
TEST_F(News, PrivateBucketIsReadWithSignedRequests) {
    int timesSignedIn = 0;
    std::vector<std::string> seenRequests;
    bool hasKeys = false;
    LocalServer server([&](const std::string& request) -> std::string {
        if (!request.starts_with("POST /keys ")) {
            seenRequests.push_back(request);
            return "HTTP/1.0 200 OK\r\n\r\nread";
        }
        ++timesSignedIn;
        return std::string("HTTP/1.0 200 OK\r\n\r\n")
            + (hasKeys ? R"({"accessKey": "KEY", "secretKey": "secret", "token": "token", "seconds": 3600})" : "Please log in");
    });
    game.write("Deployment.xml",
        "<ApplicationSpecific><STORAGE_BUCKET>" + server.url + "news</STORAGE_BUCKET><IDENTITY_POOL>" + server.url
            + "keys</IDENTITY_POOL><STORAGE_DATE_HEADER>x-date</STORAGE_DATE_HEADER><STORAGE_TOKEN_HEADER>x-token</STORAGE_TOKEN_HEADER>"
              "<STORAGE_SIGNATURE_NAME>SIGNED</STORAGE_SIGNATURE_NAME></ApplicationSpecific>");
    game.host.clock.setDate(Clock::Date(std::chrono::sys_days(std::chrono::year(2026) / 12 / 23)));
    struct Reader : Target { std::vector<Reply> replies; } reader;
    auto ask = [&](std::size_t times) {
        reader.replies.clear();
        auto take = [&](const Reply& reply) { reader.replies.push_back(reply); };
        for (std::size_t i = 0; i < times; ++i) VelmoCloudStorageClient::GetObject("a/b.xml", ActionOf<const Reply&>(&reader, take));
        waitUntil([&] { game.step(0); return reader.replies.size() >= times; });
    };
    ask(1);
    ASSERT_EQ(reader.replies.size(), 1u);
    EXPECT_FALSE(reader.replies[0].isFine());
    EXPECT_THAT(seenRequests, ::testing::IsEmpty()) << "without keys, nothing must be requested from the bucket";
    hasKeys = true;
    timesSignedIn = 0;
    ask(3);
    ASSERT_EQ(reader.replies.size(), 3u);
    EXPECT_EQ(reader.replies[0].body, "read");
    EXPECT_EQ(timesSignedIn, 1);
    auto signature = base64(hmacSha1("secret", "GET\n\n\n\nx-date:Wed, 23 Dec 2026 00:00:00 GMT\nx-token:token\n/news/a/b.xml"));
    for (auto& part : {"GET /news/a/b.xml ", "x-date: Wed, 23 Dec 2026 00:00:00 GMT", "x-token: token"})
        EXPECT_THAT(seenRequests.at(0), ::testing::HasSubstr(part));
    EXPECT_THAT(seenRequests.at(0), ::testing::HasSubstr("Authorization: SIGNED KEY:" + signature));
    game.host.clock.setDate(Clock::Date(std::chrono::sys_days(std::chrono::year(2026) / 12 / 24)));
    ask(1);
    EXPECT_EQ(timesSignedIn, 2) << "the keys had expired";
}

TEST(NetworkTime, NetworkTimeIsReadOnlyFromAWholeReply) {
    using namespace std::chrono;
    std::array<unsigned char, 48> reply{};
    EXPECT_FALSE(VelmoNetworkTime::Read(reply)) << "a server that doesn't know the time";
    auto seconds = std::uint32_t((sys_days(2024y / January / 1) - sys_days(1900y / January / 1)) / 1s);
    for (int i = 0; i < 4; ++i) reply[std::size_t(40 + i)] = std::uint8_t(seconds >> (24 - 8 * i));
    reply[44] = 0x80;
    EXPECT_EQ(VelmoNetworkTime::Read(reply), sys_days(2024y / January / 1) + 500ms);
    EXPECT_FALSE(VelmoNetworkTime::Read(std::span(reply).first(47)));
}

TEST_F(News, ModeDoesNotExistWithoutAStorageBucket) {
    game.write("Deployment.xml", "<ApplicationSpecific/>");
    game.add("<object><GameContextManager/><object><VelmoNewsContext ContextId='VelmoNews' View='VelmoNewsView'/></object></object>");
    EXPECT_FALSE(GameContextManager::Get()->GetGameContext(GameContextId::VelmoNews));
}

// The device loses its connection after it has received the feed, but before the pictures.
TEST_F(News, MissingPicturesAreDownloadedLater) {
    publish(feedOf(block("snow", "Dot")));
    auto picture = game.host.resourceFolders[0] / "Bucket/pictures/Dot.png", away = game.host.resourceFolders[0] / "away.png";
    std::filesystem::rename(picture, away);
    game.add("<object name='News'><NewsUserSaveDataController/><ReadersNewsDataController InitialRequestInterval='0.2'/></object>");
    game.load("12_UI");
    VelmoUIManager::Get()->OpenUIView(ViewID::VelmoNewsView);
    settle();
    EXPECT_TRUE(feed());
    EXPECT_FALSE(game.sees("snow"));
    std::filesystem::rename(away, picture);
    settle();
    EXPECT_TRUE(game.sees("snow")) << "the item must appear while the page is open";
    auto piece = game.findAll<UIBlockLayoutFullBlockImageRectangle>().at(0);
    ReadersNewsDataController::Get()->OnNewDataRecevedEvent(feed());
    game.frames(2);
    EXPECT_TRUE(piece) << "visible items must stay, because the player may be touching them";
}

// Uses a release build and an ordinary web server, as players do.
TEST(NewsOnTheWeb, AreDownloadedAsSoonAsTheDeviceIsOnline) {
    TestGame game(Build::Release);
    auto file = game.host.dataFolder / "Dot.png";
    writePng(file, {1, 1, {255, 0, 0, 255}});
    std::string picture = readFile(file), seenRequests;
    LocalServer server([&](const std::string& request) {
        seenRequests += request;
        return "HTTP/1.0 200 OK\r\n\r\n"
            + (request.starts_with("GET /tarnwick/pictures/Dot.png ") ? picture : feedOf(block("snow", "Dot")));
    });
    game.write("Deployment.xml",
        "<ApplicationSpecific><STORAGE_BUCKET_PROD>" + server.url
            + "tarnwick</STORAGE_BUCKET_PROD><ENCRYPTION_SALT_FOR_XML>Tarnwick</ENCRYPTION_SALT_FOR_XML></ApplicationSpecific>");
    game.add("<object><InternetMonitor/><NewsUserSaveDataController/><ReadersNewsDataController/></object>");
    EXPECT_TRUE(waitUntil([&] { game.step(0.01f); return CanRenderNewsUI(); })) << testing::PrintToString(game.errors());
    EXPECT_THAT(seenRequests, ::testing::HasSubstr("GET /tarnwick/velmo_news/VelmoNews_5.xml "));
    EXPECT_THAT(seenRequests, ::testing::Not(::testing::HasSubstr("Cookie")));
}

TEST(Services, ReleaseBuildsUseOnlyHttpsAddresses) {
    TestGame game(Build::Release);
    game.write("Deployment.xml",
        "<ApplicationSpecific><STORE_FRONT_URL>https://more.example</STORE_FRONT_URL><PARENT_EMAIL_SERVICE_URL_PROD>http://post.example</"
        "PARENT_EMAIL_SERVICE_URL_PROD>"
        "<STORAGE_BUCKET_PROD>http://news.example</STORAGE_BUCKET_PROD></ApplicationSpecific>");
    EXPECT_EQ(VelmoCloudStorageClient::GetStorageBucket(), "");
    EXPECT_EQ(WebMethod::GetURL(), "");
    EXPECT_EQ(StoreFrontDownloader::Folder(), "https://more.example");
}

}
