#include "game/NAS_PickACard/View/Popups/CardRow.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Layout.h"
#include "engine/screen/Specks.h"
#include "engine/screen/Tween.h"
#include "game/NAS_PickACard/View/Cards/CardSlot.h"
#include "game/NAS_PickACard/View/Cards/VARORACard.h"
#include "game/NAS_PickACard/View/Cards/VARORAHeroDeckCard.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/VelmoUtils.h"

namespace Tarnwick::NASPickACard::View {

DESCRIBE(CardRow, MEMBER(Stars_))

void CardRow::Clear() {
    ClearChildObjects(object());
    mDealtCount = 0;
}

Ref<Object> CardRow::Deal(const InPlay<RuntimeCardBase>& card) {
    auto cardObject = CardViewUtils::LoadCardUiObject(*card, &object());
    auto view = cardObject->get<VARORACard>();
    cardObject->get<VARORAHeroDeckCard>()->cardBase = card;
    view->Initialize(card, true);
    cardObject->setActive(true);
    view->SetCardTurned(false);
    AnimateIn(cardObject);
    return cardObject;
}

Ref<VARORAHeroDeckCard> CardRow::Offer(const InPlay<RuntimeCardBase>& card) {
    auto cardObject = Deal(card);
    cardObject->get<VARORACard>()->IntroPulseAnimation();
    return cardObject->get<VARORAHeroDeckCard>();
}

Ref<Object> CardRow::DealPicture(const RuntimeCardBase& card) {
    auto cardObject = CardViewUtils::LoadCardUiObjectNoScripts(
        card.CardType(), card.CardId(), &object(), card.CardName(), card.GetCardDescription());
    cardObject->get<VARORACardUI>()->SetRounds(card);
    cardObject->setActive(true);
    AnimateIn(cardObject);
    return cardObject;
}

void CardRow::AnimateIn(Ref<Object> card) {
    constexpr float delayBetweenCards = 0.13f, duration = 0.3f;
    card->transform.setScale({0, 0, 1});
    auto show = [card](float size) { card->transform.setScale({size, size, 1}); };
    tween(card, 0, 1, {duration, 0.25f + delayBetweenCards * float(mDealtCount++), Ease::OutBack}, show, [card] {
        PlayFX(GameSFX::SFX::NAS150_SFX_Deal1);
        auto view = card->get<VARORACard>();
        auto face = card->get<VARORAHeroDeckCard>();
        if (view && !view->GetCardTurnState()) view->SetCardTurnedAnimated(true, {face.get(), &VARORAHeroDeckCard::ShowLevelInfo});
    });
}

Ref<Object> CardRow::CardOf(const RuntimeCardBase& wanted) const {
    for (auto& card : object().children())
        if (auto view = card->get<VARORACard>(); view && view->CardRunTimeData->CardId() == wanted.CardId()) return card;
    return nullptr;
}

void CardRow::Choose(const RuntimeCardBase& chosen) {
    auto chosenCard = CardOf(chosen);
    for (auto& card : object().children()) {
        auto view = card->get<VARORACard>();
        if (!view) continue;
        card->get<VARORACardUI>()->OnUserClickOnCard.clear();
        card->get<VARORAHeroDeckCard>()->OnUserClickUpgradeCard.clear();
        if (card == chosenCard) continue;
        card->get<Button>()->isInteractable = false;
        view->SetCardTurnedAnimated(false, {});
        AnimateOut(card);
    }
    Celebrate(chosen);
}

void CardRow::AnimateOut(Ref<Object> card) {
    constexpr float delay = 0.45f, duration = 0.4f;
    card->get<CardSlot>()->setEnabled(false);
    auto size = card->transform.size();
    float gap = card->parent()->get<HorizontalLayout>()->spacing;
    auto shrink = [card, size, gap](float part) {
        card->transform.setScale({part, part, 1});
        card->transform.setSize({(size.x + gap) * part - gap, size.y});        // the gap beside the card shrinks with the card
    };
    tween(card, 1, 0, {duration, delay, Ease::InOutSine}, shrink, [card] { card->setActive(false); });
}

void CardRow::Celebrate(const RuntimeCardBase& chosen) {
    auto card = CardOf(chosen);
    if (!card || !Stars_) return;
    auto& stars = Stars_->transform();
    auto middle = card->transform.toWorld(Vector3(card->transform.rectangle().centre()));
    stars.setPosition(stars.position() + stars.toLocal(middle) * stars.scale());
    Stars_->burst(22);
}

}
