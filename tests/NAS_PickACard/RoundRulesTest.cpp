// Tests how a round affects the targets and the hero, and which objectives it fulfils.
#include "game/NAS_PickACard/GamePlay/RoundData.h"
#include "game/kernel/QuenorHeroID.h"
#include "tests/NAS_PickACard/CardsInPlay.h"

namespace Tarnwick::NASPickACard::GamePlay {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;
using enum ActionCardType;
using enum TargetCardType;

struct Round : ::testing::Test {
    TestWorld world;
    ActiveEventHand hand;

    InPlay<RunTimeCardNASTarget> AddTarget(const char* id, TargetCardType type, std::vector<Own<ReactionBase>> toAttacks = {}) {
        auto card = targetCard(id, 10);
        card->TypeOfNPC = type;
        for (auto result : {ActionResult::Success, ActionResult::Fail}) {
            Own<NASReactionSetBase> set = own<NASReactionSetCustom>();
            for (auto& reaction : toAttacks) set->Reactions.push_back(reaction);
            card->DefaultReactions.ActionReaultSpecificReactionSets[Attack][result] = set;
        }
        auto made = target(card, int(hand.GetListOfCards(NASCardType::Target).size()));
        hand.AddCard(NASCardType::Target, made);
        return made;
    }
    EventRoundResult Play(ActionCardType type, TargetList targets, float power = 4) {
        EventRoundDataContainer round(QuenorHeroID::tovira, 3, hand, true);
        round.ActiveChain().SelectedAcionCard = action(type, power);
        round.ActiveChain().SelectedTargetCards = std::move(targets);
        round.ComputeRoundResult();
        round.RoundResult.UpdatePrimaryTargetsStatus();
        return std::move(round.RoundResult);
    }
};

TEST_F(Round, OnlyAttackAndThrowReduceHealthAndNeverThatOfFriends) {
    auto enemy = AddTarget("enemy", Enemy_NPC), ball = AddTarget("ball", Inanimate_Object_Small), ally = AddTarget("ally", Friendly_NPC);
    struct { ActionCardType action; TargetList targets; float healthLeft; bool isShown; } cases[] = {
        {Talk, {enemy}, 10, false}, {Attack, {enemy}, 6, true}, {Attack, {ally}, 10, false},
        {Throw, {ball, ally}, 10, false}, {Throw, {ball, enemy}, 6, false}};
    for (auto& c : cases) {
        auto result = Play(c.action, c.targets);
        EXPECT_EQ(c.targets[0]->CurrentHealth, c.healthLeft) << nameOf(c.action) << " " << c.targets[0]->CardId().str();
        EXPECT_EQ(result.HeroDealtDamage, c.isShown);
    }
}

TEST_F(Round, FailedAttacksReduceHealthUntilTheTargetIsDefeated) {
    auto enemy = AddTarget("enemy", Enemy_NPC);
    for (bool isOver : {false, false, true}) {
        auto result = Play(Attack, {enemy});
        result.UpdateTargetsAdjectives();
        EXPECT_EQ(result.ActionPerformed[0].ActionResult, ActionResult::Fail);
        EXPECT_EQ(enemy->IsDefeted, isOver);
    }
    EXPECT_EQ(enemy->ActionAdjectiveIds[Attack], TargetActionAdjectiveType::Secondary) << "weak enemies react differently";
    EXPECT_EQ(enemy->CurrentHealth, 0);
}

TEST_F(Round, ReactionsUnlockACardOnlyOnceAndHurtTheHero) {
    auto enemy = AddTarget("enemy", Enemy_NPC,
        {own<ReactionPlayerTakeDamage>(9.f), own<ReactionPlayerTakeDamage>(1.9f), own<ReactionUnlockWildCard>("wild"),
            own<ReactionSignalEventTrigger>(2)});
    auto first = Play(Attack, {enemy}), second = Play(Attack, {enemy});
    EXPECT_EQ(first.GetEndOfRoundHeroHealth(), 2) << "only the last damage must count, rounded down";
    EXPECT_TRUE(first.HeroRecievedDamage);
    EXPECT_THAT(first.GetWildCardsToUnlock(), ElementsAre("wild"));
    EXPECT_THAT(second.GetWildCardsToUnlock(), IsEmpty());
    EXPECT_TRUE(second.GetEventTriggerIndexs().contains(2));
}

TEST_F(Round, OnlyTheFirstExpiredNarrativeCardTakesEffect) {
    auto record = std::make_shared<NarrativeCard>("bomb");
    record->MinCountDown = 0;
    record->MaxCountDown = 1;
    Own<NASReactionSetBase> set = own<NASReactionSetCustom>();
    set->Reactions.push_back(own<ReactionUnlockHeroCard>("weaker"));
    record->Reactions[ActionResult::Fail] = set;
    for (int i = 0; i < 2; ++i) hand.AddCard(NASCardType::Narrative, std::make_shared<RuntimeNarativeCard>(record));
    EXPECT_THAT(Play(Attack, {AddTarget("enemy", Enemy_NPC)}).GetHeroCardsToUnlock(), ElementsAre("weaker"));
}

TEST_F(Round, FinisherIsPartOfTheSentenceAndTheComicEvenIfTheVerbDoesNoDamage) {
    auto enemy = AddTarget("enemy", Enemy_NPC);
    auto kick = std::make_shared<HeroFinisherCard>("kick");
    kick->CardName = "Tethra Kick";
    kick->HeroFinisherPanelId = "Panel_TethraKick";
    auto applause = std::make_shared<MastermindCard>("applause");
    applause->CardName = "a round of applause";
    for (auto verb : {Attack, Talk, Use}) {
        EventRoundDataContainer round(QuenorHeroID::tovira, 3, hand, true);
        auto& chain = round.ActiveChain();
        chain.SelectedAcionCard = action(verb);
        chain.SelectedTargetCards = {enemy};
        chain.SelectedHeroFinishers = {std::make_shared<RunTimeHeroFinisherCard>(kick, CardLevel{})};
        chain.SelectedMastermindCards = {std::make_shared<RuntimeMastermindCard>(applause)};
        EXPECT_TRUE(chain.GetSpokenSentence().ends_with(" with my Tethra Kick and a round of applause.")) << chain.GetSpokenSentence();
        round.ComputeRoundResult();
        auto panels = round.RoundResult.GetPanels();
        ASSERT_GE(panels.size(), 2u) << nameOf(verb);
        EXPECT_EQ(panels[1].ToString(), "Panels = Panel_TethraKick\nTarget = enemy\n");
    }
}

// ---- objectives: talk to target 0, the witness, and defeat target 1, the thief

struct Objectives : Round {
    InPlay<RunTimeCardNASTarget> witness = AddTarget("witness", Enemy_NPC), thief = AddTarget("thief", Enemy_NPC);
    ActiveRunDeck run;
    ActiveEventDeck deck{run, {witness, thief}};

    static Own<EventObjectiveTaskBase_V2> TalkToWitness() {
        auto task = own<ActionAginstTargetObjectiveTask>();
        task->ActionType = Talk;
        task->TargetIndexes = {0, 1};          // the second target has no effect: only the actions Throw and Give use a second target
        return task;
    }
    static Own<EventObjectiveTaskBase_V2> DefeatThief() {
        auto task = own<DefeatTargetObjectiveTask>();
        task->TargetIndex = 1;
        return task;
    }
    RuntimeEventObjectiveCollection MakeObjectives(std::vector<std::vector<Own<EventObjectiveTaskBase_V2>>> objectives) {
        List<EventObjective_V2> all;
        for (auto& tasks : objectives) {
            all.push_back({});
            for (auto& task : tasks) all.back().EventObjectiveTasks.push_back(task);
        }
        return {all, deck};
    }
    EventRoundResult RoundWith(ActionCardType type, const InPlay<RunTimeCardNASTarget>& to, ActionResult how = ActionResult::Success) {
        EventRoundResult result(3, hand.GetListOfCards(NASCardType::Target));
        EventRoundResultAction done;
        done.ActionPerformed = action(type);
        done.ActionResult = how;
        done.TargetsInteracted = {to};
        result.ActionPerformed.push_back(std::move(done));
        return result;
    }
};

TEST_F(Objectives, AnObjectiveNeedsAllItsTasks) {
    auto both = MakeObjectives({{TalkToWitness(), DefeatThief()}});
    auto after = [&](const EventRoundResult& round) { both.UpdateObjectiveStates(round); return both.GetLastKnownEventObjectiveState(); };
    EXPECT_EQ(after(RoundWith(Talk, witness, ActionResult::Fail)), EventObjectiveState::ResultWaiting);
    EXPECT_EQ(after(RoundWith(Attack, witness)), EventObjectiveState::ResultWaiting);
    EXPECT_EQ(after(RoundWith(Talk, witness)), EventObjectiveState::ResultWaiting);
    witness->SetDefeted();                                     // has no effect, because the hero has already talked to the witness
    thief->SetDefeted();
    EXPECT_EQ(after(RoundWith(Attack, thief)), EventObjectiveState::Success);
}

TEST_F(Objectives, EventIsWonByOneObjectiveAndLostIfNoneIsPossible) {
    auto either = MakeObjectives({{TalkToWitness()}, {DefeatThief()}}), talk = MakeObjectives({{TalkToWitness(), DefeatThief()}}),
         none = MakeObjectives({});
    witness->SetDefeted();                                     // a defeated target can't be talked to
    auto round = RoundWith(Attack, witness);
    for (auto* objectives : {&either, &talk, &none}) objectives->UpdateObjectiveStates(round);
    EXPECT_EQ(either.GetLastKnownEventObjectiveState(), EventObjectiveState::ResultWaiting);
    EXPECT_EQ(talk.GetLastKnownEventObjectiveState(), EventObjectiveState::Failed);
    EXPECT_EQ(none.GetLastKnownEventObjectiveState(), EventObjectiveState::Failed);
    thief->SetDefeted();
    either.UpdateObjectiveStates(RoundWith(Attack, thief));
    EXPECT_EQ(either.GetLastKnownEventObjectiveState(), EventObjectiveState::Success);
}

}
}
