// Children play whole events, from the intro to the end, with all screens, comics and games.
#include "game/kernel/GameContextManager.h"
#include "game/nas/controller/NASController.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/nas/EventData.h"
#include "tests/Child.h"
#include "tests/TestGame.h"

namespace {

using Tarnwick::NAS::NASController;
using Store = Tarnwick::NAS::NASObjectDataHandler;

struct WholeEvents : ::testing::Test {
    TestGame game{"03_Audio", "12_UI", "05_GlobalManagers"};
    Counter ends{NASController::OnSuccessCondition};
    int wins = 0;

    WholeEvents() {
        game.add("<object><VelmoSceneManager enabled='false'/></object>");
        NASController::OnSuccessCondition.add(&ends, [this](int isWon) { wins += isWon; });
        game.run(1);
    }
    bool play(std::string room, Child& child) {
        std::vector<std::string> words{std::move(room)};
        auto modes = GameContextManager::Get();
        modes->GetGameContext(GameContextId::NASVersion01)->ChooseForShortcut(words);
        modes->ChangeContext(GameContextId::NASVersion01);
        game.run(1);
        return child.playUntil("FrontEnd", 900);
    }
};

TEST_F(WholeEvents, AreWonByRightSentences) {
    Child child(game, game);
    child.choosesWell = true;
    int rooms = 0;
    auto events = Store::LoadEvents();
    for (auto& event : events) {
        if (event->MissionEventType != MissionEventType::General) continue;
        ASSERT_TRUE(play(event->ID, child)) << event->SceneName.str();
        EXPECT_EQ(wins, ++rooms) << event->SceneName.str();
    }
    EXPECT_EQ(ends, rooms);
    EXPECT_GE(rooms, 24);
}

TEST_F(WholeEvents, EndForWhoeverTouchesAnything) {
    Child child(game, game, 3);
    for (auto* room : {"Chimney", "Swing", "Pier", "MarketCake"}) ASSERT_TRUE(play(room, child)) << room;
    EXPECT_EQ(ends, 4);
}

}
