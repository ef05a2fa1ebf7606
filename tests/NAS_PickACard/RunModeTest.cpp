// Tests the game mode of card runs: how it loads the street, and how it leaves it.
#include "engine/core/Describe.h"
#include "engine/screen/Puppet.h"
#include "engine/sound/Sound.h"
#include "game/audio/AudioController.h"
#include "game/Launch.h"
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/NAS_PickACard/View/World/PACRunContext.h"
#include "game/NAS_PickACard/View/World/VARORAEvent.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/GlobalData.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/TraversalUIView.h"
#include "game/world/pedestrians/PedestrianController.h"
#include "game/world/player/VelmoPlayerController.h"
#include "tests/TestGame.h"
#include <set>

namespace Tarnwick::NASPickACard::GamePlay {

using PlayerController::VelmoPlayerController;

struct Leaving : Component {
    void Leave(Ref<IGameContext> mode) { start(mode->OnExitContextIEnu(GameContextId::FrontEnd)); }
    DESCRIBED(Leaving);
};
DESCRIBE(Leaving)

struct RunMode : testing::Test {
    TestGame game;
    void Enter(std::vector<std::string> choice = {}) {
        launch(game, {"PAC_Run"});
        game.part<::Shortcut>().arguments = std::move(choice);
        WaitForStreet();
        ASSERT_TRUE(IsInStreet());
        game.run(2.5);                         // the hero jumps into the street, and has landed after this time
    }
    void WaitForStreet() {                     // skips the comic with which some runs begin
        for (int i = 0; i < 20 && !IsInStreet(); ++i) {
            game.run(0.5);
            if (auto comic = TheaterManager::Get()) comic->SkipTheater();
        }
    }
    bool IsInStreet() {
        auto modes = GameContextManager::Get();
        return modes && modes->CurrentContext() && modes->CurrentContextId() == GameContextId::PAC_Run && !modes->IsMiddleOfContextChange();
    }
};

TEST_F(RunMode, StartsASingleEventWithTheChosenHero) {
    Enter({"Event_BallGame", "lumira"});
    auto runs = VARORARunManager::Get();
    EXPECT_EQ(runs->EventSpawned.size(), 1u);
    EXPECT_EQ(runs->ActiveHeroId, QuenorHeroID::lumira);
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

TEST_F(RunMode, NoPedestrianLooksLikeACharacterOfTheRun) {
    Enter({"Run_HighStreet"});                 // its events have the characters Tam, Mei, Miss Rosalind, Quillia and the thief
    auto walkers = game.findAll<PedestrianController>();
    EXPECT_GE(walkers.size(), 4u);
    for (auto& walker : walkers)
        EXPECT_FALSE(std::set<std::string>({"Tam", "Mei", "Rosalind", "Quillia"}).contains(walker->object().findBelow<Puppet>()->figure));
}

TEST_F(RunMode, CallForHelpIsNotInterruptedWhenTheHeroArrives) {
    Enter({"Event_LooseDucks"});
    auto hero = VelmoPlayerController::Get();
    hero->SetTarget(VARORARunManager::Get()->EventSpawned["Event_LooseDucks"]->transform.worldPosition(), {});
    for (int i = 0; i < 100 && hero->IsControlsEnabled(); ++i) game.run(0.1);
    game.run(2.5);
    EXPECT_TRUE(game.sees("The bus quacks!"));
    game.run(8);
    EXPECT_TRUE(game.sees("Nine ducks got on, and none will get off."));
}

TEST_F(RunMode, LongNameOfTheSpeakerDoesNotCoverTheText) {
    game.openWindow(1440, 1080);
    Enter();
    Narrate(Model::NarrativeDialogData("Call", "Grandma", "Grandma Juniper", {"Lovely and warm, dear."}),
        {.location = NarratorLocation::Left_Bottom});
    game.run(3);
    auto box = game.scenes.find("NarrativePopUp")->find("Root/Bottom");
    auto edge = [&](const char* path, std::size_t corner) { return box->find(path)->transform.worldCorners()[corner].x; };
    EXPECT_LT(edge("Below/NamePlate", 2), edge("Bubble/Text", 0));
}

// If a required file is missing or damaged, the player returns to the map instead of standing in an empty street.
TEST(RunModeWithMissingFiles, PlayerReturnsToTheMapIfARequiredFileIsMissing) {
    for (auto* file : {"Prefabs/UI/TraversalViewUI.xml", "scenes/11_PlaySetMain.xml", "scenes/01_GeneralRun.xml",
             "XML/NAS_PAC/NASPickACardRunCollection.xml", "XML/NAS_PAC/HeroDecksCollection.xml", "XML/NAS_PAC/NASTargetCards.xml"}) {
        TestGame game;
        game.write(file, "");
        game.part<::Shortcut>().mode = GameContextId::FrontEnd;
        game.load("01_Main");
        game.run(3);
        auto modes = GameContextManager::Get();
        modes->ChangeContext(GameContextId::OnboardingPACEvent);
        game.run(12);
        EXPECT_EQ(modes->CurrentContextId(), GameContextId::FrontEnd) << file;
        EXPECT_FALSE(modes->IsMiddleOfContextChange()) << file;
    }
}

TEST(RunModeWithMissingFiles, NarrationsEndAtOnceIfTheDialogBoxIsMissing) {
    TestGame game;
    game.write("Prefabs/UI/Widgets/NarrativeWidget/NarrativeDialogBox.xml", "");
    game.load("05_GlobalManagers");
    game.add(R"(<object name="View" at="fill"><Canvas/><template from="Prefabs/UI/Popups/NarrativePopUp"/></object>)");
    bool isOver = false;
    Narrate("Onboarding_Collectable", {.onHide = [&] { isOver = true; }});
    EXPECT_TRUE(isOver);
}

TEST_F(RunMode, RunHasMusicOfItsOwn) {
    game.load("03_Audio");
    Enter({"Run_Rooftops"});
    auto music = AudioController::Get()->CurrentMusic();
    ASSERT_TRUE(music && music->isPlaying());
    EXPECT_EQ(music->object().name, "TraversalMusic");
}

TEST_F(RunMode, LoadsTheStreetForTheRunAndUnloadsItOnExit) {
    Enter({"Run_Rooftops"});
    EXPECT_TRUE(game.scenes.isLoaded("20_RooftopRun"));
    EXPECT_EQ(game.scenes.active().name, "20_RooftopRun");
    EXPECT_FALSE(LoadingScreen::Get()->IsLoading());
    EXPECT_TRUE(VelmoPlayerController::Get()->IsControlsEnabled());
    auto& events = VARORARunManager::Get()->EventSpawned;
    EXPECT_FALSE(events.empty());
    for (auto& [id, event] : events) EXPECT_TRUE(event->isActive()) << id;

    game.add("<object><Leaving/></object>")->get<Leaving>()->Leave(GameContextManager::Get()->CurrentContext());
    game.run(0.2);
    EXPECT_FALSE(game.scenes.isLoaded("20_RooftopRun"));
    EXPECT_FALSE(game.scenes.isLoaded("11_PlaySetMain"));
    EXPECT_FALSE(VelmoUIManager::Get()->ActiveOverlayView());
    EXPECT_TRUE(LoadingScreen::Get()->IsLoading());
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

TEST_F(RunMode, MastermindRunBeginsByShowingTheMastermindsCards) {
    Enter({"Mastermind_Zorvath"});
    game.run(2);
    game.picture("run-mastermind-cards");
    EXPECT_TRUE(game.sees("the big countdown"));
    EXPECT_FALSE(VelmoPlayerController::Get()->IsControlsEnabled());
    game.tap("ContineButton");
    game.run(0.5);
    EXPECT_TRUE(VelmoPlayerController::Get()->IsControlsEnabled());
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

TEST_F(RunMode, MissingStreetSceneIsReplacedByTheDefaultStreet) {
    auto changed = std::make_shared<Model::GenericRun>("Run_Nowhere");
    changed->TilesetTemplateId = "99_Moon";
    Enter();
    auto mode = GameContextManager::Get()->CurrentContext();
    auto leaving = game.add("<object><Leaving/></object>")->get<Leaving>();
    leaving->Leave(mode);
    game.run(0.2);
    GlobalData::Get()->ActiveRun = changed;
    GameContextManager::Get()->ChangeContext(GameContextId::PAC_Run);
    WaitForStreet();
    EXPECT_TRUE(game.scenes.isLoaded("01_GeneralRun"));
    EXPECT_THAT(game.errors(), testing::Contains(testing::HasSubstr("Run scene = \"99_Moon\" could not be loaded")));
}

TEST_F(RunMode, BackButtonAppearsAfterTheThirdWonRun) {
    Enter();
    auto view = VelmoUIManager::Get()->ActiveOverlayView().as<TraversalUIView>();
    auto button = game.scenes.find("BtnBackWidgets");
    EXPECT_EQ(view->GetLandingScreenId(), TraversalViewScreens::VARORADefault);
    view->SetBackButton(true);
    EXPECT_FALSE(button->isActive());
    MarkOnboardingDone(OnBoardingEventUniqueId::ThirdGeneralRun);
    view->ShowDefaultScreen();
    EXPECT_TRUE(button->isActive());
    view->SetBackButton(false);
    EXPECT_FALSE(button->isActive());
}

// Otherwise the hero could reach the end of the street, and the player wouldn't know that the encounters are behind the hero.
TEST_F(RunMode, TheHeroCannotWalkRoundAnEncounter) {
    Enter({"Run_IntroRun2"});
    auto hero = VelmoPlayerController::Get();
    for (float x : {-30.f, -10.f}) {
        hero->SetTarget({x, 0, 10}, {});       // far behind the place where the encounter happens
        game.run(3);
    }
    EXPECT_NE(VARORAEventManager::Get()->CurrentState(), VARORAManagerStates::Inactive);
}

TEST_F(RunMode, EscapeDuringTheFirstComicLeadsBackToTheMap) {
    launch(game, {"PAC_Run"});
    game.part<::Shortcut>().arguments = {"Run_IntroRun1"};
    for (int i = 0; i < 20 && !TheaterManager::Get(); ++i) game.run(0.5);
    ASSERT_TRUE(TheaterManager::Get());
    game.run(2);
    MarkOnboardingDone(OnBoardingEventUniqueId::ThirdGeneralRun);
    game.press("Escape");
    game.run(1);
    auto modes = GameContextManager::Get();
    EXPECT_EQ(modes->CurrentContextId(), GameContextId::FrontEnd);
    EXPECT_FALSE(modes->IsMiddleOfContextChange());
    EXPECT_FALSE(TheaterManager::Get());
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

// Otherwise, players would see the bare street or an empty page for a moment.
TEST_F(RunMode, TheLoadingPageAppearsInTheFrameInWhichAComicOfTheRunDisappears) {
    auto skipComic = [&] {
        for (int i = 0; i < 20 && !(TheaterManager::Get() && TheaterManager::Get()->ActivePanel()); ++i) game.run(0.5);
        game.run(4);                           // until no loading page covers the comic
        ASSERT_FALSE(LoadingScreen::IsCovering());
        TheaterManager::Get()->SkipTheater();
        for (int i = 0; i < 60 && TheaterSession::Get()->IsPlaying(); ++i) game.frames();
        EXPECT_TRUE(LoadingScreen::IsCovering());
    };
    launch(game, {"PAC_Run"});
    game.part<::Shortcut>().arguments = {"Run_IntroRun1"};
    skipComic();
    WaitForStreet();
    game.run(4);
    GameContextManager::Get()->ChangeContext(GameContextId::OnboardingPACEvent);
    game.run(10);
    auto runs = VARORARunManager::Get();
    while (!runs->IsCompleted()) runs->CountWin();
    runs->ReturnToFrontEnd();
    skipComic();
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

// Otherwise, players would see the street for a moment, with the last sentence of the lost encounter.
TEST_F(RunMode, PopupAfterALossStaysUntilTheEncounterBeginsAgain) {
    Enter({"Event_KingMordrake"});
    auto comic = [] { return TheaterManager::Get() && TheaterManager::Get()->ActivePanel() ? TheaterManager::Get() : nullptr; };
    VARORARunManager::Get()->EventSpawned["Event_KingMordrake"]->findBelow<VARORAEvent>()->OnEnterEvent();
    game.run(1);
    ASSERT_TRUE(comic());
    comic()->SkipTheater();
    game.run(2);
    for (; game.Player::find("Blocker"); game.run(0.5)) game.tap("Blocker");               // listens to the narrator
    VARORAEventManager::Get()->ChangeState(VARORAManagerStates::EventFailed);
    game.run(1);
    game.tap("RetryButton");
    for (int i = 0; i < 60 && !comic(); ++i) {
        EXPECT_TRUE(game.sees("Nearly!"));
        game.frames();
    }
    EXPECT_TRUE(comic());
    game.run(1);
    comic()->SkipTheater();
    game.run(1);
    EXPECT_FALSE(game.sees("Nearly!"));
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

TEST_F(RunMode, TheHeroWaitsWhileThePlayerIsAskedWhetherToGiveUp) {
    Enter();
    MarkOnboardingDone(OnBoardingEventUniqueId::ThirdGeneralRun);
    VelmoUIManager::Get()->ActiveOverlayView().as<TraversalUIView>()->ShowDefaultScreen();
    auto hero = VelmoPlayerController::Get();
    hero->SetTarget(hero->GetPosition() + Vector3(6, 0, 0), {});
    game.press("Escape");
    game.run(0.2);
    float x = hero->GetPosition().x;
    game.run(1);
    game.picture("run-give-up");
    EXPECT_TRUE(IsInStreet());
    EXPECT_NEAR(hero->GetPosition().x, x, 0.1);
    game.tap("\"No\"");
    game.run(1);
    EXPECT_GT(hero->GetPosition().x, x + 2);
    game.press("Escape");
    game.run(1);
    game.tap("\"Yes\"");
    game.run(1);
    EXPECT_FALSE(IsInStreet());
}

}
