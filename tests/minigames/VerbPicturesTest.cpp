// Tests the small pictures of verbs on buttons and in word games.
#include "game/minigames/MeaningPicture.h"
#include "game/minigames/VerbPictures.h"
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

TEST(VerbPictures, KeepsOnlyThoseThatAreShownOrWereShownLast) {
    TestGame game("05_GlobalManagers");
    game.openWindow(640, 360);
    auto card = [&] { return game.add("<template from='Prefabs/UI/Comics/Picture'/>")->get<CardPicture>(); };
    auto open = card(), changing = card();
    auto show = [&](const std::string& verb, Ref<CardPicture> where) {
        VerbPictures::Get()->Show(verb, "tovira", where);
        for (int i = 0; i < 20 && !where->scene; ++i) game.run(0.05);
        ASSERT_TRUE(where->scene) << verb;
    };
    std::vector<std::string> verbs;
    for (auto& entry : std::filesystem::directory_iterator(SOURCE_FOLDER "/resources/VelmoTheater/Deeds"))
        if (verbs.size() < 50 && entry.path().filename() != "Hug") verbs.push_back(entry.path().filename());
    std::vector<std::weak_ptr<const Drawing>> pictures;
    show("Hug", open);
    for (auto& verb : verbs) {
        show(verb, changing);
        pictures.push_back(changing->scene);
    }
    EXPECT_NEAR(std::ranges::count_if(pictures, [](auto& picture) { return !picture.expired(); }), 40, 1) << "memory must not grow";
    auto appearsAtOnce = [&](const std::string& verb) {
        VerbPictures::Get()->Show(verb, "tovira", changing);
        return bool(changing->scene);
    };
    EXPECT_TRUE(appearsAtOnce("Hug")) << "an open page still shows it";
    EXPECT_TRUE(appearsAtOnce(verbs[verbs.size() - 30]));
    EXPECT_FALSE(appearsAtOnce(verbs[0]));
    show(verbs[0], changing);
}

}
