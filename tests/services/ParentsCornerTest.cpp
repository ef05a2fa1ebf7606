// Tests the time limit that grown-ups set, and the request for a review.
#include "engine/core/Describe.h"
#include "game/persistence/SaveFile.h"
#include "game/services/parents/ParentsCornerManager.h"
#include "game/services/parents/ParentsCornerSettings.h"
#include "game/services/parents/VelmoReviewManager.h"
#include "tests/TestGame.h"
#include <gtest/gtest.h>

namespace {

struct ParentsCorner : ::testing::Test {
    TestGame game;
    engine::Clock::Date startDate{std::chrono::hours(24 * 365 * 50)};
    void start() {
        game.add("<object name='Corner'><UserSaveDataManager/><ParentsCornerSaveDataManager/><ParentsCornerManager/></object>");
        game.step(0);
    }
    void SetUp() override {
        game.host.clock.setDate(startDate);
        start();
    }
    static auto& settings() { return ParentsCornerSaveDataManager::Get()->Settings; }
    static bool isUp() { return ParentsCornerManager::Get()->IsGameTimeUp(); }
    void at(int seconds) { game.host.clock.setDate(startDate + std::chrono::seconds(seconds)); }
};

TEST_F(ParentsCorner, PlayTimeIsUnlimitedUntilALimitIsChosen) {
    EXPECT_FALSE(isUp());
    auto file = SerializationPersistent::ReadFileFromXML<ParentsCornerSettings>(ParentsCornerSaveDataManager::PARENTS_CORNER_SETTINGS);
    EXPECT_EQ(file.GameLength, GameLengthPreset::UnlimitedTime);
    EXPECT_EQ(file.PINNumbers.size(), 4u);
    EXPECT_TRUE(file.EmailAddress.isNone());
    auto before = std::chrono::duration<double>(startDate - file.LastSessionAt.date).count();
    EXPECT_NEAR(before, 1.01 * 24 * 3600, 2);
}

TEST_F(ParentsCorner, TimeLimitStartsWhenItIsChosen) {
    ParentsCornerSaveDataManager::Get()->ChooseGameLength(GameLengthPreset::Short);
    at(600);
    EXPECT_FALSE(isUp());
    at(601);
    EXPECT_TRUE(isUp());
    game.scenes.find("Corner")->destroyNow();              // a restart of the game must not extend the time
    start();
    EXPECT_TRUE(isUp());
    ParentsCornerSaveDataManager::Get()->ChooseGameLength(GameLengthPreset::Short);
    EXPECT_FALSE(isUp());
    for (auto none : {GameLengthPreset::NotSet, GameLengthPreset::UnlimitedTime, GameLengthPreset::Total}) {
        settings().GameLength = none;
        at(90000);
        EXPECT_FALSE(isUp());
    }
}

TEST_F(ParentsCorner, SettingTheClockBackDoesNotExtendTheTimeLimit) {
    ParentsCornerSaveDataManager::Get()->ChooseGameLength(GameLengthPreset::Short);
    auto play = [this](int from, int to) { for (int second = from; second <= to; second += 30) at(second), isUp(); };
    constexpr int year = 365 * 24 * 3600;
    play(0, 300);
    at(-year);
    EXPECT_FALSE(isUp());
    play(-year, -year + 240);                              // now nine minutes were played in all; then the clock is set back again
    game.scenes.find("Corner")->destroyNow();
    start();
    at(-2 * year);
    EXPECT_FALSE(isUp());
    at(-2 * year + 120);
    EXPECT_TRUE(isUp());
}

// ---- requests for a review of the game

struct ReviewService : IReviewService {
    std::function<void(Ticket)> answer;
    std::vector<bool> launches;                            // for each call of LaunchReviewFlow(): true if it had a ticket
    void RequestReviewFlow(std::function<void(Ticket)> whenDone) override { answer = std::move(whenDone); }
    void LaunchReviewFlow(Ticket ticket, std::function<void()> whenDone) override {
        launches.push_back(bool(ticket));
        whenDone();
    }
};

TEST(Reviews, EachReviewTicketOpensOnlyOneReviewPrompt) {
    auto shop = std::make_shared<ReviewService>();
    VelmoReviewManager::Service = shop;
    TestGame game;
    game.add("<object><VelmoReviewManager/></object>");
    auto reviews = VelmoReviewManager::Get();
    reviews->ShowReview();                                 // there is no ticket yet, so the service gets none
    shop->answer(std::make_shared<int>(1));
    game.frames(2);
    for (int i = 0; i < 2; ++i) {
        reviews->ShowReview();
        game.frames(2);
    }
    EXPECT_THAT(shop->launches, ::testing::ElementsAre(false, true, false));
    VelmoReviewManager::Service = nullptr;
    EXPECT_FALSE(VelmoReviewManager::CanAsk());
}

TEST(Reviews, ReviewCanBeRequestedOnTheStorePageIfThereIsNoReviewService) {
    TestGame game;
    game.write(
        "Deployment.xml", "<ApplicationSpecific><STORE_PAGE_URL>https://apps.example/tarnwick</STORE_PAGE_URL></ApplicationSpecific>");
    game.add("<object><VelmoReviewManager/></object>");
    EXPECT_TRUE(VelmoReviewManager::CanAsk());
    VelmoReviewManager::Service = nullptr;
}

}
