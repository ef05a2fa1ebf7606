// Tests the small pictures of verbs on buttons and in word games.
#include "game/minigames/MeaningPicture.h"
#include "game/NAS_PickACard/View/Cards/CardPicture.h"
#include "tests/TestGame.h"

namespace {

using Tarnwick::NAS::SynonymType;

TEST(VerbPictures, AppearAfterAMomentAndOnlyTheLatestVerbCounts) {
    TestGame game("05_GlobalManagers");
    game.openWindow(960, 540);
    auto card = [&] { return game.add("<template from='Prefabs/UI/Comics/Picture'/>")->get<CardPicture>(); };
    auto first = card(), second = card(), closed = card();
    CoreWord push{"Push", SynonymType::Verb}, hug{"Hug", SynonymType::Verb};
    ShowMeaning(*first, push);
    ShowMeaning(*closed, push);
    ShowMeaning(*first, hug);
    ShowMeaning(*second, hug);
    closed->object().destroy();
    game.run(0.4);
    ASSERT_TRUE(first->scene);
    EXPECT_EQ(first->scene, second->scene) << "the same meaning has the same picture";
    ShowMeaning(*second, push);
    game.run(0.2);
    EXPECT_NE(first->scene, second->scene);
    ShowMeaning(*second, hug);
    EXPECT_EQ(first->scene, second->scene) << "a known picture appears at once";
}

}
