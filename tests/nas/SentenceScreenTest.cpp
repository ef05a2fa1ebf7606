// Tests the screen on top of a room: the sentence line and its grammar, the words to choose, tips and goals.
#include "engine/screen/Button.h"
#include "engine/screen/Draggable.h"
#include "engine/screen/Label.h"
#include "engine/screen/Slider.h"
#include "game/kernel/Manager.h"
#include "game/minigames/synonyms/WordMiniGameManager.h"
#include "game/nas/EventData.h"
#include "game/nas/RoomObjects.h"
#include "game/nas/room/NASCameraControl.h"
#include "game/nas/data/LearningManager.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas/ui/NASGrammarManager.h"
#include "game/nas/ui/NASObjectiveUI.h"
#include "game/nas/ui/NASSentenceUI.h"
#include "game/nas/ui/NASSimpleUI.h"
#include "game/nas/ui/NASThreatLevelUI.h"
#include "game/nas/ui/NASTipManager.h"
#include "game/nas/ui/NASWordButtons.h"
#include "game/nas/ui/SynonymStack.h"
#include "game/ui/VelmoUIManager.h"
#include "tests/ProcessorTime.h"
#include "tests/TestGame.h"

namespace Tarnwick::NAS {
namespace {

using testing::IsEmpty;

struct SentenceScreen : testing::Test {
    TestGame game{"03_Audio", "12_UI", "05_GlobalManagers"};
    Ref<NASSimpleUI> hud;

    SentenceScreen() {
        VelmoUIManager::Get()->OpenUIView(ViewID::NASEventView);
        hud = NASSimpleUI::Get();
        hud->ShowView();
    }
    ~SentenceScreen() override { EXPECT_THAT(game.errors(), IsEmpty()); }

    NASSentenceUI& line() { return *hud->SentenceUI(); }
    void offer(const char* verb, std::initializer_list<const char*> words) {
        for (auto* word : words) hud->SpawnSynonymButton(word, verb, word, SynonymType::Verb, true, "", 0);
    }
};

GenericObject thing(Determiner determiner, bool isContainer = false) {
    GenericObject object;
    object.Determiner = determiner;
    object.States.emplace_back("Default");
    if (isContainer) object.States[0].ObjectTags.push_back("Container");
    return object;
}

TEST_F(SentenceScreen, SentenceHasTheRightArticlesAndPrepositions) {
    using enum Determiner;
    struct Case { const char *thing, *target; Determiner its, theirs; Preposition preposition; bool isContainer; const char* sentence; };
    const Case cases[] = {
        {"bun", "letterbox", THE, THE, Preposition::TO, true, "I'll kindly give the bun to the letterbox."},
        {"umbrella", "letterbox", A, THE, Preposition::INTO_ONTO, true, "I'll kindly give an umbrella into the letterbox."},
        {"Pim", "Zedra", None, None, Preposition::AT, false, "I'll kindly give Pim at Zedra."},
        {"unicorn", "hour", A, A, Preposition::IN_ON, false, "I'll kindly give a unicorn on an hour."},
    };
    auto grammar = manager<IGrammar>();
    for (auto& c : cases) {
        line().ResetSentences();
        EXPECT_EQ(line().Sentence(), "") << "the sentence isn't complete";
        line().SetWord(c.thing, NASWordType::Noun_Object);
        grammar->SetDeterminerBlock(thing(c.its));
        line().SetWord("Give", NASWordType::Verb);
        line().SetWord("Kindly", NASWordType::Adverb);
        Tarnwick::NAS::Action verb;
        verb.Preposition = c.preposition;
        grammar->SetPreviewPrepositionBlock(verb);
        line().ShowTargetingBlock(true);
        EXPECT_EQ(line().Sentence(), "") << "the target is missing";
        line().SetWord(c.target, NASWordType::Noun_Subject);
        grammar->SetPrepositionBlock(verb, thing(c.theirs, c.isContainer));
        EXPECT_EQ(line().Sentence(), c.sentence);
    }
}

TEST_F(SentenceScreen, NewSentenceKeepsOnlyTheObjectOfThePreviousOne) {
    line().ShowTargetingBlock(true);
    for (auto gap : {NASWordType::Noun_Object, NASWordType::Verb, NASWordType::Adverb, NASWordType::Noun_Subject})
        line().SetWord("bun", gap);
    line().SetWord("kettle", NASWordType::Noun_Object);
    line().StartNewSentence();
    EXPECT_EQ(line().Sentence(), "") << "the verb is missing";
    line().SetWord("Hug", NASWordType::Verb);
    line().SetWord("Kindly", NASWordType::Adverb);
    EXPECT_EQ(line().Sentence(), "I'll kindly hug the kettle.");
    line().SetWord("Then I'll", NASWordType::None);
    EXPECT_EQ(line().Sentence(), "Then I'll kindly hug the kettle.");
    line().ResetSentences();
    line().SetWord("kettle", NASWordType::Noun_Object);
    line().SetWord("Hug", NASWordType::Verb);
    line().SetWord("Kindly", NASWordType::Adverb);
    EXPECT_EQ(line().Sentence(), "I'll kindly hug the kettle.");
}

TEST_F(SentenceScreen, SentenceHasALayoutOfItsOwnOnTablets) {
    auto& wide = line().Panel();
    screen().setPixels(1440, 1080);
    line().ResetSentences();
    EXPECT_NE(&line().Panel(), &wide);
    EXPECT_FALSE(wide.object().isSwitchedOn());
    screen().setPixels(1920, 1080);
    line().ResetSentences();
    EXPECT_EQ(&line().Panel(), &wide);
}

TEST_F(SentenceScreen, ClearButtonCanBeDisabledForTheTutorial) {
    auto button = line().object().find("ClearButton");
    line().StartNewSentence();
    EXPECT_TRUE(button->isSwitchedOn());
    line().NeverShowClearButton(true);
    line().StartNewSentence();
    EXPECT_FALSE(button->isSwitchedOn());
}

TEST_F(SentenceScreen, CompleteSentenceHasNoClearButton) {
    line().StartNewSentence();
    hud->ShowStartTheaterScreen();
    EXPECT_TRUE(game.sees("Let's go"));
    EXPECT_FALSE(line().object().find("ClearButton")->isSwitchedOn());
}

TEST_F(SentenceScreen, ThreatLevelLightsUpOneIconAfterTheOther) {
    hud->object().get<NASThreatLevelUI>()->SetThreatLevel(2);
    game.run(2);
    auto isLit = [&](const char* name) { return hud->object().find("Root/Default/View/Threat/" + std::string(name) + "/On")->isActive(); };
    EXPECT_TRUE(isLit("First") && isLit("Second"));
    EXPECT_FALSE(isLit("Third"));
}

// The stack shows all its words quickly, one after the other. The player means the word under the finger.
TEST_F(SentenceScreen, TouchedWordStaysTheSameWhileItsStackFlips) {
    offer("Throw", {"Throw", "Toss", "Hurl"});
    hud->ShowActionUI();
    auto stack = game.findAll<SynonymStack>().front();
    for (int i = 0; i < 200 && stack->Word() != "toss"; ++i) game.step(0.01f);
    game.hold("\"toss\"");
    game.run(0.2);
    game.letGo();
    game.run(1);
    EXPECT_EQ(stack->Word(), "toss");
}

TEST_F(SentenceScreen, SynonymsLieInOneStack) {
    offer("Throw", {"Throw", "Toss", "Hurl"});
    offer("Give", {"Give"});
    hud->SpawnSynonymButton("", "Lift", "", SynonymType::Verb, false, "Strength", 3);
    hud->ShowActionUI();
    game.run(3);
    auto stacks = hud->object().findAllBelow<Draggable>();
    ASSERT_EQ(stacks.size(), 3u);
    EXPECT_TRUE(game.sees("throw"));
    game.tap("NextButton");
    EXPECT_TRUE(game.sees("toss")) << "the next synonym must be on top of the stack";

    game.tap("AttributeLock");
    EXPECT_TRUE(game.sees("Who can do that?")) << "the hero isn't strong enough to lift";
    game.tap("Ok");
    EXPECT_FALSE(stacks[2]->isAvailable);
    hud->ResetButtons();
    game.run(0.1);
    EXPECT_TRUE(hud->object().findAllBelow<Draggable>().empty());
}

// Heroes have words of their own, such as "comet" for "throw". They explain these, because children wouldn't find this meaning in a
// dictionary.
TEST_F(SentenceScreen, HeroExplainsTheirOwnWordOnlyTheFirstTime) {
    auto remark = hud->object().find("Root/Default/View/Remark");
    for (bool isFirst : {true, false}) {
        hud->SpawnHeroActionButton("Comet", "Throw", true, 1, "", 0);
        hud->object().findBelow<NASActionButton>()->OnPlaced("Throw", "");
        EXPECT_EQ(remark->isActive(), isFirst);
        EXPECT_EQ(remark->findBelow<engine::Label>(Find::All)->text, "My own word! It means: throw.");
        if (isFirst) game.picture("own-word");
        hud->ResetButtons();
        EXPECT_FALSE(remark->isActive());
    }
}

TEST_F(SentenceScreen, TurnCounterChangesColourAtHalfAndAtAFifthOfTheTurns) {
    auto colour = [&](int left, int all) {
        hud->SetTurns(left, all);
        return hud->object().find("Root/Default/View/TurnCounter/TurnsText")->get<Label>()->colour;
    };
    auto normal = colour(10, 10), warning = colour(5, 10), emergency = colour(2, 10);
    EXPECT_NE(normal, warning);
    EXPECT_NE(warning, emergency);
    EXPECT_EQ(colour(6, 10), normal);
    EXPECT_EQ(colour(3, 10), warning);
    EXPECT_EQ(colour(1, 4), warning) << "the emergency colour is for a fifth of the turns, which is less than one of four";
    EXPECT_EQ(colour(0, 4), emergency);
}

// The words of a thing must appear at once, however many the player has learned.
TEST_F(SentenceScreen, WordsOfSixVerbsAppearWithinTenMilliseconds) {
    auto words = LearningManager::Get();
    auto offerAll = [&] {
        hud->ResetButtons();
        words->ResetActiveSynonyms();
        for (auto* verb : {"Throw", "Give", "Grab", "Examine", "Wash", "Hug"})
            for (auto& word : words->GetUnlockedSynonymsForWord(verb, SynonymType::Verb))
                hud->SpawnSynonymButton(word, verb, word, SynonymType::Verb, true, "", 0);
    };
    offerAll();
    game.run(0.1);
    ProcessorTime time;
    offerAll();
    EXPECT_LT(time.seconds(), 0.01);
}

// ---- tips for the player

struct Tips : SentenceScreen {
    Ref<ITips> tips = manager<ITips>();
    std::string shown() {
        game.run(1);
        for (auto& text : game.texts()) if (text.starts_with("TIP: ")) return text;
        return "";
    }
};

TEST_F(Tips, AreShownOnceAndANewTipReplacesAWaitingOne) {
    tips->SendTipCall(NASTipID::CheckObjectives, false);
    tips->SendTipCall(NASTipID::DragLeftAndRight, false);
    EXPECT_EQ(shown(), "") << "tips must wait until the comic is over";
    tips->ShowReadyTip();
    EXPECT_EQ(shown(), "TIP: Drag left and right to look around.");
    tips->DismissTipOfId(NASTipID::CheckObjectives);
    EXPECT_NE(shown(), "") << "the visible tip has another id, so it must stay";
    game.tap("Close");
    EXPECT_EQ(shown(), "");
    tips->SendTipCall(NASTipID::DragLeftAndRight, true);
    EXPECT_EQ(shown(), "") << "each tip must appear only once";
    tips->SendTipCall(NASTipID::FailingToDrag, true);
    EXPECT_NE(shown(), "");
    tips->DismissTipOfId(NASTipID::FailingToDrag);
    EXPECT_EQ(shown(), "");
}

TEST_F(Tips, TipExplainsHowToLookAroundIfThePlayerNeverDoesSo) {
    auto camera = game.add("<object><NASCameraControl/><object><Camera/></object></object>")->get<NASCameraControl>();
    for (int i = 0; i < 5; ++i) {
        tips->ShowReadyTip();
        EXPECT_EQ(shown(), "") << i;
        camera->FocusOnObject(&camera->object(), {});
    }
    tips->ShowReadyTip();
    EXPECT_EQ(shown(), "TIP: Drag left and right to look around.");
}

// ---- goals of an event

struct EventGoals : SentenceScreen {
    Ref<IObjectives> goals = manager<IObjectives>();
    EventObjective objective;
    EventGoals() {
        objective.ObjectID = "KETTLE";
        objective.StateID = "Singing";
        objective.Text = "Let {OBJECT} sing";
        goals->SetUpObjectives(objective, "Bertha", "Wake everybody!", 3);
    }
};

TEST_F(EventGoals, AreListedWithoutChangingTheEventsRecord) {
    EXPECT_EQ(objective.Text, "Let {OBJECT} sing") << "the record must keep its placeholder for the next event";
    game.tap("ObjectivesButton");
    game.run(1);
    for (auto* text : {"Wake everybody!", "Let Bertha sing", "Save 3 turns!"}) EXPECT_TRUE(game.sees(text)) << text;
    game.tap("ObjectivesButton");
    game.run(1);
    EXPECT_FALSE(game.sees("Let Bertha sing"));
}

TEST_F(EventGoals, ATouchClosesAGoalWithoutChoosingTheWordBehindIt) {
    game.tap("ObjectivesButton");
    game.run(1);
    auto word =
        game.add("<object at='top-right' position='-26 -176' size='760 360'><Canvas order='-1'/><Image/><Button/></object>")->get<Button>();
    Counter touches(word->OnClick);
    game.tap("\"Let Bertha sing\"");
    game.run(1);
    EXPECT_FALSE(game.sees("Let Bertha sing"));
    EXPECT_TRUE(game.sees("Wake everybody!"));
    EXPECT_EQ(touches, 0);
}

TEST_F(EventGoals, CountOnceAndAreAnnouncedOneAfterTheOther) {
    goals->CheckSecondObjectiveMet("KETTLE", "Silent");
    EXPECT_EQ(goals->GetCompletedObjectiveCount(), 0);
    for (int i = 0; i < 2; ++i) goals->CheckSecondObjectiveMet("KETTLE", "Singing");
    goals->CheckFirstObjectiveMet(true);
    goals->CheckThirdObjectiveMet(2);
    EXPECT_EQ(goals->GetCompletedObjectiveCount(), 2) << "two remaining turns aren't enough for the third objective";
    hud->HideView();
    goals->CheckObjectiveQueue();
    game.run(2);
    EXPECT_TRUE(game.sees("Let Bertha sing"));
    EXPECT_FALSE(game.sees("Wake everybody!"));
    game.run(3);
    EXPECT_TRUE(game.sees("Wake everybody!"));
    game.run(5);
    EXPECT_FALSE(game.sees("Wake everybody!"));
}

TEST_F(EventGoals, AreAnnouncedOnlyAfterTheMatchingGame) {
    auto match = game.add("<object><WordMiniGameManager/><WordGameAnalyticsTimer/></object>")->get<WordMiniGameManager>();
    hud->HideView();
    goals->CheckFirstObjectiveMet(true);
    goals->CheckObjectiveQueue();
    match->Initialise({"Hand"}, {"Give"}, {}, {});
    game.run(1);
    EXPECT_FALSE(game.sees("Wake everybody!"));
    game.drag("\"hand\"", "\"give\"");
    game.run(0.8);
    EXPECT_TRUE(game.sees("Wake everybody!"));
}

TEST(RoomCamera, ClampsAnglesToTheirRange) {
    struct Case { float angle, from, to, clamped; };
    for (auto& c : {Case{-30, 300, 60, 60}, {350, 10, 80, 370}, {20, 10, 80, 20}, {90, 10, 80, 80}, {5, 10, 80, 10}})
        EXPECT_EQ(NASCameraControl::ClampAngle(c.angle, c.from, c.to), c.clamped) << c.angle;
}

TEST(RoomCamera, CameraLooksStraightAheadAgainAfterASentence) {
    TestGame game;
    auto camera = game.add("<object><NASCameraControl/><object><Camera/></object></object>")->get<NASCameraControl>();
    auto turn = [&] { return std::remainder(camera->transform().rotation().eulerAngles().y, 360); };
    camera->EnableCameraControl();
    game.hold("1000,900");
    game.dragTo("860,900");
    game.letGo();
    game.run(2);
    EXPECT_NEAR(turn(), 8, 0.1);               // the largest possible angle
    camera->FocusOnObject(&camera->object(), {});
    camera->UnFocus();
    game.run(2);
    EXPECT_NEAR(turn(), 0, 0.1);
}

}
}
