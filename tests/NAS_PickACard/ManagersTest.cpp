#include "engine/core/Describe.h"
#include "engine/core/RecordXml.h"
#include "engine/system/Background.h"
#include "engine/system/Files.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardRunTimeDataManager.h"
#include "game/kernel/GlobalData.h"
#include "game/persistence/Serialization.h"
#include "tests/NAS_PickACard/CardsInPlay.h"
#include "tests/TestGame.h"
#include "tests/Trouble.h"
#include <set>

namespace Tarnwick::NASPickACard::Controller {
namespace {

using namespace Quenor_2_0::PlayerData::Controller;
using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ::testing::SizeIs;

// The card managers with a few small tables: one deck of the hero tovira, with two actions, two adverbs and two finishers.
struct CardManagers : ::testing::Test {
    TestGame game{Build::Development};
    Ref<Object> managers;

    template<class T> void writeTable(const T& table) { game.write("XML/NAS_PAC/" + std::string(T::FILE_NAME) + ".xml", toXml(table)); }
    template<class T> Designed<T> card(const char* id, bool isAvailable = true) {
        auto c = std::make_shared<T>(id);
        c->AvailableToEndUsers = isAvailable;
        return c;
    }

    void SetUp() override {
        ActionCardCollection actions;
        for (auto type : {ActionCardType::Attack, ActionCardType::Talk})
            actions.CardCollection[std::string(nameOf(type))] = ActionCardFactory::GetPrototype(type);
        writeTable(actions);
        AdverbMultiplierCollection adverbs;
        adverbs.CardCollection = {
            {"boldly", card<AdverbMultiplierCard>("boldly")}, {"hidden", card<AdverbMultiplierCard>("hidden", false)}};
        writeTable(adverbs);
        HeroFinisherCardCollection finishers;
        finishers.CardCollection = {{"kick", card<HeroFinisherCard>("kick")}, {"spin", card<HeroFinisherCard>("spin")}};
        writeTable(finishers);
        TargetCardCollection targets;
        targets.CardCollection["t"] = targetCard("t", 5);
        writeTable(targets);
        CardLevelingDataCollection levels;
        levels.DataCollection[NASCardType::Action] = own<ActionLevelingData>();
        levels.DataCollection[NASCardType::AdverbMultiplier] = own<AdverbLevelingData>();
        levels.DataCollection[NASCardType::HeroFinisher] = own<HeroFinisherLevelingData>();
        for (auto& [type, rows] : levels.DataCollection) rows->Levels = {{0, 2, 0}, {1, 2.5f, 2}};
        writeTable(levels);
        HeroDecksCollection decks;
        auto deck = std::make_shared<HeroDeck>("deck");
        deck->ActionCards = {"Attack", "Talk", "Gone"};
        deck->AdverbCards = {"boldly", "hidden"};
        deck->FinisherCards = {"kick", "spin"};
        decks.QuenorHeroDecks["deck"] = deck;
        writeTable(decks);
        start();
    }
    void start() {
        if (managers) managers->destroyNow();
        managers = game.add("<object name='Managers'><GlobalData/><PickACardDesignerDataManager/><PickACardPlayerSaveDataManager/>"
                            "<PickACardRunTimeDataManager/></object>");
    }
    PickACardPlayerSaveDataManager& save() { return *PickACardPlayerSaveDataManager::Get(); }
    PickACardRunTimeDataManager& cards() { return *PickACardRunTimeDataManager::Get(); }
};

TEST_F(CardManagers, CardsOfTheTablesAreDealtWithTheirSavedLevels) {
    save().ActiveData.GetHeroDeck("deck")->IncrementActionCardLevel("Talk");
    auto hero = cards().LoadPlayerHeroDeck("deck");
    ActiveRunDeck run;
    ActiveEventDeck deck(run, {cards().PopulateNasTargetData("t", {}, {})});
    deck.LoadNewHeroDeck(*hero, {"Attack", "Talk"});
    auto hand = deck.GetNewEventHand();
    EXPECT_THAT(ids(hand.GetListOfCards(NASCardType::Action)), ElementsAre("Attack", "Talk"));
    EXPECT_EQ(hand.GetActionCard(ActionCardType::Talk)->GetActionCardPower(), 2.5f);
    EXPECT_THAT(ids(hand.GetListOfCards(NASCardType::Target)), ElementsAre("t"));
    EXPECT_THAT(game.errors(), IsEmpty());
}

TEST_F(CardManagers, OnlySavedProgressRemainsAfterARestart) {
    EXPECT_TRUE(SerializationPersistent::FileExists("PickACardPlayerSaveData.xml")) << "a new save file must be written at once";
    EXPECT_TRUE(SerializationPersistent::FileExists("PickACardStorySaveData.xml"));
    GlobalData::Get()->ActiveSelectedDeckId = "deck";
    cards().OnSelectHeroFinisher("spin");
    save().ActiveData.HeroPoints = 7;
    save().ActiveStoryData.CompletedStoryRun.push_back("VantorStory1");
    start();
    EXPECT_EQ(cards().GetSelectedHerDeckHeroFinisherCard("deck"), "kick") << "a choice that wasn't saved must be lost";
    GlobalData::Get()->ActiveSelectedDeckId = "deck";
    cards().OnSelectHeroFinisher("spin");
    save().ActiveData.HeroPoints = 7;
    save().ActiveStoryData.CompletedStoryRun.push_back("VantorStory1");
    save().Save();
    start();
    EXPECT_EQ(save().ActiveData.HeroPoints, 7);
    EXPECT_THAT(save().ActiveStoryData.CompletedStoryRun, ElementsAre("VantorStory1"));
    EXPECT_EQ(cards().LoadPlayerHeroDeck("deck")->GetSelectedHeroFinisherCard()->CardId(), "spin");
}

// The two save files are independent: if one can't be read, the other one isn't affected.
TEST_F(CardManagers, SaveFileThatCantBeReadIsNotOverwritten) {
    save().ActiveData.HeroPoints = 7;
    save().ActiveStoryData.VantorPlayed = 2;
    save().Save();
    background().finish();
    auto path = SerializationPersistent::AddFullPath("PickACardPlayerSaveData.xml");
    std::filesystem::remove(lastCopy(path));
    std::optional<UnreadableFile> trouble(std::in_place, path);
    start();
    EXPECT_TRUE(save().ActiveData.GetHeroDeck("deck")) << "players must have cards even if their save file can't be read";
    ++save().ActiveStoryData.VantorPlayed;
    save().AddSecondsPlayed(1);
    trouble.reset();
    start();
    EXPECT_EQ(save().ActiveData.HeroPoints, 7);
    EXPECT_EQ(save().ActiveStoryData.VantorPlayed, 3);
}

TEST_F(CardManagers, PlayerSaveDataCanBeUsedWithoutTheDesignerDataManager) {
    managers->destroyNow();
    std::filesystem::remove_all(SerializationPersistent::AddFullPath(""));
    auto alone = game.add("<object name='Managers'><PickACardPlayerSaveDataManager/></object>");
    EXPECT_TRUE(save().ActiveData.GetHeroDeck("deck"));
    EXPECT_EQ(save().ActiveData.HeroUnlockedStatus.size(), 1u);
    alone->destroyNow();
}

TEST_F(CardManagers, CardsWithALevelThatDoesNotExistAreLeftOutOfTheDeck) {
    save().ActiveData.GetHeroDeck("deck")->AdverbLevels["boldly"] = 2;
    EXPECT_THAT(ids(cards().GetRuntimeAdverbCardsList("deck")), ElementsAre("hidden"));
    EXPECT_THAT(ids(cards().GetRunTimeAdverbsCardList()), ElementsAre("hidden"));
    EXPECT_EQ(cards().LoadPlayerHeroDeck("unknown"), nullptr);
    EXPECT_THAT(game.errors(), ElementsAre("There is no hero deck 'unknown'"));
}

TEST_F(CardManagers, DeckHasAnActionEvenIfAllItsLevelsAreUnknown) {
    for (auto& [id, level] : save().ActiveData.GetHeroDeck("deck")->ActionLevels) level = 99;
    EXPECT_TRUE(cards().GetRuntimeActionCardsList("deck").empty());
    EXPECT_FALSE(cards().LoadPlayerHeroDeck("deck")->GetCardList(NASCardType::Action).empty());
}

TEST_F(CardManagers, ABrokenTableIsReportedAndTheOthersLoad) {
    game.write("XML/NAS_PAC/NASTargetCards.xml", "<TargetCardCollection><CardCollection>");
    PickACardDesignerDataManager::Get()->LoadDesignerData();
    EXPECT_TRUE(PickACardDesignerDataManager::Get()->TargetsCollection.CardCollection.empty());
    EXPECT_EQ(PickACardDesignerDataManager::Get()->HeroDecksCollection.QuenorHeroDecks.size(), 1u);
    EXPECT_THAT(game.errors(), SizeIs(1));
}

TEST_F(CardManagers, NarrativeCardsOfARunHaveDifferentCountdowns) {
    NarrativeCardsCollection narratives;
    auto record = std::make_shared<NarrativeCard>("kettle");
    record->MaxCountDown = 50;
    narratives.CardCollection["kettle"] = record;
    writeTable(narratives);
    PickACardDesignerDataManager::Get()->LoadDesignerData();
    MastermindRun run("run");
    run.NarativeCardId = "kettle";
    run.NarativeCardAmount = 20;
    std::set<int> countdowns;
    for (auto& c : cards().LoadRuntimeNarativeCards(run)) countdowns.insert(c->RoundsLeftToBoom);
    EXPECT_GT(countdowns.size(), 1u);
    run.NarativeCardId = "gone";
    EXPECT_THAT(cards().LoadRuntimeNarativeCards(run), IsEmpty());
}

}
}
