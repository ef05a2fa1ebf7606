// Plays whole runs in the real game (street, cards, comics and popups) by random touches: fast, wrong and repeated ones. Every run must
// end, and every reward is given only once. RUNS is the number of runs, SEED the random seed:
//
//   RUNS=500 SEED=7 build/test/tests --gtest_filter='PlayedByChance*'
#include "engine/screen/Button.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/GlobalData.h"
#include "game/kernel/ListExtensions.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "game/world/player/VelmoPlayerController.h"
#include "game/Launch.h"
#include "tests/Deeds.h"
#include "tests/TestGame.h"
#include <iostream>

namespace Tarnwick::NASPickACard::GamePlay {
namespace {

using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;

class PlayedByChance : public testing::TestWithParam<int> {        // the parameter is the number of frames per second
protected:
    TestGame game;
    float frame = 1 / float(GetParam());
    Chance chance{std::uint64_t(std::getenv("SEED") ? std::atoi(std::getenv("SEED")) : 1)};
    double played = 0;                         // how long the test has played, in seconds of game time
    int won = 0, lost = 0;

    void Pass(double seconds) {
        for (double t = 0; t < seconds; t += double(frame), played += double(frame)) game.step(frame);
    }
    bool IsIn(EnumName mode) {
        auto modes = GameContextManager::Get();
        return modes && modes->CurrentContext() && modes->CurrentContextId() == mode && !modes->IsMiddleOfContextChange();
    }
    void Finger(InputEvent::Kind kind, Vector2 at) { input().take({.kind = kind, .pointer = 1, .position = at}); }

    // Returns a random point. The back button is rarely chosen, because the runs would be too short otherwise.
    Vector2 RandomPointExceptBack() {
        auto at = RandomPoint();
        bool isWayOut = at.x < 200 && at.y > screen().size().y - 180;
        return isWayOut && chance.real() < 0.99f ? RandomPointExceptBack() : at;
    }
    Vector2 RandomPoint() {
        auto room = screen().size();
        std::vector<Vector2> places;
        for (auto& button : game.findAll<Button>()) {
            auto& o = button->object();
            auto at = screen().toScreen(o, o.transform.toWorld(Vector3(o.transform.rectangle().centre())));
            if (at && button->isUsable() && Rectangle{{0, 0}, room}.contains(*at)) places.push_back(*at);
        }
        if (!places.empty() && chance.real() < 0.7f) return RandomItem(places);
        return {chance.real(0, room.x), chance.real(0, room.y)};
    }

    void TapAnything() {
        auto at = RandomPointExceptBack();
        int times = chance.between(1, 4);
        for (int i = 0; i < times; ++i) {
            Finger(InputEvent::Press, at);
            if (chance.real() < 0.5f) Pass(0.05);
            if (chance.real() < 0.1f) Finger(InputEvent::Move, RandomPointExceptBack());
            Finger(InputEvent::Release, at);
            if (chance.real() < 0.5f) Pass(0.05);
        }
        Pass(double(chance.real(0, 0.6f)));
    }
    void RunOn() {
        Vector2 ahead{screen().size().x - 120, 330};
        Finger(InputEvent::Press, ahead);
        Pass(2);
        Finger(InputEvent::Release, ahead);
        Pass(0.1);
    }

    // Plays a run until the player is back on the map. Fails after half an hour of game time, because a player would have given up.
    void Play(const DesignedRun& run, QuenorHeroID hero) {
        auto runs = VARORARunManager::Get();
        auto deck = Controller::PickACardDesignerDataManager::Get()->HeroDecksCollection.GetNoneFTUHeroDeck(hero)->UniqueDeckId;
        auto global = GlobalData::Get();
        global->ActiveSelectedHero = hero;
        global->ActiveSelectedDeckId = deck;
        global->ActiveRun = run;
        HeroSettingsManager::Get()->SetHero(std::string(nameOf(hero)));
        runs->SetUpRun(run->GetRunType(), run->RunUniqueId, hero, deck);
        int points = PickACardPlayerSaveDataManager::Get()->ActiveData.HeroPoints;
        GameContextManager::Get()->ChangeContext(GameContextId::PAC_Run);

        double started = played;
        do {
            auto encounter = VARORAEventManager::Get();
            bool isRunning = encounter && encounter->CurrentState() == VARORAManagerStates::Inactive;
            if (isRunning && chance.real() < 0.4f) RunOn(); else TapAnything();
            if (played - started > 30 * 60) return Describe(run->RunUniqueId);
        } while (!IsIn(GameContextId::FrontEnd));

        int award = PickACardPlayerSaveDataManager::Get()->ActiveData.HeroPoints - points;
        EXPECT_LE(runs->EventsFinished, runs->NumberOfEvents());
        EXPECT_EQ(award, runs->IsCompleted() ? runs->DesignerData_.GetHeroPoints(run->GetRunType()) : 0) << run->RunUniqueId.str();
        ++(runs->IsCompleted() ? won : lost);
    }
    void Describe(const std::string& run) {
        auto encounter = VARORAEventManager::Get();
        std::string seen;
        for (auto& text : game.texts()) seen += " \"" + text + "\"";
        for (auto& name : game.touchable()) seen += " " + name;
        auto hero = PlayerController::VelmoPlayerController::Get();
        std::ostringstream place;
        if (hero)
            place << "the hero at " << hero->GetPosition().x << " " << hero->GetPosition().y << " " << hero->GetPosition().z
                  << (hero->IsControlsEnabled() ? "" : ", who can't move");
        else place << "no hero";
        FAIL() << run << " doesn't end. Mode: " << currentMode()
               << "; encounter: " << (encounter ? std::string(nameOf(encounter->CurrentState())) : "none") << "; " << place.str() << ";"
               << seen;
    }
};

TEST_P(PlayedByChance, EveryRunEnds) {
    game.load("01_Main");
    for (int i = 0; i < 200 && !IsIn(GameContextId::OnboardingPACEvent); ++i) Pass(0.5);
    using enum OnBoardingEventUniqueId;
    for (auto flag : {CoreGamePlay, TraversalHeroControl, FrontendMap, FirstGeneralRun, SecondGeneralRun}) MarkOnboardingDone(flag);
    GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
    while (!IsIn(GameContextId::FrontEnd)) Pass(0.5);

    auto* wanted = std::getenv("RUNS");
    auto all = Controller::PickACardDesignerDataManager::Get()->RunCollection.GetAllRuns();
    std::erase_if(all, [](auto& run) { return run->RunUniqueId == "OnBoarding_PAC_01"; });
    int count = wanted ? std::atoi(wanted) : 2;
    Deeds deeds(game);
    for (int i = 0; i < count && !HasFailure(); ++i) {
        auto run = all[std::size_t(chance.between(0, int(all.size())))];
        Play(run, chance.real() < 0.5f ? QuenorHeroID::tovira : QuenorHeroID::jorrun);
    }
    EXPECT_GE(deeds.sentences(), count) << deeds;
    EXPECT_THAT(game.errors(), testing::IsEmpty());
    if (wanted) std::cout << won << " won, " << lost << " not, in " << int(played / 60) << " minutes of play\n";
}

INSTANTIATE_TEST_SUITE_P(FramesASecond, PlayedByChance, testing::Values(60, 5), [](auto& info) { return std::to_string(info.param); });

}
}
