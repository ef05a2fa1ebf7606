#include "engine/screen/Button.h"
#include "engine/screen/Dropdown.h"
#include "engine/screen/Screen.h"
#include "engine/sound/Sound.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/VelmoTheater/Widgets/ConversationDialogs.h"
#include "game/content/SavedComics.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/minigames/skill/MinigamesBase.h"
#include "game/minigames/skill/MinigamesManager.h"
#include "game/tools/debug/DebugUtils.h"
#include "game/tools/demo/Demos.h"
#include "game/tools/demo/MapPlan.h"
#include "game/tools/demo/RunAway.h"
#include "game/tools/writers/StoryDebuggerUI.h"
#include "tests/TestGame.h"
#include "tests/WildHands.h"
#include <gmock/gmock.h>

namespace {

std::vector<std::string> scenesOf(World& world) {
    std::vector<std::string> names;
    for (auto* scene : world.scenes.loaded()) names.push_back(scene->name);
    return names;
}

TEST(DemoMenu, BackButtonUnloadsOnlyTheScenesOfThePage) {
    TestGame game("DeveloperTools", "DemoMenu");
    auto before = scenesOf(game);
    game.tap("Enter");
    for (auto* page : {"TableEditorPage", "ThrowPage", "MapGenerationExamplePage"}) {
        game.run(0.2);
        game.tap(page);
        game.run(2);
        EXPECT_GT(scenesOf(game).size(), before.size()) << page;
        game.tap("Back");
        game.run(0.5);
        EXPECT_EQ(scenesOf(game), before) << page;
    }
    game.tap("Back");
    game.run(0.2);
    EXPECT_TRUE(game.Player::find("Splash"));
    EXPECT_EQ(scenesOf(game), before) << "the menu's own scene must stay";
}

// From a story, the back button leads to the list of stories, and only from there to the menu. So writers don't leave the tool by mistake.
TEST(DemoMenu, BackButtonLeadsThroughTheWritersToolPageByPage) {
    TestGame game("DemoMenu");
    game.tap("Enter");
    game.run(0.2);
    game.tap("WritersToolPage");
    game.wait("Stories");
    game.run(0.5);
    game.Player::find("Stories")->find("All/Content/The Very Big Left Shoe")->get<Button>()->Click();
    game.wait("Editor");
    game.tap("Above/Back");
    game.run(1);                               // a second touch that comes at once is ignored
    EXPECT_TRUE(game.Player::find("NewTitle")) << "the page with all stories";
    EXPECT_FALSE(game.Player::find("Menu"));
    game.tap("Above/Back");
    game.run(0.5);
    EXPECT_EQ(scenesOf(game), std::vector<std::string>{"DemoMenu"});
    EXPECT_TRUE(game.Player::find("Menu"));
}

TEST(DemoMenu, GoingBackWhileAPageLoadsUnloadsAllItsScenes) {
    TestGame game("DemoMenu");
    game.tap("Enter");
    for (auto* page : {"MapGenerationExamplePage", "01_MainPage"})
        for (int frames = 0; frames < 12; ++frames) {
            game.scenes.find(page)->get<Button>()->Click();
            game.frames(frames);
            game.scenes.find("Back")->get<Button>()->Click();
            game.run(0.5);
            EXPECT_EQ(scenesOf(game), std::vector<std::string>{"DemoMenu"}) << page << " after " << frames;
        }
    EXPECT_TRUE(game.Player::find("Menu"));
}

TEST(Demos, CameraRisesWhileAHouseHidesThePlayer) {
    TestGame game("Obscured");
    auto lookout = game.scenes.find("Lookout")->get<Velmo::Testing::ObscuredCamera>();
    auto player = game.scenes.find("Player");
    auto cameraOver = [&](float x) {
        player->transform.setPosition(Vector3(x, 0, 0.5f));
        game.run(1.5f);
        EXPECT_EQ(lookout->IsObscured(), x != 0.7f);
        return game.scenes.find("Camera")->transform.worldPosition().y;
    };
    float street = cameraOver(0.7f);
    for (float behind : {7.5f, -8.f}) EXPECT_GT(cameraOver(behind), street + 10);
    EXPECT_NEAR(cameraOver(0.7f), street, 0.1f);
}

TEST(DemoMenu, ChosenLogFiltersAreSavedAndUsed) {
    TestGame game;
    game.write("VelmoConfiguration.xml", "<DebugConfig/>");    // otherwise the tester's own choice of filters would be used
    game.load("LogFilters");
    game.run(0.2);
    game.picture("log-filters");
    EXPECT_EQ(DebugUtils::LoadDebugConfig().NamedFilters.size(), 26u) << "the file must list all filters";
    EXPECT_THAT(game.log, ::testing::Contains(::testing::HasSubstr("Creating new config at "))) << "the log must say where the file is";
    game.tap("\"Scene\"");
    game.tap("\"Tools\"");
    EXPECT_EQ(DebugUtils::LoadDebugConfig().GetFilter(), int(MessageFilter::Scene) + int(MessageFilter::Tools));
    EXPECT_TRUE(DebugUtils::Get().MessageFilterIsActive(MessageFilter::Tools));
    game.tap("\"Tools\"");
    EXPECT_FALSE(DebugUtils::Get().MessageFilterIsActive(MessageFilter::Tools));
    std::string last;
    LogListener listener([&](const LogLine& line) { last = line.text; });
    game.tap("Hit");
    EXPECT_EQ(last, "Hit");
}

// The page of the debugger shows the story's progress while the game runs beside it.
TEST(StoryDebugger, LogsTheStoryAndPlaysTheChosenEvent) {
    TestGame game("StoryDebugger");
    game.wait("Choice", 90);
    EXPECT_TRUE(game.sees("act 1, with"));
    auto panel = game.scenes.find("StoryDebugger")->get<StoryDebuggerUI>();
    EXPECT_NE(panel->StoryLog().find("<b>"), std::string::npos);
    panel->UpdateToStoryLog("3 < 4\n<i>Well</i> done");
    game.tap("Export");
    EXPECT_EQ(panel->StoryLog().find("<b>"), std::string::npos) << "the exported text must not contain tags";
    EXPECT_NE(panel->StoryLog().find("3 < 4\nWell done"), std::string::npos);
    int texts = 0;
    for (auto& file : std::filesystem::directory_iterator(game.host.dataFolder))
        texts += file.path().filename().string().starts_with("Story_");
    EXPECT_EQ(texts, 1);
    Tarnwick::MissionSystem::MissionController::Get()->EventController().SpawnEventByID("G_111", true);
    game.run(0.1);
    EXPECT_TRUE(game.sees("On the map: Balloon"));
    EXPECT_THAT(game.texts(), ::testing::Not(::testing::Contains("Balloon")))
        << "an event in the street itself can't be chosen, because it has no room";
    game.tap("Choice");
    game.run(8);
    EXPECT_TRUE(game.sees("Plays "));
    game.tap("Fold");
    EXPECT_FALSE(game.sees("Plays ")) << "the folded page must not cover the verbs of the room";
}

TEST(DemoScenes, PlayerRunsToATouchedPlaceAfterTheFingerIsLifted) {
    for (auto* scene : {"Obscured", "RunAway"}) {
        TestGame game(scene);
        game.run(4);
        auto player = game.scenes.find("Player");
        float before = player->transform.worldPosition().x;
        game.tap(Vector2{1300, 330});
        game.run(2.5f);
        EXPECT_GT(player->transform.worldPosition().x, before + 2) << scene;
    }
}

TEST(DemoScenes, CreditsWorkAndLeadBackWithoutTheGame) {
    TestGame game("DemoMenu");
    game.tap("Enter");
    game.run(0.7f);
    game.tap("09_CreditsPage");
    game.run(5);
    EXPECT_TRUE(game.sees("A child builds a sentence"));
    game.tap("BackButton");
    game.run(0.7f);
    EXPECT_TRUE(game.sees("That was everybody."));
}

// Random touches, in any order, must not cause errors.
TEST(DeveloperToolsByChance, WildTouchesCauseNoErrors) {
    int uses = 0;
    for (unsigned seed : {1, 2}) {
        TestGame game("StoryDebugger", "DeveloperTools");
        game.wait("Choice", 90);
        Counter used(Control::OnAnyUse);
        WildHands hands(game, seed, 20);
        hands.neverGoesBack = true;
        for (int i = 0; i < 8; ++i) {
            if (!game.Player::find("Speed")) game.press("F3");
            if (game.scenes.isLoaded("Benchmark")) game.scenes.find("StartBenchmark")->get<Button>()->Click();  // back to the game
            hands.play(5);
        }
        EXPECT_THAT(game.errors(), ::testing::IsEmpty()) << "seed " << seed << ", last: " << ::testing::PrintToString(hands.last);
        uses += used;
    }
    EXPECT_GT(uses, 20);
}

TEST(DemoScenes, ThiefWaitsAtEachPointAndCrossesObstacles) {
    TestGame game("RunAway");
    auto thief = game.scenes.find("Thief"), player = game.scenes.find("Player");
    auto x = [&] { return thief->transform.worldPosition().x; };
    game.run(4);
    EXPECT_NEAR(x(), 0.5, 1.1);
    game.run(4);
    EXPECT_NEAR(x(), 0.5, 1.1) << "the thief must wait until the player comes";
    auto moves = thief->get<NPCController>();
    using enum Tarnwick::PlayerController::ActionState;
    player->transform.setWorldPosition({x(), 0, 2});
    for (int i = 0; i < 90 && moves->CurrentActionState() != Vaulting; ++i) game.run(0.05);
    player->transform.setWorldPosition({-30, 0, 2});
    game.scenes.find("Chase")->get<DemoRunAwayEvent>()->StartInterlude();
    game.run(6);
    EXPECT_NEAR(x(), 0.5, 1.1) << "the thief must also go back if a leap is interrupted";
    for (auto [point, obstacle] : {std::pair{11.f, Vaulting}, {20.f, Sliding}, {11.f, Sliding}, {-14.f, Parkour}}) {
        player->transform.setWorldPosition({x(), 0, 2});
        bool wasOnObstacle = false;
        for (int i = 0; i < 90; ++i) {
            game.run(0.05);
            wasOnObstacle |= moves->CurrentActionState() == obstacle;
        }
        EXPECT_TRUE(wasOnObstacle) << "on the way to " << point;
        EXPECT_NEAR(x(), point, 1.1);
        EXPECT_EQ(moves->CurrentActionState(), Default);
    }
    EXPECT_TRUE(game.scenes.find("Chase")->get<DemoRunAwayEvent>()->IsActive()) << "the chase must go on until the player arrives";
}

TEST(DemoScenes, StreetConversationCanBePlayedToItsEndTwice) {
    TestGame game("Conversations");
    game.run(0.1);
    auto talk = game.scenes.find("Talk")->get<ConversationDialogsHandler::ConversationDialogsHandler>();
    for (int times = 0; times < 2; ++times) {
        game.tap("Begin");
        int lines = 0;
        for (; talk->IsDialogActive() && lines < 9; ++lines) {
            game.run(1);
            game.tap(Vector2{960, 300});
        }
        EXPECT_GT(lines, 1);
        EXPECT_LT(lines, 9);
        game.run(0.1);
    }
    EXPECT_THAT(game.errors(), ::testing::IsEmpty());
}

TEST(DemoScenes, SavedComicIsPlayedAndThenTheListReturns) {
    TestGame game("ComicViewer");
    auto series = SeriesCollection::Library()->Series.begin()->second;
    Tarnwick::MissionSystem::ComicPanelSequence strip;
    strip.ComicPanels.emplace_back().TypeOfPanel = "ComicPanel_Talk";
    ASSERT_TRUE(SavedComics::SaveCompletedComic(strip, *series, "tovira", 0));
    for (auto* button : {"Folders", "Folder", "Comic"}) {
        if (button == std::string("Comic")) game.picture("saved-comics");
        game.tap(button);
        game.run(0.7);
    }
    game.run(2);
    EXPECT_FALSE(game.Player::find("Page"));
    for (int taps = 0; taps < 9 && !game.Player::find("Page"); ++taps) {
        game.tap(Vector2{960, 540});
        game.run(1);
    }
    EXPECT_TRUE(game.Player::find("Page"));
    EXPECT_THAT(game.errors(), ::testing::IsEmpty());
}

TEST(DemoScenes, NarratorSaysTheTouchedText) {
    TestGame game("Narrator");
    game.run(0.2);
    game.picture("narrator");
    game.tap("\"VARORA_Event_02\"");
    game.run(4);
    EXPECT_TRUE(game.sees("Here are my words!"));
    game.tap("Sample");
    game.run(3);
    EXPECT_TRUE(game.sees("Text 01"));
    EXPECT_THAT(game.errors(), ::testing::IsEmpty());
}

TEST(DemoScenes, CopyExampleLogsTheResourcesThatItCopies) {
    std::vector<std::string> log;
    LogListener listener([&](const LogLine& line) { log.push_back(line.text); });
    TestGame game("Copies");
    game.run(0.1);
    EXPECT_THAT(log, ::testing::IsSupersetOf({"Instantiated 2 meshes. Meadow Mint ", "Instantiated 1 materials. Bitten "}));
    EXPECT_EQ(std::ranges::count(log, "From child class"), 2);
}

// Music continues while sound effects play. An effect that has to be heard alone pauses the music.
TEST(DemoScenes, EachButtonPlaysItsSound) {
    TestGame game("Sounds");
    auto isHeard = [&](const char* sound) { return game.scenes.find("Audio")->find(sound)->get<Sound>()->isPlaying(); };
    game.tap("Music");
    game.run(0.1);
    EXPECT_TRUE(isHeard("Menu"));
    for (auto [button, sound] : {std::pair{"Effect", "Press"}, {"Alone", "Press"}, {"Voice", "Start"}}) {
        game.run(2);
        EXPECT_FALSE(isHeard(sound)) << button;
        game.tap(button);
        EXPECT_TRUE(isHeard(sound)) << button;
    }
    EXPECT_THAT(game.errors(), ::testing::IsEmpty());
}

// If the minigame frame contains no game, it ends when the time is up, or when a tester wins it. Then the next one can start.
TEST(DemoScenes, MinigameFrameCanBeWonAndLostWithoutAGame) {
    TestGame game("BareGames");
    auto games = game.scenes.find("Minigames")->get<MinigamesManager>();
    auto endOf = [&](const char* button, bool isWon) {
        game.tap(button);
        game.run(5);
        EXPECT_TRUE(games->GetMinigame() && games->GetMinigame()->IsRunning()) << button;
        if (isWon) games->WinMinigame();
        else game.run(40);
        game.run(1);
        EXPECT_TRUE(game.sees(isWon ? "AWESOME" : "ALMOST")) << button;
        game.run(6);
        EXPECT_FALSE(games->GetMinigame()) << button;
    };
    endOf("Tap", false);
    endOf("Follow", true);
    EXPECT_THAT(game.errors(), ::testing::IsEmpty());
}

// Loading pages show texts about the current hero and other texts, about half of each.
TEST(DemoScenes, LoadingPagesShowTheTextsOfTheGame) {
    TestGame game("04_LoadingScreen", "LoadingPages");
    auto& decks = Tarnwick::NASPickACard::Controller::PickACardDesignerDataManager::Get()->HeroDecksCollection;
    int aboutHero = 0;
    game.run(1);
    for (auto hero : valuesOf<QuenorHeroID>()) {
        if (auto deck = decks.GetNoneFTUHeroDeck(hero))
            for (auto& fact : deck->HeroLoadingScreenFacts) aboutHero += game.sees(fact.Body);
        game.run(2);
    }
    EXPECT_GT(aboutHero, 3);
}

TEST(DemoScenes, ShapesInAMapPlanAreCounted) {
    TestGame game("Structures");
    game.run(0.1);
    EXPECT_TRUE(game.sees("1 x 5: 6")) << ::testing::PrintToString(game.texts());
    EXPECT_TRUE(game.sees("3 x 3: 2"));
}

TEST(DemoScenes, FirstTapSelectsAHeroAndSecondTapStartsTheGame) {
    TestGame game("DemoMenu");
    game.tap("Enter");
    game.run(0.7);
    game.tap("CharacterSelectionTestPage");
    game.run(1);
    auto place = [&](const char* hero) { return game.scenes.find(hero)->transform.worldPosition(); };
    auto tap = [&](const char* hero) { game.tap(*screen().toScreen(*game.scenes.find(hero), place(hero) + Vector3(0, 1, 0))); };
    tap("lumira");
    game.run(2);
    EXPECT_NEAR(place("lumira").z, -2, 0.1);
    tap("kestro");
    game.run(2);
    EXPECT_NEAR(place("lumira").z, 0, 0.1) << "the first hero must step back when another one is selected";
    tap("kestro");
    auto isInStreet = [] {
        auto modes = GameContextManager::Get();
        return modes && !modes->IsMiddleOfContextChange() && modes->CurrentContextId() == GameContextId::Explore;
    };
    for (int i = 0; i < 60 && !isInStreet(); ++i) game.run(1);
    ASSERT_TRUE(isInStreet());
    EXPECT_EQ(HeroSettingsManager::Get()->GetActiveHeroID(), "kestro");
    game.tap("Back");
    game.run(1);
    EXPECT_EQ(scenesOf(game), std::vector<std::string>{"DemoMenu"});
}

TEST(DemoScenes, ThrownObjectLandsAtItsTarget) {
    Vector3 from{-2, 1, 0}, to{6, 2.5f, 3};
    auto speed = ParabolicCurve::calcBallisticVelocityVector(from, to, 45);
    float time = (to.x - from.x) / speed.x;
    EXPECT_NEAR(from.z + speed.z * time, to.z, 0.01);
    EXPECT_GT(time, 0);
    auto flat = ParabolicCurve::calcBallisticVelocityVector({}, {10, 0, 0}, 30);
    EXPECT_NEAR(flat.length(), std::sqrt(10 * 9.81 / std::sin(3.14159265 / 3)), 0.01);
}

}
