// An encounter on its real screen, played through its buttons.
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "engine/screen/Screen.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/NAS_PickACard/View/Screen/VARORAHandOfCard.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "tests/TestGame.h"

namespace Tarnwick::NASPickACard::View {
namespace {

using enum GamePlay::VARORAManagerStates;

struct EncounterScreen : ::testing::Test {
    TestGame game{"05_GlobalManagers"};
    Ref<Object> canvas = game.add("<object at='fill'><Canvas/></object>");
    Ref<Object> screenObject = instantiate(loadTemplate("Prefabs/UI/PickACard/VARORAScreen"), canvas);
    Ref<VARORAHandOfCard> hand = screenObject->findBelow<VARORAHandOfCard>();

    void Start(const std::string& run) {
        TheaterSession::Get()->destroyNow();   // without the theater, rounds continue without comics
        instantiate(loadTemplate("Prefabs/NAS_PAC/EncounterManager"));
        game.frames(2);
        auto data = Controller::PickACardDesignerDataManager::Get();
        auto deck = data->HeroDecksCollection.GetNoneFTUHeroDeck(QuenorHeroID::tovira)->UniqueDeckId;
        GamePlay::VARORARunManager::Get()->SetUpRun(RunType::General, run, QuenorHeroID::tovira, deck);
        for (auto& each : data->RunCollection.GetAllRuns())
            if (each->RunUniqueId == run) GamePlay::VARORAEventManager::Get()->StartEvent(each->EventIds[0], {}, [] {});
    }
    bool WaitFor(GamePlay::VARORAManagerStates state) {
        for (int i = 0; i < 60 * 20; ++i, game.frames(1)) if (GamePlay::VARORAEventManager::Get()->CurrentState() == state) return true;
        return false;
    }
    // Errors about the missing VelmoUIManager are expected, because the scenes of this test have none. All other errors are faults.
    ~EncounterScreen() override { EXPECT_THAT(game.errors(), testing::Each(testing::HasSubstr("VelmoUIManager"))); }
    void Tap(Ref<VARORACard> card) { card->object().get<Button>()->Click(); }
    Ref<VARORACard> SelectableCard(NASCardType type) {
        for (auto& card : hand->CardsOnHand())
            if (card->CardRunTimeData->CardType() == type && card->IsInteractable() && !card->IsSelected()) return card;
        return nullptr;
    }
    std::string Text(std::string_view object) {
        for (auto& label : screenObject->findAllBelow<Label>(Find::All)) if (label->object().name == object) return label->plainText();
        return "?";
    }
    Ref<Button> Play() { return screenObject->find("PlayButton/Button")->get<Button>(); }
    void ChooseSentence() {
        while (!Play()->isUsable()) {
            auto card = SelectableCard(NASCardType::Action);
            if (!card) card = SelectableCard(NASCardType::Target);
            ASSERT_TRUE(card);
            Tap(card);
        }
    }
};

TEST_F(EncounterScreen, ASentenceIsChosenCardByCardAndPlayed) {
    Start("Run_IntroRun1");
    ASSERT_TRUE(WaitFor(UpdateEvent));
    EXPECT_EQ(Text("PrimaryText"), "I WILL...");
    EXPECT_FALSE(Play()->isUsable());
    ChooseSentence();
    EXPECT_THAT(Text("PrimaryText"), testing::StartsWith("I WILL "));
    auto adverb = SelectableCard(NASCardType::AdverbMultiplier);
    ASSERT_TRUE(adverb);
    Tap(adverb);
    EXPECT_THAT(Text("PrimaryText"), testing::EndsWith(" " + adverb->CardRunTimeData->CardName().str()));
    EXPECT_NE(Text("HeroSecondaryText"), "");
    EXPECT_NE(Text("TargetName"), "");
    Play()->Click();
    Play()->Click();
    EXPECT_TRUE(WaitFor(ActionResolve));
    auto cards = hand->CardsOnHand();
    for (auto& card : cards) Tap(card);        // has no effect, because the sentence is already being played
    EXPECT_TRUE(WaitFor(HandleEventTriggers) || WaitFor(UpdateEvent) || WaitFor(Inactive));
}

TEST_F(EncounterScreen, PointingHandShowsThePlayButtonWhenTheFirstSentenceIsComplete) {
    auto pointing = instantiate(loadTemplate("Prefabs/UI/Guide/Pointing"), canvas)->get<Pointing>();
    MarkOnboardingDone(OnBoardingEventUniqueId::FrontendMap);
    Start("Run_IntroRun1");
    ASSERT_TRUE(WaitFor(UpdateEvent));
    game.frames(2);
    ChooseSentence();
    game.run(1);
    EXPECT_EQ(pointing->target, &Play()->object());
    Play()->Click();
    game.frames(1);
    EXPECT_FALSE(pointing->target);
}

TEST_F(EncounterScreen, PointingHandShowsTheCardThatPulses) {
    auto pointing = instantiate(loadTemplate("Prefabs/UI/Guide/Pointing"), canvas)->get<Pointing>();
    Start("Run_IntroRun1");
    ASSERT_TRUE(WaitFor(UpdateEvent));
    auto cards = hand->CardsOnHand();
    hand->IntroCardPulse(cards[1]->CardRunTimeData->CardId());
    hand->SetOnBoardingArrowActive(true, cards[0]->CardRunTimeData);
    game.run(1);
    EXPECT_EQ(pointing->target, &cards[1]->object());
}

TEST_F(EncounterScreen, TwoThumbsChooseTwoCardsAtOnce) {
    Start("Run_IntroRun1");
    ASSERT_TRUE(WaitFor(UpdateEvent));
    game.run(1);
    input().allowsSeveralTouches = false;      // as in all modes after the map
    auto action = SelectableCard(NASCardType::Action), target = SelectableCard(NASCardType::Target);
    for (auto kind : {InputEvent::Press, InputEvent::Release}) {
        int finger = 1;
        for (auto& card : {action, target}) {
            auto middle = screen().toScreen(card->object(), card->transform().toWorld(Vector3(card->transform().rectangle().centre())));
            input().take({.kind = kind, .pointer = finger++, .position = *middle});
        }
        game.run(0.1);
    }
    EXPECT_TRUE(action->IsSelected());
    EXPECT_TRUE(target->IsSelected());
}

TEST_F(EncounterScreen, QuickDoubleTapSelectsACard) {
    Start("Run_IntroRun1");
    ASSERT_TRUE(WaitFor(UpdateEvent));
    auto card = SelectableCard(NASCardType::Action);
    Tap(card);
    game.run(0.15);
    Tap(card);
    EXPECT_TRUE(card->IsSelected());
    game.run(0.5);
    Tap(card);
    EXPECT_FALSE(card->IsSelected());
}

TEST_F(EncounterScreen, HoldingACardSelectsAndEnlargesIt) {
    Start("Run_IntroRun1");
    ASSERT_TRUE(WaitFor(UpdateEvent));
    game.run(1);
    auto card = SelectableCard(NASCardType::Action);
    for (int i = 0; i < 2; ++i) {
        game.hold(card->object().name);
        game.run(3);
        EXPECT_EQ(game.findAll<VARORACard>().size(), hand->CardsOnHand().size() + 1) << "an enlarged copy of the card must be visible";
        game.letGo();
        EXPECT_TRUE(card->IsSelected()) << i;
        game.run(1);
    }
}

TEST_F(EncounterScreen, PointingHandWaitsForEightSecondsWithoutATouchAndWhileACardIsEnlarged) {
    auto pointing = instantiate(loadTemplate("Prefabs/UI/Guide/Pointing"), canvas)->get<Pointing>();
    Start("Run_IntroRun1");
    ASSERT_TRUE(WaitFor(UpdateEvent));
    Vector2 sky{960, 1000};
    for (int pointer : {0, 1}) {               // the mouse, then a finger
        game.run(6);
        input().take({.kind = InputEvent::Press, .pointer = pointer, .position = sky});
        for (int i = 0; i < 30; ++i) {         // drags for three seconds
            input().take({.kind = InputEvent::Move, .pointer = pointer, .position = sky + Vector2(float(i % 2) * 200, 0)});
            game.run(0.1);
        }
        input().take({.kind = InputEvent::Release, .pointer = pointer, .position = sky});
    }
    game.run(7.5);
    EXPECT_FALSE(pointing->target);
    game.hold(SelectableCard(NASCardType::Action)->object().name);
    game.run(12);
    game.letGo();
    game.run(12);
    EXPECT_FALSE(pointing->target) << "the player reads the enlarged card";
    game.tap(sky);
    game.run(7.5);
    EXPECT_FALSE(pointing->target);
    game.run(1);
    EXPECT_TRUE(pointing->target);
}

TEST_F(EncounterScreen, MeterShowsWhetherAnActionIsPoweredUpOrDown) {
    auto isShown = [this](std::string_view object) {
        for (auto& image : screenObject->findAllBelow<Image>(Find::All))
            if (image->object().name == object) return image->object().isActive();
        return false;
    };
    Start("Run_IntroRun1");
    ASSERT_TRUE(WaitFor(UpdateEvent));
    auto action = SelectableCard(NASCardType::Action);
    using enum RuntimeCardBase::CardPoweredStates;
    for (auto state : {PoweredUp, PoweredDown}) {
        action->CardRunTimeData->cardPoweredState = state;
        Tap(action);
        game.frames(60);
        game.picture(state == PoweredDown ? "encounter-weak" : "encounter-strong");
        EXPECT_EQ(isShown("WeakenedIcon"), state == PoweredDown);
        EXPECT_EQ(isShown("Bolt"), state == PoweredUp);
        Tap(action);
        game.frames(20);
    }
}

}
}
