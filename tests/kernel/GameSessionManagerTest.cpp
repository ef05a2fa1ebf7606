#include "engine/core/Describe.h"
#include "game/kernel/GameSessionManager.h"
#include "tests/TestGame.h"

namespace {

struct Total : Component, IPlayTimeTotal {
    int seconds = 100;
    int TotalSecondsPlayed() const override { return seconds; }
    void AddSecondsPlayed(int more) override { seconds += more; }
    DESCRIBED(Total);
};
DESCRIBE(Total)

TEST(PlayTime, IsAddedToTheSaveOnPauseDespiteAClockChange) {
    TestGame game;
    auto time = game.add("<object><GameSessionManager/></object>")->get<GameSessionManager>();
    game.step(5);
    EXPECT_NO_THROW(game.pause(true)) << "the game must be able to pause before there is a save";
    auto total = game.add("<object><Total/></object>")->get<Total>();
    game.pause(false);
    game.step(90.7f);
    EXPECT_EQ(time->GetTotalTime(), 190);
    game.host.clock.setDate({});           // the device's clock is set back
    game.pause(true);
    EXPECT_EQ(total->seconds, 190);
    game.pause(false);
    game.step(10.2f);
    EXPECT_EQ(time->GetTotalTime(), 200);
}

TEST(PlayTime, MeasurementInTheTimeLedgerRestartsWhenItsKeyIsAddedAgain) {
    TestGame game;
    auto time = game.add("<object><GameSessionManager/></object>")->get<GameSessionManager>();
    EXPECT_EQ(time->GetFromTimeLedger("run"), -1);
    time->AddToTimeLedger("run");
    game.step(5);
    time->AddToTimeLedger("run");
    game.step(2.5f);
    EXPECT_EQ(time->GetFromTimeLedger("run"), 2);
    time->RemoveFromTimeLedger("run");
    EXPECT_EQ(time->GetFromTimeLedger("run"), -1);
}

}
