// Tests the parents' corner: volume, links, emails from the developers, and the deletion of all data.
#include "engine/core/Describe.h"
#include "engine/core/RecordXml.h"
#include "engine/screen/Image.h"
#include "engine/screen/TextField.h"
#include "engine/sound/Mixer.h"
#include "engine/system/Background.h"
#include "engine/system/Files.h"
#include "game/audio/AudioController.h"
#include "game/kernel/PopupSignals.h"
#include "game/persistence/AllData.h"
#include "game/persistence/DateAndTime.h"
#include "game/services/net/EmailManager.h"
#include "game/services/net/InternetMonitor.h"
#include "game/services/parents/ParentsCornerSettings.h"
#include "game/services/parents/VelmoReviewManager.h"
#include "game/ui/VelmoUIManager.h"
#include "tests/LocalServer.h"
#include "tests/TestGame.h"
#include "tests/WaitUntil.h"
#include <gmock/gmock.h>
#include <set>

namespace {

struct Moment { DateAndTime At; DESCRIBED(Moment); };
DESCRIBE(Moment, MEMBER(At))

TEST(ImportedDates, DatesFromOtherProgramsMayHaveFractionsOfSecondsAndTimeZones) {
    auto read = [](const char* text) { return fromXml<Moment>("<Moment><At>" + std::string(text) + "</At></Moment>").At.date; };
    auto moment = read("2026-12-23T10:15:00Z");
    for (auto* same : {"2026-12-23T10:15:00", "2026-12-23T10:15:00.1234567Z", "2026-12-23T11:15:00.5+01:00", "2026-12-23T04:45:00-05:30"})
        EXPECT_EQ(read(same), moment) << same;
    for (auto* none : {"2026-12-23T10:15:00X", "2026-12-23T10:15:00+1", "soon"}) EXPECT_ANY_THROW(read(none)) << none;
}

TEST(Volume, MusicThatIsSwitchedOffStaysOffWhenAPopupCloses) {
    TestGame game("03_Audio");
    game.step(0);
    auto audio = AudioController::Get();
    float full = mixer().value("MusicVolume");
    audio->ChooseLevel(AudioController::Level::Music, 0);
    EXPECT_EQ(mixer().value("MusicVolume"), AudioController::MIN_VOLUME_DB);
    PopupSignals::OnShowLowerVolumn();
    PopupSignals::OnHideLouderVolumn();
    EXPECT_EQ(mixer().value("MusicVolume"), AudioController::MIN_VOLUME_DB) << "a closing popup must not turn the music on";
    audio->ChooseLevel(AudioController::Level::Music, 1);
    EXPECT_FLOAT_EQ(mixer().value("MusicVolume"), full);
}

TEST(AllData, IsDeletedAtTheNextStartButOtherFilesStay) {
    TestGame game;
    auto folder = game.host.dataFolder;
    for (auto* stored : {"Comics/The Comet Cake_0/a.xml", "UserDataVersion0096/UserSaveData/Cards.xml", "Preferences.xml.last"})
        replaceFile(folder / stored, "mine");
    AllData::DeleteIfRequested(folder);
    EXPECT_TRUE(std::filesystem::exists(folder / "Preferences.xml.last")) << "no deletion was requested";
    AllData::Delete();
    EXPECT_TRUE(AllData::WasDeletionRequested());
    EXPECT_TRUE(game.isQuitting());
    replaceFile(folder / "Photos/holiday.jpg", "somebody's");
    std::filesystem::create_symlink("Around_1", folder / "Comics/Around_1");   // a link to itself
    AllData::DeleteIfRequested(folder);
    std::set<std::string> left;
    for (auto& each : std::filesystem::directory_iterator(folder)) left.insert(each.path().filename());
    EXPECT_EQ(left, (std::set<std::string>{"Comics", "Photos"})) << "files that the game didn't create must stay";
}

TEST(EmailAddresses, AreRejectedIfInvalid) {
    for (auto* good : {"sam@example.org", "S.a+m_1@Post.Example.co", "a@b.c"}) EXPECT_TRUE(EmailManager::IsValidEmail(good)) << good;
    for (auto* bad :
        {"", "sam", "sam@example", "sam..x@example.org", "sam @example.org", "@example.org", "sam@-x.org", "sam@example.", "a@b@c.d"})
        EXPECT_FALSE(EmailManager::IsValidEmail(bad)) << bad;
}

// Records the addresses that the game opens, instead of opening them in a browser.
struct OpenedAddresses {
    explicit OpenedAddresses(const std::filesystem::path& folder) : mNotes(folder / "opened") {
        replaceFile(folder / "xdg-open", "#!/bin/sh\necho \"$#: $1\" >> '" + mNotes.string() + "'\n");
        std::filesystem::permissions(folder / "xdg-open", std::filesystem::perms::owner_all);
        setenv("PATH", (folder.string() + ":" + mPath).c_str(), 1);
    }
    ~OpenedAddresses() { setenv("PATH", mPath.c_str(), 1); }
    std::string last() const {
        std::string text;
        waitUntil([&] {
            if (std::filesystem::exists(mNotes)) text = readFile(mNotes);
            return text.ends_with('\n');
        });
        std::filesystem::remove(mNotes);
        return text;
    }
private:
    std::string mPath = getenv("PATH");
    std::filesystem::path mNotes;
};

TEST(ContactCard, ShowsOnlyLinksThatHaveAnAddress) {
    TestGame game;
    OpenedAddresses opened(game.host.dataFolder);
    auto open = [&](const std::string& settings) {
        game.write("Deployment.xml", "<ApplicationSpecific>" + settings + "</ApplicationSpecific>");
        for (auto scene : {"03_Audio", "12_UI", "05_GlobalManagers"}) game.load(scene);
        VelmoUIManager::Get()->OpenUIView(ViewID::ParentsCornerView);
        game.run(0.5);
    };
    open("<SUPPORT_EMAIL>hello@example.org</SUPPORT_EMAIL><YOUTUBE_URL>https://www.films.example/tarnwick?a=1&amp;b=$(rm)</"
         "YOUTUBE_URL><TWITTER_URL>file:///etc/passwd</TWITTER_URL>");
    EXPECT_TRUE(game.sees("Do you like it?"));
    EXPECT_FALSE(game.sees("Rate it"));
    game.picture("grown-ups-contact");
    game.tap("Three");
    EXPECT_EQ(opened.last(), "1: https://www.films.example/tarnwick?a=1&b=$(rm)\n");
    game.tap("Write");
    game.run(0.5);
    EXPECT_TRUE(game.sees("to hello@example.org.")) << "the address is shown in case no email program opens";
    game.tap("Email");
    EXPECT_EQ(opened.last(), "1: mailto:hello@example.org?subject=Tarnwick%20Feedback\n");
    game.picture("grown-ups-contact");
}

TEST(ContactCard, RatingOpensTheStorePageDirectly) {
    TestGame game;
    OpenedAddresses opened(game.host.dataFolder);
    game.write(
        "Deployment.xml", "<ApplicationSpecific><STORE_PAGE_URL>https://apps.example/tarnwick</STORE_PAGE_URL></ApplicationSpecific>");
    for (auto scene : {"03_Audio", "12_UI", "05_GlobalManagers"}) game.load(scene);
    VelmoUIManager::Get()->OpenUIView(ViewID::ParentsCornerView);
    game.run(1);
    game.tap("Rate");
    EXPECT_EQ(opened.last(), "1: https://apps.example/tarnwick\n");
    VelmoReviewManager::Service = nullptr;
}

TEST(OtherGames, OtherGamesAreListedOnlyIfTheirLinkLeadsToAKnownAppStore) {
    TestGame game;
    OpenedAddresses opened(game.host.dataFolder);
    auto picture = game.host.dataFolder / "Icon.png";
    writePng(picture, {2, 2, std::vector<std::uint8_t>(16, 200)});
    std::string received, list = "<ArrayOfStoreItem><!-- ours -->";
    auto item = [&](const char* name, const char* link, const char* banner) {
        list += "<StoreItem><URLfor_iOS>" + std::string(link) + "</URLfor_iOS><AppTextureName>" + name + "</AppTextureName><AppName>" + name
            + "</AppName><BannerText>" + banner + "</BannerText></StoreItem>";
    };
    item("Pond", "https://apps.example/pond", "EMPTY");
    item("Nowhere", "Invalid Link", "EMPTY");
    item("Trick", "https://apps.example@bad.example/", "Win a prize");
    item("Shoe", "https://apps.example/shoe?id=2", "New: the right shoe");
    LocalServer server([&](const std::string& request) {
        received += request;
        return "HTTP/1.0 200 OK\r\n\r\n"
            + (request.starts_with("GET /more/store_front_en.xml ") ? list + "</ArrayOfStoreItem>" : readFile(picture));
    });
    game.write("Deployment.xml",
        "<ApplicationSpecific><STORE_FRONT_URL_DEV>" + server.url
            + "more</STORE_FRONT_URL_DEV><STORE_HOSTS><string>apps.example</string></STORE_HOSTS></ApplicationSpecific>");
    for (auto scene : {"03_Audio", "12_UI", "05_GlobalManagers"}) game.load(scene);
    VelmoUIManager::Get()->OpenUIView(ViewID::ParentsCornerView);
    EXPECT_FALSE(game.sees("More from us"));
    waitUntil([&] { game.step(0.05f); return received.find("/more/Shoe.png") != received.npos; });
    game.drag("960,300", "960,900");           // scrolls to the last cards
    game.run(2);
    EXPECT_TRUE(game.sees("New: the right shoe"));
    EXPECT_FALSE(game.sees("Trick"));
    auto icon = game.scenes.find("OtherGames")->find("Two/Icon")->get<Image>();
    EXPECT_TRUE(waitUntil([&] { game.step(0.05f); return icon->drawing->size == Vector2(2, 2); }))
        << "the card must show the downloaded picture";
    game.picture("grown-ups-other-games");
    game.tap("\"Shoe");
    game.run(0.5);
    for (auto* key : {"Key1", "Key9", "Key8", "Key0"}) game.tap(key);
    game.run(1.5);
    EXPECT_EQ(opened.last(), "1: https://apps.example/shoe?id=2\n");
    for (auto* none : {"https://apps.example/ --new", "https://apps.example/\"", "https://apps.example/\n", "file:///etc/passwd"})
        EXPECT_FALSE(openAddress(none)) << none;
}

TEST(ParentEmails, PageReportsTheResultOfSendingAnEmailAddress) {
    std::string answer = "HTTP/1.0 200 OK\r\n\r\n{\"errorId\": 0}", received;
    int letters = 0;
    LocalServer server([&](const std::string& request) {
        letters += request.starts_with("POST");
        usleep(100000);
        return received = request, answer;
    });
    TestGame game;
    game.write("Deployment.xml",
        "<ApplicationSpecific><PARENT_EMAIL_SERVICE_URL_DEV>" + server.url.substr(0, server.url.size() - 1)
            + "</PARENT_EMAIL_SERVICE_URL_DEV></ApplicationSpecific>");
    for (auto scene : {"03_Audio", "12_UI", "05_GlobalManagers"}) game.load(scene);
    VelmoUIManager::Get()->OpenUIView(ViewID::ParentsCornerView);
    auto waitFor = [&](const char* words) { return waitUntil([&] { game.step(0.02f); return game.sees(words); }); };
    game.run(0.5);
    EXPECT_TRUE(game.sees("When there is a new story, we write to you."));
    auto internet = InternetMonitor::Get();
    waitUntil([&] { game.step(0.02f); return internet->InternetStatus == eInternetStatus::INTERNET_UP; });
    internet->InternetStatus = eInternetStatus::INTERNET_DOWN;
    game.tap("Address");
    game.type("sam@example.org");
    game.tap("Send");
    EXPECT_TRUE(waitFor("nothing was sent"));
    EXPECT_EQ(received, "");
    internet->InternetStatus = eInternetStatus::INTERNET_UP;
    game.tap("Send");
    game.tap("Send");
    EXPECT_TRUE(waitFor("on its way"));
    EXPECT_EQ(letters, 1) << "a double tap sends one request";
    EXPECT_THAT(received, ::testing::HasSubstr("POST /dev/parent-email-service/Tarnwick/subscribe"));
    EXPECT_THAT(received, ::testing::HasSubstr(R"({"email":"sam@example.org","template":"WelcomeEmail.html"})"));
    EXPECT_TRUE(EmailManager::Get()->SendStoryCompleteEmail());
    waitUntil([&] { game.step(0.02f); return received.find("/send") != received.npos; });
    EXPECT_THAT(received, ::testing::HasSubstr(R"({"email":"sam@example.org","template":"StoryEmail.html"})"));
    answer = "HTTP/1.0 200 OK\r\n\r\n{\"errorId\": 20}";
    game.tap("Send");
    EXPECT_TRUE(waitFor("on our list already"));
    answer = "HTTP/1.0 500 Oh\r\n\r\n";
    game.tap("Send");
    EXPECT_TRUE(waitFor("doesn't answer"));
    game.tap("Delete");
    game.run(0.5);
    EXPECT_TRUE(game.sees("Our letters go on"));
    game.tap("Keep");
    game.run(0.5);
    game.scenes.find("Address")->get<TextField>()->setQuietly("");
    game.tap("Send");
    EXPECT_TRUE(waitFor("No address here any more"));
    background().finish();
    for (auto& file : std::filesystem::recursive_directory_iterator(game.host.dataFolder)) {
        if (!file.is_regular_file()) continue;
        EXPECT_THAT(readFile(file.path()), ::testing::Not(::testing::HasSubstr("sam@example"))) << file.path();
    }
    EXPECT_THAT(game.log, ::testing::Each(::testing::Not(::testing::HasSubstr("sam@example"))));
}

}
