// Tests a path that somebody walks in the background while an event is played.
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "game/nas/room/Meanwhile.h"
#include "tests/TestGame.h"

using Tarnwick::NAS::MeanwhilePath;

TEST(Meanwhile, APathIsWalkedPointByPointWhileTheCameraFollows) {
    TestGame game;
    auto place = game.add(
        "<object><MeanwhilePath MeanwhilePoints='Gate, Bridge, Tower' ObjectGroup='Robbers' Camera='Lookout'/>"
        "<object name='Gate' position='1 0 1'><MeanwhilePoint/></object><object name='Bridge' position='5 0 2'><MeanwhilePoint/></object>"
        "<object name='Tower' position='9 0 3'><MeanwhilePoint/></object><object name='Robbers'/><object name='Lookout' position='0 7 "
        "0'/></object>");
    auto path = place->get<MeanwhilePath>();
    auto at = [&](const char* name) { return game.scenes.find(name)->transform.worldPosition(); };
    game.frames(1);
    path->ProgressMeanwhile();
    EXPECT_EQ(at("Robbers").x, 5);
    EXPECT_EQ(at("Lookout").x, 1);
    EXPECT_EQ(at("Lookout").y, 7);
    path->ProgressMeanwhile();
    path->ProgressMeanwhile();                 // has no effect, because the path has no further point
    EXPECT_EQ(at("Robbers").x, 9);
    EXPECT_EQ(at("Lookout").x, 5);
    EXPECT_EQ(at("Lookout").y, 7);
}
