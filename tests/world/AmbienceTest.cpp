#include "engine/screen/Animator.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include "engine/sound/Sound.h"
#include "game/world/ambience/AmbientZone.h"
#include "game/world/ambience/FootstepAudio.h"
#include "game/world/camera/CCustomLibrary.h"
#include "game/world/camera/CameraManager.h"
#include "game/world/camera/CameraShot.h"
#include "tests/TestGame.h"
#include <set>

namespace {

TEST(Ambience, FootstepSoundIsRepeatedOnlyAfterThreeOthers) {
    TestGame game("01_GeneralRun", "11_PlaySetMain");
    game.run(0.1);
    auto steps = game.findAll<FootstepAudio>().at(0);
    auto sound = steps->object().get<Sound>();
    std::vector<std::shared_ptr<const Clip>> heard;
    for (int i = 0; i < 40; ++i) { steps->Footstep(); heard.push_back(sound->clip); }
    for (std::size_t i = 4; i < heard.size(); ++i) EXPECT_EQ(std::set(heard.begin() + long(i) - 4, heard.begin() + long(i)).size(), 4u);
    steps->ChangeFootstepGroup("Lava");
    EXPECT_THAT(game.log.back(), testing::HasSubstr("Lava"));
}

TEST(Ambience, ZoneSoundReplacesTheCitySoundWhileTheHeroIsInside) {
    TestGame game;
    auto place = game.add(
        R"(<object name="Ambience"><AmbientZoneManager AmbientFadeTime="4"/><Sound clip="Sounds/CityAmbience" volume="0.5" loops="true"/>
        <object name="Sea"><Collider kind="Zone" size="4 4 4"/><Sound clip="Sounds/SeaAmbience" volume="0.8" loops="true"/><AmbientZone/></object></object>)");
    auto hero = game.add(R"(<object name="Hero" tag="Player" position="10 0 0"><Collider size="1 1 1" canMove="true"/></object>)");
    auto city = place->get<Sound>(), sea = place->find("Sea")->get<Sound>();
    game.run(1);
    EXPECT_EQ(city->volume, 0.5f);
    EXPECT_FALSE(sea->isPlaying());
    hero->transform.setPosition(Vector3{});
    game.run(4);
    EXPECT_FALSE(city->isPlaying());
    EXPECT_EQ(sea->volume, 0.8f);
    hero->transform.setPosition(Vector3{10, 0, 0});
    game.run(4);
    EXPECT_TRUE(city->isPlaying());
    EXPECT_FALSE(sea->isPlaying());
}

TEST(Cameras, FirstSceneCameraIsOffWhileAnotherOneShowsTheWorld) {
    TestGame game;
    auto base = game.add("<object name='Base'><Camera/><CameraManager Camera='Base'/></object>")->get<Camera>();
    auto hero = game.add("<object name='Hero'><Camera/><VelmoCamera IsPlayerCamera='true'/></object>");
    game.add("<object name='Page'><Camera/><VelmoCamera IsUI='true'/></object>");
    EXPECT_FALSE(base->isActive());
    hero->setActive(false);
    EXPECT_TRUE(base->isActive());
    hero->setActive(true);                     // the hero's camera registers again, so it is last in the drawing order
    for (auto name : {"First", "Second"}) game.add(std::string("<object name='") + name + "'><Camera/><VelmoCamera/></object>");
    std::vector<std::string> order;
    for (auto& camera : CameraManager::Get()->Stack()) order.push_back(camera->object().name);
    EXPECT_THAT(order, testing::ElementsAre("Second", "First", "Page", "Hero"));
}

// While no CameraShot is active, the camera must be where other components put it in each frame.
TEST(Cameras, CameraMovesToTheActiveShotAndBack) {
    TestGame game;
    auto eye = game.add("<object name='Eye' position='1 0 0'><Camera fieldOfView='36'/><CameraShots/></object>");
    auto shot = game.add("<object name='Shot' active='false' position='5 0 0'><CameraShot FieldOfView='68'/></object>");
    auto follow = [&](double seconds) {
        for (int i = 0; i < seconds * 60; ++i) {
            eye->transform.setWorldPosition({1, 0, 0});
            game.frames(1);
        }
    };
    follow(0.2);
    shot->setActive(true);
    follow(0.3);
    EXPECT_GT(eye->transform.worldPosition().x, 1.5f);
    EXPECT_LT(eye->transform.worldPosition().x, 4.5f);
    follow(0.5);
    EXPECT_EQ(eye->transform.worldPosition().x, 5);
    EXPECT_EQ(eye->get<Camera>()->fieldOfView, 68);
    shot->setActive(false);
    follow(0.8);
    EXPECT_EQ(eye->transform.worldPosition().x, 1);
    EXPECT_EQ(eye->get<Camera>()->fieldOfView, 36);
}

TEST(Cameras, CameraShotCanShowTheSameWidthOnNarrowScreens) {
    TestGame game;
    auto widthOf = [&](const char* shot) {
        auto eye = game.add(shot)->get<CameraShot>();
        return std::tan(eye->FieldOfView() * 3.14159265f / 360) * screen().size().x / screen().size().y;
    };
    auto keeping = "<object><CameraShot FieldOfView='68' KeepsWidth='true'/></object>",
         other = "<object><CameraShot FieldOfView='68'/></object>";
    float wide = widthOf(keeping);
    screen().setPixels(1440, 1080);
    EXPECT_NEAR(widthOf(keeping), wide, 1e-3f);
    EXPECT_LT(widthOf(other), wide);
}

TEST(Cameras, MathHelpersCalculateCorrectly) {
    using namespace CCustomLibrary;
    EXPECT_EQ(MapRange(15, 0, 10, 0, 100), 150);
    EXPECT_EQ(MapRangeClamped(15, 0, 10, 0, 100), 100);
    for (auto& [from, to] : {std::pair{540.f, 180.f}, {-190.f, 170.f}, {-30.f, -30.f}}) EXPECT_EQ(NormalizeAngle(from), to);
    EXPECT_EQ(ClosestOnLine({3, 4, 0}, {1, 0, 0}, {2, 0, 0}), Vector3(3, 0, 0));
    EXPECT_EQ(FExpo(3, 0.5f), 3);
    EXPECT_LT((VRotate({1, 0, 0}, 90, {0, 0, 2}) - Vector3(0, 1, 0)).length(), 1e-4f);
}

TEST(WorldComponents, RotateAndAnimateObjectsAndDestroyEmptyOnes) {
    TestGame game;
    auto wheel = game.add("<object><RotateObject mRotateSpeed='0 0 6'/></object>");
    auto holder = game.add("<object><DestroyEmpty/><object name='Last'/></object>");
    auto pedestrian = game.add("<object><NPCAnimationSetter AnimationTrigger='Pulse'/><Animator controller='Animations/Pulse'/></object>");
    for (int times = 0; times < 2; ++times) {
        game.run(0.1);
        EXPECT_EQ(pedestrian->get<Animator>()->state(), "Pulse");
        game.run(0.9);
        EXPECT_EQ(pedestrian->get<Animator>()->state(), "Rest");
        pedestrian->setActive(false);
        pedestrian->setActive(true);
    }
    EXPECT_NEAR(wheel->transform.rotation().eulerAngles().z, 12, 0.2f);
    ASSERT_TRUE(holder);
    holder->find("Last")->destroy();
    game.frames(2);
    EXPECT_FALSE(holder);
}

TEST(Cameras, ParallaxLayerMovesWithTheTiltUpToItsLimit) {
    TestGame game;
    auto layer = game.add("<object position='100 5'><ParallaxCamera ClampHorizontal='10' Speed='20'/></object>");
    auto lean = [&](float tilt) {              // simulates a tilt from -1 to 1 by the position of the mouse
        input().take({.kind = InputEvent::Move, .position = {(tilt + 1) * screen().size().x / 2, 100}});
        game.run(2);
        return layer->transform.position();
    };
    EXPECT_EQ(lean(0.04f), Vector3(100, 5, 0));            // small tilts are ignored, because nobody holds a device completely still
    EXPECT_EQ(lean(0.5f), Vector3(90, 5, 0));
    EXPECT_EQ(lean(-1), Vector3(110, 5, 0));
}

}
