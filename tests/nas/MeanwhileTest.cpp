// What goes on elsewhere while an event is played.
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "game/nas/room/Meanwhile.h"
#include "tests/TestGame.h"

using namespace Tarnwick::NAS;

TEST(Meanwhile, APathIsWalkedPointByPointWhileTheCameraFollows) {
    TestGame game;
    auto place = game.add("<object><MeanwhilePath MeanwhilePoints='Gate, Bridge, Tower' ObjectGroup='Robbers' Camera='Lookout'/>"
        "<object name='Gate' position='1 0 1'><MeanwhilePoint/></object><object name='Bridge' position='5 0 2'><MeanwhilePoint/></object>"
        "<object name='Tower' position='9 0 3'><MeanwhilePoint/></object><object name='Robbers'/><object name='Lookout' position='0 7 0'/></object>");
    auto path = place->get<MeanwhilePath>();
    auto at = [&](const char* name) { return game.scenes.find(name)->transform.worldPosition(); };
    game.frames(1);
    path->ProgressMeanwhile();
    EXPECT_EQ(at("Robbers").x, 5);
    EXPECT_EQ(at("Lookout").x, 1);
    EXPECT_EQ(at("Lookout").y, 7);
    path->ProgressMeanwhile();
    path->ProgressMeanwhile();                 // there is no further point
    EXPECT_EQ(at("Robbers").x, 9);
    EXPECT_EQ(at("Lookout").x, 5);
    EXPECT_EQ(at("Lookout").y, 7);
}

TEST(Meanwhile, OnePlaceIsOnAndEachLevelTakesThePlaceOfTheOneBefore) {
    TestGame game;
    auto place = game.add("<object><MeanwhileController/><MeanwhileObjectManager MeanwhileObjectContainers='One, Two, Three'/>"
        "<object name='Here'><MeanwhileLocation Activation='ShownHere.Activate' Deactivation='ShownHere.Deactivate'/></object>"
        "<object name='There'><MeanwhileLocation Activation='ShownThere.Activate' Deactivation='ShownThere.Deactivate'/></object>"
        "<object name='ShownHere'><MeanwhileObjectContainer/></object><object name='ShownThere'><MeanwhileObjectContainer/></object>"
        "<object name='One' active='false'><MeanwhileObjectContainer/></object><object name='Two' active='false'><MeanwhileObjectContainer/></object>"
        "<object name='Three' active='false'><MeanwhileObjectContainer/></object></object>");
    auto shown = [&] {
        std::string all;
        for (auto name : {"ShownHere", "ShownThere", "One", "Two", "Three"}) if (place->find(name)->isActive()) all += std::string(name) + " ";
        return all;
    };
    EXPECT_EQ(shown(), "ShownHere ");
    place->get<MeanwhileController>()->SetLocation(1);
    place->get<MeanwhileController>()->SetLocation(9);
    EXPECT_EQ(shown(), "ShownThere ");
    auto levels = place->get<MeanwhileObjectManager>();
    levels->SetMeanwhileLevel(0);
    levels->SetMeanwhileLevel(2);
    levels->SetMeanwhileLevel(3);
    EXPECT_EQ(shown(), "ShownThere One Three ");
}

TEST(Meanwhile, AnIconShrinksFromWhereItWas) {
    TestGame game;
    auto icon = game.add("<object><Image/><MeanwhileProgressIcon/></object>");
    game.frames(1);
    EXPECT_EQ(icon->get<engine::Image>()->colour.a, 0);
    icon->get<MeanwhileProgressIcon>()->Activate();
    game.frames(10);
    float grown = icon->transform.scale().x;
    EXPECT_GT(grown, 0.2f);
    EXPECT_LT(grown, 0.9f);
    icon->get<MeanwhileProgressIcon>()->Deactivate();
    game.frames(1);
    EXPECT_LT(icon->transform.scale().x, grown);
    EXPECT_GT(icon->transform.scale().x, grown * 0.8f);
}
