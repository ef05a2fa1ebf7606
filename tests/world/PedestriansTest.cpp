#include "engine/screen/Camera.h"
#include "engine/screen/Drawing.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Screen.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/TraversalUIView.h"
#include "game/world/events/EventMarkers.h"
#include "game/world/pedestrians/PedestrianManager.h"
#include "game/world/pedestrians/PedestrianUI.h"
#include "game/world/player/VelmoPlayerController.h"
#include "tests/ProcessorTime.h"
#include "tests/world/CityWalk.h"

namespace {

struct Pedestrians : CityWalk {
    std::vector<Ref<Object>> people() {
        std::vector<Ref<Object>> all;
        for (auto& pedestrian : game.findAll<PedestrianController>()) all.push_back(&pedestrian->object());
        return all;
    }
    int markers() {
        int shown = 0;
        for (auto& child : PedestrianUI::Get()->Canvas_->children()) shown += child->isActive();
        return shown;
    }
};

TEST_F(Pedestrians, SeldomOverlap) {
    int pairs = 0, overlaps = 0;
    for (int i = 0; i < 1200; ++i) {
        game.run(0.1);
        auto all = people();
        for (std::size_t a = 0; a < all.size(); ++a) for (std::size_t b = 0; b < a; ++b) {
            ++pairs;
            overlaps += (all[a]->transform.worldPosition() - all[b]->transform.worldPosition()).length() < 0.35f;
        }
    }
    EXPECT_GT(pairs, 10000);
    EXPECT_LT(overlaps, pairs / 500) << "number of pairs: " << pairs;
}

TEST_F(Pedestrians, EachMoveMoreThanTwoMetresWithinAMinute) {
    std::map<Object*, Vector3> start;
    for (auto& one : people()) start[one.get()] = one->transform.worldPosition();
    std::map<Object*, float> farthest;
    for (int i = 0; i < 60; ++i) {
        game.run(1);
        for (auto& one : people())
            farthest[one.get()] = std::max(farthest[one.get()], (one->transform.worldPosition() - start[one.get()]).length());
    }
    ASSERT_FALSE(farthest.empty());
    for (auto& [pedestrian, distance] : farthest) EXPECT_GT(distance, 2) << pedestrian->path();
}

TEST_F(Pedestrians, StopForChatsInPairsAndWalkOn) {
    int chats = 0;
    for (int i = 0; i < 240; ++i) {
        game.run(0.5);
        auto all = people();
        std::vector<Object*> talking;
        for (auto& one : all) if (one->get<PedestrianController>()->IsChatting()) talking.push_back(one.get());
        ASSERT_EQ(talking.size() % 2, 0u);     // each pedestrian in a chat has a partner
        if (talking.size() == 2 && chats++ == 0) {
            Vector3 between = talking[1]->transform.worldPosition() - talking[0]->transform.worldPosition();
            EXPECT_LT(between.length(), 2);
            EXPECT_GT(dot(talking[0]->transform.worldRotation() * Vector3(0, 0, 1), between), 0);
            EXPECT_LT(dot(talking[1]->transform.worldRotation() * Vector3(0, 0, 1), between), 0);
        }
    }
    EXPECT_GT(chats, 5);
    EXPECT_LT(chats, 200);
}

// The hero walks from end to end of the street for ten minutes, without the tutorial about coins.
TEST_F(Pedestrians, AreOftenNearTheHeroAndNeverBlockTheWay) {
    auto hero = Tarnwick::PlayerController::VelmoPlayerController::Get();
    UserSaveDataManager::Get()->ActiveProfile().FirstTokenCollected = true;
    float alone = 0, longestAlone = 0;
    int greetings = 0, arrivals = 0, walks = 0;
    for (int walk = 0; walk < 20; ++walk) {
        bool hasArrived = false;
        ++walks;
        Vector3 goal{walk % 2 ? -28.f : 28.f, 0, walk % 4 < 2 ? 4.f : -1.f};
        hero->SetTarget(goal, Action(hero.get(), [&] { hasArrived = true; }));
        for (int i = 0; i < 60; ++i) {
            game.frames(10, 0.05f);
            int shown = markers();
            greetings += shown > 0;
            float nearest = 99;
            for (auto& one : people()) nearest = std::min(nearest, (one->transform.worldPosition() - hero->GetPosition()).length());
            alone = nearest < 9 ? 0 : alone + 0.5f;
            longestAlone = std::max(longestAlone, alone);
        }
        arrivals += hasArrived;
    }
    EXPECT_EQ(arrivals, walks);
    EXPECT_GT(greetings, 40);
    EXPECT_LT(longestAlone, 60);
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

TEST_F(Pedestrians, MoodMarkersDisappearWithTheirPedestrians) {
    for (auto mood : valuesOf<Mood>())
        EXPECT_TRUE(Drawing::load("UI/PedestrianEmotes/" + std::string(nameOf(mood)) + "_Icon")) << nameOf(mood);
    auto hero = Tarnwick::PlayerController::VelmoPlayerController::Get();
    auto pedestrian = people().front();
    hero->Teleport(pedestrian->transform.worldPosition());
    game.run(0.5);
    EXPECT_GE(markers(), 1);
    PedestrianManager::Get()->Initialise({{Mood::Hungry, 2}, {Mood::Phone, 1}});
    hero->Teleport(hero->GetPosition() + Vector3(0, 0, -60));
    game.run(0.2);
    for (auto& one : people()) ASSERT_GT((one->transform.worldPosition() - hero->GetPosition()).length(), 0);
    EXPECT_LE(markers(), 1);
}

TEST_F(Pedestrians, LeaveWhenAnEventWithTheSameCharacterAppears) {
    auto events = Tarnwick::MissionSystem::EventMarkerManager::Get();
    auto count = people().size();
    events->Hide();
    auto character = instantiate(loadTemplate("Prefabs/Street/Pedestrian"), events->EventsParent_)->findBelow<Puppet>(Find::All);
    character->figure = people().front()->findBelow<Puppet>()->figure;
    events->Show();
    game.frames(2);
    int doubles = 0;
    for (auto& puppet : game.findAll<Puppet>()) doubles += puppet->figure == character->figure;
    EXPECT_EQ(doubles, 1);
    EXPECT_EQ(people().size(), count);         // the event's character has taken the place of the pedestrian
}

TEST_F(Pedestrians, DontKeepAPlaceOccupiedAfterTheyHaveLeftIt) {
    for (int visit = 0; visit < 6; ++visit) {
        PedestrianManager::Get()->Initialise({{Mood::Sick, 1}});
        game.run(12);
        for (auto& place : game.findAll<PedestrianPathNode>()) {
            if (!place->Occupant) continue;
            EXPECT_LT((place->Occupant->transform().worldPosition() - place->transform().worldPosition()).length(), 2.5f);
        }
    }
}

TEST_F(Pedestrians, MoodMarkersAreHiddenDuringAComic) {
    Tarnwick::PlayerController::VelmoPlayerController::Get()->Teleport(people().front()->transform.worldPosition());
    game.run(0.5);
    ASSERT_GE(markers(), 1);
    bool isOver = false;
    ASSERT_TRUE(
        TheaterSession::Get()->PlaySequence("BrevokStory1_Intro", "tovira", Action(TheaterSession::Get().get(), [&] { isOver = true; })));
    game.run(0.1);                             // until the comic appears
    for (int i = 0; i < 60 && !isOver; ++i) {
        EXPECT_EQ(markers(), 0);
        game.run(0.55);
        if (auto theater = TheaterManager::Get()) theater->OnUserClick();
    }
    EXPECT_TRUE(isOver);
    EXPECT_GE(markers(), 1);
}

TEST_F(Pedestrians, AreInvisibleIfTheyStandInFrontOfAnEncounter) {
    auto hero = Tarnwick::PlayerController::VelmoPlayerController::Get();
    auto ahead = screen().mainCamera()->transform().worldRotation() * Vector3(0, 0, 1);
    auto pedestrian = people().front();
    auto standBefore = [&](TraversalViewScreens page) {
        VelmoUIManager::Get()->ShowScreen(page);
        for (int i = 0; i < 10; ++i) {
            pedestrian->transform.setWorldPosition(hero->GetPosition() - ahead);
            game.run(0.05);
        }
        return pedestrian->findBelow<Puppet>()->colour.a;
    };
    EXPECT_EQ(standBefore(TraversalViewScreens::TraversalDefault), 1);
    EXPECT_GE(markers(), 1);
    EXPECT_EQ(standBefore(TraversalViewScreens::VARORAScreen), 0);
    EXPECT_EQ(markers(), 0);
    EXPECT_EQ(standBefore(TraversalViewScreens::TraversalDefault), 1);
}

// Without a graphics chip, the game caches the street as a picture behind the pedestrians.
TEST(Crowd, OfThirtyIsDrawnInUnder40msWithoutAGraphicsChip) {
    TestGame game("HighStreet_Day", "11_PlaySetMain");
    game.openWindow(1280, 720);
    game.run(6);
    PedestrianManager::Get()->NumberOfPedestrians_ = 30;
    PedestrianManager::Get()->Initialise({{Mood::Hungry, 2}, {Mood::Phone, 1}});
    gpu::Surface surface(1280, 720, gpu::Format::Colour, 1);
    auto draw = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            game.frames(1, 0.04f);
            screen().draw(surface);
        }
        surface.pixels();                      // waits until the picture is drawn
    };
    draw(40);
    ProcessorTime time;
    draw(40);
    EXPECT_LT(time.seconds() / 40, 1 / 25.);
}

}
