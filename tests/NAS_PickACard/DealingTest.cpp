#include "tests/NAS_PickACard/CardsInPlay.h"
#include <set>

namespace Tarnwick::NASPickACard::Model {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ::testing::SizeIs;
using enum NASCardColor;

struct Dealing : ::testing::Test {
    TestWorld world;
    ActiveRunDeck run;
    RuntimePlayerHeroDeck hero{"deck"};
    std::vector<InPlay<RunTimeCardNASTarget>> targets{target(targetCard("t0", 5), 0), target(targetCard("t1", 5), 1)};

    void addCard(InPlay<RuntimeCardBase> card) { hero.AddRuntimeCard(card->CardType(), card); }
    void addActions(std::initializer_list<ActionCardType> types) { for (auto type : types) addCard(action(type)); }
    ActiveEventDeck deck(std::vector<std::string> available = {"Attack", "Throw", "Examine", "Talk", "Give", "Use"}) {
        ActiveEventDeck d(run, targets);
        d.LoadNewHeroDeck(hero, available);
        return d;
    }
    InPlay<RuntimeNarativeCard> narrative(float rate) {
        auto record = std::make_shared<NarrativeCard>("narrative");
        record->DrawRate01 = rate;
        return std::make_shared<RuntimeNarativeCard>(record);
    }
    InPlay<RuntimeMastermindCard> mastermind(float rate) {
        auto record = std::make_shared<MastermindCard>("mastermind");
        record->DrawRate01 = rate;
        return std::make_shared<RuntimeMastermindCard>(record);
    }
};

TEST_F(Dealing, AHandHoldsUpToThreeActionsThatTheEventAllows) {
    addActions({ActionCardType::Attack, ActionCardType::Throw, ActionCardType::Talk, ActionCardType::Give, ActionCardType::Use});
    auto few = deck({"Use", "Attack"});
    EXPECT_THAT(ids(few.GetNewEventHand().GetListOfCards(NASCardType::Action)), ElementsAre("Attack", "Use"));
    auto all = deck();
    std::set<std::string> seen;
    for (int i = 0; i < 50; ++i) {
        auto cards = ids(all.GetNewEventHand().GetListOfCards(NASCardType::Action));
        EXPECT_THAT(std::set(cards.begin(), cards.end()), SizeIs(3));
        seen.insert(cards.begin(), cards.end());
    }
    EXPECT_THAT(seen, SizeIs(5));
}

TEST_F(Dealing, OnlyAdverbsInColoursOfTheActionsAreDealt) {
    addActions({ActionCardType::Attack}); // the card Attack is red and yellow, so only adverbs in these colours may be dealt
    for (auto& card : {adverb("red", {Red}), adverb("blue", {Blue}), adverb("both", {Blue, Yellow})}) addCard(card);
    auto hand = deck().GetNewEventHand();
    EXPECT_THAT(ids(hand.GetListOfCards(NASCardType::AdverbMultiplier)), ElementsAre("red", "both"));
    EXPECT_THAT(ids(hand.GetAdverbCardsMatchingColors({Blue})), ElementsAre("both"));
}

TEST_F(Dealing, AnUnlockedWildCardIsInTheNextHand) {
    addActions({ActionCardType::Attack});
    for (int i = 0; i < 30; ++i) addCard(adverb("red", {Red}));
    auto wild = wildCard("wild");
    auto holds = [&](const ActiveEventHand& hand) {
        return hand.GetListOfCards(NASCardType::WildMultiplierCard).size() == 1
            && hand.GetListOfCards(NASCardType::AdverbMultiplier).size() == 2;
    };
    auto d = deck();
    d.AddNewlyUnlockedCard(wild);
    EXPECT_TRUE(holds(d.GetNewEventHand()));

    run.AddRuntimeCard(NASCardType::WildMultiplierCard, wild);
    run.GuranteeWildcard = wild;
    auto next = deck();
    EXPECT_FALSE(run.GuranteeWildcard);
    EXPECT_TRUE(holds(next.GetNewEventHand()));
}

// The wild card was played and removed from the deck, but it is still guaranteed for the next hand, which has a free place for it.
TEST_F(Dealing, GuaranteedWildCardIsDealtOnceEvenIfItWasRemovedFromTheDeck) {
    addActions({ActionCardType::Attack});
    addCard(adverb("red", {Red}));
    auto d = deck();
    auto wild = wildCard("wild");
    d.AddNewlyUnlockedCard(wild);
    d.RemoveCardList(NASCardType::WildMultiplierCard, {wild->UniqueRuntimeId, "unknown"});
    auto hand = d.GetNewEventHand();
    EXPECT_THAT(ids(hand.GetListOfCards(NASCardType::AdverbMultiplier)), ElementsAre("red"));
    EXPECT_THAT(ids(hand.GetListOfCards(NASCardType::WildMultiplierCard)), ElementsAre("wild"));
    EXPECT_THAT(d.GetNewEventHand().GetListOfCards(NASCardType::WildMultiplierCard), IsEmpty());
}

TEST_F(Dealing, GuaranteedActionIsInEveryHand) {
    addActions({ActionCardType::Attack, ActionCardType::Throw, ActionCardType::Talk, ActionCardType::Give});
    auto d = deck();
    d.SetGaranteedActionCard(true, ActionCardType::Throw);
    for (int i = 0; i < 20; ++i) {
        auto cards = ids(d.GetNewEventHand().GetListOfCards(NASCardType::Action));
        EXPECT_THAT(cards, SizeIs(3));
        EXPECT_EQ(cards.back(), "Throw");
    }
    d.SetGaranteedActionCard(true, ActionCardType::Use);          // has no effect, because the deck doesn't have this action
    EXPECT_THAT(d.GetNewEventHand().GetListOfCards(NASCardType::Action), SizeIs(3));
}

TEST_F(Dealing, HintedActionIsOnlyInTheNextHandAndNeverReplacesTheDevelopersChoice) {
    addActions({ActionCardType::Attack, ActionCardType::Throw, ActionCardType::Talk, ActionCardType::Give, ActionCardType::Use});
    auto d = deck();
    auto handsWithGive = [&](std::optional<ActionCardType> hint) {
        int count = 0;
        for (int i = 0; i < 40; ++i) count += bool(d.GetNewEventHand(hint).GetActionCard(ActionCardType::Give));
        return count;
    };
    EXPECT_EQ(handsWithGive(ActionCardType::Give), 40);
    EXPECT_LT(handsWithGive({}), 40);
    d.SetGaranteedActionCard(true, ActionCardType::Throw);
    EXPECT_LT(handsWithGive(ActionCardType::Give), 40);
    EXPECT_TRUE(d.GetNewEventHand(ActionCardType::Give).GetActionCard(ActionCardType::Throw));
}

TEST_F(Dealing, SelectedFinisherCardIsDealtWithTheConfiguredProbability) {
    for (auto id : {"first", "second"})
        addCard(std::make_shared<RunTimeHeroFinisherCard>(std::make_shared<HeroFinisherCard>(id), CardLevel{}));
    auto dealt = [&](float chance) {
        hero.SetHeroFinisherSpawnRatio(chance);
        auto d = deck();
        int count = 0;
        for (int i = 0; i < 200; ++i) count += d.GetNewEventHand().GetListOfCards(NASCardType::HeroFinisher).size();
        return count;
    };
    EXPECT_EQ(dealt(1), 200);
    EXPECT_NEAR(dealt(0.5f), 100, 40);
    EXPECT_THAT(ids(deck().GetCardList(NASCardType::HeroFinisher)), ElementsAre("first"));
    hero.SetSelectedHeroFinisherCards("second");
    EXPECT_THAT(ids(deck().GetCardList(NASCardType::HeroFinisher)), ElementsAre("second"));
}

TEST_F(Dealing, MastermindAndNarrativeCardsShareOneLimitPerHand) {
    struct { int masterminds, narratives; std::size_t mastermindsDealt, narrativesDealt; } cases[] = {
        {0, 5, 0, 3}, {5, 0, 3, 0}, {5, 5, 1, 1}, {0, 2, 0, 2}, {0, 0, 0, 0}};
    for (auto& c : cases) {
        run = {};
        for (int i = 0; i < c.masterminds; ++i) run.AddRuntimeCard(NASCardType::Mastermind, mastermind(1));
        for (int i = 0; i < c.narratives; ++i) run.AddRuntimeCard(NASCardType::Narrative, narrative(1));
        auto hand = deck().GetNewEventHand();
        EXPECT_THAT(hand.GetListOfCards(NASCardType::Mastermind), SizeIs(c.mastermindsDealt));
        EXPECT_THAT(hand.GetListOfCards(NASCardType::Narrative), SizeIs(c.narrativesDealt));
    }
    run = {};
    run.AddRuntimeCard(NASCardType::Narrative, narrative(0));
    EXPECT_THAT(deck().GetNewEventHand().GetListOfCards(NASCardType::Narrative), IsEmpty());
}

TEST_F(Dealing, DefeatedTargetsAreNotDealt) {
    auto d = deck();
    targets[0]->SetDefeted();
    EXPECT_THAT(ids(d.GetNewEventHand().GetListOfCards(NASCardType::Target)), ElementsAre("t1"));
    EXPECT_EQ(d.GetTargetByIndex(0), targets[0]);
    EXPECT_EQ(d.GetTargetByIndex(2), nullptr);
}

TEST_F(Dealing, HandGroupsItsCardsByTypeInAFixedOrder) {
    addActions({ActionCardType::Attack});
    addCard(adverb("red", {Red}));
    addCard(std::make_shared<RunTimeHeroFinisherCard>(std::make_shared<HeroFinisherCard>("finisher"), CardLevel{}));
    hero.SetHeroFinisherSpawnRatio(1);
    run.AddRuntimeCard(NASCardType::Narrative, narrative(1));
    run.AddRuntimeCard(NASCardType::Mastermind, mastermind(1));
    EXPECT_THAT(
        ids(deck().GetNewEventHand().GetListOfCards()), ElementsAre("Attack", "t0", "t1", "narrative", "red", "finisher", "mastermind"));
}

}
}
