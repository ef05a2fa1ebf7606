#include "engine/screen/Image.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "game/NAS_PickACard/View/Popups/NarrativePopUp.h"
#include "game/audio/Voice.h"
#include "game/kernel/LoadingScreen.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/onboarding/Guide/Spotlight.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "tests/TestGame.h"
#include <gtest/gtest.h>

namespace {

TEST(Guide, OnlyTheTargetCanBeTouchedWhileThePointingHandBlocksTouches) {
    TestGame game;
    auto screen = game.add(R"(<object name="Screen" size="1920 1080"><object name="Play" position="300 0" size="200 100"/>
        <template from="Prefabs/UI/Guide/Pointing"/></object>)");
    auto hint = PointAt({.tap = screen->find("Play"), .blocks = true});
    game.run(1);
    auto light = screen->findBelow<Spotlight>();
    EXPECT_FALSE(light->isAt({300, 0}));
    EXPECT_TRUE(light->isAt({-300, 0}));
    EXPECT_TRUE(screen->find("Pointing/Hand")->isActive());
    screen->find("Play")->setActive(false); // the hand must disappear with its target, and all touches must be allowed again
    game.run(0.1);
    EXPECT_FALSE(screen->find("Pointing/Hand")->isActive());
    EXPECT_FALSE(light->isActive());
}

// While the narrator speaks, a touch would not reach the target, but show the next line.
TEST(Guide, ThePointingHandWaitsUntilTheNarratorHasSpoken) {
    TestGame game;
    auto page = game.add(R"(<object name="Page" at="fill"><Canvas/><object name="Play" position="300 0" size="200 100"><Image/></object>
        <template from="Prefabs/UI/Guide/Pointing"/><template from="Prefabs/UI/Popups/NarrativePopUp"/></object>)");
    auto narrator = page->findBelow<NarrativePopUpView>();
    auto play = page->find("Play");
    auto isSeen = [&](const char* what) { return page->find("Pointing")->find(what)->isActive(); };
    auto hint = PointAt({.tap = play});
    game.run(1);
    EXPECT_TRUE(isSeen("Hand"));
    narrator->Show(NarrativePopUpViewLocation::Left_Middle, {"pim", "Pim", std::vector<std::string>{"One."}}, false, {}, false, true);
    game.run(3);
    EXPECT_FALSE(isSeen("Hand") || isSeen("Ring"));
    hint = PointAt({.look = play});
    game.run(1);
    EXPECT_TRUE(isSeen("Arrow")) << "an arrow must be visible while the narrator explains its target";
    hint = PointAt({.tap = play});
    game.tap(Vector2{960, 540});
    game.run(4);
    EXPECT_TRUE(isSeen("Hand"));
}

// The pointing hand waits first, so that players can find out by themselves. After a player has followed it, it comes sooner the next time.
TEST(Guide, PointingHandAppearsSoonerIfThePlayerFollowedItBefore) {
    TestGame game;
    auto page = game.add(R"(<object name="Page" at="fill"><Canvas/><object name="Play" position="300 0" size="200 100"><Image/></object>
        <template from="Prefabs/UI/Guide/Pointing"><Pointing NextAfter="1"/></template></object>)");
    Hint hint;
    auto isSeenAfter = [&](double seconds) {
        hint = PointAt({.tap = page->find("Play"), .after = 6});
        game.run(seconds);
        return page->find("Pointing/Hand")->isActive();
    };
    EXPECT_FALSE(isSeenAfter(2));
    EXPECT_TRUE(isSeenAfter(7));
    game.tap("Play");
    EXPECT_TRUE(isSeenAfter(2));
    hint = nullptr;
    game.run(0.1);
    game.tap("Play");
    EXPECT_FALSE(isSeenAfter(2)) << "the last touch was made without the hand, so the next one must wait again";
}

// Nobody can switch off somebody else's hint.
TEST(Guide, PointingHandShowsTutorialsFirstAndThenTheLatestSuggestion) {
    TestGame game;
    auto page = game.add(R"(<object name="Page" at="fill"><Canvas/><object name="Play" size="200 100"/><object name="Back" size="200 100"/>
        <object name="Word" size="200 100"/><template from="Prefabs/UI/Guide/Pointing"/></object>)");
    auto shown = [&] {
        game.run(0.1);
        auto target = page->findBelow<Pointing>()->target;
        return target ? target->name : "";
    };
    auto back = PointAt({.tap = page->find("Back")}), lesson = PointAt({.look = page->find("Word"), .isTutorial = true});
    auto play = PointAt({.tap = page->find("Play")});
    EXPECT_EQ(shown(), "Word");
    page->find("Word")->setActive(false);
    EXPECT_EQ(shown(), "Play");
    page->find("Word")->setActive(true);
    lesson = nullptr;
    EXPECT_EQ(shown(), "Play");
    play = nullptr;
    EXPECT_EQ(shown(), "Back");
    page->find("Back")->destroy();
    EXPECT_EQ(shown(), "");
}

TEST(Guide, PointingHandReappearsWhileAFingerRestsOnTheScreen) {
    TestGame game;
    auto page = game.add(R"(<object name="Page" at="fill"><Canvas/><object name="Play" position="300 0" size="200 100"><Image/></object>
        <template from="Prefabs/UI/Guide/Pointing"/></object>)");
    auto hint = PointAt({.tap = page->find("Play")});
    input().take({.kind = InputEvent::Press, .pointer = 1, .position = {40, 40}});
    game.run(1.5);
    EXPECT_FALSE(page->find("Pointing/Hand")->isActive());
    game.run(10);
    EXPECT_TRUE(page->find("Pointing/Hand")->isActive());
}

TEST(Guide, VoicePlaysOneNotePerSyllable) {
    EXPECT_EQ(TuneOf("A whole sentence! How lovely.", 1).size(), 7u);
    EXPECT_EQ(TuneOf("Psst.", 1).size(), 1u);
    auto question = TuneOf("A shoe?", 1), statement = TuneOf("A shoe.", 1);
    EXPECT_GT(question.back().note, statement.back().note);
    EXPECT_EQ(statement.back().note, 0);
    EXPECT_GT(TuneOf("Take GRAB", 1).back().loudness, 1);
}

struct Narrator : ::testing::Test {
    TestGame game;
    Ref<NarrativePopUpView> narrator =
        game.add(R"(<template from="Prefabs/UI/Popups/NarrativePopUp" size="1920 1080"/>)")->get<NarrativePopUpView>();
    std::vector<std::string> finished;
    void Say(std::vector<std::string> lines, bool autoHide = false) {
        auto first = lines[0];
        narrator->Show(NarrativePopUpViewLocation::Left_Middle, {"pim", "Pim", std::move(lines)}, true,
            Action(narrator.get(), [this, first] { finished.push_back(first); }), autoHide, true);
    }
    void Tap() {
        input().take({.kind = InputEvent::Press});
        input().take({.kind = InputEvent::Release});
        game.run(0.05);
    }
    std::string Line() { return narrator->object().find("Root/Middle/Bubble/Text")->get<Label>()->text; }
};

TEST_F(Narrator, ShowsDialogsOneAfterTheOther) {
    Say({"One.", "Two."});
    Say({"One.", "Again."});                                   // ignored, because a dialog with the same first line is open
    Say({"Three."});
    Tap();
    EXPECT_EQ(Line(), "");                                     // the narrator is still moving in, so the tap has no effect
    game.run(2);
    Tap();
    EXPECT_EQ(Line(), "Two.");
    game.run(2);
    Tap();
    game.run(2);
    EXPECT_EQ(Line(), "Three.");
    Tap();
    EXPECT_EQ(finished, (std::vector<std::string>{"One.", "Three."}));
    EXPECT_FALSE(narrator->IsVisible());
}

TEST_F(Narrator, WaitsUntilTheLoadingScreenHasGone) {
    game.load("04_LoadingScreen");
    auto page = LoadingScreen::Get();
    page->Show(LOADING_SCREEN_TYPE::DEFAULT);
    Say({"One."});
    game.run(4);
    EXPECT_EQ(Line(), "");
    EXPECT_LT(narrator->object().find("Root/Middle")->transform.position().x, -1000) << "the narrator must wait outside the screen";
    page->Hide();
    Tap();                                     // a tap closes the loading screen early
    game.run(2);
    EXPECT_EQ(Line(), "One.");
}

// During the very first run, the narrator leaves without a sound, because the next dialog usually follows at once.
TEST_F(Narrator, PlaysSoundsWhenArrivingWritingAndLeaving) {
    game.load("03_Audio");
    game.add("<object/>")->add<OnBoardingManagerPAC>();
    auto heard = [&] {
        game.log.clear();
        Say({"One."});
        game.run(2);
        Tap();
        std::string all;
        for (auto& line : game.log) if (line.starts_with("info: SFX: ")) all += line.substr(10);
        return all;
    };
    EXPECT_EQ(heard(), " SFX_UI_Threshold_Bar_Expand UI_POPUP NAS150_SFX_Scribble");
    MarkOnboardingDone(OnBoardingEventUniqueId::CoreGamePlay);
    EXPECT_EQ(heard(), " SFX_UI_Threshold_Bar_Expand UI_POPUP NAS150_SFX_Scribble SFX_UI_Threshold_Bar_Collapse");
}

TEST_F(Narrator, ContinuesWithoutTapsIfAutoHideIsSet) {
    Say({"One.", "Two."}, true);
    game.run(9);
    EXPECT_EQ(finished.size(), 1u);
    Say({"Three."});
    game.run(9);
    EXPECT_EQ(finished.size(), 1u);            // a dialog without autoHide must wait for a tap
}

TEST_F(Narrator, TapDoesntShortenTheTimeOfTheNextLine) {
    Say({"One.", "Two."}, true);
    game.run(2.4);                                             // the first line has just been written
    Tap();
    game.run(2);
    EXPECT_EQ(Line(), "Two.");
    EXPECT_TRUE(finished.empty());
}

TEST_F(Narrator, AsideRemarkBlocksNoTouchesAndEndsWhenADialogWaits) {
    using namespace Tarnwick::NASPickACard;
    Model::NarrativeDialogData aside, next;
    aside.Sentences = {"One.", "Two."};
    next.Sentences = {"And whom?"};
    GamePlay::Narrate(aside, {.isAside = true});
    EXPECT_FALSE(game.Player::find("Blocker"));
    game.run(2);
    GamePlay::Narrate(next, {.isAside = true});
    game.run(2);
    Say({"Listen."});
    EXPECT_TRUE(narrator->object().find("Root/Blocker")->isActive())
        << "a dialog is waiting, so touches must not reach the objects behind the narrator";
    GamePlay::Narrate(aside, {.isAside = true});               // ignored, because the dialog "Listen." is waiting
    EXPECT_EQ(Line(), "And whom?") << "the aside must stay until it can have been read";
    game.run(4);
    EXPECT_EQ(Line(), "Listen.");
    GamePlay::EndNarratorAside();
    GamePlay::Narrate(next, {.isAside = true});
    game.run(1);
    EXPECT_EQ(Line(), "Listen.") << "an aside must not interrupt a dialog";
}

// Players must be able to read what to do next until they have done it.
TEST_F(Narrator, LastLineStaysAfterTapsIfRequested) {
    using namespace Tarnwick::NASPickACard;
    Model::NarrativeDialogData request;
    request.Sentences = {"One.", "Take the word that you like best."};
    GamePlay::Narrate(request, {.isAside = true, .lastLineStays = true});
    game.run(60);
    Tap();
    EXPECT_EQ(Line(), "Take the word that you like best.");
    GamePlay::EndNarratorAside();
    EXPECT_FALSE(narrator->IsVisible());
}

TEST_F(Narrator, ReplacesPlaceholdersByNames) {
    Tarnwick::NASPickACard::Model::NarrativeDialogData dialog;
    dialog.Sentences = {"Hi, [HERO_NICK_NAME]![HERO_FINISHER]"};
    EXPECT_EQ(NarrativePopUpModel(dialog).Sentences[0], "Hi, Hero!");
    game.add("<object><PickACardPlayerSaveDataManager/></object>");
    dialog.Sentences = {"Hi, [HERO_NICK_NAME]! Look, [CURRENT_MASTERMIND]!"};
    EXPECT_EQ(NarrativePopUpModel(dialog).Sentences[0], "Hi, Tovi! Look, Mordrake!");
}

// The comics before an encounter hide the view, even if the narrator is speaking.
TEST_F(Narrator, GoesOnAfterTheViewWasHiddenInTheMiddleOfALine) {
    Say({"A line that takes its time.", "Two."});
    game.run(0.8);
    narrator->object().setActive(false);
    game.run(1);
    narrator->object().setActive(true);
    game.run(0.1);
    EXPECT_EQ(Line(), "A line that takes its time.");
    Tap();
    game.run(1);
    EXPECT_EQ(Line(), "Two.");
}

TEST_F(Narrator, ShowsDialogsFromTheDesignerTables) {
    using namespace Tarnwick::NASPickACard;
    game.add("<object><PickACardDesignerDataManager/></object>");
    bool isOver = false;
    GamePlay::Narrate("Onboarding_Collectable", {.onHide = [&] { isOver = true; }});
    EXPECT_TRUE(narrator->IsVisible());
    for (int taps = 0; taps < 20 && !isOver; ++taps) {
        game.run(4);
        Tap();
    }
    EXPECT_TRUE(isOver);
    EXPECT_FALSE(narrator->IsVisible());
}

}
