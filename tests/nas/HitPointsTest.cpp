#include "engine/screen/Slider.h"
#include "game/nas/ui/NASHPBar.h"
#include "tests/TestGame.h"

// The second hit point is lost while the bar still shows how the first one drains.
TEST(HitPoints, BarShowsEachLossEvenInQuickSuccession) {
    TestGame game;
    auto view = game.add("<object size='10 10'><NASHPBar HPObject='Bar' HPIconParent='Bar' HPSlider='Bar/Star'/>"
        "<object name='Bar'><object name='Star'><Slider value='1'/></object></object></object>");
    auto bar = view->get<Tarnwick::NAS::NASHPBar>();
    bar->SetUp(3, view);
    bar->UpdateHP(2);
    game.run(0.5);
    bar->UpdateHP(1);
    game.run(10);
    std::vector<float> left;
    for (auto& icon : view->findAllBelow<engine::Slider>()) left.push_back(icon->value());
    EXPECT_THAT(left, testing::ElementsAre(1, 0, 0));
    bar->UpdateHP(0);
    game.run(10);
    EXPECT_FALSE(view->find("Bar")->isActive());
}
