#include "engine/core/Describe.h"
#include "game/NAS_PickACard/Model/CardLeveling.h"
#include "game/NAS_PickACard/Model/Cards.h"
#include "game/NAS_PickACard/Model/Events.h"
#include "game/NAS_PickACard/Model/HeroDecks.h"
#include "game/kernel/QuenorHeroID.h"
#include "tests/engine/core/TestWorld.h"

namespace Tarnwick::NASPickACard::Model {
namespace {

using ::testing::ElementsAre;
using enum NASReactionSetTemplateId;

std::string fault(const IDataValidation& record) {
    std::string error = "left from before";
    bool isValid = record.IsValidData(error);
    EXPECT_EQ(isValid, error.empty());
    return error;
}

TEST(Records, ReactionSetMustHaveExactlyTheReactionsOfItsTemplate) {
    struct { NASReactionSetTemplateId id; std::size_t count; const char* fresh; const char* oneMore; } cases[] = {
        {Custom, 0, "", "Not valid signal event Trigger index"},
        {PlayPanels, 2, "Missing default panel id", "Reqire 2 reactions"},
        {PlayPanelsAndPlayerTakeDamage, 3, "Reacation Default panel is null", "Reqire 3 reactions"},
        {PlayPanelsAndWildCard, 3, "Reacation Default panel is null", "Reqire 3 reactions"},
        {PlayPanelsAndHeroCard, 3, "Reacation Default panel is null", "Reqire 3 reactions"},
        {PlayPanelAndPlayerDefeat, 2, "", "Reqire 2 reactions"},
        {PlayPanelAndUnlockMastermindCard, 3, "Reacation Default panel is null", "Reqire 3 reactions"}};
    for (auto& c : cases) {
        auto set = NASReactionSetBase::GetPrototype(c.id);
        EXPECT_EQ(set->Reactions.size(), c.count) << nameOf(c.id);
        EXPECT_EQ(fault(*set), c.fresh) << nameOf(c.id);
        set->Reactions.push_back(own<ReactionSignalEventTrigger>());
        EXPECT_EQ(fault(*set), c.oneMore) << nameOf(c.id);
    }
}

TEST(Records, ReactionThatUnlocksAMastermindCardNeedsNewAdjectivesForTheTarget) {
    auto set = NASReactionSetBase::GetPrototype(PlayPanelAndUnlockMastermindCard);
    static_cast<ReactionPlayPanel&>(*set->Reactions[0]).PanelInfo.DefaultPanel = "panel";
    static_cast<ReactionUnlockMastermindCard&>(*set->Reactions[1]).MastermindCardId = "card";
    EXPECT_EQ(fault(*set), "Override adjective data is missing");
    set->OverrideAdjective = {{ActionCardType::Attack, "angry"}, {ActionCardType::Talk, ""}};
    EXPECT_EQ(fault(*set), "Override adjective for action Talk is missing");
    set->OverrideAdjective[ActionCardType::Talk] = "chatty";
    EXPECT_EQ(fault(*set), "");
}

TEST(Records, EventValidationReportsTheFirstMistake) {
    NASPickACardEvent event("e");
    EXPECT_EQ(fault(event), "Action card data reqire to fillin or refresh data by open and save. ");
    event.ActionCardAvailability = {{"attack", true}, {"talk", false}, {"use", true}};
    EXPECT_EQ(fault(event), "Prefab path is missing.");
    event.ResourcePrefabPath = "path";
    EXPECT_EQ(fault(event), "Missing Target data.");
    event.TargetIds.push_back({"t"});
    EXPECT_EQ(fault(event), "Missing Objective data.");
    event.EventObjectives_V2.emplace_back();
    EXPECT_EQ(fault(event), "Event Objective task are empty.");
    event.EventObjectives_V2[0].EventObjectiveTasks.push_back(own<DefeatTargetObjectiveTask>());
    EXPECT_EQ(fault(event), "");
    EXPECT_THAT(event.GetAvailableActionIds(), ElementsAre("attack", "use"));
}

TEST(Records, ObjectivesDescribeTheirTasksInWords) {
    auto act = [](ActionCardType type, List<int> targets) {
        auto task = own<ActionAginstTargetObjectiveTask>();
        task->ActionType = type;
        task->TargetIndexes = std::move(targets);
        return task->ToString();
    };
    EXPECT_EQ(act(ActionCardType::Attack, {1, 2}), "Attack Target 1 ") << "only Throw and Give have a second target";
    EXPECT_EQ(act(ActionCardType::Give, {0, 1}), "Give Target 0 to Target 1");
    EXPECT_EQ(act(ActionCardType::Give, {0, -1}), "** Error : Secondary Target index is invalid");
    EventObjective_V2 objective;
    EXPECT_EQ(objective.ToString(), "No Objective tasks available");
    for (auto type : valuesOf<EventObjectiveTaskType_V2>())
        objective.EventObjectiveTasks.push_back(EventObjectiveTaskBase_V2::GetPrototype(type));
    EXPECT_EQ(objective.ToString(), "** Error : Target index is invalid AND ** Error : Primary Target index is invalid");

    const char* older[] = {"Defeat Target 0", "Attack Target 0", "Throw Target 0", "Examine Target 0", "Talk Target 0",
        "Give Target 0 to Target 1", "Use Target 0"};
    for (auto type : valuesOf<EventObjectiveTaskType>()) {
        auto task = EventObjectiveTaskBase::GetPrototype(type);
        EXPECT_EQ(fault(*task), "");
        EXPECT_EQ(task->ToString(), older[int(type)]);
        task->EventTargetsIndex[0] = NASPickACardEvent::MAX_TARGETS_IN_EVENT;
        EXPECT_NE(fault(*task), "") << nameOf(type);
    }
}

TEST(Records, NormalDeckAndTutorialDeckOfAHeroAreToldApart) {
    HeroDecksCollection decks;
    auto add = [&](const char* id, QuenorHeroID hero, bool isTutorial) {
        auto deck = std::make_shared<HeroDeck>(id);
        deck->UniqueHeroId = hero;
        deck->IsOnBoardingVarient = isTutorial;
        decks.QuenorHeroDecks[id] = deck;
    };
    add("tutorial", QuenorHeroID::tovira, true);
    add("normal", QuenorHeroID::tovira, false);
    add("other", QuenorHeroID::quarrix, true);
    EXPECT_EQ(decks.GetNoneFTUHeroDeck(QuenorHeroID::tovira)->UniqueDeckId, "normal");
    EXPECT_EQ(decks.GetFTUDeck(QuenorHeroID::tovira)->UniqueDeckId, "tutorial");
    EXPECT_FALSE(decks.ContainHeroDecks(QuenorHeroID::quarrix));
    EXPECT_EQ(decks.GetAllAvailableHeroDecks(QuenorHeroID::tovira).size(), 2u);
    EXPECT_EQ(decks.GetHeroDeck("normal")->GetRandomFact().Header, "no data");
}

TEST(Records, CardLevelChangesTheStrengthOfAnAdverbButNotItsRecord) {
    AdverbMultiplierCard card("bravely");
    card.CardAttributes[CardAttributeType::DamageMultipication] = own<CardAttributeDamageMultipication>(5);
    auto levelled = card.GetUpdatedAttributes({3, 2.5f, 4});
    EXPECT_EQ(levelled[CardAttributeType::DamageMultipication]->GetAmount(), 2.5f);
    EXPECT_EQ(levelled[CardAttributeType::DamageMultipication]->GetTypeOfCardAttribute(), CardAttributeType::DamageMultipication);
    EXPECT_EQ(card.TryGetCardAttribute(CardAttributeType::DamageMultipication)->GetAmount(), 5);
}

}
}
