// Tests the popups of runs through their buttons, and saves their pictures in build/pictures/.
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardRunTimeDataManager.h"
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/NAS_PickACard/View/Popups/UnlockPopups.h"
#include "game/kernel/Manager.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "game/ui/UIPopupBase.h"
#include "tests/NAS_PickACard/CardsInPlay.h"
#include "tests/TestGame.h"

namespace Tarnwick::NASPickACard::GamePlay {

using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;

struct RunPopupsTest : testing::Test {
    TestGame game{"03_Audio", "05_GlobalManagers"};
    Ref<Object> view = game.add(R"(<object name="View" at="fill"><Canvas order="100"/><template from="Prefabs/UI/Popups/RunPopups"/></object>)");
    std::vector<std::string> called;
    Action callback(const std::string& what) { return {view.get(), [this, what] { called.push_back(what); }}; }
    IRunPopups& popups() { return *manager<IRunPopups>(); }
    std::string deckId() const {
        return Controller::PickACardDesignerDataManager::Get()->HeroDecksCollection.GetNoneFTUHeroDeck(QuenorHeroID::tovira)->UniqueDeckId;
    }
    CardList actions() const {
        auto all = Controller::PickACardRunTimeDataManager::Get()->GetRuntimeActionCardsList(deckId());
        return {all.begin(), all.end()};
    }
};

TEST_F(RunPopupsTest, SuccessPopupClosesByItselfAndCallsBackOnce) {
    popups().ShowSuccess("Stop the thief!", "Chapter Complete (2/3)", callback("closed"));
    game.run(1.2);
    game.picture("run-success");
    EXPECT_TRUE(game.sees("Stop the thief!"));
    EXPECT_TRUE(game.Player::find("FromPim") || game.Player::find("FromADuck")) << "somebody must cheer";
    game.tap("ContinueButton");
    EXPECT_EQ(called, std::vector<std::string>{"closed"});
    popups().ShowSuccess("Find the cat!", "Chapter Complete (3/3)", callback("again"));
    game.run(2.9);
    EXPECT_EQ(called.size(), 1u);
    for (int i = 0; i < 12 && called.size() == 1; ++i) game.frames();
    EXPECT_EQ(called.back(), "again");
    EXPECT_TRUE(game.sees("Find the cat!")) << "a comic can follow in the next frame. Players mustn't see the street before it";
    game.frames();
    EXPECT_FALSE(game.sees("Find the cat!"));
    game.run(4);
    EXPECT_EQ(called.size(), 2u);
}

TEST_F(RunPopupsTest, FailPopupOffersRetryAndMap) {
    popups().ShowFail("NEARLY_PAIR", callback("retry"), callback("map"));
    game.run(1.2);
    game.picture("run-fail");
    game.tap("RetryButton");
    popups().ShowFail("", callback("retry"), callback("map"));
    game.run(1);
    game.tap("MapButton");
    EXPECT_EQ(called, (std::vector<std::string>{"retry", "map"}));
}

TEST_F(RunPopupsTest, GameContinuesAsIfThePlayerHadAnsweredIfAPopupIsMissing) {
    for (auto& popup : view->findAllBelow<UIPopupBase>(Find::All)) popup->object().destroyNow();
    popups().ShowSuccess("Stop the thief!", "", callback("won"));
    popups().ShowFail("", callback("retry"), callback("map"));
    popups().ShowUnlockedCards(actions(), callback("taken"));
    popups().ShowCardUpgrade(actions(), callback("home"));
    EXPECT_EQ(called, (std::vector<std::string>{"won", "map", "taken", "home"}));
}

TEST_F(RunPopupsTest, NewCardsAreShownUntilThePlayerContinues) {
    auto cards = actions();
    popups().ShowUnlockedCards({cards[0], nullptr, cards[1]}, callback("taken"));
    game.run(2);
    game.picture("run-unlocked");
    EXPECT_TRUE(game.sees("New cards!"));
    game.tap("ContineButton");
    popups().ShowUnlockedCards({cards[2]}, callback("taken"));
    game.run(2);
    EXPECT_TRUE(game.sees("A new card!"));
    EXPECT_EQ(called, std::vector<std::string>{"taken"});
}

TEST_F(RunPopupsTest, FinisherPopupOffersTheDeckOrContinuing) {
    auto finishers = Controller::PickACardRunTimeDataManager::Get()->GetRuntimeHeroFinisherCardsList(deckId());
    auto popup = view->findBelow<View::VARORAUnlockHeroFinisherCard>(Find::All);
    for (auto button : {"DeckButton", "ContineButton"}) {
        popup->SetUpActions(callback("deck"), callback("on"));
        popup->Show();
        popup->SetUp({finishers.back()});
        game.run(2);
        game.picture("run-trick");
        game.tap(button);
    }
    EXPECT_EQ(called, (std::vector<std::string>{"deck", "on"}));
}

TEST_F(RunPopupsTest, PowerUpPopupClosesOnlyAfterACardIsChosen) {
    auto cards = actions();
    InPlay<RuntimeCardBase> chosen;
    ActionOf<InPlay<RuntimeCardBase>> choose{view.get(), [&](InPlay<RuntimeCardBase> card) { chosen = card; }};
    auto effect = heroEffect("Hero_Effect_PowerUp", 2);
    popups().ShowPowerUp(cards, effect, choose);
    game.run(2.5);
    game.tap(cards[1]->CardId());
    game.run(1);
    EXPECT_TRUE(game.sees("is stronger!"));
    game.picture("run-power-up");
    game.tap("ContineButton");
    game.run(0.5);
    EXPECT_EQ(chosen, cards[1]);
    chosen = nullptr;
    popups().ShowPowerUp(cards, effect, choose);
    game.run(2.5);
    game.tap("ContineButton");                                 // has no effect, because no card is chosen yet
    game.run(0.5);
    EXPECT_EQ(chosen, nullptr);
    EXPECT_TRUE(game.sees("Power up!"));
}

// Two cards can get weaker one after the other, in the same popup.
TEST_F(RunPopupsTest, TwoPowerDownsAreShownOneAfterTheOther) {
    auto cards = actions();
    popups().ShowPowerDown(cards, cards[0], {view.get(), [&] { popups().ShowPowerDown(cards, cards[1], callback("over")); }});
    game.run(1.5);
    game.picture("run-power-down");
    game.tap("ContineButton");
    game.run(1.5);
    game.tap("ContineButton");
    EXPECT_EQ(called, std::vector<std::string>{"over"});
}

TEST_F(RunPopupsTest, OneCardIsUpgradedAndTheFirstUpgradeGivesAFullLevel) {
    using enum OnBoardingEventUniqueId;
    MarkOnboardingDone(CardUpgradePopUp);                      // otherwise the narrator would explain the popup first
    VARORARunManager::Get()->ActiveHeroDeckId = deckId();
    auto& deck = *PickACardPlayerSaveDataManager::Get()->ActiveData.GetHeroDeck(deckId());
    auto cards = actions();
    cards.resize(5);
    auto level = [&](int i) { return deck.ActionLevels[cards[std::size_t(i)]->CardId()]; };
    auto points = [&](int i) { return deck.ActionEXP[cards[std::size_t(i)]->CardId()]; };

    popups().ShowCardUpgrade(cards, callback("ok"));
    game.run(1);                                               // the card in the middle is face up, but the last one isn't
    game.picture("run-upgrade-0");
    for (int i = 0; i < 10; ++i) {             // quick taps, for example of a player who still continues the comic before
        game.tap(Vector2(960, 560));
        game.run(0.15);
    }
    for (int i = 0; i < 5; ++i) EXPECT_EQ(level(i), 0) << "no word can be chosen before the player has seen all of them";
    game.picture("run-upgrade-1");
    game.tap("ContineButton");
    EXPECT_TRUE(called.empty());
    game.run(0.6);
    int before = level(2);
    game.tap(cards[2]->CardId());
    game.run(0.1);
    EXPECT_EQ(level(2), before + 1);
    EXPECT_EQ(points(2), 0);
    game.run(0.3);
    game.picture("run-upgrade-2");
    game.tap(cards[1]->CardId());                              // has no effect, because a card was already chosen
    game.run(8);
    EXPECT_EQ(level(1), 0);
    game.picture("run-upgrade-3");
    game.tap("ContineButton");
    EXPECT_EQ(called, std::vector<std::string>{"ok"});

    popups().ShowCardUpgrade(cards, callback("ok"));
    game.run(1.5);
    for (int i = 0; i < 20 && level(1) == 0; ++i) {            // players who tap quickly and never pause can choose a word, too
        game.tap(cards[1]->CardId());
        game.run(0.1);
    }
    EXPECT_EQ(level(1), 1);                                    // the first level needs no points
    popups().ShowCardUpgrade(cards, callback("ok"));
    game.run(2.5);
    game.tap(cards[2]->CardId());
    game.run(0.1);
    EXPECT_EQ(level(2), before + 1); // unchanged, because only the very first upgrade brings enough points for a level
    EXPECT_EQ(points(2), 1);
    game.run(8);
    game.tap("ContineButton");
    EXPECT_EQ(called.size(), 2u) << "only the last popup's handler must be called";
}

TEST_F(RunPopupsTest, UpgradePopupWithoutCardsCanBeClosedAtOnce) {
    MarkOnboardingDone(OnBoardingEventUniqueId::CardUpgradePopUp);
    popups().ShowCardUpgrade({}, callback("ok"));
    game.run(1);
    game.tap("ContineButton");
    EXPECT_EQ(called, std::vector<std::string>{"ok"});
}

TEST_F(RunPopupsTest, FoundPieceIsCountedAndTheSixthCompletesTheComic) {
    MarkOnboardingDone(OnBoardingEventUniqueId::FirstCollectable);
    auto& comic = *PickACardPlayerSaveDataManager::Get()->ActiveData.PlayerCollectableController.GetCollectableInfo("Collectable_Tovira1");
    auto find = [&] {
        manager<ICollectableFound>()->ShowFoundCollectable("Collectable_Tovira1");
        comic.PieceCollected();
    };
    comic.CollectedPieces = 1;
    find();
    EXPECT_TRUE(game.sees("Pieces Collected: 1"));
    game.run(1);
    game.picture("run-found-1");
    game.run(1);
    EXPECT_TRUE(game.sees("Pieces Collected: 2"));
    game.run(3);
    EXPECT_FALSE(game.sees("Pieces Collected"));
    comic.CollectedPieces = 5;
    find();
    game.run(2);
    game.picture("run-found-2");
    EXPECT_TRUE(game.sees("Comic Complete"));
    EXPECT_THAT(game.errors(), testing::Each(testing::HasSubstr("VelmoUIManager")));          // the scenes of this test have none
}

TEST_F(RunPopupsTest, FirstComicPieceIsShownUntilTheNarratorHasExplainedIt) {
    instantiate(loadTemplate("Prefabs/UI/Popups/NarrativePopUp"), view);
    auto saves = PickACardPlayerSaveDataManager::Get();
    Model::NarrativeDialogData call;
    call.Sentences = {"Psst!"};
    Narrate(call, {.isAside = true});
    game.run(1);
    manager<ICollectableFound>()->ShowFoundCollectable("Collectable_Kestro2");
    saves->ActiveData.PlayerCollectableController.GetCollectableInfo("Collectable_Kestro2")->PieceCollected();
    game.run(1);
    EXPECT_FALSE(game.sees("Psst!")) << "the narrator would cover the comic";
    game.run(8);
    game.picture("run-found-first");
    EXPECT_TRUE(game.sees("Pieces Collected: 1"));
    for (int taps = 0; taps < 3; ++taps, game.run(4)) game.tap(Vector2{960, 1000});
    EXPECT_FALSE(game.sees("Pieces Collected"));
    EXPECT_TRUE(saves->ActiveData.PlayerCollectableController.FirstCollectable);
}

}
