#include "engine/sound/Sound.h"
#include "game/NAS_PickACard/GamePlay/RoundResult.h"
#include "game/VelmoTheater/Panel/PanelSounds.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Input.h"
#include "engine/screen/Puppet.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Panel/TheaterComicSlots.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/ui/VelmoUIManager.h"
#include "game/tools/panel_editor/PanelFiles.h"
#include "tests/ProcessorTime.h"
#include "tests/TestGame.h"
#include <malloc.h>

namespace {

using namespace Tarnwick::MissionSystem;
using Tarnwick::NASPickACard::GamePlay::EventRoundResultPanel;
using Tarnwick::NASPickACard::Model::TargetCardType;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

ComicPanel panel(const char* id, int bubbles = 1) {
    ComicPanel made;
    made.TypeOfPanel = id;
    made.Characters = {"tovira_Theatre_Rig", "Thief_Theatre_Rig"};
    const std::pair<int, int> places[] = {{0, 0}, {1, 0}, {0, 1}};
    for (int i = 0; i < bubbles; ++i)
        made.ComicPanelDialogCollection.push_back({places[i].first, places[i].second, "Hello!", QuenorSpeechBubbleType::Default});
    return made;
}

TheaterManager::Strip strip(std::initializer_list<ComicPanel> panels) {
    auto made = std::make_shared<ComicPanelSequence>();
    for (auto& panel : panels) made->ComicPanels.push_back(panel);
    return made;
}

struct Theater : ::testing::Test {
    TestGame game{"10_VelmoTheatre"};
    Counter finishes{TheaterManager::Get()->OnFinishEvents};
    static TheaterManager& theater() { return *TheaterManager::Get(); }

    // Taps every 0.6 seconds until the comic is over. Calls `between` for each new panel, and returns the ids of all panels.
    std::vector<std::string> play(int taps = 40, std::function<void()> between = [] {}) {
        std::vector<std::string> seen;
        for (int i = 0; i < taps && !finishes; ++i) {
            if (auto id = theater().ActivePanelID(); seen.empty() || seen.back() != id) {
                seen.push_back(id);
                between();
            }
            game.run(0.6);
            theater().OnUserClick();
        }
        return seen;
    }
};

TEST_F(Theater, PanelSoundPlaysWhenThePanelHasAppeared) {
    auto sung = panel("Panel_Throw_Fail", 0);
    sung.AudioClip = {"NAS SFX/SFX_SING_BUS", "NAS SFX/SFX_SING"};             // the first clip doesn't exist, so the second one must play
    theater().LoadTheater(strip({sung, panel("Panel_Thief_Chat", 0)}), false);
    auto sound = game.findAll<TheaterActiveComicPanelAudioHandler>().front()->object().get<Sound>();
    game.run(1.2f);
    ASSERT_TRUE(sound->isPlaying());
    EXPECT_EQ(sound->clip->name, "NAS SFX/SFX_SING");
}

TEST_F(Theater, PanelSoundPlaysBeforeDecalSound) {
    for (auto* clip : {"", "NAS SFX/SFX_SING"}) {
        auto cracked = panel("Panel_Thief_Chat", 0);
        cracked.Decal = "Crack";
        if (*clip) cracked.AudioClip = {clip};
        theater().LoadTheater(strip({cracked}), false);
        auto sound = theater().ActivePanel()->object().find("Stage/Backdrop/Decal")->get<Sound>();
        game.run(0.2f);
        EXPECT_EQ(sound->isPlaying(), !*clip);
        game.run(1);
        EXPECT_EQ(sound->isPlaying(), bool(*clip)) << "the decal's sound must be delayed if the panel has its own";
    }
}

TEST_F(Theater, DemoComicShowsTwoCharactersAndASubtitle) {
    theater().StartDemo();
    game.run(1.5f);
    auto slots = theater().ActivePanel()->CharacterSlots();
    EXPECT_EQ(slots.at(0)->AssignedCharacterUniqueId(), "tovira_Theatre_Rig");
    EXPECT_EQ(slots.at(1)->AssignedCharacterUniqueId(), "pim_Theatre_Rig");
    EXPECT_EQ(slots.at(1)->object().findBelow<Puppet>()->face, "Joy") << "the panel's file sets this face";
    EXPECT_EQ(slots.at(1)->object().findBelow<Puppet>()->faceStrength(), 1) << "the panel's file sets 100 per cent";
    theater().ActivePanel()->SetBlendShape(1, {CharacterBlendShape::Sad, 40});
    EXPECT_FLOAT_EQ(slots.at(1)->object().findBelow<Puppet>()->faceStrength(), 0.4f);
    theater().ActivePanel()->SetBlendShape(1, {CharacterBlendShape::Sad, 1.5f});
    EXPECT_EQ(slots.at(1)->object().findBelow<Puppet>()->faceStrength(), 1.5f) << "this is the maximum in the writers' tool";
    EXPECT_TRUE(game.sees("And this is a subtitle."));
    EXPECT_TRUE(theater().ActivePanel()->object().find("Stage/Front/Sign")->isActive());
    game.picture("demo-panel");
    EXPECT_THAT(game.errors(), IsEmpty());
}

TEST_F(Theater, PanelCanBeSavedToItsOwnFile) {
    theater().LoadTheater(strip({panel("ComicPanel_Talk")}), false);
    const std::string id = "ComicPanel_Talk";
    EXPECT_EQ(PanelFiles::Write(*theater().ActivePanel()), "PanelXML/" + id + "_DesignerData");
    auto all = TheaterPanelsDataHandler::LoadPanelsDesignerData();
    auto& design = **all->TheaterPanels.find(id);
    ASSERT_TRUE(design.DialogLocationSetup);
    EXPECT_EQ(design.DialogLocationSetup->DialogPositions.size(), 2u) << "there must be one entry for each column";
    EXPECT_EQ(design.DialogLocationSetup->CharacterPositions.size(), theater().ActivePanel()->CharacterSlots().size());
}

TEST_F(Theater, PlaysAllPanelsInOrderAlsoThoseThatWereAddedMeanwhile) {
    auto story = strip({panel("Panel_Throw_Fail"), panel("Panel_Thief_Chat", 0), panel("Panel_Thief_Hit", 3)});
    theater().LoadTheater(story, false);
    EXPECT_EQ(theater().LoadedPanels(), 3u);
    auto add = [&] {
        if (theater().ActivePanelID() != "Panel_Thief_Chat") return;
        theater().AddAdditionalPanelsInRuntime(*strip({panel("Panel_Examine_Fail"), panel("Panel_Attack_Fail")}));
        theater().AddAdditionalPanelInRuntime(panel("Panel_Thief_Oops"));
    };
    EXPECT_THAT(play(60, add),
        ElementsAre(
            "Panel_Throw_Fail", "Panel_Thief_Chat", "Panel_Thief_Hit", "Panel_Examine_Fail", "Panel_Attack_Fail", "Panel_Thief_Oops"));
    EXPECT_EQ(story->ComicPanels.size(), 6u);
    for (int i = 0; i < 5; ++i) theater().OnUserClick();
    game.run(2);
    EXPECT_EQ(finishes, 1);
    EXPECT_EQ(theater().LoadedPanels(), 0u);
    EXPECT_THAT(game.errors(), IsEmpty());
}

TEST_F(Theater, EmptyComicEndsInALaterFrameSoThatListenersCanBeAddedFirst) {
    theater().LoadTheater(strip({}), false);
    EXPECT_EQ(finishes, 0) << "the caller must be able to add a listener first";
    game.run(1);
    EXPECT_EQ(finishes, 1);
    theater().LoadPACTheater({});
    game.run(1);
    EXPECT_EQ(finishes, 2);
}

TEST_F(Theater, NextComicCanStartInOnFinishEvents) {
    auto again = [] { theater().LoadTheater(strip({panel("Panel_Thief_Chat")}), false); };
    theater().OnFinishEvents.add(TheaterManager::Get().get(), again);
    theater().LoadTheater(strip({panel("Panel_Throw_Fail")}), false);
    play();
    EXPECT_EQ(finishes, 1);
    EXPECT_EQ(theater().ActivePanelID(), "Panel_Thief_Chat");
}

TEST_F(Theater, MissingPartsAreReportedAndTheComicStillEnds) {
    auto odd = panel("Panel_OfNobody", 1);
    odd.Characters = {"Nobody_Theatre_Rig", "", "tovira_Theatre_Rig"};
    odd.Props = {"Nothing"};
    odd.ComicPanelDialogCollection.push_back({7, 7, "I have no place.", QuenorSpeechBubbleType::Default});
    theater().LoadTheater(strip({odd, panel("Panel_Throw_Fail")}), false);
    play();
    EXPECT_EQ(finishes, 1);
    EXPECT_THAT(game.errors(), ::testing::Contains(HasSubstr("We are missing a comic panel with id Panel_OfNobody")));
}

TEST_F(Theater, EachTapShowsABubbleExceptWhileThePanelAppears) {
    theater().LoadTheater(strip({panel("Panel_Throw_Fail", 3), panel("Panel_Thief_Chat")}), false);
    auto& dialogs = theater().ActivePanel()->GetDialogHandler();
    game.run(0.9);
    theater().OnUserClick();
    game.run(0.3);
    int taps = 0;
    while (!dialogs.IsFinishedAllDialogs()) { theater().OnUserClick(); ++taps; }
    EXPECT_EQ(taps, 2);
    theater().PauseTheater();
    theater().OnUserClick();
    EXPECT_EQ(theater().ActivePanelID(), "Panel_Throw_Fail");
    theater().UnpauseTheater();
    theater().OnUserClick();
    game.run(0.1);
    EXPECT_EQ(theater().ActivePanelID(), "Panel_Thief_Chat");
}

TEST_F(Theater, HintToTapWaitsUntilTheTextWasRead) {
    auto hint = game.scenes.find("TapHint");
    for (auto& [text, seconds] : {std::pair{"Hello!", 6}, {"One two three four five six seven eight nine ten eleven twelve.", 8}}) {
        auto read = panel("Panel_Thief_Chat");
        read.ComicPanelDialogCollection[0].Text = text;
        theater().LoadTheater(strip({read}), false);
        game.run(float(seconds));
        EXPECT_FALSE(hint->isActive()) << text;
        game.run(2);
        EXPECT_TRUE(hint->isActive()) << text;
        theater().OnUserClick();
    }
}

TEST_F(Theater, LastPanelCanStayUntilItsOwnerClosesIt) {
    auto last = panel("Panel_Throw_Fail");
    last.UseReadyToCloseTrigger = true;
    Counter ready(theater().OnReadyToCloseEvent);
    theater().LoadTheater(strip({last}), true);
    game.run(1.2);
    for (int i = 0; i < 3; ++i) theater().OnUserClick();
    EXPECT_EQ(ready, 3);
    EXPECT_EQ(finishes, 0);
    EXPECT_EQ(theater().LoadedPanels(), 1u);
}

TEST_F(Theater, ComicOfACardRoundShowsEachPanelOnceAndTheFirstWithAllItsBubbles) {
    PACPanelSequence round;
    for (auto* id : {"Panel_Throw_Fail", "Panel_Thief_Chat", "Panel_Throw_Fail", "Panel_Examine_Fail"}) {
        auto& made = round.Panels.emplace_back();
        made.TypeOfPanel = id;
        made.Characters = {"tovira_Theatre_Rig", "Thief_Theatre_Rig"};
        for (int column : {0, 1}) {
            auto& line = made.PanelDialogs.emplace_back();
            line.RowId = column;               // despite its name, RowId is the table's column
            line.Text = "Hello!";
        }
    }
    theater().LoadPACTheater(round);
    EXPECT_TRUE(theater().ActivePanel()->GetDialogHandler().IsFinishedAllDialogs());
    EXPECT_THAT(play(), ElementsAre("Panel_Throw_Fail", "Panel_Thief_Chat", "Panel_Examine_Fail"));
}

TEST(Sleepers, DontSnoreAfterTheyWakeUp) {
    TestGame game;
    auto slot = game.add(
        "<object><Acting firstFace='Asleep' at='1' face='Joy'/><template from='VelmoTheater/Props/BOOT_Default'/></object>");
    auto snore = slot->child(0).find("SaidAsleep");
    ASSERT_TRUE(snore);
    EXPECT_TRUE(snore->isActive());
    game.run(1.5);
    EXPECT_FALSE(snore->isActive());
}

// ---- TheaterSession

ENUM(TheaterTestViews, Bridge)

struct Session : ::testing::Test, Target {
    TestGame game{Build::Development};
    int finishes = 0;
    Action count{this, [this] { ++finishes; }};

    Session() {
        game.load("12_UI");
        game.load("05_GlobalManagers");
    }
    static TheaterSession& session() { return *TheaterSession::Get(); }
    static std::vector<EventRoundResultPanel> round(const char* id) {
        return {{id, {{"Target_Thief", TargetCardType::Enemy_NPC}}, QuenorHeroID::tovira}};
    }

    void tapUntilOver() {
        for (int i = 0; i < 60 && session().IsPlaying(); ++i) {
            game.run(0.55);
            if (auto theater = TheaterManager::Get()) theater->OnUserClick();
        }
    }
};

TEST_F(Session, PlaysTheComicOfARoundAndThenUnloadsTheTheater) {
    for (int i = 1; i <= 3; ++i) {
        ASSERT_TRUE(session().PlayRound(round("Panel_Thief_Hit"), "tovira", count));
        tapUntilOver();
        game.run(0.1);
        EXPECT_EQ(finishes, i);
        EXPECT_FALSE(game.scenes.isLoaded(VelmoSceneManager::VelmoTheatre));
    }
    EXPECT_FALSE(session().PlayRound({}, "tovira", count));
    EXPECT_FALSE(session().PlaySequence("OfNobody", "tovira", count));
}

// Loading and unloading the theater take several frames. Meanwhile, players must not see the street without the view.
TEST_F(Session, PlayersSeeEitherTheViewOrTheComic) {
    game.write("Prefabs/UI/BridgeUI.xml", R"(<object at="fill"><UIOverlayViewBase RootOfUi="Root" DefaultScreen="Rail"/>
        <object name="Root" at="fill"><object name="Rail" at="fill"><UIOverlayScreenBase/></object></object></object>)");
    VelmoUIManager::Get()->OpenUIView(TheaterTestViews::Bridge);
    game.run(0.5);
    auto view = game.scenes.find("Rail");
    ASSERT_TRUE(view && view->isActive());
    session().PlayRound(round("Panel_Thief_Hit"), "tovira", count);
    for (int frame = 0; frame < 200 && !finishes; ++frame) {
        if (frame == 100) TheaterManager::Get()->SkipTheater();
        game.frames();
        EXPECT_EQ(view->isActive(), !TheaterManager::Get() || !TheaterManager::Get()->ActivePanel()) << frame;
    }
    EXPECT_EQ(finishes, 1);
}

TEST_F(Session, FingerThatWasDownBeforeTheComicDoesntTurnThePanel) {
    constexpr Vector2 place{700, 400};
    input().take({.kind = InputEvent::Press, .position = place});
    game.run(0.1);
    session().PlayRound(round("Panel_Thief_Hit"), "tovira", count);
    game.run(2);
    input().take({.kind = InputEvent::Release, .position = place});
    game.run(1);
    EXPECT_EQ(finishes, 0);
    game.tap(place);
    game.run(1);
    EXPECT_EQ(finishes, 1);
}

TEST_F(Session, TheaterOpensQuicklyAndLeaksNoMemory) {
    std::size_t held = 0;
    for (int i = 0; i < 200; ++i) {
        ProcessorTime time;
        session().PlayRound(round("Panel_Thief_Hit"), "tovira", count);
        while (!TheaterManager::Get() || !TheaterManager::Get()->ActivePanel()) game.frames();
        EXPECT_LT(time.seconds(), 0.15) << "round " << i;
        TheaterManager::Get()->SkipTheater();
        while (session().IsPlaying()) game.frames();
        game.frames(2);
        if (i == 50) held = mallinfo2().uordblks;
    }
    EXPECT_LT(mallinfo2().uordblks, held + 50'000);
}

TEST_F(Session, RequestedComicWaitsUntilTheCurrentOneHasEnded) {
    Action askForMore{this, [this] {
        ++finishes;
        session().PlayRound(round("Panel_Throw_Fail"), "tovira", count);
    }};
    session().PlayRound(round("Panel_Thief_Hit"), "tovira", askForMore);
    game.run(1);
    TheaterManager::Get()->SkipTheater();
    game.run(1);
    EXPECT_TRUE(session().IsPlaying());
    session().PlayRound(round("Panel_Thief_Chat"), "tovira", count);
    game.run(1);
    for (int over : {2, 3}) {
        TheaterManager::Get()->SkipTheater();
        game.run(1);
        EXPECT_EQ(finishes, over) << "the comics must play one after the other";
    }
}

TEST_F(Session, ComicCanBeStoppedAtAnyTime) {
    for (int frames : {0, 1, 60}) {            // 0 and 1: while the theater is still loading
        finishes = 0;
        session().PlayRound(round("Panel_Thief_Hit"), "tovira", count);
        game.frames(frames);
        session().Stop();
        game.run(1);
        EXPECT_EQ(finishes, 1) << frames;
        EXPECT_FALSE(TheaterManager::Get()) << frames;
    }
}

TEST_F(Session, PlaysTheOutroOfTheFirstRun) {
    ASSERT_TRUE(session().PlaySequence("OnBoarding_PAC_01_Outro", "deck_tovira", count));
    game.run(2);
    for (int panel = 1; panel <= 3; ++panel) {
        while (!TheaterManager::Get()->ActivePanel()->GetDialogHandler().IsFinishedAllDialogs()) TheaterManager::Get()->OnUserClick();
        game.run(1);
        game.picture("first-run-ends-" + std::to_string(panel));
        TheaterManager::Get()->OnUserClick();
        game.run(1.5);
    }
    EXPECT_EQ(finishes, 1);
    EXPECT_THAT(game.errors(), IsEmpty());
}

TEST_F(Session, CallsOnFinishEvenIfTheTheaterFails) {
    session().PlayRound(round("Panel_Thief_Hit"), "tovira", count);
    session().PlayRound(round("Panel_Throw_Fail"), "tovira", count);
    game.run(1);
    game.scenes.unload(VelmoSceneManager::VelmoTheatre);       // simulates an error in another part of the game
    game.run(1);
    EXPECT_EQ(finishes, 1);
    TheaterManager::Get()->SkipTheater();
    TheaterManager::Get()->SkipTheater();
    game.run(1);
    EXPECT_EQ(finishes, 2);
    game.write("scenes/10_VelmoTheatre.xml", "<scene/>");
    session().PlayRound(round("Panel_Throw_Fail"), "tovira", count);
    game.run(1);
    EXPECT_EQ(finishes, 3);
}

}
