#include "engine/resources/Records.h"
#include "game/nas/EventData.h"
#include "game/nas/EventDialogue.h"
#include "game/nas/RoomObjects.h"
#include "game/nas/Words.h"
#include "tests/TestGame.h"

namespace Tarnwick::NAS {
namespace {

using ::testing::ElementsAre;

// An event can belong to a quest. A copy of such an event doesn't belong to the quest.
TEST(SentenceRecords, EventsCanBeReadAndCopied) {
    TestGame game;
    game.write("Sequences/Dawn.xml", R"(<TheaterPanelSequence SequenceID="Dawn"/>)");
    game.write("Events/Fire.xml",
        R"(<EventData ID="Fire" EventType="Rescue" EventSpawnLocations="Alley, CrashSite, Internal05" IntroComicPanelSequence="Sequences/Dawn"
        IntroBridgingSequence="Sequences/Dawn" IsQuestChain="true" TurnCount="4">
        <MeanwhilePoints><MeanwhileSection ActionSequenceLength="2"/><MeanwhileSection ActionSequenceLength="3"/></MeanwhilePoints></EventData>)");
    auto fire = sharedRecord<EventData>("Events/Fire");
    ASSERT_TRUE(fire);
    EXPECT_EQ(fire->IntroComicPanelSequence->SequenceID, "Dawn");
    EXPECT_EQ(int(fire->EventSpawnLocations[2]), 95);
    for (auto [level, length] : {std::pair{0, 2}, {1, 3}, {2, 1}, {9, 1}}) EXPECT_EQ(fire->GetActionSequenceLength(level), length);

    EventData copy("Fire2", *fire);
    EXPECT_EQ(copy.TurnCount, 4);
    EXPECT_FALSE(copy.IsQuestChain);
    EXPECT_FALSE(copy.IntroBridgingSequence);
    EXPECT_TRUE(copy.IntroComicPanelSequence);
}

// The event file in this test also sets members that the game itself doesn't use.
TEST(SentenceRecords, EventFileWithMostMembersIsReadWithoutErrors) {
    TestGame game;
    game.write("Sequences/Dawn.xml", R"(<TheaterPanelSequence SequenceID="Dawn"/>)");
    game.write("Events/Whole.xml",
        R"(<EventData ID="Whole" Name="Whole" SceneName="Chimney" MissionEventType="SubStory" EventType="Scientific" IsQuestChain="true"
        IsNewEvent="true" EventSpawnLocations="Park" EventVariation="Theater" EventMarker="Marker" TurnCount="6" UseMeanwhile="true"
        OutroSuccessComicPanelSequence="Sequences/Dawn" OutroFailComicPanelSequence="Sequences/Dawn" ObjectiveTurnCount="3"
        OutroSuccessBridgingSequence="Sequences/Dawn" OutroFailBridgingSequence="Sequences/Dawn" ConnectedEventIDs="A"
        ConnectedEventsBySuccess="B" ConnectedEventsByFail="C" EventInterludeType="RunAway" EventEndState="Respawn"
        EventSequenceFinished="true" EventExpositionText="Go!" PersistentObjects="HAT" IntroDialogueSequence="Talks/Hello">
        <HeroIntroPanelSequences><i HeroID="kestro" ComicPanelSequence="Sequences/Dawn"/></HeroIntroPanelSequences>
        <NewWinConditions><c OutroComicPanelSequence="Sequences/Dawn"><WinConditionRules>
            <r ObjectID="HAT" StateID="On" StateNumber="2" ComicPanelSequence="Sequences/Dawn"/></WinConditionRules></c></NewWinConditions>
        <Objectives><o ObjectID="HAT" StateID="On" Text="Put it on!" StateNumber="1" StoryPoints="2"/></Objectives></EventData>)");
    auto whole = sharedRecord<EventData>("Events/Whole");
    ASSERT_TRUE(whole);
    EXPECT_THAT(game.errors(), ::testing::IsEmpty());
    EXPECT_EQ(whole->EventInterludeType, EventInterludeType::RunAway);
    EXPECT_EQ(whole->IntroDialogueSequence, "Talks/Hello");
}

TEST(SentenceRecords, PlaceholdersInLinesBecomeTheNamesOfObjects) {
    TestGame game;
    ActionPanelDialogue line;
    EXPECT_EQ(line.GetRandomString("the lamp"), "");
    line.RandomDialogueStrings = {"{OBJECT}, oh {OBJECT}!"};
    EXPECT_EQ(line.GetRandomString("the {OBJECT}"), "the {OBJECT}, oh the {OBJECT}!");
    EXPECT_EQ(line.GetRandomString(""), "{OBJECT}, oh {OBJECT}!");
    line.RandomDialogueStrings = {"Hm. {Target} looked at {OBJECT}."};
    EXPECT_EQ(line.GetRandomString("the bun", "the duck"), "Hm. The duck looked at the bun.");

    DialogueData talk;
    talk.DialogueID = "D1";
    talk.PositiveSentences = {{"Of course.", "Kindly"}, {"WHAT?", "Loudly"}, {"With pleasure.", "Kindly"}};
    std::set<std::string> answers{talk.GetPositiveSentence("Kindly"), talk.GetPositiveSentence("Kindly")};
    EXPECT_THAT(answers, ElementsAre("Of course.", "With pleasure.")) << "each answer must be given once before one is repeated";
    EXPECT_EQ(talk.GetNegativeSentence("Kindly"), "This category sentence does not exist");
    EXPECT_THAT(game.errors(), ElementsAre("We don't have a sentence for category Kindly. Dialogue ID: D1"));
}

TEST(SentenceRecords, WordsAreSplitAtAsterisks) {
    Synonym word("quietly");
    word.SplittedWord = "qui*et*ly";
    EXPECT_THAT(word.GetParticles(), ElementsAre("qui", "et", "ly"));
    word.SplittedWord = "*on";
    EXPECT_THAT(word.GetParticles(), ElementsAre("", "on"));
}

TEST(SentenceRecords, ChangesToTheCopyForARoomLeaveTheObjectUnchanged) {
    GenericObject door;
    door.ImportantTag = QuenorWritersToolTag::Villains;
    door.States.emplace_back("Open").UseStatePanel = true;
    door.States[0].StateActions.emplace_back("Close");
    door.CurrentState = own<GenericObjectState>("Open");
    auto copy = door.CopyForRoom();
    EXPECT_FALSE(copy.CurrentState);
    EXPECT_EQ(copy.ImportantTag, QuenorWritersToolTag::Hero);
    copy.States[0].StateActions.clear();
    EXPECT_TRUE(door.GetState("Open")->ActionExists("Close"));
    EXPECT_FALSE(copy.GetState("Open")->ActionExists("Close"));
    EXPECT_TRUE(copy.GetState("Open")->UseStatePanel);
    EXPECT_EQ(door.GetState("Shut"), nullptr);
}

}
}
