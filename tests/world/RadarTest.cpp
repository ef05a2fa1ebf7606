#include "game/world/view/RadarManager.h"
#include "tests/TestGame.h"

namespace {

TEST(Radar, ShowsPingsAndMapTilesAroundTheHero) {
    TestGame game("01_GeneralRun", "11_PlaySetMain");
    auto radar = RadarManager::Get();
    radar->PingClamp_ = 5, radar->RadarScale_ = 1;
    auto hero = radar->Player_->transform.worldPosition();
    auto place = [&](const std::string& component, Vector3 offset) {
        auto object = game.add("<object name='Thing'>" + component + "</object>");
        object->transform.setWorldPosition(hero + offset);
        return object;
    };
    auto near = place("<GenericRadarPing Sprite='UI/Radar/Rescue'/>", {3, 0, 4}), far = place("<RadarPing/>", {30, 0, 0}),
         map = place("<RadarTile/>", {30, 0, 0});
    game.frames(2);
    auto icons = [&](const char* holder) {
        std::vector<Vector2> places;
        for (auto& icon : radar->object().find(holder)->children())
            if (icon->isSwitchedOn()) places.push_back(icon->transform.position().xy());
        return places;
    };
    using testing::ElementsAre, testing::IsEmpty;
    for (int times = 0; times < 2; ++times) {                  // showing the radar again must not duplicate the icons
        radar->ShowRadar();
        radar->ShowRadar();
        game.frames(2);
        EXPECT_THAT(icons("InformationHolder/PingHolder"), ElementsAre(Vector2{3, 4}, Vector2{5, 0}));
        EXPECT_THAT(icons("InformationHolder/Ground/TileHolder"), ElementsAre(Vector2{30, 0}));
        radar->HideRadar();
        game.frames(1);
        EXPECT_THAT(icons("InformationHolder/Ground/TileHolder"), IsEmpty());
    }
    near->setActive(false);
    far->destroy();
    game.frames(2);
    EXPECT_THAT(icons("InformationHolder/PingHolder"), IsEmpty());
    map->destroy();
    EXPECT_THAT(game.errors(), IsEmpty());
}

}
