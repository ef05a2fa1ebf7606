#include "engine/core/Describe.h"
#include "engine/core/RecordXml.h"
#include "game/NAS_PickACard/Model/PickACardPlayerSaveData.h"
#include "game/kernel/QuenorHeroID.h"
#include "tests/engine/core/TestWorld.h"

namespace Quenor_2_0::PlayerData::Model {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;

struct PlayerSaveData : ::testing::Test {
    TestWorld world;
    HeroDecksCollection decks;
    CardLevelingDataCollection levels;
    PACCollectableCollection collectables;
    PlayerProgressionCollection heroes;
    SaveTables tables{decks, levels, collectables, heroes};
    std::shared_ptr<HeroDeck> deck = std::make_shared<HeroDeck>("deck");

    void SetUp() override {
        deck->ActionCards = {"attack", "talk"};
        deck->AdverbCards = {"bravely"};
        deck->HeroDeckActionStartingLevel = 1;
        decks.QuenorHeroDecks["deck"] = deck;
        for (auto type : {NASCardType::Action, NASCardType::AdverbMultiplier}) {
            if (type == NASCardType::Action) levels.DataCollection[type] = own<ActionLevelingData>();
            else levels.DataCollection[type] = own<AdverbLevelingData>();
            for (int i = 0; i < 6; ++i) levels.DataCollection[type]->Levels.push_back({i, 2, i});
        }
        for (auto id : {"comic1", "comic2", "rare"}) {
            auto c = std::make_shared<PACCollectable>(id);
            c->Rare = c->UniqueId == "rare";
            collectables.DataCollection[id] = c;
        }
        heroes.HeroUnlockOrder = {QuenorHeroID::jorrun};
        heroes.UpdateData();
    }
};

TEST_F(PlayerSaveData, NewSaveHasAllDesignedCardsHeroesAndCollectables) {
    auto data = PickACardPlayerSaveData::CreateFreshData(tables);
    auto* saved = data.GetHeroDeck("deck");
    ASSERT_TRUE(saved);
    EXPECT_EQ(saved->ActionLevels["talk"], 1);
    EXPECT_EQ(saved->AdverbLevels["bravely"], 0);
    EXPECT_TRUE(saved->SelectedHeroFinisherCard.isNone());
    EXPECT_EQ(data.PlayerCollectableController.CollectableProgress.size(), 3u);
    EXPECT_FALSE(data.HeroUnlockedStatus[QuenorHeroID::jorrun]);
    EXPECT_TRUE(data.HeroUnlockedStatus[QuenorHeroID::tovira]);
    auto text = toXml(data);
    EXPECT_THAT(text, HasSubstr("<StoryProgressionStep>0</StoryProgressionStep>\n  <MastermindFinished>0</MastermindFinished>"));
    EXPECT_THAT(text, HasSubstr("<CurrentStory />\n  <CurrentMasterMind>Mordrake</CurrentMasterMind>"));
    EXPECT_EQ(toXml(fromXml<PickACardPlayerSaveData>(text)), text);
}

TEST_F(PlayerSaveData, OldSaveGetsNewCardsAndKeepsItsProgress) {
    auto data = PickACardPlayerSaveData::CreateFreshData(tables);
    data.GetHeroDeck("deck")->IncrementActionCardLevel("attack");
    data.GetHeroDeck("deck")->ActionEXP["attack"] = 3;
    deck->ActionCards = {"attack", "give"};
    deck->FinisherCards = {"kick"};
    decks.QuenorHeroDecks["new"] = std::make_shared<HeroDeck>("new");
    collectables.DataCollection["comic3"] = std::make_shared<PACCollectable>("comic3");
    data.CrossCheckWithLatestDesigherData(tables);
    auto* saved = data.GetHeroDeck("deck");
    EXPECT_EQ(saved->ActionLevels["attack"], 2);
    EXPECT_EQ(saved->ActionEXP["attack"], 3);
    EXPECT_TRUE(saved->ActionLevels.contains("talk"));
    EXPECT_EQ(saved->ActionLevels["give"], 1);
    EXPECT_EQ(saved->SelectedHeroFinisherCard, "kick");
    EXPECT_FALSE(saved->IsHeroFinisherUnlocked("kick"));
    EXPECT_TRUE(data.GetHeroDeck("new"));
    EXPECT_TRUE(data.PlayerCollectableController.GetCollectableInfo("comic3"));
}

TEST_F(PlayerSaveData, FinishedRunsOfADefeatedMastermindAreCleared) {
    auto data = PickACardPlayerSaveData::CreateFreshData(tables);
    data.GeneralRunFinished = {"a", "b", "c"};
    for (int step : {3, 1}) {
        data.StoryProgressionStep = step;
        data.CrossCheckWithLatestDesigherData(tables);
        EXPECT_EQ(data.GeneralRunFinished.size(), step == 3 ? 3u : 0u);
    }
}

TEST_F(PlayerSaveData, CardLevelsNeverExceedTheHighestLevel) {
    PlayerHeroDeck saved(*deck, levels);
    for (int i = 0; i < 10; ++i) saved.IncrementActionCardLevel("attack");
    saved.IncrementActionCardLevel("unknown");
    EXPECT_EQ(saved.ActionLevels["attack"], 5);
    EXPECT_FALSE(saved.ActionLevels.contains("unknown"));
    deck->HeroDeckActionStartingLevel = 6;
    EXPECT_EQ(PlayerHeroDeck(*deck, levels).ActionLevels["attack"], 5);
    EXPECT_THAT(world.errors(), ElementsAre("Deck deck: there is no card level 6, so new cards start at level 5"));
}

TEST_F(PlayerSaveData, CompleteCollectableCountsAsNewUntilThePlayerHasSeenIt) {
    PlayerCollectableSaveData comic(*collectables.GetCollectable("comic1"));
    for (int piece = 1; piece <= 6; ++piece) {
        comic.PieceCollected();
        EXPECT_EQ(comic.IsNew, piece == 6);
    }
    comic.MarkCollectableNotNew();
    comic.PieceCollected();
    EXPECT_FALSE(comic.IsNew);
}

TEST_F(PlayerSaveData, OnlyUnfinishedCollectablesOfTheRequestedTypeAreOffered) {
    auto progress = PickACardPlayerSaveData::CreateFreshData(tables).PlayerCollectableController;
    auto handedOut = [&](int count, CollectableTypes type) {
        std::vector<std::string> ids;
        for (auto& c : progress.GetNAvailableCollectableByHero(QuenorHeroID::tovira, count, type)) ids.push_back(c.UniqueID);
        return ids;
    };
    EXPECT_THAT(handedOut(3, CollectableTypes::Rare), ElementsAre("rare"));
    EXPECT_EQ(handedOut(1, CollectableTypes::Common).size(), 1u);
    progress.GetCollectableInfo("comic1")->CollectedPieces = 6;
    EXPECT_THAT(handedOut(3, CollectableTypes::Common), ElementsAre("comic2"));
}

TEST_F(PlayerSaveData, CardCountsAsNewUntilThePlayerHasLookedAtIt) {
    PlayerDictionaryProgressData seen;
    auto isNew = [&](HesoDecksScreenTab tab) { return seen.CheckIfCardAnyNewCardInCardCollectionByHero(tab, deck); };
    seen.TryRegisterNewlyDiscoverdCard(NASCardType::AdverbMultiplier, "boldly");
    seen.TryRegisterNewlyDiscoverdCard(NASCardType::HeroFinisher, "kick");
    EXPECT_TRUE(seen.CheckIfCardAnyNewCardAllCardCollections());
    EXPECT_FALSE(isNew(HesoDecksScreenTab::Adverbs)) << "the card isn't in this hero's deck";
    EXPECT_FALSE(isNew(HesoDecksScreenTab::HeroFinishers));
    seen.TryRegisterNewlyDiscoverdCard(NASCardType::AdverbMultiplier, "bravely");
    EXPECT_TRUE(isNew(HesoDecksScreenTab::Adverbs) && seen.CheckIfAnyHeroDeckCardsAreNew(deck));
    EXPECT_FALSE(seen.CheckIfAnyHeroDeckCardsAreNew(nullptr));
    seen.MarkCardNoLongerNewlyDiscoverdCard(NASCardType::AdverbMultiplier, "bravely");
    seen.TryRegisterNewlyDiscoverdCard(NASCardType::AdverbMultiplier, "bravely");
    EXPECT_FALSE(isNew(HesoDecksScreenTab::Adverbs));
    EXPECT_TRUE(seen.IsCardDiscoverd(NASCardType::AdverbMultiplier, "bravely"));
}

}
}
