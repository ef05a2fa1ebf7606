#include "game/world/pedestrians/PedestrianManager.h"
#include "game/world/pedestrians/PedestrianUI.h"
#include "game/world/player/VelmoPlayerController.h"
#include "tests/world/CityWalk.h"

namespace {

struct Pedestrians : CityWalk {
    std::vector<Ref<Object>> people() {
        std::vector<Ref<Object>> all;
        for (auto& somebody : game.findAll<PedestrianController>()) all.push_back(&somebody->object());
        return all;
    }
    int markers() {
        int shown = 0;
        for (auto& child : PedestrianUI::Get()->Canvas_->children()) shown += child->isActive();
        return shown;
    }
};

TEST_F(Pedestrians, SeldomStandInEachOther) {
    int moments = 0, through = 0;
    for (int i = 0; i < 1200; ++i) {
        game.run(0.1);
        auto all = people();
        for (std::size_t a = 0; a < all.size(); ++a) for (std::size_t b = 0; b < a; ++b) {
            ++moments;
            through += (all[a]->transform.worldPosition() - all[b]->transform.worldPosition()).length() < 0.35f;
        }
    }
    EXPECT_GT(moments, 10000);
    EXPECT_LT(through, moments / 1000) << "of " << moments;
}

TEST_F(Pedestrians, GoSomewhereAllDay) {
    std::map<Object*, Vector3> start;
    for (auto& one : people()) start[one.get()] = one->transform.worldPosition();
    std::map<Object*, float> farthest;
    for (int i = 0; i < 60; ++i) {
        game.run(1);
        for (auto& one : people()) farthest[one.get()] = std::max(farthest[one.get()], (one->transform.worldPosition() - start[one.get()]).length());
    }
    ASSERT_FALSE(farthest.empty());
    for (auto& [who, way] : farthest) EXPECT_GT(way, 2) << who->path();
}

TEST_F(Pedestrians, WhatIsOnTheirMindGoesWithThem) {
    auto hero = Tarnwick::PlayerController::VelmoPlayerController::Get();
    auto somebody = people().front();
    hero->Teleport(somebody->transform.worldPosition());
    game.run(0.5);
    EXPECT_GE(markers(), 1);
    PedestrianManager::Get()->Initialise({{Mood::Hungry, 2}, {Mood::Phone, 1}});
    hero->Teleport(hero->GetPosition() + Vector3(0, 0, -60));
    game.run(0.2);
    for (auto& one : people()) ASSERT_GT((one->transform.worldPosition() - hero->GetPosition()).length(), 0);
    EXPECT_LE(markers(), 1);
}

}
