// Tests how the hero moves in real streets, across obstacles, whatever the player and the game do meanwhile.
#include "engine/screen/Camera.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Specks.h"
#include "engine/space/Agent.h"
#include "engine/space/Collider.h"
#include "engine/space/Cutout.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/ui/ConfirmationPopups.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/player/PlayerAnimStates.h"
#include "game/world/player/VelmoPlayerController.h"
#include "tests/TestGame.h"
#include <algorithm>
#include <set>

namespace Tarnwick::PlayerController {
namespace {

float distance(Vector3 a, Vector3 b) { return Vector3(a.x - b.x, 0, a.z - b.z).length(); }

struct Street : testing::Test {
    explicit Street(const char* scene = "01_GeneralRun") : game(scene, "11_PlaySetMain") {}
    TestGame game;
    Ref<VelmoPlayerController> hero = VelmoPlayerController::Get();
    int arrivals = 0;
    Action arrived{hero.get(), [this] { ++arrivals; }};

    Vector3 place(const std::string& name) { return game.scenes.find(name)->transform.worldPosition(); }
    Vector3 event(int number) { return place("EventPlace" + std::to_string(number)); }
    bool waitForArrival(float seconds, int frameRate = 60) {
        int before = arrivals;
        for (int i = 0; i < seconds * frameRate && arrivals == before; ++i) game.step(1.f / float(frameRate));
        return arrivals == before + 1;
    }
    void press(Vector2 at) { input().take({.kind = InputEvent::Press, .position = at}); }
    void release() { input().take({.kind = InputEvent::Release, .position = input().position()}); }
};

// These tests run in each kind of street that card runs have.
struct RunStreets : Street, testing::WithParamInterface<const char*> {
    RunStreets() : Street(GetParam()) {}
};
// The hero must arrive at the exact place without being teleported, and onComplete must be called once.
TEST_P(RunStreets, HeroReachesEachEventAcrossAllObstacles) {
    game.run(0.1);
    for (int frameRate : {60, 5})
        for (int i : {1, 2, 5, 3, 4, 1}) {
            auto point = event(i) + Vector3(-2.3f, 0, -1.9f);
            hero->SetTarget(point, Quaternion::euler({0, 90, 0}), arrived, false);
            ASSERT_TRUE(waitForArrival(25, frameRate)) << i;
            EXPECT_LT(distance(hero->GetPosition(), point), 0.2f) << i;
            EXPECT_NEAR(hero->GetRotation().eulerAngles().y, 90, 1);
            game.run(0.5);
            EXPECT_EQ(hero->CurrentActionState(), ActionState::Default);
            EXPECT_EQ(hero->CurrentMovementState(), MovementState::Idle);
        }
    EXPECT_EQ(arrivals, 12);
    EXPECT_THAT(game.errors(), testing::IsEmpty());
    EXPECT_THAT(game.log, testing::Not(testing::Contains(testing::HasSubstr("is teleported"))));
}
// The character who asks for help stands farther from the camera than the hero and the targets (VARORAEvent::AddBystander).
// Scenery must not hide their face.
TEST_P(RunStreets, NothingHidesTheCharacterWhoAsksForHelp) {
    for (int i = 1; i <= 5; ++i) {
        auto face = event(i) + Vector3(-0.7f, 1, 1.6f), camera = event(i) + Vector3(0, 1.1f, -9.8f);
        for (auto& thing : game.findAll<Cutout>()) {
            auto foot = thing->transform().worldPosition(), scale = thing->transform().worldScale();
            auto size = thing->naturalSize(0);
            float part = (foot.z - camera.z) / (face.z - camera.z);
            auto seen = camera + (face - camera) * part;
            bool hides = part > 0 && part < 1 && std::abs(seen.x - foot.x) < size.x * scale.x * 0.45f && seen.y < foot.y + size.y * scale.y;
            EXPECT_FALSE(hides) << thing->object().path() << " at EventPlace" << i;
        }
    }
}
// Simulates touches of random length on the right and left of the hero. Some of them turn the hero round on an obstacle.
TEST_P(RunStreets, HeroStandsOnTheGroundAfterManyQuickTouches) {
    game.run(3.1);
    std::set<ActionState> met;
    for (int frameRate : {60, 5}) {
        for (int i = 0; i < 60; ++i) {
            bool isRight = i % 12 < 7;         // first some touches on the right, then some on the left
            press({float(game.host.chance.between(isRight ? 1100 : 20, isRight ? 1900 : 800)), float(game.host.chance.between(200, 270))});
            for (int frame = game.host.chance.between(1, frameRate); frame > 0; --frame)
                game.step(1.f / float(frameRate)), met.insert(hero->CurrentActionState());
            release();
            if (i % 3) game.step(1.f / float(frameRate));
        }
        game.run(4);
        EXPECT_EQ(hero->CurrentActionState(), ActionState::Default);
        EXPECT_EQ(hero->CurrentMovementState(), MovementState::Idle);
        EXPECT_TRUE(hero->IsControlsEnabled());
        EXPECT_EQ(hero->CharacterRootTransform_->transform.position().y, 0);
    }
    EXPECT_GE(met.size(), 2u) << "no obstacle was met";
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}
INSTANTIATE_TEST_SUITE_P(, RunStreets,
    testing::Values("01_GeneralRun", "20_RooftopRun", "21_RooftopNight", "22_HighStreetRun", "24_MarketRun", "25_PondRun",
        "27_PlaygroundRun", "28_HarbourRun"),
    [](auto& info) { return std::string(info.param).substr(3); });

TEST_F(Street, HeroPausedWhileCrossingAnObstacleLaterReachesTheTarget) {
    game.run(0.1);
    hero->SetTarget({30, 0, 0}, arrived);
    for (int i = 0; i < 600 && hero->CurrentActionState() != ActionState::Sliding; ++i) game.step(1 / 60.f);
    ASSERT_EQ(hero->CurrentActionState(), ActionState::Sliding);
    hero->Pause();
    auto there = hero->GetPosition();
    game.run(5);
    EXPECT_LT(distance(hero->GetPosition(), there), 0.2f);     // a pause must not teleport the hero
    EXPECT_EQ(arrivals, 0);
    hero->Resume();
    EXPECT_TRUE(waitForArrival(5));
}

TEST_F(Street, ResumeCancelsADelayedPause) {
    game.run(0.1);
    hero->SetTarget({30, 0, 0}, arrived);
    for (int i = 0; i < 600 && hero->CurrentActionState() != ActionState::Sliding; ++i) game.step(1 / 60.f);
    hero->PauseWithDelay();                                    // the pause would begin after the slide
    hero->Resume();
    EXPECT_TRUE(waitForArrival(10));
}

// For example, a lesson begins while the hero jumps over a puddle. The hero must not hang in the air while the player reads.
TEST_F(Street, DelayedPauseBeginsAfterTheObstacleEvenIfTheHeroLeavesAnotherZoneOnIt) {
    game.run(0.1);
    auto zone = game.add("<object><Collider kind='Zone' size='0.4 3 40' centre='0 1 0'/></object>");
    zone->transform.setWorldPosition(place("Under"));
    hero->SetTarget({30, 0, 0}, arrived);
    for (int i = 0; i < 600 && hero->CurrentActionState() != ActionState::Sliding; ++i) game.step(1 / 60.f);
    hero->PauseWithDelay();
    game.run(5);
    EXPECT_EQ(hero->CurrentActionState(), ActionState::Default);
    EXPECT_EQ(arrivals, 0);
    hero->Resume();
    EXPECT_TRUE(waitForArrival(10));
}

// A hero who stands still turns to the side. Just behind an obstacle, the hero's corner then touches the obstacle's zone.
TEST_F(Street, HeroWhoWaitsJustBehindAnObstacleDoesNotGoBackAcrossIt) {
    game.run(0.1);
    auto zone = game.scenes.find("Under")->get<Collider>();
    float end = zone->transform().worldPosition().x + zone->size.x / 2, heroSize = hero->object().get<Collider>()->size.x;
    for (float gap : {0.02f, 0.05f, 0.08f}) {
        Vector3 place{end + heroSize / 2 + gap, 0, 0};
        hero->SetTarget(place + Vector3(3, 0, 0), arrived);
        ASSERT_TRUE(waitForArrival(20));
        hero->Teleport(place);
        hero->transform().setWorldRotation(Quaternion::euler({0, 90, 0}));
        hero->ResetTargetToPosition();
        game.run(2);
        EXPECT_LT(distance(hero->GetPosition(), place), 0.3f) << gap;
        hero->SetTarget(place - Vector3(8, 0, 0), arrived);
        bool slides = false;
        for (int i = 0; i < 60; ++i) game.step(1 / 60.f), slides |= hero->CurrentActionState() == ActionState::Sliding;
        EXPECT_TRUE(slides) << "the hero must still slide when coming back, " << gap;
    }
}

TEST_F(Street, HeroIsTeleportedIfNoPathLeadsToTheTarget) {
    game.run(0.1);
    hero->SetTarget({50, 0, 60}, arrived);                     // behind the houses, where no path leads
    EXPECT_TRUE(waitForArrival(40));
    hero->object().get<Agent>()->setEnabled(false);
    hero->SetTarget({10, 0, 0}, arrived);
    EXPECT_TRUE(waitForArrival(3));
    EXPECT_LT(distance(hero->GetPosition(), {10, 0, 0}), 0.5f);
}

TEST_F(Street, ATargetInTheMiddleOfAnObstacleIsReached) {
    game.run(0.1);
    hero->SetTarget(place("Under"), arrived);
    EXPECT_TRUE(waitForArrival(30));
    game.run(3);
    EXPECT_EQ(hero->CurrentActionState(), ActionState::Default);
}

TEST_F(Street, HeroAlternatesTwoAnimationsOnSteps) {
    game.run(0.1);
    std::vector<std::string> ways;
    hero->CharacterAnimator()->OnStateEntered.add(hero.get(), [&](std::string state, float) {
        if (state == "StepOver" || state == "Somersault") ways.push_back(state);
    });
    for (float x : {50.f, 38.f, 50.f}) {
        hero->SetTarget({x, 0, 0}, arrived);
        ASSERT_TRUE(waitForArrival(20));
    }
    EXPECT_THAT(ways, testing::ElementsAre("StepOver", "Somersault", "StepOver"));
}

TEST_F(Street, EachHeroHasDifferentEffectsOnAnObstacle) {
    game.run(0.1);
    auto obstacle = game.scenes.find("Under")->get<AutoTraverseObstacle>();
    std::set<const void*> drawings;
    for (auto id : valuesOf<QuenorHeroID>()) {
        if (id >= QuenorHeroID::vantor) break;
        std::string hero(nameOf(id));
        obstacle->ActivateEffects(hero);
        for (auto& group : obstacle->ObstacleFX_)
            if (group->CharacterId_ == hero && group->object().isActive()) drawings.insert(group->ParticleEffects_[0]->drawing.get());
        EXPECT_EQ(int(drawings.size()), int(id) + 1) << hero;
    }
}

TEST_F(Street, AHardLandingShakesThePictureForAMoment) {
    auto lens = game.scenes.find("Lens");
    auto shake = [&](float seconds) {
        float largest = 0;
        for (int i = 0; i < seconds * 60; ++i) game.step(1 / 60.f), largest = std::max(largest, lens->transform.position().length());
        return largest;
    };
    EXPECT_EQ(shake(0.5), 0);
    hero->PerformHeroLanding();
    EXPECT_GT(shake(0.6), 0.01f);
    EXPECT_LT(shake(0.3), 0.1f);
    EXPECT_EQ(shake(0.3), 0);
}

TEST_F(Street, CelebrationsPlayFourDifferentAnimations) {
    std::set<std::string> ways;
    for (auto* way : PlayerAnimStates::Celebrations) {
        hero->CharacterAnimator()->setTrigger(way);
        game.run(0.1);
        ways.insert(hero->CharacterAnimator()->state());
        game.run(2.5);
        EXPECT_EQ(hero->CharacterAnimator()->state(), "Idle") << way;
    }
    EXPECT_EQ(ways.size(), 4u);
    hero->StartCelebration();
    game.run(0.1);
    EXPECT_TRUE(ways.contains(hero->CharacterAnimator()->state()));
}

TEST_F(Street, HeroPassesAnObstacleThatHasNoEndPoints) {
    game.scenes.find("Under")->get<AutoTraverseObstacle>()->PointA_ = nullptr;
    hero->SetTarget({30, 0, 0}, arrived);
    EXPECT_TRUE(waitForArrival(10));
    EXPECT_EQ(hero->CurrentActionState(), ActionState::Default);
}

TEST_F(Street, LockedHeroIsUnlockedOnlyByTheSameKeyOrResume) {
    hero->Deactivate("shop");
    hero->Activate("door");
    hero->Active();
    EXPECT_FALSE(hero->IsControlsEnabled());
    hero->Resume();                            // unlocks the hero without a key; the next lock still needs the key "shop"
    EXPECT_TRUE(hero->IsControlsEnabled());
    hero->Deactive();
    hero->Activate("door");
    EXPECT_FALSE(hero->IsControlsEnabled());
    hero->Activate("shop");
    EXPECT_TRUE(hero->IsControlsEnabled());
}

TEST_F(Street, TheHeroRunsWhileAFingerIsDown) {
    auto start = hero->GetPosition();
    press({1700, 330});
    game.run(2.5);                             // touches in the first three seconds are ignored
    EXPECT_LT(distance(hero->GetPosition(), start), 0.1f);
    game.run(1.5);
    EXPECT_GT(hero->GetPosition().x, start.x + 3);
    release();
    game.run(0.1);
    auto stopped = hero->GetPosition();
    game.run(1);
    EXPECT_LT(distance(hero->GetPosition(), stopped), 0.1f);
}

// A resting finger can be the thumb of a hand that holds the tablet. When the hero has stopped below this finger, another one must be able
// to steer.
TEST_F(Street, RestingFingerSteersTheHeroOnlyUntilTheHeroStops) {
    input().allowsSeveralTouches = false;
    game.run(3.1);
    auto distanceLed = [&](Vector2 at) {       // returns how far another finger moves the hero to the right
        float from = hero->GetPosition().x;
        input().take({.kind = InputEvent::Press, .pointer = 2, .position = at});
        game.run(1);
        input().take({.kind = InputEvent::Release, .pointer = 2, .position = at});
        return hero->GetPosition().x - from;
    };
    for (Vector2 resting : {Vector2{60, 330}, {60, 40}}) {
        SCOPED_TRACE(resting.y);
        hero->Teleport({30, 0, 0});
        press(resting);
        game.run(3);
        EXPECT_LT(distanceLed({1700, 330}), -2);
        game.run(20);
        EXPECT_GT(distanceLed({1700, 330}), 2);
        release();
        game.run(1);
    }
}

// If touches on words and speech bubbles moved the hero, the hero would leave a street event while the player builds a sentence there.
TEST_F(Street, TouchesThatBeginOnAWordOrSpeechBubbleDontMoveTheHero) {
    game.run(3.1);
    auto page = game.add("<object at='fill'><Canvas/><object name='Talk' at='fill'><Image/></object>"
                         "<object name='Word' at='bottom-left' position='400 500' size='200 80'><Image/></object></object>");
    auto start = hero->GetPosition();
    press({1700, 330});
    game.frames(1);
    page->find("Talk")->setActive(false);
    game.run(1);
    EXPECT_LT(distance(hero->GetPosition(), start), 0.1f);
    release();
    game.run(0.1);
    press({500, 540});
    game.frames(1);
    input().take({.kind = InputEvent::Move, .position = {1700, 330}});
    game.run(1);
    EXPECT_LT(distance(hero->GetPosition(), start), 0.1f);
    release();
    game.run(0.1);
    press({1700, 330});
    game.run(1);
    EXPECT_GT(hero->GetPosition().x, start.x + 2);
}

// Children put a finger on the screen while the street is still loading, or while it is covered by a page that closes by itself, such as
// "You did it!". They keep the finger there, and wait for the hero to run.
TEST_F(Street, FingerThatWaitsOnAPageSteersTheHeroWhenThePageHasClosed) {
    auto loading = game.add("<object at='fill'><Canvas/><LoadingScreen LoadingScreenRoot='Cover' DynamicLodingScreenRoot='Cover'/>"
                            "<object name='Cover' at='fill'><Image/></object></object>")->find("Cover");
    auto news = game.add("<object at='fill'><Canvas/><UIPopupBase Root='Page'/>"
                         "<object name='Page' at='fill'><Image/></object></object>")->find("Page");
    game.run(3.1);
    for (auto& page : {loading, news}) {
        page->setActive(true);
        auto start = hero->GetPosition();
        press({1700, 330});
        game.run(1);
        EXPECT_LT(distance(hero->GetPosition(), start), 0.1f);
        page->setActive(false);
        game.run(1);
        EXPECT_GT(hero->GetPosition().x, start.x + 2);
        release();
        game.run(0.1);
    }
}

// A single step further, an encounter could begin behind the question.
TEST_F(Street, HeroStopsAtOnceWhenAQuestionOpens) {
    game.load("12_UI");
    VelmoUIManager::Get()->OpenUIView(ViewID::TraversalView);
    game.run(3.1);
    auto start = hero->GetPosition();
    press({1700, 330});
    game.run(1);
    auto stopped = hero->GetPosition();
    EXPECT_GT(stopped.x, start.x + 2);
    AskFirst("GO HOME?", "Home?", {}, nullptr);
    game.frames(10);
    EXPECT_LT(distance(hero->GetPosition(), stopped), 0.01f);
}

TEST_F(Street, TouchInTheSkySendsTheHeroTowardsTheFinger) {
    game.run(3.1);
    float from = hero->GetPosition().x;
    press(screen().size() * Vector2{0.9f, 0.95f});
    game.run(1.5);
    release();
    EXPECT_GT(hero->GetPosition().x, from + 2);
}

// In this street, the hero runs on the roofs of the houses. A touch on a house must move the hero there, as a touch on the ground does
// elsewhere.
struct RooftopStreet : Street { RooftopStreet() : Street("20_RooftopRun") {} };
TEST_F(RooftopStreet, TouchOnARoofMovesTheHeroFromEachCameraPosition) {
    game.run(3.1);
    int stays = 0;
    for (int i = 0; i < 1000; ++i) {           // the camera moves by a millimetre each time
        hero->Teleport({-2.83f, 0.14f, 1.04f});
        auto& camera = screen().mainCamera()->transform();
        camera.setWorldPosition({-4.7f + 0.001f * float(i), 4.03f, -10.74f});
        camera.setWorldRotation(Quaternion::euler({6, 17, 0}));
        press(*screen().toScreen(hero->object(), hero->GetPosition() + Vector3(3, 0, 0)));
        game.frames(1);
        stays += hero->CurrentMovementState() != MovementState::Walking;
        release();
        game.frames(1);
    }
    EXPECT_EQ(stays, 0);
}

// Sends hundreds of random touches, pauses and commands. After each round, the hero must still reach a target.
struct InputStorm : Street, testing::WithParamInterface<std::tuple<const char*, int>> {
    InputStorm() : Street(std::get<0>(GetParam())) {}
};
TEST_P(InputStorm, HeroReachesATargetAfterRandomInput) {
    int frameRate = std::get<1>(GetParam());
    auto& chance = host().chance;
    game.run(3.1);
    for (int round = 0; round < 12; ++round) {
        for (int i = 0; i < 60; ++i) {
            int action = chance.between(0, 14);
            if (action < 7) press({float(chance.between(0, 1920)), float(chance.between(0, 1080))});
            else if (action < 10) release();
            else if (action == 10)
                hero->SetTarget({float(chance.between(-5, 100)), 0, float(chance.between(-3, 8))}, arrived, chance.between(0, 2) == 0);
            else if (action == 11) hero->Pause();
            else if (action == 12) hero->PauseWithDelay();
            else hero->Resume();
            for (int frame = chance.between(1, frameRate); frame > 0; --frame) game.step(1.f / float(frameRate));
        }
        release();
        hero->RemoveDelayPause();
        hero->Resume();
        Vector3 point = event(1 + round % 5) + Vector3(-1, 0, 0);
        hero->SetTarget(point, arrived);
        ASSERT_TRUE(waitForArrival(40, frameRate)) << "round " << round << " at " << hero->GetPosition().x << " " << hero->GetPosition().z;
        EXPECT_LT(distance(hero->GetPosition(), point), 0.6f);
        game.step(1.f / float(frameRate));
        EXPECT_TRUE(hero->IsControlsEnabled());
    }
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}
INSTANTIATE_TEST_SUITE_P(, InputStorm,
    testing::Combine(testing::Values("01_GeneralRun", "20_RooftopRun", "21_RooftopNight"), testing::Values(60, 5)),
    [](auto& info) { return std::string(std::get<0>(info.param)).substr(3) + std::to_string(std::get<1>(info.param)); });
}
}
