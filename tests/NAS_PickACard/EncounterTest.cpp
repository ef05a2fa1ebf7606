#include "engine/core/Describe.h"
#include "game/NAS_PickACard/Controller/PickACardRunTimeDataManager.h"
#include "game/NAS_PickACard/GamePlay/Advice.h"
#include "game/NAS_PickACard/View/World/VARORAEventTarget.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/frontend/achievements/AchievementManager.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/QuenorHeroID.h"
#include "tests/NAS_PickACard/CardsInPlay.h"
#include "tests/NAS_PickACard/PlayedRuns.h"

namespace Tarnwick::NASPickACard::GamePlay {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ::testing::SizeIs;
using enum VARORAManagerStates;

InPlay<RunTimeAdverbCard> adverb(const char* id, std::initializer_list<const char*> synonyms, float power = 1) {
    auto card = std::make_shared<AdverbMultiplierCard>(id);
    card->CardAttributes[CardAttributeType::DamageMultipication] = own<CardAttributeDamageMultipication>(power);
    card->ChainInfo[AdverbChainType::Synonym] = AdverbChainInfoBase::GetPrototype(AdverbChainType::Synonym);
    for (auto* other : synonyms) card->ChainInfo[AdverbChainType::Synonym]->AddAdverb(other);
    return std::make_shared<RunTimeAdverbCard>(card, CardLevel{0, power, 0});
}

// Adverbs form a chain if the record of each one lists all others. An adverb that the others don't list breaks the chain until it is
// deselected.
TEST(AdverbChains, AdverbThatIsNoSynonymOfTheOthersBreaksTheChain) {
    TestWorld world;
    auto fast = adverb("fast", {"quick", "swift"}), quick = adverb("quick", {"fast", "swift"}), swift = adverb("swift", {"fast", "quick"}),
         kind = adverb("kind", {"fast"});
    AdverbChainController controller;
    auto choose = [&](auto& card) {
        auto chains = controller.OnPlayerSelectCard(card);
        for (auto& chain : chains) if (chain->ChainComplete) chain->MoveNewCardsToChainingCards();
        controller.CleanUp();
        return chains;
    };
    EXPECT_THAT(choose(fast), IsEmpty());
    EXPECT_THAT(choose(quick).at(0)->ChainingCards, SizeIs(2));
    EXPECT_THAT(choose(swift).at(0)->ChainingCards, SizeIs(3));
    EXPECT_FALSE(choose(kind).at(0)->ChainComplete);
    auto again = controller.OnPlayerDeselectCard(kind);
    EXPECT_TRUE(again.at(0)->ChainComplete);
    EXPECT_THAT(again[0]->newCards, SizeIs(3));
}

struct Encounter : PlayedRuns {
    VARORAEventManager& events = *VARORAEventManager::Get();
    std::string deck =
        Controller::PickACardDesignerDataManager::Get()->HeroDecksCollection.GetNoneFTUHeroDeck(QuenorHeroID::tovira)->UniqueDeckId;

    void Enter(const std::string& run, RunType type = RunType::General) {
        runs.SetUpRun(type, run, QuenorHeroID::tovira, deck);
        Start();
    }
    void Start() {
        events.StartEvent(runs.ActiveRun->EventIds[std::size_t(runs.EventsFinished)], {}, [this] { Start(); });
        game.frames(3);
    }
    EventRoundChainDataContainer& Chain() { return events.ActiveEventData->ActiveRoundData->ActiveChain(); }
};

TEST_F(Encounter, PowerIsTheActionTimesItsAdverbsPlusTheChainBonus) {
    EventRoundChainDataContainer chain(0, {}, 0);
    EXPECT_FALSE(chain.TryGetCurrentHeroPower());
    chain.SelectedAcionCard = action(ActionCardType::Attack, 2);
    EXPECT_EQ(chain.TryGetCurrentHeroPower(), 2);
    EXPECT_FALSE(chain.IsActionSuccess());                     // the sentence has no target yet
    chain.SelectedTargetCards = {target(targetCard("thief", 14))};
    auto a = adverb("a", {"b"}, 2), b = adverb("b", {"a"}, 4);
    chain.SelectedAdverbCards = {a, b};
    EXPECT_EQ(chain.TryGetCurrentHeroPower(), 12);
    EXPECT_FALSE(chain.IsActionSuccess());
    chain.ActiveAdverbChains = {std::make_shared<RuntimeChainInfo>(AdverbChainType::Synonym, AdverbList{a, b})};
    EXPECT_EQ(chain.TryGetCurrentHeroPower(), 12);             // the chain's bonus counts only after the screen has shown the chain
    chain.ActiveAdverbChains[0]->MoveNewCardsToChainingCards();
    EXPECT_EQ(chain.TryGetCurrentHeroPower(), 12 + runs.GetAdverbChainDamage(2));
    EXPECT_TRUE(chain.IsActionSuccess());                      // with the bonus, the power exceeds the target's health
}

TEST_F(Encounter, DeselectingTheActionDeselectsItsTargetsAndAdverbs) {
    Enter("Run_IntroRun1");
    ASSERT_TRUE(Is(UpdateEvent));
    EXPECT_THAT(table->Open(NASCardType::AdverbMultiplier), IsEmpty());
    auto card = table->Open(NASCardType::Action)[0];
    table->Tap(card);
    EXPECT_THAT(table->Open(NASCardType::Action), IsEmpty());
    table->Tap(table->Open(NASCardType::Target).at(0));
    EXPECT_TRUE(table->canPlay);
    table->Tap(table->Open(NASCardType::AdverbMultiplier).at(0));
    EXPECT_THAT(table->selected, SizeIs(3));
    table->Tap(card);
    EXPECT_THAT(table->selected, IsEmpty());
    EXPECT_FALSE(table->canPlay);
    EXPECT_EQ(table->sentence, "I WILL...");
    EXPECT_THAT(Chain().SelectedAdverbCards, IsEmpty());
}

// The caption says: "He catches it, throws it back, and forgets that he had said no."
TEST_F(Encounter, VillainIsInThePictureEvenIfABallIsThrownAtNobody) {
    runs.SetUpRun(RunType::General, "Run_IntroRun2", QuenorHeroID::tovira, deck);
    events.StartEvent("Event_BallGame", {}, [] {});
    game.frames(3);
    auto ball = Chain().ActiveHand.GetTargetCardById("Target_Basketball");
    ASSERT_TRUE(ball);
    Chain().SelectedAcionCard = action(ActionCardType::Throw);
    Chain().SelectedTargetCards = {std::static_pointer_cast<RunTimeCardNASTarget>(ball)};
    events.ActiveEventData->ActiveRoundData->ComputeRoundResult();
    auto panels = events.ActiveEventData->ActiveRoundData->RoundResult.GetPanels();
    ASSERT_THAT(panels, SizeIs(2));
    EXPECT_EQ(panels[1].ToString(), "Panels = Panel_Street_BallGame_Fly\nTarget = Target_Basketball\n") << "only the ball was chosen";
    auto comic = SequenceCreator::GetPACSequence(panels);
    EXPECT_THAT(comic.Panels[0].Characters, ElementsAre("tovira_Theatre_Rig"));
    EXPECT_THAT(comic.Panels[1].Characters, ElementsAre("tovira_Theatre_Rig", "ZedraHenchman_Theatre_Rig"));
    std::static_pointer_cast<RunTimeCardNASTarget>(Chain().ActiveHand.GetTargetCardById("Target_ZedraHenchman"))->SetDefeted();
    events.ActiveEventData->ActiveRoundData->ComputeRoundResult();
    EXPECT_TRUE(events.ActiveEventData->ActiveRoundData->RoundResult.GetPanels().back().VillainId.empty()) << "he has been won over";
}

TEST_F(Encounter, HeroWithoutHealthLosesTheEncounterAndCanRetry) {
    runs.SetUpRun(RunType::Mastermind, "Mastermind_Zorvath", QuenorHeroID::tovira, deck);
    runs.EventsFinished = 1;
    Start();
    events.ActiveEventData->ActiveRoundData = std::make_unique<EventRoundDataContainer>(
        QuenorHeroID::tovira, 0, events.ActiveEventData->ActiveEventDeck.GetNewEventHand(), true);
    table->PopulateHand(Chain().ActiveHand.GetListOfCards(), {});
    ChooseCards();
    table->onPlay();
    game.frames(5);
    ASSERT_TRUE(Is(EventFailed));
    table->retry();
    game.run(0.3);
    EXPECT_TRUE(Is(UpdateEvent));
    EXPECT_EQ(events.ActiveEventData->ActiveHeroHealth(), 3);
    EXPECT_EQ(runs.EventsFinished, 1);
    EXPECT_THAT(table->comics, ::testing::ElementsAre("Event_Zorvath_Intro", "Event_Zorvath_Intro"));
}

// Whenever the pointing hand shows a sentence, playing that sentence defeats its target.
TEST_F(Encounter, AfterTwoLossesThePointingHandShowsSentencesThatWork) {
    int advised = 0, unadvised = 0;
    for (auto& run : Controller::PickACardDesignerDataManager::Get()->RunCollection.GetAllRuns()) {
        if (run->RunUniqueId == "OnBoarding_PAC_01") continue;
        runs.SetUpRun(run->GetRunType(), run->RunUniqueId, QuenorHeroID::tovira, deck);
        for (auto& id : run->EventIds) {
            runs.TimesLost[id.str()] = 2;
            events.StartEvent(id, {}, [] {});
            for (int round = 0; round < 12 && !Is(Inactive) && !Is(EventFailed); ++round) {
                for (int i = 0; i < 50 && !Is(UpdateEvent) && !Is(Inactive) && !Is(EventFailed); ++i) game.frames(1);
                if (!Is(UpdateEvent)) break;
                auto& hand = Chain().ActiveHand;
                for (auto& card : hand.GetListOfCards(NASCardType::Action)) {
                    auto verb = static_cast<RunTimeActionCard&>(*card).ActionCardType();
                    auto answers = [=](auto& target) { return static_cast<RunTimeCardNASTarget&>(*target).CanBePrimaryTarget(verb); };
                    EXPECT_TRUE(std::ranges::any_of(hand.GetListOfCards(NASCardType::Target), answers)) << id.str() << " " << nameOf(verb);
                }
                if (!table->pointedAt) {
                    ++unadvised;
                    ChooseCards();
                    table->onPlay();
                    continue;
                }
                for (int i = 0; i < 9 && table->pointedAt; ++i) table->Tap(table->pointedAt);
                ASSERT_TRUE(table->isPlayPointedAt && table->canPlay) << id.str() << ": " << table->sentence;
                auto advisedTarget = Chain().SelectedTargetCards[0];
                auto sentence = table->sentence;
                table->onPlay();
                EXPECT_FALSE(table->isPlayPointedAt);
                for (int i = 0; i < 50 && !Is(DamageSummaryState) && !Is(UpdateEvent) && !Is(Inactive); ++i) game.frames(1);
                EXPECT_TRUE(advisedTarget->IsDefeted) << id.str() << ": " << sentence;
                ++advised;
            }
            if (Is(EventFailed)) events.ChangeState(ClearingUp);
            EXPECT_TRUE(Is(Inactive)) << id.str();
        }
    }
    EXPECT_GT(advised, unadvised) << "most hands must contain a sentence that works";
}

TEST_F(Encounter, PointingHandDisappearsWhileAnotherActionIsSelected) {
    runs.SetUpRun(RunType::Mastermind, "Mastermind_Zorvath", QuenorHeroID::tovira, deck);
    auto* id = "Event_Zorvath";
    auto start = [&](int lost) {
        if (!Is(Inactive)) events.ChangeState(ClearingUp);
        runs.TimesLost[id] = lost;
        events.StartEvent(id, {}, [] {});
        game.frames(3);
    };
    start(1);
    EXPECT_FALSE(table->pointedAt);
    start(2);
    auto action = table->pointedAt;
    ASSERT_TRUE(action);
    auto others = table->Open(NASCardType::Action);
    std::erase(others, action);
    table->Tap(others.at(0));
    EXPECT_FALSE(table->pointedAt) << "the hand must disappear when the player selects another card";
    table->Tap(others[0]);
    EXPECT_EQ(table->pointedAt, action);
    std::vector<InPlay<RuntimeCardBase>> shownCards;
    for (int i = 0; i < 9 && table->pointedAt; ++i) {
        shownCards.push_back(table->pointedAt);
        table->Tap(table->pointedAt);
    }
    EXPECT_TRUE(table->isPlayPointedAt);
    table->Tap(shownCards.back());
    EXPECT_EQ(table->pointedAt, shownCards.back());
    EXPECT_FALSE(table->isPlayPointedAt);
    table->Tap(action);                                        // also deselects the cards that depend on the action
    EXPECT_EQ(table->pointedAt, action);
    events.ActiveEventData->IsOnBoardingEvent = true;
    game.frames(1);
    EXPECT_FALSE(table->pointedAt) << "the tutorial has its own pointing hand";
    events.ActiveEventData->IsOnBoardingEvent = false;
    game.frames(1);
    EXPECT_EQ(table->pointedAt, action);
    events.ChangeState(ClearingUp);
    game.frames(1);
    EXPECT_FALSE(table->pointedAt);
}

// If the sentence can't be completed, the pointing hand shows the selected card that must be deselected.
TEST_F(Encounter, PointingHandShowsHowToCompleteASentenceAfterEightSeconds) {
    int completed = 0;
    for (auto& run : Controller::PickACardDesignerDataManager::Get()->RunCollection.GetAllRuns()) {
        if (run->RunUniqueId == "OnBoarding_PAC_01") continue;
        runs.SetUpRun(run->GetRunType(), run->RunUniqueId, QuenorHeroID::tovira, deck);
        auto& id = run->EventIds.front();
        runs.TimesLost[id.str()] = 2;
        events.StartEvent(id, {}, [] {});
        for (int i = 0; i < 50 && !Is(UpdateEvent); ++i) game.frames(1);
        auto advised = table->pointedAt;
        for (auto& card : table->Open(NASCardType::Action)) {
            if (card == advised) continue;
            table->Tap(card);
            EXPECT_FALSE(table->pointedAt);
            game.run(8.1);
            ASSERT_TRUE(table->pointedAt) << id.str() << ": " << table->sentence;
            completed += table->pointedAt != card;
            for (int i = 0; i < 9 && table->pointedAt && table->pointedAt != card; ++i) table->Tap(table->pointedAt);
            EXPECT_TRUE(table->pointedAt == card || (table->isPlayPointedAt && table->canPlay)) << id.str() << ": " << table->sentence;
            bool isTooWeak = table->isPlayPointedAt && PowerNeeded(Chain()) > Chain().TryGetCurrentHeroPower();
            EXPECT_TRUE(!isTooWeak || !Chain().SelectedAdverbCards.empty() || table->Open(NASCardType::AdverbMultiplier).empty())
                << id.str() << ": " << table->sentence << " is too weak, and an adverb is available";
            bool leadsNowhere = table->pointedAt == card;
            table->Tap(card);
            EXPECT_TRUE(!leadsNowhere || table->pointedAt != card) << "the card was deselected, so the pointing hand must leave it";
            EXPECT_FALSE(table->isPlayPointedAt);
        }
        events.ChangeState(ClearingUp);
        game.frames(1);
    }
    EXPECT_GT(completed, 10) << "some of these sentences must be possible to complete";
}

// The pointing hand waits for eight seconds. They begin at the end of the comic, not when the player can choose cards again: while the
// meter moves and new cards come, players can already think about their next sentence.
TEST_F(Encounter, PointingHandAppearsEightSecondsAfterTheComicOfAWeakSentence) {
    Enter("Run_HighStreet");
    auto& deck = events.ActiveEventData->ActiveEventDeck;
    deck.SetGaranteedActionCard(true, ActionCardType::Attack);
    events.ActiveEventData->StartNewRound();
    table->PopulateHand(Chain().ActiveHand.GetListOfCards(), {});
    auto thief = std::static_pointer_cast<RunTimeCardNASTarget>(Chain().ActiveHand.GetTargetCardById("Target_Thief"));
    events.Targets3DObjects[thief->EventTargetIndex] = instantiate(loadTemplate("Prefabs/Street/EventTarget"))->get<VARORAEventTarget>();
    game.run(5);
    table->Tap(Chain().ActiveHand.GetActionCard(ActionCardType::Attack));
    table->Tap(thief);
    table->onPlay();
    game.frames(5);
    ASSERT_TRUE(Is(DamageSummaryState)) << "the damage must be shown now";
    game.run(7.5);
    ASSERT_TRUE(Is(UpdateEvent));
    EXPECT_FALSE(table->pointedAt);
    game.run(0.7);
    EXPECT_TRUE(table->pointedAt);
}

// If the player tries a lost encounter again, the hero's cards are as they were before the lost attempt. Cards that belong to the run keep
// their changes.
TEST_F(Encounter, RetryUndoesChangesToTheHerosCardsButNotToTheRunsCards) {
    auto data = Controller::PickACardRunTimeDataManager::Get();
    auto all = Controller::PickACardDesignerDataManager::Get()->RunCollection.GetAllRuns();
    auto& run = *std::ranges::find(all, RunType::Mastermind, [](auto& run) { return run->GetRunType(); });
    Enter(run->RunUniqueId, RunType::Mastermind);
    auto action = [&] {
        return std::static_pointer_cast<RunTimeActionCard>(events.ActiveEventData->ActiveEventDeck.GetCardList(NASCardType::Action).at(0));
    };
    auto count = [&] {
        return static_cast<RuntimeNarativeCard&>(*runs.ActiveRunDeck.GetCardList(NASCardType::Narrative).at(0)).RoundsLeftToBoom;
    };
    float power = action()->GetActionCardPower();
    auto wild = data->CreateRunTimeWildCardInstance(
        Controller::PickACardDesignerDataManager::Get()->WildMultilierCollection.CardCollection.begin()->first);

    action()->ApplyHeroPower(data->CreateRunTimeActionAddonCardInstance("Hero_Effect_PowerDown"));
    EXPECT_LT(action()->GetActionCardPower(), power);
    static_cast<RuntimeNarativeCard&>(*runs.ActiveRunDeck.GetCardList(NASCardType::Narrative).at(0)).UpdateCountDownTimer();
    int rounds = count();
    runs.ActiveRunDeck.AddRuntimeCard(NASCardType::WildMultiplierCard, wild);
    events.ChangeState(EventFailed);
    table->retry();
    table->backToMap();                    // has no effect: the player has already chosen to try again
    game.run(0.3);
    ASSERT_TRUE(Is(UpdateEvent));
    EXPECT_EQ(action()->GetActionCardPower(), power);
    EXPECT_EQ(count(), rounds);
    EXPECT_THAT(events.ActiveEventData->ActiveEventDeck.GetCardList(NASCardType::WildMultiplierCard), testing::ElementsAre(wild));
}

TEST_F(Encounter, RetryIsIgnoredAfterGoingBackToTheMap) {
    Enter("Run_IntroRun1");
    events.ChangeState(EventFailed);
    table->backToMap();
    table->retry();
    game.run(0.3);
    EXPECT_TRUE(Is(Inactive));
}

TEST_F(Encounter, ButtonsToPlayOrToAddASecondSentenceDoNothingWithoutCards) {
    Enter("Run_IntroRun1");
    table->onChain();
    table->onPlay();
    EXPECT_TRUE(Is(UpdateEvent));
    EXPECT_THAT(events.ActiveEventData->ActiveRoundData->Chains, SizeIs(1));
}

TEST_F(Encounter, WinIsCountedOnceEvenIfItIsReportedTwice) {
    runs.SetUpRun(RunType::General, "Run_IntroRun1", QuenorHeroID::tovira, deck);
    ASSERT_TRUE(PlayEvent(runs.ActiveRun->EventIds[0]));
    table->success();
    EXPECT_EQ(runs.EventsFinished, 1);
    EXPECT_TRUE(Is(Inactive));
    EXPECT_FALSE(events.ActiveEventData);
}

// LoadSecondaryHeroDeck() lets a friend play instead of the hero: it changes the active hero and the cards, but nobody's health. Only at
// the end of the round, the friend gets the hero's remaining health (next test).
TEST_F(Encounter, LoadSecondaryHeroDeckKeepsTheHealthOfEachHero) {
    Enter("OnBoarding_PAC_01");
    auto& event = *events.ActiveEventData;
    event.ActiveHeroHealth() = 2;
    event.LoadSecondaryHeroDeck(QuenorHeroID::quarrix);
    EXPECT_EQ(event.ActiveHeroId, QuenorHeroID::quarrix);
    EXPECT_EQ(event.ActiveHeroHealth(), 3);
    event.LoadSecondaryHeroDeck(QuenorHeroID::kestro);          // has no effect, because this hero isn't part of the event
    EXPECT_EQ(event.ActiveHeroId, QuenorHeroID::quarrix);
    event.LoadSecondaryHeroDeck(QuenorHeroID::tovira);
    EXPECT_EQ(event.ActiveHeroHealth(), 2);
}

TEST_F(Encounter, AfterAThrowInTheTutorialAFriendContinuesInsteadOfTheHero) {
    Enter("OnBoarding_PAC_01");
    auto& event = *events.ActiveEventData;
    event.ActiveEventDeck.SetGaranteedActionCard(true, ActionCardType::Throw);
    event.ActiveHeroHealth() = 2;
    event.StartNewRound();
    table->mostHearts = 0;
    table->PopulateHand(Chain().ActiveHand.GetListOfCards(), {});
    table->Tap(Chain().ActiveHand.GetActionCard(ActionCardType::Throw));
    table->Tap(Chain().ActiveHand.GetTargetCardById("Target_Flarrock"));
    ASSERT_TRUE(table->canPlay);
    table->onPlay();
    game.run(6);
    EXPECT_EQ(event.ActiveHeroId, QuenorHeroID::quarrix);
    EXPECT_EQ(event.ActiveHeroDeckId(), "deck_quarrix_tutorial");
    EXPECT_EQ(event.ActiveHeroHealth(), 2);
    EXPECT_LT(table->mostHearts, 0.7f) << "the friend must continue with the remaining hearts";
    EXPECT_EQ(event.AvailableEventTriggers[0].HitCount, 1);
    EXPECT_TRUE(Is(UpdateEvent));
}

// A dazzled target can't hurt the hero. Stars circle its head until the effect ends.
TEST_F(Encounter, DazzledTargetShowsStarsUntilTheEffectEnds) {
    Enter("Run_VantorCurtains");
    auto& event = *events.ActiveEventData;
    auto target = event.ActiveEventDeck.GetTargetByIndex(1);
    auto inStreet = instantiate(loadTemplate("Prefabs/Street/EventTarget"));
    events.Targets3DObjects[1] = inStreet->get<VARORAEventTarget>();
    auto dazzle = std::make_shared<DazzledStatusEffect>();
    dazzle->RoundsToWearOff = 2;
    target->ApplyStatusEffect(RuntimeTargetStatusEffectBase::GetRuntimePrototype(dazzle));
    event.ActiveEventDeck.SetGaranteedActionCard(true, ActionCardType::Talk); // a sentence with Talk doesn't end this encounter
    event.StartNewRound();
    table->PopulateHand(Chain().ActiveHand.GetListOfCards(), {});
    for (bool isDazzled : {true, false}) {
        table->Tap(Chain().ActiveHand.GetActionCard(ActionCardType::Talk));
        table->Tap(Chain().ActiveHand.GetTargetCardById("Target_Thief"));
        ASSERT_TRUE(table->canPlay);
        table->onPlay();
        game.run(6);
        ASSERT_TRUE(Is(UpdateEvent));
        EXPECT_EQ(target->IsDazzled(), isDazzled);
        EXPECT_EQ(inStreet->find("Dazzled")->isActive(), isDazzled);
    }
}

TEST_F(Encounter, CardsCanBeSelectedAfterTheEncounterIsStartedAgain) {
    Enter("Run_IntroRun1");
    Start();
    ASSERT_TRUE(Is(UpdateEvent));
    auto card = table->Open(NASCardType::Action).at(0);
    table->Tap(card);
    EXPECT_EQ(Chain().SelectedAcionCard, card);
}

TEST_F(Encounter, SentenceTextUsesThePrepositionOfTheAction) {
    auto& [id, word] = *Controller::PickACardDesignerDataManager::Get()->AdjectiveCardsCollection.CardCollection.begin();
    auto createTarget = [&](const char* name) {
        auto card = targetCard(name, 1);
        card->CardName = name;
        return std::make_shared<RunTimeCardNASTarget>(card, nullptr, id, 0);
    };
    auto ball = createTarget("ball"), thief = createTarget("thief");
    std::string a = word->CardName.str() + " ball", b = word->CardName.str() + " thief";
    struct { ActionCardType verb; TargetList targets; std::string sentence;
    } cases[] = {{ActionCardType::Attack, {}, "I WILL Attack THE..."}, {ActionCardType::Attack, {ball, thief}, "I WILL Attack THE " + a},
        {ActionCardType::Talk, {thief}, "I WILL Talk TO THE " + b}, {ActionCardType::Throw, {ball}, "I WILL Throw THE " + a},
        {ActionCardType::Throw, {ball, thief}, "I WILL Throw THE " + a + " AT THE " + b},
        {ActionCardType::Give, {ball, thief}, "I WILL GIVE THE " + a + " TO THE " + b}};
    for (auto& c : cases) {
        EventRoundChainDataContainer chain(0, {}, 0);
        chain.SelectedAcionCard = action(c.verb);
        chain.SelectedTargetCards = c.targets;
        EXPECT_EQ(chain.GetSentenceBuilderText(), c.sentence);
    }
}

TEST_F(Encounter, OnlyCardsBelowTheHighestLevelAreOfferedForAnUpgrade) {
    runs.SetUpRun(RunType::General, "Run_IntroRun1", QuenorHeroID::tovira, deck);
    auto& levels = *PickACardPlayerSaveDataManager::Get()->ActiveData.GetHeroDeck(deck);
    auto offer = [&] { auto cards = ids(runs.GetCardToUpgrade()); return std::set(cards.begin(), cards.end()); };
    for (int i = 0; i < 20; ++i) EXPECT_THAT(offer(), SizeIs(5));
    for (auto& [id, level] : levels.ActionLevels) level = 5;
    for (auto& id : offer()) EXPECT_TRUE(levels.AdverbLevels.contains(id));
    for (auto& [id, level] : levels.AdverbLevels) level = 5;
    EXPECT_THAT(offer(), IsEmpty());
    auto last = levels.AdverbLevels.begin()->first;
    levels.AdverbLevels[last] = 4;
    EXPECT_THAT(offer(), ::testing::ElementsAre(last));
}

TEST_F(Encounter, UpgradeForAWonRunIsStillDueAfterARestart) {
    auto save = PickACardPlayerSaveDataManager::Get();
    runs.SetUpRun(RunType::Emergency, "Emergency_IceCream", QuenorHeroID::tovira, deck);
    for (auto& event : runs.ActiveRun->EventIds) ASSERT_TRUE(WinEvent(event));
    ASSERT_TRUE(table->offersUpgrade);
    save->LoadSaveData();                                      // reads the save file, as the game does when it starts
    EXPECT_EQ(save->ActiveData.DeckToUpgrade.str(), deck);
}

TEST_F(Encounter, WonRunIsSavedBeforeItsSuccessPopupCloses) {
    auto save = PickACardPlayerSaveDataManager::Get();
    Enter("Emergency_IceCream", RunType::Emergency);
    table->celebrates = true;
    events.ChangeState(EventSuccess);
    save->LoadSaveData();                                      // reads the save file, as the game does when it starts
    EXPECT_EQ(save->ActiveData.HeroPoints, runs.DesignerData_.HeroPointsAwarded_EmergencyRun);
    EXPECT_EQ(save->ActiveData.DeckToUpgrade.str(), deck);
    EXPECT_FALSE(table->offersUpgrade);
    table->success();
    EXPECT_TRUE(table->offersUpgrade);
    EXPECT_EQ(save->ActiveData.HeroPoints, runs.DesignerData_.HeroPointsAwarded_EmergencyRun) << "the points must be awarded only once";
}

// A won run changes several parts of the save. The game reports Mission_Complete when only some of them have changed. At this moment,
// Witness reads the save file, as a restarted game would find it.
struct Witness : Component, IAnalytics {
    static inline int step = -1, points = -1;
    void SetScreenName(std::string_view, std::string_view) override {}
    void LogAnalyticsEvent(std::string_view) override {}
    void LogAnalyticsEvent(std::string_view id, std::vector<AnalyticsParameter>) override {
        if (id != "Mission_Complete") return;
        using Quenor_2_0::PlayerData::Model::PickACardPlayerSaveData;
        auto saved = SerializationPersistent::ReadFileFromXML<PickACardPlayerSaveData>(PickACardPlayerSaveData::FilePath);
        step = saved.StoryProgressionStep;
        points = saved.HeroPoints;
    }
    DESCRIBED(Witness);
};
DESCRIBE(Witness)

TEST_F(Encounter, ResultOfAWonRunIsSavedAllAtOnce) {
    game.scenes.find("Services")->setActive(false);            // Witness replaces the analytics service
    game.add("<object><Witness/></object>");
    auto& player = PickACardPlayerSaveDataManager::Get()->ActiveData;
    runs.SetUpRun(RunType::General, "Run_Evening", QuenorHeroID::tovira, deck);
    for (auto& event : runs.ActiveRun->EventIds) ASSERT_TRUE(WinEvent(event));
    EXPECT_EQ(player.StoryProgressionStep, 1);
    EXPECT_GT(player.HeroPoints, 0);
    EXPECT_EQ(Witness::step, 0) << "a part of the result was saved before the rest";
    EXPECT_EQ(Witness::points, 0) << "a part of the result was saved before the rest";
}

TEST_F(Encounter, AdviceNamesWhatTheFailedSentenceLacked) {
    auto a = adverb("a", {"b"}), b = adverb("b", {"a"}), other = adverb("other", {"nobody"});
    auto pair = std::make_shared<RuntimeChainInfo>(AdverbChainType::Synonym, AdverbList{a, b});
    pair->MoveNewCardsToChainingCards();
    struct { AdverbList adverbs; ChainList chains; float health; bool isRightAction; const char* advice; } cases[] = {
        {{}, {}, 99, true, "NEARLY_SAY_HOW"}, {{a, other}, {}, 99, true, "NEARLY_PAIR"}, {{a, b}, {pair}, 99, true, "NEARLY_MORE"},
        {{a, b}, {pair}, 99, false, "NEARLY_OTHER_CARD"}, {{}, {}, 1, true, ""}};
    for (auto& c : cases) {
        auto card = targetCard("thief", c.health);
        card->DefaultReactions.ActionReaultSpecificReactionSets[ActionCardType::Attack][ActionResult::Success]->Reactions = {
            own<ReactionTargetDefets>(c.isRightAction)};
        EventRoundChainDataContainer chain(0, {}, 0);
        chain.SelectedAcionCard = action(ActionCardType::Attack, 2);
        chain.SelectedTargetCards = {target(card)};
        chain.SelectedAdverbCards = c.adverbs;
        chain.ActiveAdverbChains = c.chains;
        EXPECT_EQ(AdviceTextKey(chain), c.advice);
    }
}

TEST_F(Encounter, ActionIsHintedIfTheLastCaptionNamesIt) {
    runs.SetUpRun(RunType::General, "Run_IntroRun1", QuenorHeroID::tovira, deck);
    events.StartEvent("Event_BurntToast", {}, [] {});          // offers Examine, Talk, Give and Use
    game.frames(3);
    auto& event = *events.ActiveEventData;
    EXPECT_FALSE(event.GetHintedAction()) << "no round was played";
    Chain().SelectedAcionCard = action(ActionCardType::Talk);
    Chain().SelectedTargetCards = {event.ActiveEventDeck.GetTargetByIndex(1)};
    event.ActiveRoundData->ComputeRoundResult();
    auto& dialogs = event.ActiveRoundData->RoundResult.ActionPerformed[0].PanelsUnlocked.back().Dialogs;
    struct { const char* caption; std::optional<ActionCardType> hint; } cases[] = {
        {"Use the trombone!", ActionCardType::Use}, {"Treasure likes wheels: give him the trolley!", ActionCardType::Give},
        {"He is quite pleased. Talk to him again.", ActionCardType::Talk}, {"It could talk all day. Try another card.", {}},
        {"Attack!", {}}, {"Users are useful.", {}}, {"Add one more strong word.", {}}};
    for (auto& c : cases) {
        dialogs = {VARORAPanelDialog::GetVARORAPanelDialog(PanelSlotType::Hero)};
        dialogs[0].DialogText = c.caption;
        EXPECT_FALSE(event.GetHintedAction()) << "this is a line of the hero, not a caption";
        dialogs[0].speechBubble = QuenorSpeechBubbleType::Caption;
        EXPECT_EQ(event.GetHintedAction(), c.hint) << c.caption;
    }
}

TEST_F(Encounter, PrizeForThrowingCountsOnceForEachEncounterThatAThrowHasSolved) {
    runs.SetUpRun(RunType::General, "Run_IntroRun2", QuenorHeroID::tovira, deck);
    auto progress = [] { return Achievements::AchievementManager::Get()->GetAchievementCurrentProgress(AchievementIDS::THROW_OBJECT); };
    for (bool hasAdverbs : {false, true}) {
        int before = progress();
        events.StartEvent("Event_BallGame", {}, [] {});
        game.frames(3);
        events.ActiveEventData->ActiveEventDeck.SetGaranteedActionCard(true, ActionCardType::Throw);
        events.ActiveEventData->StartNewRound();
        table->PopulateHand(Chain().ActiveHand.GetListOfCards(), {});
        table->Tap(Chain().ActiveHand.GetActionCard(ActionCardType::Throw));
        table->Tap(Chain().ActiveHand.GetTargetCardById("Target_Basketball"));
        while (hasAdverbs && !table->Open(NASCardType::AdverbMultiplier).empty()) table->Tap(table->Open(NASCardType::AdverbMultiplier)[0]);
        EXPECT_EQ(Chain().IsActionSuccess(), hasAdverbs);      // a throw without adverbs solves this encounter, too
        table->onPlay();
        game.run(6);
        EXPECT_TRUE(Is(Inactive));
        EXPECT_EQ(progress(), before + 1);
    }
}

// If a failed sentence costs the hero's last heart, the encounter is lost, even if the sentence also used up the target's health.
TEST_F(Encounter, SentenceNeedsFullPowerIfItsFailureCostsTheLastHeart) {
    runs.SetUpRun(RunType::Mastermind, "Mastermind_Zorvath", QuenorHeroID::tovira, deck);
    for (int hearts : {2, 1}) {
        events.StartEvent("Event_Zorvath", {}, [] {});
        game.frames(3);
        auto& event = *events.ActiveEventData;
        event.ActiveHeroHealth() = hearts;
        event.ActiveEventDeck.SetGaranteedActionCard(true, ActionCardType::Attack);
        event.StartNewRound();
        table->PopulateHand(Chain().ActiveHand.GetListOfCards(), {});
        auto zorvath = std::static_pointer_cast<RunTimeCardNASTarget>(Chain().ActiveHand.GetTargetCardById("Target_Zorvath"));
        zorvath->SetHealth(1);
        table->Tap(Chain().ActiveHand.GetActionCard(ActionCardType::Attack));
        table->Tap(zorvath);
        bool isReached = PowerNeeded(Chain()) <= Chain().TryGetCurrentHeroPower();
        EXPECT_EQ(isReached, hearts > 1);
        table->onPlay();
        game.run(6);
        EXPECT_TRUE(zorvath->IsDefeted);
        EXPECT_EQ(Is(EventFailed), !isReached) << hearts;
        events.ChangeState(ClearingUp);
    }
}

TEST_F(Encounter, RunsOnTheMapDependOnThePlayersProgress) {
    using enum OnBoardingEventUniqueId;
    auto& player = PickACardPlayerSaveDataManager::Get()->ActiveData;
    ASSERT_THAT(runs.CurrentRunList, SizeIs(1)) << "there must be one run from the start";
    runs.ShuffleRunOptions();
    ASSERT_THAT(runs.CurrentRunList, SizeIs(1));
    EXPECT_EQ(runs.CurrentRunList[0]->RunUniqueId, "Run_IntroRun1");
    for (auto flag : {FirstGeneralRun, SecondGeneralRun, ThirdGeneralRun}) MarkOnboardingDone(flag);
    for (int i = 0; i < 50; ++i) {
        runs.ShuffleRunOptions();
        EXPECT_THAT(runs.CurrentRunList, SizeIs(4));
        EXPECT_THAT(std::set(runs.CurrentRunList.begin(), runs.CurrentRunList.end()), SizeIs(4));
    }
    auto emergencies = [&] {
        return std::ranges::count_if(runs.CurrentRunList, [](auto& run) { return run->GetRunType() == RunType::Emergency; });
    };
    EXPECT_EQ(emergencies(), 1);
    game.step(301);
    EXPECT_EQ(emergencies(), 0);
    player.StoryProgressionStep = 3;
    runs.ShuffleRunOptions();
    EXPECT_EQ(runs.CurrentRunList[0]->GetRunType(), RunType::Mastermind);
    EXPECT_TRUE(runs.hasNewMastermindRun);
}

TEST_F(Encounter, DefeatingAMastermindClearsFinishedRunsAndNeverOffersTheTutorialAgain) {
    using enum OnBoardingEventUniqueId;
    for (auto flag : {FirstGeneralRun, SecondGeneralRun, ThirdGeneralRun, OnboardingMastermindRunComplete}) MarkOnboardingDone(flag);
    auto& player = PickACardPlayerSaveDataManager::Get()->ActiveData;
    player.GeneralRunFinished = {"Run_HighStreet", "Run_TeaTime", "Run_ParkWalk"};
    player.StoryProgressionStep = 3;
    runs.SetUpRun(RunType::Mastermind, "Mastermind_Zorvath", QuenorHeroID::tovira, deck);
    for (auto& id : runs.ActiveRun->EventIds) {
        ASSERT_TRUE(WinEvent(id));
        table->success();
    }
    EXPECT_EQ(player.StoryProgressionStep, 0);
    EXPECT_THAT(player.GeneralRunFinished, testing::IsEmpty());

    // The next story depends on the current time, so this is tried 12 times. It must never be the tutorial's story.
    for (int turn = 0; turn < 12; ++turn) {
        player.CurrentMasterMind = Model::MastermindId::Mordrake;
        player.StoryProgressionStep = 3;
        runs.mCurrentStory = nullptr;
        runs.mCurrentMasterMindRun = nullptr;
        runs.ShuffleRunOptions();
        EXPECT_EQ(runs.mCurrentMasterMindRun->RunUniqueId, "Mastermind_Mordrake");
        game.step(1);
    }
}

}
}
