#include "engine/screen/Button.h"
#include "engine/screen/Drawing.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/View/Cards/CardPicture.h"
#include "game/NAS_PickACard/View/Cards/ChainBonusEffectController.h"
#include "game/NAS_PickACard/View/Cards/VARORACard.h"
#include "game/NAS_PickACard/View/Cards/VARORAHeroDeckCard.h"
#include "game/NAS_PickACard/View/Popups/CardRow.h"
#include "tests/NAS_PickACard/CardsInPlay.h"
#include "tests/TestGame.h"

namespace Tarnwick::NASPickACard::View {
namespace {

struct CardView : ::testing::Test {
    TestGame game{"05_GlobalManagers"};
    Ref<Object> row = game.add("<object/>");

    Ref<Object> card(NASCardType type, const std::string& id) {
        auto cardObject = CardViewUtils::LoadCardUiObject(type, id, row);
        cardObject->setActive(true);
        return cardObject;
    }
    static bool isShown(Ref<Object> card, std::string_view part) {
        Ref<Object> found;
        for (auto& component : card->findAllBelow<Component>(Find::All))
            if (component->object().name == part) found = &component->object();
        return found && found->isActive();
    }
};

TEST_F(CardView, TapSelectsACardAndTheNextTapDeselectsIt) {
    auto attack = card(NASCardType::Action, "action_attack");
    auto view = attack->get<VARORACard>();
    view->Initialize(action(ActionCardType::Attack), true);
    view->Initialize(action(ActionCardType::Attack), true);    // a second call changes nothing
    auto tap = [&] { attack->get<Button>()->Click(); game.run(0.7); return attack->find("MovingPart")->transform.position().y; };
    EXPECT_EQ(tap(), 50);
    EXPECT_EQ(tap(), 0);
    view->SetCardInteractable(false);
    EXPECT_EQ(tap(), 0);
    view->SetCardInteractable(true);
    view->SetCardTurned(false);
    EXPECT_EQ(tap(), 0);
    EXPECT_TRUE(isShown(attack, "Back"));
    Counter turned(attack->findBelow<Button>()->OnClick); // counts the clicks that SetCardTurnedAnimated triggers when the card is turned
    view->SetCardTurnedAnimated(true, {attack->get<Button>().get(), &Button::Click});
    game.run(1);
    EXPECT_EQ(turned, 1);
    EXPECT_TRUE(isShown(attack, "Front"));
}

TEST_F(CardView, DeckCardShowsItsLevelAndRaisesClickEvents) {
    auto attack = card(NASCardType::Action, "action_attack");
    auto face = attack->get<VARORAHeroDeckCard>();
    face->SetLevelStar(2, true);
    EXPECT_TRUE(isShown(attack, "StarsRoot"));
    face->SetLevelStar(5, true);
    EXPECT_FALSE(isShown(attack, "StarsRoot"));
    EXPECT_TRUE(isShown(attack, "LevelMax"));
    face->SetLevelStar(9, false);              // false: hides the level, even if it is above the maximum
    EXPECT_FALSE(isShown(attack, "LevelMax"));

    face->ShowLevelInfo();
    EXPECT_FALSE(isShown(attack, "LevelUP"));
    face->showLevel = true;
    face->ShowLevelInfo();
    EXPECT_TRUE(isShown(attack, "LevelUP"));

    Counter objects(face->OnUserClickLoadCardObj), levels(face->OnUserClickSetCardLevel), upgrades(face->OnUserClickUpgradeCard);
    attack->get<Button>()->Click();
    face->HeroDecks = {};
    attack->get<Button>()->Click();
    EXPECT_EQ(objects, 2);
    EXPECT_EQ(levels, 1);
    EXPECT_EQ(upgrades, 2);
}

TEST_F(CardView, CardsShineFromTimeToTimeFromLevelThreeOn) {
    auto attack = card(NASCardType::Action, "action_attack");
    auto shine = attack->find("MovingPart/Front/Shine")->get<Image>();
    auto framesOfLight = [&](int level) {
        attack->get<VARORACardEffectController>()->SetCardMaterial(level);
        int count = 0;
        for (int i = 0; i < 7 * 60; ++i) {
            game.frames(1);
            count += shine->object().isActive() && shine->isEnabled();
        }
        return count;
    };
    EXPECT_EQ(framesOfLight(2), 0);
    for (int level : {3, 5, 9}) EXPECT_NEAR(framesOfLight(level), 26, 3) << level;             // the card shines in 26 of 420 frames
}

TEST_F(CardView, NarrativeCardsShowTheirCountdown) {
    auto data = Controller::PickACardDesignerDataManager::Get();
    auto trumpet = std::make_shared<RuntimeNarativeCard>(lookUp(data->NarrativeCardsCollection.CardCollection, "narrative_trumpet"));
    trumpet->RoundsLeftToBoom = 1;
    auto cardInHand = card(NASCardType::Narrative, "narrative_trumpet");
    cardInHand->get<VARORACard>()->Initialize(trumpet, true);
    auto cardInPopup = game.add("<object><CardRow/></object>")->get<CardRow>()->DealPicture(*trumpet);
    for (auto& cardObject : {cardInHand, cardInPopup}) {
        std::vector<std::string> texts;
        for (auto& label : cardObject->findAllBelow<Label>(Find::All)) texts.push_back(label->text);
        EXPECT_THAT(texts, testing::IsSupersetOf({"2", "Toots in 2. Play it first!"}));
    }
}

TEST_F(CardView, CardWithoutATemplateUsesTheTemplateOfItsType) {
    auto unknown = card(NASCardType::Target, "Target_Nobody");
    unknown->get<VARORACardUI>()->SetCardText("nobody", "");
    EXPECT_EQ(unknown->findBelow<Label>()->text, "nobody");
    EXPECT_THAT(game.errors(),
        testing::Contains(testing::HasSubstr("CardUniqueId is missing at path Prefabs/UI/PickACard/CardDecks/Target/Target_Nobody")));
}

TEST_F(CardView, ThingInTheCardPictureIsSmallBesideAFigureAndLargeWithoutOne) {
    auto attack = card(NASCardType::Action, "action_attack");
    auto picture = attack->get<CardPicture>();
    picture->thing = Drawing::load("Things/Duck");
    for (std::string figure : {"tovira", "", "tovira"}) {
        picture->figure = figure;
        picture->Show();
        EXPECT_EQ(isShown(attack, "SmallThing"), !figure.empty());
        EXPECT_EQ(isShown(attack, "LargeThing"), figure.empty());
    }
}

TEST_F(CardView, AdverbInAChainGlowsAndShowsTheTypeOfChain) {
    auto boldly = card(NASCardType::AdverbMultiplier, "adverb_boldly");
    auto effect = boldly->get<ChainBonusEffectController>();
    effect->SetUpChainBonusEffect(true, AdverbChainType::Synonym);
    effect->SetUpChainBonusEffect(true, AdverbChainType::Alliteration);
    game.run(0.5);
    EXPECT_TRUE(isShown(boldly, "SynonymText"));
    game.run(1.5);
    EXPECT_FALSE(isShown(boldly, "SynonymText"));
    game.run(2.5);
    EXPECT_TRUE(isShown(boldly, "AlliterationText")) << "time to read two words aloud";
    effect->DisableAChainBonus(AdverbChainType::Alliteration);
    EXPECT_FALSE(isShown(boldly, "AlliterationText"));
    EXPECT_TRUE(isShown(boldly, "Effect"));
    effect->DisableAChainBonus(AdverbChainType::Synonym);
    effect->DisableAChainBonus(AdverbChainType::Synonym);      // has no effect: the adverb has already left this chain
    EXPECT_FALSE(isShown(boldly, "Effect"));
}

}
}
