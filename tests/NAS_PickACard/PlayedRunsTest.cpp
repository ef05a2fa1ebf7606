#include "game/frontend/achievements/AchievementManager.h"
#include "game/NAS_PickACard/Controller/PickACardRunTimeDataManager.h"
#include "game/kernel/QuenorHeroID.h"
#include "tests/NAS_PickACard/PlayedRuns.h"
#include <iostream>

namespace Tarnwick::NASPickACard::GamePlay {

DESCRIBE(Table)

namespace {

TEST_F(PlayedRuns, OnlyWonRunsGiveRewardsAndTheseAreSaved) {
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

TEST_F(PlayedRuns, ComicShowsTheFriendWhoTakesOver) {
    runs.SetUpRun(RunType::Mastermind, "Mastermind_FirstCrown", QuenorHeroID::tovira, "deck_tovira");
    bool isWon = PlayEvent("Event_KingMordrake");
    for (int tries = 0; !isWon && tries < 20; ++tries) {
        table->lines.clear();
        table->retry();
        game.run(1);
        isWon = PlayEvent("Event_KingMordrake");
    }
    ASSERT_TRUE(isWon);
    EXPECT_EQ(table->lines["I heard something come loose."], 1);
}

// Kinds of players, who prefer different actions. With RUNS, the following test prints for each run how often they win it at the first
// attempt, and how many rounds an encounter takes (average, maximum). ONLY selects runs by a part of their id:
//   RUNS=100 ONLY=Mastermind build/test/tests --gtest_filter='*HowHard*'
struct Player { const char* name; std::vector<ActionCardType> likes; bool saysHow = true; };
const Player players[] = {{"anything", {}}, {"kind", {ActionCardType::Talk, ActionCardType::Give}},
    {"clever", {ActionCardType::Examine, ActionCardType::Use}}, {"silly", {ActionCardType::Throw, ActionCardType::Use}},
    {"fighting", {ActionCardType::Attack}}, {"no adverbs", {}, false}};

TEST_F(PlayedRuns, PrintsHowHardRunsAreAndEncountersTakeAtMostTenRounds) {
    auto* wanted = std::getenv("RUNS");
    int count = wanted ? std::atoi(wanted) : 1;
    auto data = Controller::PickACardDesignerDataManager::Get();
    auto deck = data->HeroDecksCollection.GetNoneFTUHeroDeck(QuenorHeroID::tovira)->UniqueDeckId;
    auto* only = std::getenv("ONLY");
    for (auto& run : data->RunCollection.GetAllRuns()) {
        if (only && run->RunUniqueId.str().find(only) == std::string::npos) continue;
        if (wanted) std::cout << run->RunUniqueId.str() << ":";
        for (auto& player : players) {
            likes = player.likes;
            saysHow = player.saysHow;
            int won = 0, rounds = 0, events = 0, longest = 0;
            for (int i = 0; i < count; ++i) {
                runs.SetUpRun(run->GetRunType(), run->RunUniqueId, QuenorHeroID::tovira, deck);
                bool isWon = true;
                for (auto& id : run->EventIds) {
                    isWon = PlayEvent(id);
                    rounds += table->rounds;
                    longest = std::max(longest, table->rounds);
                    ++events;
                    if (!isWon) { table->backToMap(); break; }
                }
                won += isWon;
                EXPECT_EQ(runs.EventsFinished == int(run->EventIds.size()), isWon) << run->RunUniqueId.str();
            }
            EXPECT_LE(longest, 10) << run->RunUniqueId.str() << ", " << player.name;
            if (wanted)
                std::cout << "  " << player.name << " " << won * 100 / count << " % (" << double(rounds) / events << ", " << longest << ")";
        }
        if (wanted) std::cout << "\n";
    }
}

// True if the event has a mastermind who can only be persuaded with adverbs. The hints in such an event say so.
bool AsksForAdverbs(const std::string& event) {
    auto data = Controller::PickACardDesignerDataManager::Get();
    return std::ranges::any_of(data->EventCollection.GetEventById(event)->TargetIds, [&](auto& target) {
        auto card = lookUp(data->TargetsCollection.CardCollection, target.TargetId);
        return card->TypeOfNPC == TargetCardType::Enemy_Mastermind
            && RunTimeCardNASTarget(card, nullptr, "", 0).GetTargetAttributeValue(CardAttributeType::Resolve) > 8;
    });
}

// Players who choose unkind actions can win, too, but not more often than players who choose kind ones. A player who never uses adverbs can
// also win, by trying one verb after the other. Only some masterminds can't be won over without adverbs.
TEST_F(PlayedRuns, KindPlayersWinMostOftenAndOnlyMastermindsRequireAdverbs) {
    auto data = Controller::PickACardDesignerDataManager::Get();
    auto deck = data->HeroDecksCollection.GetNoneFTUHeroDeck(QuenorHeroID::tovira)->UniqueDeckId;
    auto wins = [&](const DesignedRun& run, const std::string& event) {
        runs.SetUpRun(run->GetRunType(), run->RunUniqueId, QuenorHeroID::tovira, deck);
        bool isWon = PlayEvent(event);
        if (!isWon) table->backToMap();
        EXPECT_LE(table->rounds, 10) << event;
        return isWon;
    };
    constexpr int tries = 5;
    std::map<std::string, int> won;
    int played = 0;
    for (auto& run : data->RunCollection.GetAllRuns())
        for (auto& event : run->EventIds) {
            played += tries;
            saysHow = true;
            for (auto& player : players) {
                likes = player.likes;
                if (player.saysHow) for (int i = 0; i < tries; ++i) won[player.name] += wins(run, event);
            }
            saysHow = false;
            auto verbs = valuesOf<ActionCardType>();
            int attempt = 0;
            do likes = {verbs[std::size_t(attempt) % verbs.size()]}; while (!wins(run, event) && ++attempt < 30);
            EXPECT_TRUE(attempt < 30 || AsksForAdverbs(event)) << event.str() << " can't be won without adverbs";
        }
    for (auto& [name, count] : won) EXPECT_GE(won["kind"] + played / 25, count) << name;       // 4 % tolerance, because the play is random
    EXPECT_GT(won["kind"], won["fighting"]);
    EXPECT_GT(won["kind"], played * 9 / 10);
}

TEST_F(PlayedRuns, ChainOfTwoAdverbsBeatsThreeWithoutAChain) {
    auto data = Controller::PickACardDesignerDataManager::Get();
    for (auto& [id, designed] : data->HeroDecksCollection.QuenorHeroDecks) {
        auto hero = Controller::PickACardRunTimeDataManager::Get()->LoadPlayerHeroDeck(id);
        auto worth = [](const CardList& cards, CardAttributeType type) {
            float most = 0;
            for (auto& card : cards) most = std::max(most, card->GetTargetAttributeValue(type));
            return most;
        };
        float adverb = worth(hero->GetCardList(NASCardType::AdverbMultiplier), CardAttributeType::DamageMultipication);
        for (auto& card : hero->GetCardList(NASCardType::Action)) {
            float action = std::static_pointer_cast<RunTimeActionCard>(card)->GetActionCardPower();
            EXPECT_GT(float(runs.GetAdverbChainDamage(2)) + action * 2 * adverb, action * 3 * adverb) << id << ", " << card->CardId().str();
        }
    }
}

// Simulates three hours of play, from the first run on. A run takes one minute, plus half a minute for each encounter and 40 seconds for
// each round. CHILD=7 sets another random seed, and prints statistics.
TEST_F(PlayedRuns, NoLineIsHeardMoreThanFiveTimesInThreeHours) {
    auto* child = std::getenv("CHILD");
    if (child) host().chance.seed(unsigned(std::atoi(child)));
    auto deck = Controller::PickACardDesignerDataManager::Get()->HeroDecksCollection.GetNoneFTUHeroDeck(QuenorHeroID::tovira)->UniqueDeckId;
    std::set<std::string> met;
    int encounters = 0, rounds = 0, played = 0, won = 0;
    for (int seconds = 0; seconds < 3 * 60 * 60; seconds += 60, ++played) {
        // The next map offers another emergency run: in the real game, this one expires after a few minutes.
        runs.mCurrentEmergencyRun = nullptr;
        auto run = RandomItem(runs.CurrentRunList);
        GlobalData::Get()->ActiveRun = run;
        runs.SetUpRun(run->GetRunType(), run->RunUniqueId, QuenorHeroID::tovira, deck);
        bool isWon = true, isAgain = run->GetRunType() == RunType::Mastermind && met.contains(run->EventIds[0].str());
        auto heard = table->lines;
        for (auto& id : run->EventIds) {
            isWon = PlayEvent(id);
            met.insert(id);
            ++encounters;
            rounds += table->rounds;
            seconds += 30 + 40 * table->rounds;
            if (!isWon) { table->backToMap(); break; }
        }
        if (isAgain) table->lines = heard;     // the lines of a mastermind run only count when it is played for the first time
        won += isWon;
        if (isWon) table->upgradeDone();
    }
    auto done = Achievements::AchievementManager::Get();
    EXPECT_GE(done->GetAchievementCurrentProgress(AchievementIDS::COMPLETED_50_EVENTS), won);
    for (auto id : {AchievementIDS::COMPLETED_NAS_RESCUE_10, AchievementIDS::USE_ALLITERATION_10, AchievementIDS::USE_HERO_ACTION})
        EXPECT_GT(done->GetAchievementCurrentProgress(id), 0) << id;
    EXPECT_GT(met.size(), std::size_t(encounters) * 3 / 5);
    int spoken = 0;
    for (auto& [line, count] : table->lines) {
        spoken += count;
        EXPECT_LE(count, 5) << line;
    }
    if (child)
        std::cout << won << " of " << played << " runs won, " << encounters << " encounters of " << met.size()
                  << " kinds, " << rounds << " rounds, " << spoken << " lines, "
                  << table->lines.size() << " different ones\n";
}

}
}
