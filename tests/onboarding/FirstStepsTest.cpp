// The guided first play, in the real game.
#include "engine/screen/Dropdown.h"
#include "engine/screen/Screen.h"
#include "engine/space/NavigationMesh.h"
#include "engine/system/Files.h"
#include "game/Launch.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/Play/EventController.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/Manager.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/minigames/synonyms/WordMiniGameManager.h"
#include "game/nas/controller/NASController.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/onboarding/OnboardingManager.h"
#include "game/onboarding/main_tutorial/OnboardingNASEvent.h"
#include "game/onboarding/main_tutorial/OnboardingTraversalEvent.h"
#include "game/onboarding/main_tutorial/OnboardingWordUnlockEvent.h"
#include "game/persistence/Serialization.h"
#include "game/ui/UIPopupBase.h"
#include "game/world/player/VelmoPlayerController.h"
#include "game/world/tokens/TokenManager.h"
#include "game/world/view/RadarManager.h"
#include "game/world/view/VelmoTraversalScreen.h"
#include "tests/Child.h"
#include "tests/Deeds.h"
#include "tests/WildHands.h"
#include <map>
#include <set>

namespace {

using Tarnwick::NAS::NASController;

struct FirstSteps : testing::Test {
    TestGame game;

    FirstSteps() {
        game.part<Shortcut>().mode = GameContextId::OnboardingTraversal;
        game.load("01_Main");
        arrive("OnboardingTraversal");
        game.run(5);
    }
    void arrive(const std::string& mode) {
        for (int i = 0; i < 120 && !isIn(mode); ++i) game.run(0.5);
        for (int i = 0; i < 20 && LoadingScreen::Get()->IsLoading(); ++i) game.run(0.5);
        ASSERT_TRUE(isIn(mode)) << "but in " << currentMode();
    }
    void go(GameContextId mode) {
        GameContextManager::Get()->ChangeContext(mode);
        arrive(std::string(nameOf(mode)));
    }
    static PlayerProfile& profile() { return UserSaveDataManager::Get()->ActiveProfile(); }
    static PlayerProfile stored() { return Serialization::ReadFileFromXML<SaveData>("UserSaveData/GeneralSaveData.xml").Slot.at(0); }

    // Somebody who can't read: listens, and does what the hand shows. False: it shows nothing.
    bool followHand() {
        if (LoadingScreen::Get()->IsLoading()) {
            game.run(0.5);
            return true;
        }
        if (game.Player::find("Blocker")) {
            game.tap("Blocker");
            game.run(0.4);
            return true;
        }
        auto pointing = manager<Pointing>();
        bool isTap = pointing && pointing->gesture == Gesture::Tap, isDrag = pointing && pointing->gesture == Gesture::Drag;
        if ((!isTap && !isDrag) || !pointing->target || !pointing->target->isActive()) return false;
        auto placeOf = [](const Object& o) {
            auto at = screen().toScreen(o, o.transform.toWorld(Vector3(o.transform.rectangle().centre()))).value_or(Vector2{});
            return std::to_string(at.x) + "," + std::to_string(at.y);
        };
        auto from = placeOf(*pointing->target);
        if (isDrag) game.drag(from, placeOf(*pointing->to));
        else game.hold(from), game.letGo();
        game.run(1.2);
        return true;
    }
    static bool isIn(const std::string& mode) { return currentMode() == mode && !GameContextManager::Get()->IsMiddleOfContextChange(); }
};

TEST_F(FirstSteps, WhoGoesHomeLosesNothingAndEverythingIsSavedAgain) {
    auto tutorial = Onboarding::OnboardingManager::Get();
    ASSERT_TRUE(tutorial->IsOnboardingActive());
    GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
    for (int i = 0; i < 60 && !isIn("FrontEnd"); ++i) game.run(0.5);
    EXPECT_FALSE(tutorial->IsOnboardingActive());
    EXPECT_THAT(readFile(Serialization::AddFullPath("UserSaveData/GeneralSaveData.xml")), testing::HasSubstr("CompletedLevel"));
    tutorial->ResetOnboarding();               // and once more
    GameContextManager::Get()->ChangeContext(GameContextId::OnboardingTraversal);
    for (int i = 0; i < 60 && !isIn("OnboardingTraversal"); ++i) game.run(0.5);
    EXPECT_TRUE(isIn("OnboardingTraversal"));
    go(GameContextId::WordGame);               // the street isn't the only way home: a room that can't be opened leads there, too
    go(GameContextId::FrontEnd);
    EXPECT_FALSE(tutorial->IsOnboardingActive()) << "nothing would be saved any more";
}

TEST_F(FirstSteps, WildHandsFindAWayOut) {
    Deeds deeds(game);
    for (int round = 0; round < settingOr("ROUNDS", 3); ++round) {
        WildHands hands(game, unsigned(round + 1), 10);
        hands.stay = true;
        for (int i = 0; i < 90 && !isIn("FrontEnd"); ++i) hands.play(1);
        Child child(game, game, unsigned(round));
        child.frameRate = 10;
        child.choosesWell = true;
        EXPECT_TRUE(child.playUntil("FrontEnd", 3600)) << "round " << round << " in " << currentMode();
        EXPECT_TRUE(game.errors().empty()) << testing::PrintToString(game.errors());
        if (HasFailure()) return;
        Onboarding::OnboardingManager::Get()->ResetOnboarding();
        GameContextManager::Get()->ChangeContext(GameContextId::OnboardingTraversal);
        for (int i = 0; i < 60 && !isIn("OnboardingTraversal"); ++i) game.run(0.5);
    }
    EXPECT_GE(deeds.sentences(), 2) << deeds;
}

// Nor does the shop keep anybody, with one coin, with more or with none: neither who does what the hand shows, nor who presses Escape.
TEST_F(FirstSteps, WildHandsFindAWayOutOfTheShop) {
    int bought = 0;
    for (int round = 0; round < settingOr("ROUNDS", 6); ++round) {
        SCOPED_TRACE("round " + std::to_string(round));
        profile().UnlockedSynonyms.clear();
        Onboarding::OnboardingManager::Get()->ResetOnboarding();
        auto coins = TokenManager::Get();
        coins->SpendToken(coins->GetTokenCount());
        int given = (round + 1) % 3;
        for (int i = 0; i < given; ++i) coins->AddToken();
        go(GameContextId::WordGame);
        WildHands hands(game, unsigned(round + 1), 10);
        hands.stay = true;
        hands.play(15);
        for (int i = 0; i < 150 && isIn("WordGame"); ++i) {
            if (round % 2 || given == 0) game.press("Escape"), game.run(1);
            else if (!followHand()) game.tap(Vector2{960, 540}), game.run(0.5);            // a comic shows a word in use
        }
        bought += int(profile().UnlockedSynonyms.size());
        for (int i = 0; i < 40 && GameContextManager::Get()->IsMiddleOfContextChange(); ++i) game.run(0.5);
        EXPECT_NE(currentMode(), "WordGame");
        EXPECT_TRUE(game.errors().empty()) << testing::PrintToString(game.errors());
        if (HasFailure()) return;
    }
    EXPECT_GT(bought, 0);
}

TEST_F(FirstSteps, InTheShopTheHandShowsWhatIsSaid) {
    for (int i = 0; i < 2; ++i) TokenManager::Get()->AddToken();
    go(GameContextId::WordGame);
    int told = 0;
    for (int i = 0; i < 150 && isIn("WordGame"); ++i) {
        auto shown = manager<Pointing>() ? manager<Pointing>()->target : nullptr;
        if (shown && game.sees("The arrow up there")) {
            EXPECT_EQ(shown->name, "BackButton");
            ++told;
        }
        if (!followHand()) game.run(0.5);
    }
    EXPECT_GT(told, 0);
    EXPECT_FALSE(isIn("WordGame"));
}

struct Results : Target {
    std::vector<int> list;
    Results() { NASController::OnSuccessCondition.add(this, [this](int result) { list.push_back(result); }); }
};

// Its book shows what it means, too: who brings it there sees it in use, and comes back into the book.
TEST_F(FirstSteps, WhoTriesTheirFirstWordInItsBookIsLedOutAsWell) {
    TokenManager::Get()->AddToken();
    go(GameContextId::WordGame);
    for (int i = 0; i < 100 && !game.sees("My words"); ++i) if (!followHand()) game.run(0.5);
    game.run(2);
    game.hold("Seize");
    game.run(0.6);
    game.holdAt("Place");
    game.letGo();
    game.run(2);
    ASSERT_TRUE(game.sees("I'll seize"));
    for (int i = 0; i < 60 && isIn("WordGame"); ++i) {
        if (!game.sees("I'll seize") && followHand()) continue;
        game.tap(Vector2{960, 540});
        game.run(1);
    }
    EXPECT_FALSE(isIn("WordGame")) << testing::PrintToString(game.texts());
}

TEST_F(FirstSteps, WhoCannotReadFollowsTheHandToTheEnd) {
    Results results;
    Child child(game, game);
    bool isBedtime = false;
    for (int i = 0; i < 1500 && !isIn("FrontEnd"); ++i) {
        auto step = Onboarding::OnboardingManager::Get()->CurrentOnboardingProgress;
        isBedtime |= step == Onboarding::OnboardingProgress::SecondEventPostDazeState;
        if (followHand() || child.matchWords()) continue;
        if (isIn("OnboardingTraversal")) child.walkToEvent();
        else game.tap(Vector2{960, 540});      // turns a comic's page
        game.run(0.5);
    }
    EXPECT_TRUE(isIn("FrontEnd")) << "still in " << currentMode() << ": " << testing::PrintToString(game.texts());
    EXPECT_TRUE(isBedtime) << "the hand passes by the pillows, which are what the second event teaches";
    EXPECT_THAT(results.list, testing::ElementsAre(1, 1));
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

// Its rooms have no arrow back, and its matching game waits for the first word without end.
TEST_F(FirstSteps, EscapeLeadsBackFromEachStepOfASentence) {
    auto missions = Tarnwick::MissionSystem::MissionController::Get();
    bool isHeld = false;
    for (auto* seen : {"Noun_Object", "\"Let's go\"", "FirstWord"}) {
        missions->SetActiveEvent(missions->EventController().InstanceOf("O_001_A"));
        missions->StartActiveEvent();
        arrive("NASVersion01");
        for (int i = 0; i < 120 && !game.Player::find(seen); ++i) {
            auto hand = manager<Pointing>();
            isHeld |= hand && hand->blocks && hand->target && hand->target->name == "ObjectivesButton";
            if (!followHand()) game.tap(Vector2{960, 540}), game.run(0.5);
        }
        ASSERT_TRUE(game.Player::find(seen)) << seen;
        game.press("Escape");
        arrive("OnboardingTraversal");
        if (HasFatalFailure()) return;
        game.run(2);
    }
    EXPECT_TRUE(isHeld) << "while the list of wishes is explained, nothing else can be touched";
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

TEST_F(FirstSteps, WhoLosesTheFirstEventGoesOnToTheSecond) {
    Child child(game, game);
    child.choosesWell = true;
    ASSERT_TRUE(child.playUntil("NASVersion01", 200));
    for (int i = 0; i < 60 && !game.Player::find("Noun_Object"); ++i) game.tap(Vector2{960, 540}), game.run(0.5);
    for (int turn = 1; turn < 6; ++turn) NASController::Get()->RemoveNASTurns(1);
    for (int i = 0; i < 300 && isIn("NASVersion01"); ++i) {
        auto match = WordMiniGameManager::Get();
        if (!match || !match->IsRunning()) child.act();
        else if (game.Player::find("Blocker")) game.tap("Blocker"), game.run(0.5);
        else game.drag("FirstWord", "960,900"), game.run(5);                   // to no duck
    }
    arrive("OnboardingTraversal");
    EXPECT_EQ(Onboarding::OnboardingManager::Get()->CurrentOnboardingProgress, Onboarding::OnboardingProgress::SecondTraversal);
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

TEST_F(FirstSteps, ThePlayersOwnHeroComesBack) {
    auto heroes = HeroSettingsManager::Get();
    auto& cards = Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager::Get()->ActiveData;
    cards.HeroUnlockedStatus[QuenorHeroID::belvane] = true;
    go(GameContextId::FrontEnd);
    heroes->SetHero("belvane");
    Onboarding::OnboardingManager::Get()->ResetOnboarding();
    go(GameContextId::OnboardingTraversal);
    EXPECT_EQ(heroes->GetActiveHeroID(), HeroSettingsManager::DefaultHeroID);
    EXPECT_EQ(cards.CurrentSelectHero, QuenorHeroID::belvane) << "closed now, the map still knows who plays";
    go(GameContextId::FrontEnd);
    EXPECT_EQ(heroes->GetActiveHeroID(), "belvane");
    UserSaveDataManager::Get()->Save();
    EXPECT_EQ(stored().CurrentSelectedHeroID, "belvane");
}

// The word game was left half way before; it is open all the same, leads back to the street, and what was bought there is saved in the end.
TEST_F(FirstSteps, AWordThatIsBoughtOnTheWayIsKept) {
    auto tutorial = Onboarding::OnboardingManager::Get();
    tutorial->SetWordUnlockOnboardingState(Onboarding::OnboardingWordUnlockState::WordSelect);
    tutorial->ResetOnboarding();
    TokenManager::Get()->AddToken();
    go(GameContextId::WordGame);
    for (int i = 0; i < 60 && profile().UnlockedSynonyms.empty(); ++i) if (!followHand()) game.run(0.5);
    EXPECT_THAT(profile().UnlockedSynonyms, testing::ElementsAre("Seize")) << "the hand leads to its shelf, and to this one";
    for (int i = 0; i < 8 && isIn("WordGame"); ++i) {
        game.press("Escape");
        game.run(2);
    }
    arrive("OnboardingTraversal");
    EXPECT_TRUE(tutorial->IsOnboardingActive());
    go(GameContextId::FrontEnd);
    UserSaveDataManager::Get()->Save();
    EXPECT_THAT(stored().UnlockedSynonyms, testing::SizeIs(1));
    EXPECT_EQ(stored().CollectedTokens, 0);
    EXPECT_EQ(stored().OnboardingWordUnlockState, "Done");
}

TEST_F(FirstSteps, ForecourtAndShopAreClosedUntilTheFirstEventIsOver) {
    auto farthest = [] { return NavigationMesh::current()->way({-5, 0, 0}, {0, 0, 14}, 15).back(); };
    EXPECT_LT(farthest().z, 7);
    EXPECT_NEAR(farthest().x, 0, 2) << "who runs at the tower comes to the barrier";
    profile().FirstTokenCollected = true;
    VelmoTraversalScreen::Current()->OnClickToken();
    game.run(1);
    EXPECT_TRUE(isIn("OnboardingTraversal"));
    go(GameContextId::FrontEnd);
    auto tutorial = Onboarding::OnboardingManager::Get();
    tutorial->ResetOnboarding();
    tutorial->CurrentOnboardingProgress = Onboarding::OnboardingProgress::SecondTraversal;
    go(GameContextId::OnboardingTraversal);
    EXPECT_NEAR(farthest().z, 14, 0.6);
    VelmoTraversalScreen::Current()->OnClickToken();
    arrive("WordGame");
}

// The lessons come where the hero runs by, one after the other, and the radar with its own. The hero stands still for them.
TEST_F(FirstSteps, WhoRunsOnWaitsForTheStickAndTheRadar) {
    using enum Onboarding::OnboardingTraversalEventStateIDs;
    auto walk = Onboarding::OnboardingTraversalEvent::Get();
    auto hero = Tarnwick::PlayerController::VelmoPlayerController::Get();
    auto isRadarSeen = [] { return RadarManager::Get()->InformationHolder_->isActive(); };
    EXPECT_FALSE(isRadarSeen());
    EXPECT_EQ(walk->CurrentState(), TapToMove);
    std::map<std::string, int> seen{{"You can steer with this", 0}, {"It shows who waits", 0}};
    std::set<Onboarding::OnboardingTraversalEventStateIDs> states;
    game.hold("1700,330");
    for (int i = 0; i < 160 && (states.size() < 3 || walk->CurrentState() != Hidden); ++i) {
        if (walk->CurrentState() != Hidden) states.insert(walk->CurrentState());
        for (auto& [line, halves] : seen) halves += game.sees(line);
        auto here = hero->GetPosition();
        bool isTaught = bool(game.Player::find("Blocker"));
        game.run(0.5);
        float way = (hero->GetPosition() - here).length();
        if (isTaught) EXPECT_LT(way, 0.6f) << "runs off in the middle of a lesson";
        else if (way > 0.1f) continue;
        game.letGo();
        game.hold("1700,330");                 // which leads on, once the line is written
    }
    game.letGo();
    EXPECT_THAT(states, testing::IsSupersetOf({TapToMove, JoystickToggle, MinimapState}));
    for (auto& [line, halves] : seen) EXPECT_GE(halves, 1) << line;
    EXPECT_TRUE(isRadarSeen());
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

TEST_F(FirstSteps, TheQuestionWhetherToLeaveLiesOverWhoSpeaks) {
    game.press("Escape");                      // while Pim speaks
    game.run(3.5);
    auto title = game.Player::find("\"SKIP TRAINING?\""), line = game.Player::find("\"Pim\"");
    ASSERT_TRUE(title && line);
    EXPECT_GT(title->findAbove<UIPopupBase>()->object().siblingIndex(), line->findAbove<UIPopupBase>()->object().siblingIndex());
    game.press("Escape");                      // no
    game.run(0.5);
    EXPECT_FALSE(game.sees("SKIP TRAINING?"));
    EXPECT_TRUE(game.sees("The thief took my shoe!")) << "the answer has turned Pim's page";
    EXPECT_TRUE(isIn("OnboardingTraversal"));
}

TEST_F(FirstSteps, WhatCoinsAreForLiesOverWhoSpeaks) {
    while (game.Player::find("Blocker")) followHand();
    Onboarding::OnboardingTraversalEvent::Get()->ChangeState(Onboarding::OnboardingTraversalEventStateIDs::JoystickMove);
    game.wait("\"Pim\"");
    game.tap("TokenButton");                   // before the first coin
    game.run(1);
    auto title = game.Player::find("\"Look out for coins!\""), line = game.Player::find("\"Pim\"");
    ASSERT_TRUE(title && line);
    EXPECT_GT(title->findAbove<UIPopupBase>()->object().siblingIndex(), line->findAbove<UIPopupBase>()->object().siblingIndex());
    game.press("Escape");
    game.run(0.5);
    EXPECT_FALSE(game.sees("Look out for coins!"));
}

TEST_F(FirstSteps, TestersGoToAnyOfThem) {
    game.load("DeveloperTools");
    game.run(0.5);
    auto list = game.scenes.find("TutorialStates")->get<Dropdown>();
    auto go = [&](auto event, const std::string& step, auto state) {
        auto isThere = [=] { return event->CurrentState() == state; };
        for (std::size_t i = 0; i < list->options().size(); ++i) if (list->options()[i]->text == step) list->choose(int(i));
        game.press("F3");
        game.run(0.2);
        game.tap("TutorialStep");
        for (int i = 0; i < 120 && !isThere(); ++i) game.run(0.5);
        EXPECT_TRUE(isThere()) << step;
        game.run(2);
    };
    using namespace Onboarding;
    go(OnboardingNASEvent::Get(), "Sentence: GrabMercenary", OnboardingNASEventStateIDs::GrabMercenary);
    EXPECT_EQ(OnboardingManager::Get()->EventID, "O_001_B");
    go(OnboardingWordUnlockEvent::Get(), "Word: PowerWordTap", OnboardingWordUnlockEventStateIDs::PowerWordTap);
    go(OnboardingTraversalEvent::Get(), "Walk: MinimapState", OnboardingTraversalEventStateIDs::MinimapState);
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

TEST_F(FirstSteps, WhoSkipsThemGetsTheirOwnHeroBack) {
    auto heroes = HeroSettingsManager::Get();
    go(GameContextId::FrontEnd);
    heroes->SetHero("belvane");
    Onboarding::OnboardingManager::Get()->ResetOnboarding();
    go(GameContextId::OnboardingTraversal);
    Onboarding::OnboardingManager::Get()->CompleteOnboarding();                // as testers do
    go(GameContextId::FrontEnd);
    EXPECT_EQ(heroes->GetActiveHeroID(), "belvane");
}

TEST_F(FirstSteps, AnEventThatWasLeftIsExplainedAgain) {
    using Onboarding::OnboardingProgress;
    auto tutorial = Onboarding::OnboardingManager::Get();
    Child child(game, game);
    child.choosesWell = true;
    for (auto [walk, event] : {std::pair(OnboardingProgress::FirstTraversal, OnboardingProgress::FirstEvent),
             {OnboardingProgress::SecondTraversal, OnboardingProgress::SecondEventPreDazeState}}) {
        for (int round = 0; round < 2; ++round) {
            ASSERT_EQ(tutorial->CurrentOnboardingProgress, walk);
            ASSERT_TRUE(child.playUntil("NASVersion01", 200));
            for (int i = 0; i < 60 && !game.Player::find("Noun_Object"); ++i) game.tap(Vector2{960, 540}), game.run(0.5);
            game.run(2);
            EXPECT_EQ(tutorial->CurrentOnboardingProgress, event);
            EXPECT_TRUE(game.Player::find("Blocker")) << "nobody explains it";
            if (round == 1 && walk == OnboardingProgress::FirstTraversal) break;
            NASController::Get()->QuitEvent();
            arrive("OnboardingTraversal");
        }
        if (walk != OnboardingProgress::FirstTraversal) break;
        ASSERT_TRUE(child.playUntil("OnboardingTraversal", 900));
    }
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

}
