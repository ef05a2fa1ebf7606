#include "game/tools/debug/NASDataPrinter.h"
#include "game/nas/room/NASEnvironment.h"
#include "game/nas/room/NASObject.h"
#include "game/nas/room/StateBase.h"
#include "tests/nas/PlayedEvent.h"

namespace Tarnwick::NAS {

struct FeltShake : Component, IEventCamera {
    int shakes = 0;
    void EnableCameraControl() override {}
    void DisableCameraControl() override {}
    void FocusOnObject(Ref<Object>, Vector3) override {}
    void UnFocus() override {}
    void TriggerShake() override { ++shakes; }
    DESCRIBED(FeltShake);
};

DESCRIBE(FeltShake)

namespace {

using ::testing::Contains;
using ::testing::ElementsAre;
using ::testing::Not;
using ::testing::_;

// A room for these tests: a box that contains a coin, two guards, a friend and a pipe.
struct SentenceRules : ::testing::Test {
    TestGame game;
    EventData event;
    std::unique_ptr<PlayedEvent> played;

    SentenceRules() {
        game.write("SerialisedData/GenericObjects/Test.xml", R"(<Objects>
            <GenericObject ID="BOX"><States>
                <s StateID="Default" ObjectTags="BOX, Wood"><StateActions><a Action="Open" UseCategoryLevel="true"/><a Action="Throw" UseCategoryLevel="true"/><a Action="Duel"/><a Action="Push"/></StateActions><Behaviours>
                    <b Action="Open" Target="Self" NewState="Broken" NewStateFail="Stuck"/><b Action="Open" Tag="Metal" NewState="Never"/></Behaviours></s>
                <s StateID="Broken" ObjectTags="BOX"/><s StateID="Stuck" ObjectTags="BOX"><StateActions><a Action="Open"/></StateActions></s></States></GenericObject>
            <GenericObject ID="COIN"><States><s StateID="Default" ObjectTags="COIN"><StateActions><a Action="Find"/></StateActions></s></States></GenericObject>
            <GenericObject ID="GUARD" IsCharacter="true" IsAntagonist="true"><States>
                <s StateID="Default" ObjectTags="Guard"><StateActions><a Action="Bump"/></StateActions><Behaviours>
                    <b Action="Throw" Tag="Wood" Target="ReactTo" NewState="Dazed" NewStateFail="Angry"/></Behaviours></s>
                <s StateID="Dazed" ObjectTags="Guard"/><s StateID="Angry" ObjectTags="Guard"/><s StateID="Asleep" ObjectTags="Guard"/></States></GenericObject>
            <GenericObject ID="FRIEND" IsCharacter="true"><States><s StateID="Default" ObjectTags="FRIEND"/></States></GenericObject>
            <GenericObject ID="PIPE"><States><s StateID="Default" ObjectTags="PIPE"><StateActions><a Action="Wash"/></StateActions><Behaviours>
                <b Action="Wash" Target="Self" NewState="Wet"/></Behaviours></s><s StateID="Wet" ObjectTags="PIPE"/></States></GenericObject></Objects>)");
        game.write("SerialisedData/UniqueObjects/Test.xml", R"(<Objects><UniqueObject ID="Bob" Name="guard" Tags="Guard"/><UniqueObject ID="Ann" Name="guard" Tags="Guard"/>
            <UniqueObject ID="BOX" Name="box" Tags="BOX, Wood"/></Objects>)");
        game.write("SerialisedData/Actions/Test.xml", R"(<Actions><Action ID="Duel" TargetType="All" IsCombatAction="true" Adverbs="Calmly">
            <Synonyms><w>Bump</w></Synonyms></Action></Actions>)");
        game.load("05_GlobalManagers");
        event.ID = "Test";
        event.TurnCount = 3;
        event.WinConditions = {{.WinConditionRules = {{.ObjectID = "BOX", .StateID = "Never"}}}};
    }
    void begin() {
        played = nullptr;
        auto state = [](const char* name, const char* more = "") {
            return std::string("<object name='") + name + "'><GenericSwitchState " + more + "/></object>";
        };
        auto guard = "<NASObject GenericObjectData='GUARD'/><NASObjectStatusTracker UseHitPoints='true' "
                     "HitPoints='2'><StateToTriggerOnNoHP State='Asleep'/></NASObjectStatusTracker>"
            + state("Default") + state("Dazed") + state("Asleep");
        played = std::make_unique<PlayedEvent>(game, std::make_shared<const EventData>(event),
            "<object name='BOX'><NASObject GenericObjectData='BOX'><ReplacementDialogue><l "
            "ActionID='Open'/></ReplacementDialogue></NASObject>"
                + state("Default") + "<object name='Pieces'><BrokenState ContainedObjects='COIN'/></object>"
                + state("Stuck")
                + "<object name='Moved'><MovedState DefaultPosition='Here' MovedPosition='There'/></object></object>"
                  "<object name='Here' position='0 0 0'/><object name='There' position='5 0 0'/><object name='COIN'><NASObject "
                  "GenericObjectData='COIN' IsContained='true'/>"
                + state("Default") + "</object><object name='GUARD'>" + guard + "</object><object name='SECOND'>" + guard
                + "</object><object name='FRIEND'><NASObject GenericObjectData='FRIEND'/>" + state("Default")
                + "</object><object name='PIPE'><NASObject GenericObjectData='PIPE'/>"
                  "<NASEnvironmentAffector><EnvironmentAffectors><a State='Wet' "
                  "EnvironmentState='Wet'/></EnvironmentAffectors></NASEnvironmentAffector>"
                + state("Default") + state("Wet")
                + "</object>"
                  "<NASEnvironmentManager><EnvironmentEventStates><s EnvironmentState='Wet' Dialogue='My socks!'><Events><e "
                  "NASObject='GUARD' ObjectState='Angry'/>"
                  "<e NASObject='PIPE' ObjectState='Wet'/></Events></s></EnvironmentEventStates></NASEnvironmentManager>");
    }
    std::string uniqueOf(std::size_t panel) { return played->stage->panels.at(panel).UsedObjects.at(0); }
};

// Plays each sentence twice: its matching game is won, then lost. This game comes after the action, and alone decides the result.
TEST_F(SentenceRules, MatchingGameDecidesTheResultOfASentence) {
    struct Case { const char *thing, *verb, *target, *changed, *won, *lost; };
    const Case cases[] = {{"BOX", "Open", "", "BOX", "Broken", "Stuck"}, {"BOX", "Throw", "GUARD", "GUARD_2", "Dazed", "Angry"},
        {"PIPE", "Wash", "", "PIPE", "Wet", "Default"}};       // most rules have no state for a lost game
    for (auto& [thing, verb, target, changed, won, lost] : cases) for (bool isWon : {true, false}) {
        SCOPED_TRACE(verb + std::string(isWon ? ", won" : ", lost"));
        begin();
        auto state = [&, key = changed] {
            return played->rules->GetObjectData(key == thing ? played->key(key) : key)->CurrentState->StateID;
        };
        ASSERT_TRUE(played->say(thing, verb, target));
        played->rules->BeginTheater();
        played->stage->onReady();
        EXPECT_THAT(played->stage->games, ElementsAre(verb + std::string("=") + verb, _))
            << "the matching game must ask for the verb and the adverb";
        EXPECT_EQ(state(), "Default");
        (isWon ? played->stage->onWon : played->stage->onLost)();
        EXPECT_EQ(state(), isWon ? won : lost);
        EXPECT_EQ(played->stage->panels.back().Success, isWon);
        EXPECT_EQ(played->stage->panels.back().Fail, !isWon);
        EXPECT_EQ(played->stage->turns, 2) << "the turn must be over in both cases";
    }
}

// Players pay for new words, so the comic and the matching game must contain them, and not only the core words.
TEST_F(SentenceRules, ComicAndMatchingGameContainTheChosenSynonyms) {
    begin();
    played->rules->InteractWithObject(played->key("GUARD"));
    played->rules->InteractWithAction("Bump", "Nudge");
    played->rules->InteractWithAdverb("Calmly", "Serenely");
    played->go();
    EXPECT_THAT(played->stage->games, ElementsAre("Nudge=Bump", "Serenely=Calmly"));
    EXPECT_EQ(played->stage->panels.front().AdverbSynonym, "Serenely");
}

// The panel doesn't show the thing, so the thing can't answer.
TEST_F(SentenceRules, ACharacterWhoIsUsedOnAThingAnswers) {
    std::string office, scene;
    for (auto [id, more, says] : {std::array{"CLERK", "IsCharacter='true'", "Hey!"}, {"DESK", "", "Creak!"}}) {
        office += std::string("<GenericObject ID='") + id + "' " + more + "><States><s StateID='Default' ObjectTags='" + id
            + "'><StateActions><a Action='Push'/></StateActions></s></States></GenericObject>";
        scene += std::string("<object name='") + id + "'><NASObject GenericObjectData='" + id
            + "'/><object name='Default'><GenericSwitchState/><StateDialogueHandler><Dialogues><d><NegativeSentences><l Sentence='" + says
            + "'/></NegativeSentences></d></Dialogues></StateDialogueHandler></object></object>";
    }
    game.write("SerialisedData/GenericObjects/Office.xml", "<Objects>" + office + "</Objects>");
    NASObjectDataHandler::LoadGenericObjects();
    PlayedEvent room(game, std::make_shared<const EventData>(event), scene);
    ASSERT_TRUE(room.say("CLERK", "Push", "DESK"));
    room.go();
    EXPECT_EQ(room.stage->panels.back().Dialogue.at(0).RandomDialogueStrings.at(0), "Hey!");
}

TEST_F(SentenceRules, WinIsSavedBeforeTheLastComicEnds) {
    event.WinConditions = {{.WinConditionRules = {{.ObjectID = "BOX", .StateID = "Broken"}}}};
    begin();
    ASSERT_TRUE(played->say("BOX", "Open", ""));
    played->rules->BeginTheater();
    played->stage->onReady();
    played->stage->onWon();
    EXPECT_THAT(played->stage->savedResults, ElementsAre(EventExitResult::Success));
    EXPECT_FALSE(played->isOver());
    played->stage->onFinish();
    EXPECT_THAT(played->stage->results, ElementsAre(EventExitResult::Success));
    EXPECT_THAT(played->stage->savedResults, ElementsAre(EventExitResult::Success));
}

TEST_F(SentenceRules, AdverbMightilyShakesTheCamera) {
    begin();
    auto camera = game.add("<object><FeltShake/></object>")->get<FeltShake>();
    for (auto* how : {"Calmly", "Mightily"}) {
        auto bump = [&] {
            played->rules->InteractWithObject(played->key("GUARD"));
            played->rules->InteractWithAction("Bump", "Bump");
            played->rules->InteractWithAdverb(how, how);
            played->go();
        };
        bump();
        EXPECT_EQ(camera->shakes, how == std::string("Mightily"));
    }
}

// Verbs that lead to a skill game are marked: players who have trouble with matching words look for them.
TEST_F(SentenceRules, MarkedVerbsLeadToSkillGamesAndAllOthersToMatchingGames) {
    event.TurnCount = 6;
    begin();
    played->stage->takesSkill = true;
    int skillGames = 0, matches = 0;
    for (auto [thing, verb, target, takesSkill] :
        {std::tuple{"BOX", "Throw", "GUARD", true}, {"PIPE", "Wash", "", false}, {"BOX", "Open", "", true}}) {
        SCOPED_TRACE(verb);
        played->rules->InteractWithObject(played->key(thing));
        EXPECT_NE(std::ranges::find(played->stage->words, verb, &TestStage::Word::core)->category.empty(), takesSkill);
        played->rules->RemoveLastSentence();
        played->rules->ResetOptions();
        ASSERT_TRUE(played->say(thing, verb, target));
        played->go();
        EXPECT_EQ(played->stage->skillGames, skillGames += takesSkill);
        EXPECT_EQ(played->stage->games.size(), std::size_t(matches += takesSkill ? 0 : 2));
    }
}

TEST_F(SentenceRules, AfterTwoLostGamesNoFurtherOneCanBeLost) {
    event.TurnCount = 6;
    begin();
    played->stage->takesSkill = true;
    for (int lost = 0; lost < 3; ++lost) {
        ASSERT_TRUE(played->say("PIPE", "Wash", ""));
        played->go(false);
        EXPECT_EQ(played->stage->CanBeLost, lost < 2);
        EXPECT_EQ(played->stateOf("PIPE"), lost < 2 ? "Default" : "Wet");
    }
    played->rules->SetReactionState("Default", played->key("GUARD"));          // the wet pipe has made the guard angry
    ASSERT_TRUE(played->say("BOX", "Throw", "GUARD"));
    played->go(false);
    EXPECT_EQ(played->stage->skillLevel, -1);
}

TEST_F(SentenceRules, SentenceThatChangesNothingHasNoSkillGame) {
    for (auto [target, games] : {std::pair{"PIPE", 0}, {"GUARD", 1}}) {
        begin();
        ASSERT_TRUE(played->say("BOX", "Throw", target));
        played->go();
        EXPECT_EQ(played->stage->skillGames, games) << target;
    }
}

TEST_F(SentenceRules, FriendsCanBePushedButNotFought) {
    for (auto [verb, adverb, isForFriends] : {std::tuple{"Duel", "Calmly", false}, {"Push", "Bravely", true}}) {
        begin();
        played->rules->InteractWithObject(played->key("BOX"));
        played->rules->InteractWithAction(verb, "");
        played->rules->InteractWithAdverb(adverb, "");
        EXPECT_THAT(played->stage->markers, Contains(played->key("GUARD"))) << verb;
        EXPECT_EQ(std::ranges::count(played->stage->markers, played->key("FRIEND")), isForFriends) << verb;
    }
}

TEST_F(SentenceRules, ThingUsesItsOwnLinesForAVerb) {
    begin();
    ASSERT_TRUE(played->say("BOX", "Throw", "GUARD"));
    played->go();
    ASSERT_TRUE(played->say("BOX", "Open", ""));
    played->go();
    EXPECT_THAT(played->stage->ownLines, ElementsAre("Open"));
}

TEST_F(SentenceRules, ContentOfABoxIsOfferedAfterOpeningItUntilItLeavesTheRoom) {
    begin();
    EXPECT_EQ(played->key("COIN"), "");
    played->say("BOX", "Open", "");
    played->go();
    EXPECT_THAT(played->stage->markers, Contains(played->key("COIN")));
    played->rules->GetRoomObject(played->key("COIN"))->Deactivate();
    played->rules->ResetOptions();
    EXPECT_THAT(played->stage->markers, Not(Contains(played->key("COIN"))));

    ASSERT_TRUE(played->say("GUARD", "Bump", ""));             // the guard leaves the room during this sentence, so no reaction follows
    played->rules->RemoveObject(played->key("GUARD"));
    played->go();
    EXPECT_EQ(played->stage->turns, 1);
    EXPECT_FALSE(played->isOver());
}

TEST_F(SentenceRules, EachSentenceOfATurnHasItsOwnMatchingGame) {
    event.MeanwhilePoints = {{.ActionSequenceLength = 2}};
    event.UseMeanwhile = true;
    begin();
    ASSERT_TRUE(played->say("BOX", "Open", ""));
    EXPECT_FALSE(played->stage->canGo);
    EXPECT_THAT(played->stage->line, ElementsAre(std::pair(NASWordType::None, "Then I'll")))
        << "the next sentence must begin in an empty line";
    ASSERT_TRUE(played->say("GUARD", "Bump", ""));
    EXPECT_TRUE(played->stage->canGo);
    auto& panels = played->stage->panels;
    ASSERT_EQ(panels.size(), 2u);
    for (auto& panel : panels) EXPECT_EQ(panel.AdverbCategory, NASObjectDataHandler::GetCategoryOfCoreSynonym(panel.AdverbSynonym.str()));

    played->rules->BeginTheater();
    played->go();
    EXPECT_THAT(played->stage->games, ElementsAre("Open=Open", _, "Bump=Bump", _));
    EXPECT_EQ(played->stage->addedPanels, 2);
    EXPECT_EQ(played->stage->turns, 2) << "both sentences must count as one turn";

    ASSERT_TRUE(played->say("GUARD", "Bump", ""));             // only the first turn has two sentences
    EXPECT_TRUE(played->stage->canGo);
}

TEST_F(SentenceRules, SceneCanSetTheFirstStateOfAThing) {
    PlayedEvent open(game, std::make_shared<const EventData>(event),
        "<object name='BOX'><NASObject GenericObjectData='BOX' DefaultState='Stuck' Placeholder='Cube'/><object name='Cube'/>"
        "<object name='Default'><GenericSwitchState/></object><object name='Stuck'><GenericSwitchState/></object></object>");
    EXPECT_EQ(open.stateOf("BOX"), "Stuck");
    EXPECT_FALSE(open.place->find("Room/BOX/Cube")->isSwitchedOn());
    EXPECT_FALSE(open.place->find("Room/BOX/Default")->isSwitchedOn());
}

// Example: the first sentence opens the box, so the second one throws an open box.
TEST_F(SentenceRules, SecondSentenceOfATurnUsesTheStateThatTheFirstOneCaused) {
    event.MeanwhilePoints = {{.ActionSequenceLength = 2}};
    begin();
    ASSERT_TRUE(played->say("BOX", "Open", ""));
    ASSERT_TRUE(played->say("BOX", "Throw", "GUARD"));
    played->go();
    EXPECT_THAT(played->stage->nextStates, ElementsAre("Broken"));
    EXPECT_EQ(played->rules->GetObjectData("GUARD_2")->CurrentState->StateID, "Default")
        << "the guard must react only to a box that isn't broken";
}

TEST_F(SentenceRules, ContentOfAnOpenThingIsAvailableInTheFirstTurn) {
    PlayedEvent basket(game, std::make_shared<const EventData>(event),
        "<object name='BOX'><NASObject GenericObjectData='BOX'/><object name='Default'>"
        "<GenericSwitchState ContainedObjects='COIN'/></object></object><object name='COIN'><NASObject GenericObjectData='COIN' "
        "IsContained='true'/><object name='Default'><GenericSwitchState/></object></object>");
    EXPECT_TRUE(basket.say("COIN", "Find", ""));
}

// An opened thing can add objects to the room's list, which invalidates pointers into the list. The game must not use them any more.
TEST_F(SentenceRules, ContentOfAnOpenedThingIsAvailableInTheNextTurn) {
    PlayedEvent basket(game, std::make_shared<const EventData>(event),
        "<object name='BOX'><NASObject GenericObjectData='BOX'/><object name='Default'><GenericSwitchState/></object><object "
        "name='Broken'><GenericSwitchState ContainedObjects='COIN'/></object></object><object name='COIN'><NASObject "
        "GenericObjectData='COIN' IsContained='true'/><object name='Default'><GenericSwitchState/></object></object>");
    ASSERT_TRUE(basket.say("BOX", "Open", ""));
    basket.go();
    EXPECT_TRUE(basket.say("COIN", "Find", ""));
}

TEST_F(SentenceRules, MeanwhilePathMovesItsObjectToTheNextPointAfterEachTurn) {
    event.UseMeanwhile = true;
    begin();
    auto snail = game.add("<object><MeanwhileTurns/><MeanwhilePath MeanwhilePoints='Here, There' ObjectGroup='Snail'/><object "
                          "name='Here'><MeanwhilePoint/></object>"
                          "<object name='There' position='4 0 0'><MeanwhilePoint/></object><object name='Snail'/></object>")
                     ->find("Snail");
    game.frames(1);
    ASSERT_TRUE(played->say("GUARD", "Bump", ""));
    EXPECT_EQ(snail->transform.worldPosition().x, 0);
    played->go();
    EXPECT_EQ(snail->transform.worldPosition().x, 4);
}

TEST_F(SentenceRules, LostGameCancelsTheNextSentenceOfTheTurn) {
    for (bool takesSkill : {false, true}) {
        event.MeanwhilePoints = {{.ActionSequenceLength = 2}};
        begin();
        played->say("BOX", "Open", "");
        played->say("GUARD", "Bump", "");
        played->stage->takesSkill = takesSkill;
        played->go(false);
        EXPECT_EQ(played->stage->turns, 2);
        EXPECT_EQ(played->stage->addedPanels, 1);
    }
}

TEST_F(SentenceRules, SentenceCanBeClearedUntilItIsComplete) {
    begin();
    played->rules->InteractWithObject(played->key("BOX"));
    played->rules->InteractWithAction("Open", "Open");
    played->rules->RemoveLastSentence();
    played->rules->ResetOptions();
    ASSERT_TRUE(played->say("BOX", "Throw", "GUARD"));
    played->rules->RemoveLastSentence();       // as if a second finger touched the clear button
    played->rules->InteractWithObject(played->key("PIPE"));
    played->go();
    EXPECT_EQ(played->stateOf("BOX"), "Default");
    EXPECT_EQ(played->stage->turns, 2);
}

TEST_F(SentenceRules, GuardFallsAsleepWhenAllHitPointsAreLost) {
    event.TurnCount = 0;
    begin();
    for (auto* state : {"Default", "Asleep"}) {
        ASSERT_TRUE(played->say("GUARD", "Bump", ""));
        played->go();
        EXPECT_EQ(played->rules->GetObjectData("GUARD_2")->CurrentState->StateID, state);
    }
    EXPECT_EQ(played->stage->turns, -2) << "without a turn limit, the event must continue";
    EXPECT_FALSE(played->isOver());
}

TEST_F(SentenceRules, CyclicStateChangesTerminate) {
    begin();
    played->rules->SetReactionState("Wet", played->key("PIPE"));
    EXPECT_EQ(played->rules->GetObjectData("GUARD_2")->CurrentState->StateID, "Angry");
}

TEST_F(SentenceRules, MovedThingKeepsItsState) {
    begin();
    auto box = played->rules->GetRoomObject(played->key("BOX"));
    for (float x : {5.f, 0.f}) {
        played->rules->SetReactionState("Moved", played->key("BOX"));
        EXPECT_FLOAT_EQ(box->object().transform.position().x, x);
        EXPECT_EQ(box->CurrentState(), "Default");
    }
}

TEST_F(SentenceRules, WinConditionWithTwoEqualRulesIsMetByTwoThings) {
    event.WinConditions = {{.WinConditionRules = {{.ObjectID = "GUARD", .StateID = "Dazed"}, {.ObjectID = "GUARD", .StateID = "Dazed"}}}};
    event.FailConditions = {{.WinConditionRules = {{.ObjectID = "BOX", .StateID = "Default"}}}};
    begin();
    for (auto* guard : {"GUARD_2", "GUARD_3"}) played->rules->SetReactionState("Dazed", guard);
    ASSERT_TRUE(played->say("BOX", "Throw", "PIPE"));
    played->go();
    EXPECT_THAT(played->stage->results, ElementsAre(EventExitResult::Success))
        << "an event that is won and lost at the same time must count as won";
    EXPECT_EQ(played->stage->points, 1);
}

TEST_F(SentenceRules, TwoGuardsAreDifferentCharacters) {
    event.MeanwhilePoints = {{.ActionSequenceLength = 2}};
    begin();
    std::set<std::string> names;
    for (auto* key : {"GUARD_2", "GUARD_3"}) {
        played->rules->InteractWithObject(key);
        played->rules->InteractWithAction("Bump", "Bump");
        played->rules->InteractWithAdverb("Bravely", "Bravely");
        names.insert(played->stage->panels.back().Characters.at(1).str());
    }
    EXPECT_THAT(names, ElementsAre("Ann_Theatre_Rig", "Bob_Theatre_Rig"));
}

TEST_F(SentenceRules, DataPrinterListsThingsWithStatesAndTags) {
    game.write("SerialisedData/GenericObjects/Rooms.xml",
        "<O><GenericObject ID='CRATE'><States><s StateID='Closed' ObjectTags='Container, Wood'/><s "
        "StateID='Open'/></States></GenericObject></O>");
    game.add("<object><NASDataPrinter/></object>")->get<NASDataPrinter>()->PrintGenericObjects();
    EXPECT_THAT(TestScreen::read(game.host.dataFolder / "GenericObjectData.txt"),
        ::testing::StartsWith("Generic Objects\nCRATE : Closed[Container, Wood, ] -- Open[] -- \n"));
}

}
}
