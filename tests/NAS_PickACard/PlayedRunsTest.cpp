#include "tests/NAS_PickACard/PlayedRuns.h"
#include <iostream>

namespace Tarnwick::NASPickACard::GamePlay {

DESCRIBE(Table)

namespace {

TEST_F(PlayedRuns, FromTheFirstOfferToTheSavedReward) {
    auto& player = PickACardPlayerSaveDataManager::Get()->ActiveData;
    auto deck = Controller::PickACardDesignerDataManager::Get()->HeroDecksCollection.GetNoneFTUHeroDeck(QuenorHeroID::tovira)->UniqueDeckId;
    int won = 0;
    for (int i = 0; i < 60 && won < 12; ++i) {
        runs.ShuffleRunOptions();
        ASSERT_FALSE(runs.CurrentRunList.empty());
        auto offer = won < 3 ? runs.CurrentRunList[0] : RandomItem(runs.CurrentRunList);
        int points = player.HeroPoints;
        if (!PlayRun(offer, QuenorHeroID::tovira, deck)) {
            EXPECT_EQ(player.HeroPoints, points);
            continue;
        }
        ++won;
        EXPECT_GT(player.HeroPoints, points) << offer->RunUniqueId.str();
        EXPECT_TRUE(table->offersUpgrade);
        EXPECT_EQ(runs.EventsFinished, int(offer->EventIds.size()));
        table->upgradeDone();
    }
    EXPECT_EQ(won, 12);
    EXPECT_GT(table->panels, 12);
    int saved = player.HeroPoints;
    PickACardPlayerSaveDataManager::Get()->LoadSaveData();
    EXPECT_EQ(PickACardPlayerSaveDataManager::Get()->ActiveData.HeroPoints, saved);
}

// How often a beginner wins each run, and how many rounds an encounter takes: RUNS=300 build/test/tests --gtest_filter='*HowHard*'
TEST_F(PlayedRuns, HowHardTheyAre) {
    auto* wanted = std::getenv("RUNS");
    int count = wanted ? std::atoi(wanted) : 1;
    auto data = Controller::PickACardDesignerDataManager::Get();
    auto deck = data->HeroDecksCollection.GetNoneFTUHeroDeck(QuenorHeroID::tovira)->UniqueDeckId;
    for (auto& run : data->RunCollection.GetAllRuns()) {
        int won = 0, rounds = 0, events = 0;
        for (int i = 0; i < count; ++i) {
            runs.SetUpRun(run->GetRunType(), run->RunUniqueId, QuenorHeroID::tovira, deck);
            bool isWon = true;
            for (auto& id : run->EventIds) {
                isWon = PlayEvent(id);
                rounds += table->rounds;
                ++events;
                if (!isWon) { table->backToMap(); break; }
            }
            won += isWon;
            EXPECT_EQ(runs.EventsFinished == int(run->EventIds.size()), isWon) << run->RunUniqueId.str();
        }
        if (wanted) std::cout << run->RunUniqueId.str() << ": " << won * 100 / count << " % won, " << double(rounds) / events << " rounds an encounter\n";
    }
}

}
}
