// When the time that grown-ups have set is up, random touches in the front end must not start a game.
#include "game/kernel/GameContextManager.h"
#include "game/services/parents/ParentsCornerSettings.h"
#include "tests/Deeds.h"
#include "tests/WildHands.h"
#include "tests/frontend/FrontEndGame.h"
#include <gmock/gmock.h>
#include <set>

namespace {

struct TimeIsUp : testing::TestWithParam<const char*>, FrontEndGame {};

TEST_P(TimeIsUp, RandomTouchesDoNotLeaveTheFrontEnd) {
    completeTutorials();
    open();
    std::set<std::string> modes;
    game.at(Phase::EndOfFrame, [&](float) { modes.insert(GameContextManager::Get()->CurrentContextId().str()); });
    LoadedFrontEnd()->ShowScreen(EnumName(GetParam()));
    game.run(1);
    ParentsCornerSaveDataManager::Get()->ChooseGameLength(GameLengthPreset::Short);
    game.host.clock.setDate(game.host.clock.date() + std::chrono::minutes(11));
    game.frames(3);
    WildHands hands(game, 3, 60);
    hands.play(settingOr("SECONDS_OF_HANDS", 20));
    std::string lastTouches;
    for (auto& one : hands.last) lastTouches += "\n  " + one;
    EXPECT_THAT(modes, testing::IsSubsetOf({"FrontEnd", "ParentCornerAndSettings"})) << lastTouches;
}
INSTANTIATE_TEST_SUITE_P(, TimeIsUp, testing::Values("MapScreen", "FrontEndMyComicBrowser", "StartStoryScreen", "PACMissionHubScreen"),
    [](auto& info) { return std::string(info.param); });
}
