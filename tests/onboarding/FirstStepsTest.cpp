// Tests the guided first play (see OnboardingManager.h) in the real game.
#include "engine/screen/Dropdown.h"
#include "engine/screen/Puppet.h"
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
#include "game/world/pedestrians/PedestrianController.h"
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

    // Plays one step like a child who can't read: taps the narrator's text away, or does what the pointing hand shows. Returns false if
    // there is nothing to do.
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

TEST_F(FirstSteps, LeavingEndsTheTutorialSoThatProgressIsSavedAgain) {
    auto tutorial = Onboarding::OnboardingManager::Get();
    ASSERT_TRUE(tutorial->IsOnboardingActive());
    GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
    for (int i = 0; i < 60 && !isIn("FrontEnd"); ++i) game.run(0.5);
    EXPECT_FALSE(tutorial->IsOnboardingActive());
    EXPECT_THAT(readFile(Serialization::AddFullPath("UserSaveData/GeneralSaveData.xml")), testing::HasSubstr("CompletedLevel"));
    tutorial->ResetOnboarding();               // starts the tutorial again
    GameContextManager::Get()->ChangeContext(GameContextId::OnboardingTraversal);
    for (int i = 0; i < 60 && !isIn("OnboardingTraversal"); ++i) game.run(0.5);
    EXPECT_TRUE(isIn("OnboardingTraversal"));
    // The tutorial can also be left from other modes than the street: for example, a room that can't be opened leads to the front end.
    go(GameContextId::WordGame);
    go(GameContextId::FrontEnd);
    EXPECT_FALSE(tutorial->IsOnboardingActive()) << "otherwise nothing would be saved any more";
}

TEST_F(FirstSteps, WildTouchesDontPreventFinishingTheTutorial) {
    Deeds deeds(game);
    for (int round = 0; round < settingOr("ROUNDS", 3); ++round) {
        WildHands hands(game, unsigned(round + 1), 10);
        hands.neverGoesBack = true;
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

// The player must be able to leave the word shop with any number of coins, both by following the pointing hand and by pressing Escape.
TEST_F(FirstSteps, WildTouchesDontPreventLeavingTheShop) {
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
        hands.neverGoesBack = true;
        hands.play(15);
        for (int i = 0; i < 150 && isIn("WordGame"); ++i) {
            if (round % 2 || given == 0) game.press("Escape"), game.run(1);
            else if (!followHand()) game.tap(Vector2{960, 540}), game.run(0.5); // taps through the comic that shows a word in use
        }
        bought += int(profile().UnlockedSynonyms.size());
        for (int i = 0; i < 40 && GameContextManager::Get()->IsMiddleOfContextChange(); ++i) game.run(0.5);
        EXPECT_NE(currentMode(), "WordGame");
        EXPECT_TRUE(game.errors().empty()) << testing::PrintToString(game.errors());
        if (HasFailure()) return;
    }
    EXPECT_GT(bought, 0);
}

TEST_F(FirstSteps, PointingHandInTheWordShopShowsWhatTheNarratorExplains) {
    for (int i = 0; i < 2; ++i) TokenManager::Get()->AddToken();
    go(GameContextId::WordGame);
    std::set<std::string> explained;
    for (int i = 0; i < 150 && isIn("WordGame"); ++i) {
        auto shown = manager<Pointing>() ? manager<Pointing>()->target : nullptr;
        for (auto [words, button] : {std::pair("The arrow takes your word", "BackButton"), std::pair("The coin takes you back", "ToShop")})
            if (shown && game.sees(words)) {
                EXPECT_EQ(shown->name, button);
                explained.insert(button);
            }
        if (!followHand()) game.run(0.5);
    }
    EXPECT_TRUE(explained.contains("ToShop"));
    EXPECT_FALSE(isIn("WordGame"));
}

// The hero acts out what the chosen word means. Children who can't read need this to find the right picture.
TEST_F(FirstSteps, NarratorOfTheWordShopDoesNotCoverTheHero) {
    game.openWindow(1440, 1080);
    TokenManager::Get()->AddToken();
    go(GameContextId::WordGame);
    for (int i = 0; i < 40 && !game.sees("It means nearly"); ++i) if (!followHand()) game.run(0.5);
    ASSERT_TRUE(game.sees("It means nearly"));
    game.run(3);
    auto edge = [](Ref<Object> object, std::size_t corner) { return object->transform.worldCorners()[corner].x; };
    auto page = game.scenes.find("WordGameMainUI"), hero = page->find("Stage/Hero");
    EXPECT_LT(edge(game.scenes.find("NarrativePopUp")->find("Root/Bottom/Bubble/Text"), 2), edge(hero, 0));
    EXPECT_LT(edge(hero, 2), edge(page, 2));
    for (int i = 0; i < 40 && !game.sees("It is yours!"); ++i) if (!followHand()) game.run(0.5);
    ASSERT_TRUE(game.sees("It is yours!"));
    EXPECT_FALSE(hero->isActive()) << "the button of the word book is where the hero stood, and the narrator covers the other place";
}

struct Results : Target {
    std::vector<int> list;
    Results() { NASController::OnSuccessCondition.add(this, [this](int result) { list.push_back(result); }); }
};

// In the word book, players can drag a word to a place that starts a comic with this word. After the comic, the book is open again.
TEST_F(FirstSteps, PointingHandLeadsOutOfTheWordShopAfterAWordWasTriedInTheBook) {
    TokenManager::Get()->AddToken();
    go(GameContextId::WordGame);
    for (int i = 0; i < 100 && !game.sees("My words"); ++i) if (!followHand()) game.run(0.5);
    game.run(2);
    game.hold("Seize");
    game.run(0.6);
    game.dragTo("Place");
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

TEST_F(FirstSteps, FollowingThePointingHandCompletesTheTutorial) {
    Results results;
    Child child(game, game);
    bool hasHenchmanSlept = false;
    for (int i = 0; i < 1500 && !isIn("FrontEnd"); ++i) {
        auto step = Onboarding::OnboardingManager::Get()->CurrentOnboardingProgress;
        if (step == Onboarding::OnboardingProgress::SecondEventPostDazeState && !hasHenchmanSlept) {
            hasHenchmanSlept = true;
            EXPECT_EQ(NASController::Get()->GetObjectData("HENCHMAN_ONBOARDING_1")->CurrentState->StateID, "Dazed");
        }
        if (followHand() || child.matchWords()) continue;
        if (isIn("OnboardingTraversal")) child.walkToEvent();
        else game.tap(Vector2{960, 540});      // turns a comic's page
        game.run(0.5);
    }
    EXPECT_TRUE(isIn("FrontEnd")) << "still in " << currentMode() << ": " << testing::PrintToString(game.texts());
    EXPECT_TRUE(hasHenchmanSlept) << "the henchman must fall asleep, because that is what the second event teaches";
    EXPECT_THAT(results.list, testing::ElementsAre(1, 1));
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

// Escape must always work, because the tutorial's rooms have no back button, and its word game waits for the first word without a time
// limit.
TEST_F(FirstSteps, EscapeLeadsToTheStreetFromEachStepOfASentence) {
    auto missions = Tarnwick::MissionSystem::MissionController::Get();
    bool isListExplained = false;
    for (auto* seen : {"Noun_Object", "\"Let's go\"", "FirstWord"}) {
        missions->SetActiveEvent(missions->EventController().InstanceOf("O_001_A"));
        missions->StartActiveEvent();
        arrive("NASVersion01");
        for (int i = 0; i < 120 && !game.Player::find(seen); ++i) {
            auto hand = manager<Pointing>();
            isListExplained |= hand && hand->blocks && hand->target && hand->target->name == "ObjectivesButton";
            if (!followHand()) game.tap(Vector2{960, 540}), game.run(0.5);
        }
        ASSERT_TRUE(game.Player::find(seen)) << seen;
        game.press("Escape");
        arrive("OnboardingTraversal");
        if (HasFatalFailure()) return;
        game.run(2);
    }
    EXPECT_TRUE(isListExplained) << "while the list of objectives is explained, only its button may be touchable";
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

TEST_F(FirstSteps, TutorialContinuesWithTheSecondWalkEvenIfTheFirstEventIsLost) {
    Child child(game, game);
    child.choosesWell = true;
    ASSERT_TRUE(child.playUntil("NASVersion01", 200));
    for (int i = 0; i < 60 && !game.Player::find("Noun_Object"); ++i) game.tap(Vector2{960, 540}), game.run(0.5);
    for (int turn = 1; turn < 6; ++turn) NASController::Get()->RemoveNASTurns(1);
    for (int i = 0; i < 300 && isIn("NASVersion01"); ++i) {
        auto match = WordMiniGameManager::Get();
        if (!match || !match->IsRunning()) child.act();
        else if (game.Player::find("Blocker")) game.tap("Blocker"), game.run(0.5);
        else game.drag("FirstWord", "960,900"), game.run(5);                   // drops the word beside the ducks, until the game is lost
    }
    arrive("OnboardingTraversal");
    EXPECT_EQ(Onboarding::OnboardingManager::Get()->CurrentOnboardingProgress, Onboarding::OnboardingProgress::SecondTraversal);
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

TEST_F(FirstSteps, PlayersOwnHeroIsRestoredAfterTheTutorial) {
    auto heroes = HeroSettingsManager::Get();
    auto& cards = Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager::Get()->ActiveData;
    cards.HeroUnlockedStatus[QuenorHeroID::belvane] = true;
    go(GameContextId::FrontEnd);
    heroes->SetHero("belvane");
    Onboarding::OnboardingManager::Get()->ResetOnboarding();
    go(GameContextId::OnboardingTraversal);
    EXPECT_EQ(heroes->GetActiveHeroID(), HeroSettingsManager::DefaultHeroID);
    EXPECT_EQ(cards.CurrentSelectHero, QuenorHeroID::belvane) << "if the game is closed now, the map must still show the player's own hero";
    go(GameContextId::FrontEnd);
    EXPECT_EQ(heroes->GetActiveHeroID(), "belvane");
    UserSaveDataManager::Get()->Save();
    EXPECT_EQ(stored().CurrentSelectedHeroID, "belvane");
}

// The player has left the word tutorial half way. The shop must still be open and lead back to the street. The bought word must be saved
// when the guided first play is over.
TEST_F(FirstSteps, WordBoughtDuringTheTutorialIsSaved) {
    auto tutorial = Onboarding::OnboardingManager::Get();
    tutorial->SetWordUnlockOnboardingState(Onboarding::OnboardingWordUnlockState::WordSelect);
    tutorial->ResetOnboarding();
    TokenManager::Get()->AddToken();
    go(GameContextId::WordGame);
    for (int i = 0; i < 60 && profile().UnlockedSynonyms.empty(); ++i) if (!followHand()) game.run(0.5);
    EXPECT_THAT(profile().UnlockedSynonyms, testing::ElementsAre("Seize")) << "the hand must lead to the right shelf and then to this word";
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

TEST_F(FirstSteps, TowerForecourtAndWordShopAreClosedUntilTheFirstEventIsOver) {
    auto farthest = [] { return NavigationMesh::current()->findPath({-5, 0, 0}, {0, 0, 14}, 15).back(); };
    EXPECT_LT(farthest().z, 7);
    EXPECT_NEAR(farthest().x, 0, 2) << "a hero who runs towards the tower must come to the barrier";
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

// The lessons begin one after the other, while the hero runs along the street. The hero must stand still during each lesson, and the radar
// must appear when the lesson about it begins.
TEST_F(FirstSteps, HeroStopsForTheJoystickAndRadarLessons) {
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
        for (auto& [line, halfSeconds] : seen) halfSeconds += game.sees(line);
        auto here = hero->GetPosition();
        bool isOnObstacle = hero->CurrentActionState() != Tarnwick::PlayerController::ActionState::Default;
        bool isTaught = game.Player::find("Blocker") && !isOnObstacle;         // a jump over the puddle isn't interrupted
        game.run(0.5);
        float way = (hero->GetPosition() - here).length();
        if (isTaught) EXPECT_LT(way, 0.6f) << "the hero must not run during a lesson";
        else if (way > 0.1f) continue;
        game.letGo();
        game.hold("1700,330");                 // touches again, which shows the next line once the current one is written
    }
    game.letGo();
    EXPECT_THAT(states, testing::IsSupersetOf({TapToMove, JoystickToggle, MinimapState}));
    for (auto& [line, halfSeconds] : seen) EXPECT_GE(halfSeconds, 1) << line;
    EXPECT_TRUE(isRadarSeen());
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

// Many players pull the joystick while Pim still explains it. This touch closes his text, and must steer like any other.
TEST_F(FirstSteps, FingerThatClosesTheTextAboutTheJoystickSteersWithIt) {
    for (int i = 0; i < 20 && game.Player::find("Blocker"); ++i) {
        game.tap(Vector2{660, 100});           // below the hero, who then doesn't run to the next lesson
        game.run(1);
    }
    auto hero = Tarnwick::PlayerController::VelmoPlayerController::Get();
    game.hold("660,100");                      // the hero follows a finger when the lesson begins
    game.run(0.2);
    Onboarding::OnboardingTraversalEvent::Get()->ChangeState(Onboarding::OnboardingTraversalEventStateIDs::JoystickToggle);
    game.run(1);
    game.letGo();
    game.run(5);
    ASSERT_TRUE(game.sees("You can steer with this"));
    float start = hero->GetPosition().x;
    game.hold("JoystickBase");
    game.run(0.1);
    game.dragTo("JoystickBase/Right");
    game.run(0.4);
    EXPECT_GT(hero->GetPosition().x, start + 1);
    game.letGo();
    game.run(0.2);
    start = hero->GetPosition().x;
    game.run(0.5);
    EXPECT_NEAR(hero->GetPosition().x, start, 0.1f);
}

// A hero who jumps over the puddle reaches the places of both lessons in one jump. The lesson about the radar hides the joystick, so it
// mustn't begin as soon as the player pulls the joystick.
TEST_F(FirstSteps, PulledJoystickMovesTheHeroBeforeTheRadarIsExplained) {
    auto hero = Tarnwick::PlayerController::VelmoPlayerController::Get();
    for (int i = 0; i < 40 && !game.sees("You can steer with this"); ++i) {
        game.hold("1700,330");
        game.run(1);
        game.letGo();
    }
    game.run(4);
    ASSERT_TRUE(game.sees("You can steer with this"));
    float start = hero->GetPosition().x;
    game.hold("JoystickBase");                 // closes the text, too
    game.run(0.1);
    game.dragTo("JoystickBase/Right");
    game.run(1);
    EXPECT_GT(hero->GetPosition().x, start + 3);
    game.run(3);
    EXPECT_TRUE(game.sees("It shows who waits"));
}

TEST_F(FirstSteps, PimIsNoPedestrianWhileHisShoeIsGone) {
    for (int i = 0; i < 2; ++i) {              // the pedestrians are chosen at random each time
        auto pedestrians = game.findAll<PedestrianController>();
        EXPECT_GE(pedestrians.size(), 9u);
        for (auto& one : pedestrians) EXPECT_NE(one->object().findBelow<Puppet>()->figure, "pim");
        go(GameContextId::FrontEnd);
        Onboarding::OnboardingManager::Get()->ResetOnboarding();
        go(GameContextId::OnboardingTraversal);
    }
}

TEST_F(FirstSteps, SkipPopupIsInFrontOfTheNarrator) {
    game.press("Escape");                      // while the narrator Pim speaks
    game.run(3.5);
    auto title = game.Player::find("\"SKIP TRAINING?\""), line = game.Player::find("\"Pim\"");
    ASSERT_TRUE(title && line);
    EXPECT_GT(title->findAbove<UIPopupBase>()->object().siblingIndex(), line->findAbove<UIPopupBase>()->object().siblingIndex());
    game.press("Escape");                      // closes the popup, which means "no"
    game.run(0.5);
    EXPECT_FALSE(game.sees("SKIP TRAINING?"));
    EXPECT_TRUE(game.sees("The thief took my shoe!")) << "closing the popup must not skip Pim's text";
    EXPECT_TRUE(isIn("OnboardingTraversal"));
}

TEST_F(FirstSteps, CoinExplanationIsInFrontOfTheNarrator) {
    while (game.Player::find("Blocker")) followHand();
    Onboarding::OnboardingTraversalEvent::Get()->ChangeState(Onboarding::OnboardingTraversalEventStateIDs::JoystickMove);
    game.wait("\"Pim\"");
    game.tap("TokenButton");                   // the player has no coin yet, so this explains what coins are for
    game.run(1);
    auto title = game.Player::find("\"Look out for coins!\""), line = game.Player::find("\"Pim\"");
    ASSERT_TRUE(title && line);
    EXPECT_GT(title->findAbove<UIPopupBase>()->object().siblingIndex(), line->findAbove<UIPopupBase>()->object().siblingIndex());
    game.press("Escape");
    game.run(0.5);
    EXPECT_FALSE(game.sees("Look out for coins!"));
}

TEST_F(FirstSteps, DeveloperToolsCanJumpToTutorialSteps) {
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

TEST_F(FirstSteps, PlayersOwnHeroIsRestoredIfTheTutorialIsSkipped) {
    auto heroes = HeroSettingsManager::Get();
    go(GameContextId::FrontEnd);
    heroes->SetHero("belvane");
    Onboarding::OnboardingManager::Get()->ResetOnboarding();
    go(GameContextId::OnboardingTraversal);
    Onboarding::OnboardingManager::Get()->CompleteOnboarding();                // this is how testers skip the tutorial
    go(GameContextId::FrontEnd);
    EXPECT_EQ(heroes->GetActiveHeroID(), "belvane");
}

TEST_F(FirstSteps, NarratorExplainsAgainOnlyTheFirstEventIfThePlayerHadLeftIt) {
    using Onboarding::OnboardingProgress;
    auto tutorial = Onboarding::OnboardingManager::Get();
    Child child(game, game);
    child.choosesWell = true;
    for (auto [walk, event] : {std::pair(OnboardingProgress::FirstTraversal, OnboardingProgress::FirstEvent),
             {OnboardingProgress::SecondTraversal, OnboardingProgress::SecondEventPreDazeState}}) {
        ASSERT_TRUE(child.playUntil("NASVersion01", 200));
        NASController::Get()->QuitEvent();     // during the first comic, before anything is explained
        arrive("OnboardingTraversal");
        for (int round = 0; round < 2; ++round) {
            bool isExplained = round == 0 || walk == OnboardingProgress::FirstTraversal;
            ASSERT_EQ(tutorial->CurrentOnboardingProgress, isExplained ? walk : event);
            ASSERT_TRUE(child.playUntil("NASVersion01", 200));
            for (int i = 0; i < 60 && !game.Player::find("Noun_Object"); ++i) game.tap(Vector2{960, 540}), game.run(0.5);
            game.run(2);
            EXPECT_EQ(tutorial->CurrentOnboardingProgress, event);
            EXPECT_EQ(bool(game.Player::find("Blocker")), isExplained) << "blocker of the narrator, who explains the event";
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
