#include "game/NAS_PickACard/View/Popups/CardRow.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/Button.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Input.h"
#include "engine/screen/Specks.h"
#include "engine/screen/Tween.h"
#include "game/NAS_PickACard/View/Cards/VARORACard.h"
#include "game/NAS_PickACard/View/Cards/VARORAHeroDeckCard.h"
#include "game/audio/GameSFX.h"
#include "game/kernel/VelmoUtils.h"

namespace Tarnwick::NASPickACard::View {

DESCRIBE(CardRow, MEMBER(Stars_))

void CardRow::Clear() {
    stopRoutines();
    ClearChildObjects(object());
    mDealtCount = mFaceDownCount = 0;
    mIsOffer = false;
    object().get<CanvasGroup>()->isInteractable = true;
}

Ref<Object> CardRow::Deal(const InPlay<RuntimeCardBase>& card) {
    auto cardObject = CardViewUtils::LoadCardUiObject(*card, &object());
    auto view = cardObject->get<VARORACard>();
    cardObject->get<VARORAHeroDeckCard>()->cardBase = card;
    view->Initialize(card, true);
    cardObject->setActive(true);
    view->SetCardTurned(false);
    ++mFaceDownCount;
    object().get<CanvasGroup>()->isInteractable = false;
    AnimateIn(cardObject);
    return cardObject;
}

Ref<VARORAHeroDeckCard> CardRow::Offer(const InPlay<RuntimeCardBase>& card) {
    mIsOffer = true;
    return Deal(card)->get<VARORAHeroDeckCard>();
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
    tween(card, 0, 1, {duration, 0.25f + delayBetweenCards * float(mDealtCount++), Ease::OutBack}, show, [this, card] {
        PlayFX(GameSFX::SFX::NAS150_SFX_Deal1);
        if (auto view = card->get<VARORACard>()) view->SetCardTurnedAnimated(true, {this, [this, card] { OnFaceUp(card); }});
    });
}

void CardRow::OnFaceUp(Ref<Object> card) {
    card->get<VARORAHeroDeckCard>()->ShowLevelInfo();
    if (--mFaceDownCount == 0) start(AcceptTaps());
}

// Waits until the player has had a moment to look at the cards, and doesn't tap quickly any more, for example to continue a comic. A player
// who goes on tapping for `tappingSeconds` taps the cards, and has seen them by then.
Routine CardRow::AcceptTaps() {
    constexpr float lookSeconds = 0.8f, pauseSeconds = 0.5f, tappingSeconds = 4;
    for (float shown = 0, untouched = 0; shown < tappingSeconds && (shown < lookSeconds || untouched < pauseSeconds);) {
        co_await nextFrame();
        shown += clock().frameSeconds();
        untouched = input().anythingWentDown() ? 0 : untouched + clock().frameSeconds();
    }
    object().get<CanvasGroup>()->isInteractable = true;
    if (mIsOffer) for (auto& view : object().findAllBelow<VARORACard>()) view->IntroPulseAnimation();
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
    }
    Celebrate(chosen);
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
