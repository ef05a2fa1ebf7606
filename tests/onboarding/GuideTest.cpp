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

TEST(Guide, OnlyWhatIsPointedAtCanBeTouched) {
    TestGame game;
    auto screen = game.add(R"(<object name="Screen" size="1920 1080"><object name="Play" position="300 0" size="200 100"/><template from="Prefabs/UI/Guide/Pointing"/></object>)");
    auto pointing = screen->findBelow<Pointing>();
    pointing->blocks = true;
    pointing->Tap(screen->find("Play"));
    game.run(1);
    auto light = screen->findBelow<Spotlight>();
    EXPECT_FALSE(light->isAt({300, 0}));
    EXPECT_TRUE(light->isAt({-300, 0}));
    EXPECT_TRUE(screen->find("Pointing/Hand")->isActive());
    screen->find("Play")->setActive(false);                    // the hand goes with it, and nothing is blocked any more
    game.run(0.1);
    EXPECT_FALSE(screen->find("Pointing/Hand")->isActive());
    EXPECT_FALSE(light->isActive());
}

// Who speaks comes first: a touch would only lead to the next line.
TEST(Guide, TheHandWaitsUntilTheNarratorHasSpoken) {
    TestGame game;
    auto page = game.add(R"(<object name="Page" at="fill"><Canvas/><object name="Play" position="300 0" size="200 100"><Image/></object>
        <template from="Prefabs/UI/Guide/Pointing"/><template from="Prefabs/UI/Popups/NarrativePopUp"/></object>)");
    auto pointing = page->findBelow<Pointing>();
    auto narrator = page->findBelow<NarrativePopUpView>();
    auto play = page->find("Play");
    auto isSeen = [&](const char* what) { return page->find("Pointing")->find(what)->isActive(); };
    pointing->Tap(play);
    game.run(1);
    EXPECT_TRUE(isSeen("Hand"));
    narrator->Show(NarrativePopUpViewLocation::Left_Middle, {"pim", "Pim", std::vector<std::string>{"One."}}, false, {}, false, true);
    game.run(3);
    EXPECT_FALSE(isSeen("Hand") || isSeen("Ring"));
    pointing->Look(play);
    game.run(1);
    EXPECT_TRUE(isSeen("Arrow")) << "what is explained is shown meanwhile";
    pointing->Tap(play);
    game.tap(Vector2{960, 540});
    game.run(4);
    EXPECT_TRUE(isSeen("Hand"));
}

// It leaves those alone who find out by themselves. Whoever does what it shows would only lose time.
TEST(Guide, WhoFollowsTheHandSoonSeesTheNextOne) {
    TestGame game;
    auto page = game.add(R"(<object name="Page" at="fill"><Canvas/><object name="Play" position="300 0" size="200 100"><Image/></object>
        <template from="Prefabs/UI/Guide/Pointing"><Pointing waits="6" NextAfter="1"/></template></object>)");
    auto pointing = page->findBelow<Pointing>();
    auto isSeenAfter = [&](double seconds) {
        pointing->Tap(page->find("Play"));
        game.run(seconds);
        return page->find("Pointing/Hand")->isActive();
    };
    EXPECT_FALSE(isSeenAfter(2));
    EXPECT_TRUE(isSeenAfter(7));
    game.tap("Play");
    EXPECT_TRUE(isSeenAfter(2));
    pointing->Off();
    game.tap("Play");
    EXPECT_FALSE(isSeenAfter(2)) << "this one was found without it";
}

TEST(Guide, AThumbThatOnlyRestsHidesNoHand) {
    TestGame game;
    auto page = game.add(R"(<object name="Page" at="fill"><Canvas/><object name="Play" position="300 0" size="200 100"><Image/></object>
        <template from="Prefabs/UI/Guide/Pointing"/></object>)");
    page->findBelow<Pointing>()->Tap(page->find("Play"));
    input().take({.kind = InputEvent::Press, .pointer = 1, .position = {40, 40}});
    game.run(1.5);
    EXPECT_FALSE(page->find("Pointing/Hand")->isActive());
    game.run(10);
    EXPECT_TRUE(page->find("Pointing/Hand")->isActive());
}

TEST(Guide, AVoiceHasANoteForEachSyllable) {
    EXPECT_EQ(TuneOf("A whole sentence! How lovely.", 1).size(), 7u);
    EXPECT_EQ(TuneOf("Psst.", 1).size(), 1u);
    auto asked = TuneOf("A shoe?", 1), told = TuneOf("A shoe.", 1);
    EXPECT_GT(asked.back().note, told.back().note);
    EXPECT_EQ(told.back().note, 0);
    EXPECT_GT(TuneOf("Take GRAB", 1).back().loudness, 1);
}

struct Narrator : ::testing::Test {
    TestGame game;
    Ref<NarrativePopUpView> narrator = game.add(R"(<template from="Prefabs/UI/Popups/NarrativePopUp" size="1920 1080"/>)")->get<NarrativePopUpView>();
    std::vector<std::string> told;
    void Say(std::vector<std::string> lines, bool autoHide = false) {
        auto first = lines[0];
        narrator->Show(NarrativePopUpViewLocation::Left_Middle, {"pim", "Pim", std::move(lines)}, true,
            Action(narrator.get(), [this, first] { told.push_back(first); }), autoHide, true);
    }
    void Tap() {
        input().take({.kind = InputEvent::Press});
        input().take({.kind = InputEvent::Release});
        game.run(0.05);
    }
    std::string Line() { return narrator->object().find("Root/Middle/Bubble/Text")->get<Label>()->text; }
};

TEST_F(Narrator, SaysOneLineAfterTheOtherAndLetsOthersWait) {
    Say({"One.", "Two."});
    Say({"One.", "Again."});                                   // they are saying it already
    Say({"Three."});
    Tap();
    EXPECT_EQ(Line(), "");                                     // they are still coming
    game.run(2);
    Tap();
    EXPECT_EQ(Line(), "Two.");
    game.run(2);
    Tap();
    game.run(2);
    EXPECT_EQ(Line(), "Three.");
    Tap();
    EXPECT_EQ(told, (std::vector<std::string>{"One.", "Three."}));
    EXPECT_FALSE(narrator->IsVisible());
}

TEST_F(Narrator, SpeaksToWhoSeesThem) {
    game.load("04_LoadingScreen");
    auto page = LoadingScreen::Get();
    page->Show(LOADING_SCREEN_TYPE::DEFAULT);
    Say({"One."});
    game.run(4);
    EXPECT_EQ(Line(), "");
    EXPECT_LT(narrator->object().find("Root/Middle")->transform.position().x, -1000) << "they come in from there";
    page->Hide();
    Tap();                                     // the page was read
    game.run(2);
    EXPECT_EQ(Line(), "One.");
}

// To go not in the very first run, where one line follows the other.
TEST_F(Narrator, AreHeardToComeToWriteAndToGo) {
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

TEST_F(Narrator, GoesOnByItselfWhenAskedTo) {
    Say({"One.", "Two."}, true);
    game.run(9);
    EXPECT_EQ(told.size(), 1u);
    Say({"Three."});
    game.run(9);
    EXPECT_EQ(told.size(), 1u);                                // but the next one waits for a tap
}

TEST_F(Narrator, ATapInTimeDoesntShortenTheNextLine) {
    Say({"One.", "Two."}, true);
    game.run(2.4);                                             // it has just been typed
    Tap();
    game.run(2);
    EXPECT_EQ(Line(), "Two.");
    EXPECT_TRUE(told.empty());
}

TEST_F(Narrator, AnAsideStopsNobodyAndGivesWay) {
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
    EXPECT_TRUE(narrator->object().find("Root/Blocker")->isActive()) << "the next touch isn't for what lies behind";
    GamePlay::Narrate(aside, {.isAside = true});               // too late
    EXPECT_EQ(Line(), "And whom?") << "it can be read";
    game.run(4);
    EXPECT_EQ(Line(), "Listen.");
    GamePlay::Hush();
    GamePlay::Narrate(next, {.isAside = true});
    game.run(1);
    EXPECT_EQ(Line(), "Listen.") << "who has the word keeps it";
}

TEST_F(Narrator, WhatIsToBeDoneStaysForWhoReadsSlowly) {
    using namespace Tarnwick::NASPickACard;
    Model::NarrativeDialogData request;
    request.Sentences = {"One.", "Take the word that you like best."};
    GamePlay::Narrate(request, {.isAside = true, .stays = true});
    game.run(60);
    EXPECT_EQ(Line(), "Take the word that you like best.");
    Tap();
    EXPECT_FALSE(narrator->IsVisible());
}

TEST_F(Narrator, CallsPeopleByTheirNames) {
    Tarnwick::NASPickACard::Model::NarrativeDialogData dialog;
    dialog.Sentences = {"Hi, [HERO_NICK_NAME]![HERO_FINISHER]"};
    EXPECT_EQ(NarrativePopUpModel(dialog).Sentences[0], "Hi, Hero!");
    game.add("<object><PickACardPlayerSaveDataManager/></object>");
    dialog.Sentences = {"Hi, [HERO_NICK_NAME]! Look, [CURRENT_MASTERMIND]!"};
    EXPECT_EQ(NarrativePopUpModel(dialog).Sentences[0], "Hi, Tovi! Look, Mordrake!");
}

// The comics before an encounter hide the view, whoever speaks.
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

TEST_F(Narrator, SaysWhatTheTablesHoldWhoeverAsks) {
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
