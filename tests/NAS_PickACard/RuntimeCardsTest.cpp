#include "tests/NAS_PickACard/CardsInPlay.h"

namespace Tarnwick::NASPickACard::Model {
namespace {

using ::testing::ElementsAre;
using enum ActionCardType;
using enum NASCardColor;
using States = RuntimeCardBase::CardPoweredStates;

TEST(RuntimeCards, CardsOfOneRecordHaveSeparateAttributes) {
    auto record = ActionCardFactory::GetPrototype(Attack);
    RunTimeActionCard one(record, {3, 2.5f, 4}), other(record, {0, 2, 0});
    EXPECT_NE(one.UniqueRuntimeId, other.UniqueRuntimeId);
    one.ApplyHeroPower(heroEffect("up", 1));
    EXPECT_EQ(one.GetActionCardPower(), 3.5f);
    EXPECT_EQ(other.GetActionCardPower(), 2);
    EXPECT_EQ(record->CardAttributes.size(), 1u);
}

TEST(RuntimeCards, ANewHeroEffectReplacesTheOldHeroEffect) {
    auto card = action(Talk, 5);
    auto down = heroEffect("down", -2);
    card->ApplyHeroPower(down);
    EXPECT_EQ(card->GetActionCardPower(), 3);
    EXPECT_EQ(card->cardPoweredState, States::PoweredDown);
    EXPECT_FALSE(card->CanApplyHeroPower(*heroEffect("down", 0)));
    auto up = heroEffect("up", 2);
    EXPECT_TRUE(card->CanApplyHeroPower(*up));
    card->ApplyHeroPower(up);
    EXPECT_EQ(card->GetActionCardPower(), 7);
    EXPECT_EQ(card->cardPoweredState, States::PoweredUp);
}

TEST(RuntimeCards, NameOfAnActionDependsOnItsPower) {
    TestWorld world;
    auto record = ActionCardFactory::GetPrototype(Attack);
    record->UpgradeCard = {{25, "taps"}, {50, "bumps"}, {80, "wallops"}};
    RunTimeActionCard card(record, {});
    struct {
        float part;
        const char* name;
    } cases[] = {{0, "taps"}, {0.25f, "taps"}, {0.5f, "bumps"}, {0.51f, "wallops"}, {-1, "taps"}, {1.7f, ""}};
    for (auto& c : cases) EXPECT_EQ(card.GetActionId(c.part), c.name) << c.part;
    EXPECT_THAT(world.errors(), ElementsAre("Missing valid action adjective data for current hero - contact Corvy"));
}

TEST(RuntimeCards, ColoursOfCardsAreListedWithoutDuplicates) {
    CardList cards{adverb("a", {Red, Blue}), wildCard("w"), adverb("b", {Blue, Green})};
    EXPECT_THAT(RuntimeCardBase::GetColorListOfCards(cards), ElementsAre(Red, Blue, Green));
    EXPECT_THAT(ids(RuntimeCardBase::GetColordCardThatMachingGivenColorList(cards, {Green, UNDEFINED})), ElementsAre("b"));
    EXPECT_THAT(cards[1]->CardColorList(), ElementsAre(UNDEFINED));
}

TEST(RuntimeCards, ANarrativeCardCountsDownAndStartsAgain) {
    auto record = std::make_shared<NarrativeCard>("n");
    record->FlavorText = "{0} to go";
    record->MinCountDown = 2;
    record->MaxCountDown = 3;
    RuntimeNarativeCard card(record);
    for (int round = 0; round < 2; ++round) {
        for (auto text : {"3 to go", "2 to go", "1 to go"}) {
            EXPECT_EQ(card.GetCardDescription(), text);
            bool isLast = card.PeekCountDownResult();
            EXPECT_EQ(card.UpdateCountDownTimer(), isLast);
        }
    }
    EXPECT_EQ(card.GetReaction(ActionResult::Fail).size(), 2u);
}

// ---- targets

TEST(Targets, AdjectiveForAttackChangesAtLowHealthAndAdjectiveForTalkAfterAFailure) {
    auto card = targetCard("t", 10);
    auto& pool = card->ActionAjectives[Attack]->AjectivePool;
    pool[TargetActionAdjectiveType::Primary] = "fresh";
    pool[TargetActionAdjectiveType::Secondary] = "worn";
    auto t = target(card);
    auto after = [&](float health, ActionResult result) {
        t->SetHealth(health);
        t->UpdateTargetActiveAdjectives(*action(Attack), result);
        return t->GetActiveActionAdjectiveId(Attack);
    };
    EXPECT_EQ(after(6, ActionResult::Fail), "fresh");
    EXPECT_EQ(after(5, ActionResult::Success), "worn");
    EXPECT_EQ(after(10, ActionResult::Success), "worn") << "the adjective must stay for the rest of the encounter";
    t->UpdateTargetActiveAdjectives(*action(Talk), ActionResult::Success);
    EXPECT_EQ(t->ActionAdjectiveIds[Talk], TargetActionAdjectiveType::Primary);
    t->UpdateTargetActiveAdjectives(*action(Talk), ActionResult::Fail);
    EXPECT_EQ(t->ActionAdjectiveIds[Talk], TargetActionAdjectiveType::Secondary);
}

TEST(Targets, PlayedReactionReplacesTheAdjectiveOfTheEvent) {
    auto card = targetCard("t", 10);
    card->ActionAjectives[Use]->AjectivePool[TargetActionAdjectiveType::Primary] = "plain";
    (*card->DefaultReactions.ActionReaultSpecificReactionSets[Attack].find(ActionResult::Success))->OverrideAdjective = {
        {Use, ""}, {Give, "soggy"}};
    auto events = std::make_shared<NASReactionBundle>(NASReactionBundle::CreateNASReactionBundle("own"));
    (*events->ActionReaultSpecificReactionSets[Talk].find(ActionResult::Success))->OverrideAdjective = {{Throw, "hopeful"}};
    RunTimeCardNASTarget t(card, events, "famous", 0);
    EXPECT_EQ(t.GetActiveActionAdjectiveId(Use), "famous");
    t.UpdateTargetActiveAdjectives(*action(Attack), ActionResult::Success);
    EXPECT_EQ(t.GetActiveActionAdjectiveId(Give), "soggy");
    EXPECT_EQ(t.GetActiveActionAdjectiveId(Use), "plain");
    EXPECT_EQ(t.GetActiveActionAdjectiveId(Throw), "famous");
    t.ApplyEventAdjectives(*action(Talk), ActionResult::Success);
    EXPECT_EQ(t.GetActiveActionAdjectiveId(Throw), "hopeful");
}

TEST(Targets, DazzledTargetCannotHurtTheHeroForARound) {
    auto card = targetCard("t", 10);
    card->DefaultReactions.ActionReaultSpecificReactionSets[Attack][ActionResult::Fail] =
        NASReactionSetBase::GetPrototype(NASReactionSetTemplateId::PlayPanelsAndPlayerTakeDamage);
    auto t = target(card);
    auto damage = t->ReactionBundle.GetReactionSet(Attack, ActionResult::Fail).at(1);
    auto dazzle = std::make_shared<DazzledStatusEffect>();
    dazzle->RoundsToWearOff = 2;
    t->ApplyStatusEffect(RuntimeTargetStatusEffectBase::GetRuntimePrototype(dazzle));
    EXPECT_FALSE(damage->IsTemporarlyDisabled) << "the effect must not begin in the round in which it was applied";
    t->OnFinishRound();
    EXPECT_TRUE(t->IsDazzled() && damage->IsTemporarlyDisabled);
    t->OnFinishRound();
    EXPECT_FALSE(t->IsDazzled() || damage->IsTemporarlyDisabled);
}

TEST(Targets, IncompleteTargetIsReportedAndStillPlayable) {
    TestWorld world;
    auto card = std::make_shared<TargetCard>();
    card->CardID = "t";
    auto t = target(card);
    EXPECT_EQ(t->GetCurrentHealthPercentage01(), 0);
    EXPECT_EQ(t->GetActiveActionAdjectiveId(Attack), "");
    EXPECT_TRUE(t->ReactionBundle.GetReactionSet(Attack, ActionResult::Fail).empty());
    EXPECT_THAT(
        world.errors(), ElementsAre("Target t have no health info ", "Error : ActionReaultSpecificReactionSets -> Index not found"));
    EXPECT_TRUE(card->ActionAjectives.isNone()) << "the record must not change";
}

TEST(Targets, CountTheirUnlockedCardsSeparately) {
    auto card = targetCard("t", 10);
    card->DefaultReactions.ActionReaultSpecificReactionSets[Talk][ActionResult::Success] =
        NASReactionSetBase::GetPrototype(NASReactionSetTemplateId::PlayPanelsAndWildCard);
    auto unlock = [](auto& t) {
        return std::static_pointer_cast<ModelRuntime::CardUnlockableRuntimeReactionBase>(
            t->ReactionBundle.GetReactionSet(Talk, ActionResult::Success).at(1));
    };
    auto one = target(card), other = target(card);
    card.reset();
    unlock(one)->UnlockedCount++;
    EXPECT_FALSE(unlock(one)->CanUnlockCard());
    EXPECT_TRUE(unlock(other)->CanUnlockCard());
}

}
}
