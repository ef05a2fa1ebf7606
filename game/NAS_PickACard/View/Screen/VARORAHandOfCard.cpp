#include "game/NAS_PickACard/View/Screen/VARORAHandOfCard.h"
#include "engine/core/Describe.h"
#include "engine/screen/Input.h"
#include "engine/screen/ScrollList.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/NAS_PickACard/View/Cards/ChainBonusEffectController.h"
#include "game/NAS_PickACard/View/Cards/VARORAHeroDeckCard.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/VelmoUtils.h"
#include "game/ui/VelmoUITweenBase.h"

namespace Tarnwick::NASPickACard::View {

DESCRIBE(VARORAHandOfCard, MEMBER(CardSlotParent_), MEMBER(EnlargeCard_), MEMBER(ScrollList_), MEMBER(PositionTweener_),
    MEMBER(DirectionArrows_))
DESCRIBE(VARORAHandOfCardPosition)

using GameSFX::SFX;

void VARORAHandOfCardPosition::Enabled() { transform().setPosition(Vector2{0, transform().position().y}); }

// ---- the cards in the hand

void VARORAHandOfCard::PopulateHand(const CardList& cards, const std::vector<NASCardType>& notInteractable) {
    Reset();
    for (auto& card : cards) {
        LoadCard(card, !std::ranges::count(notInteractable, card->CardType()));
        GamePlay::RegisterSeenCard(card->CardType(), card->CardId());
    }
}

void VARORAHandOfCard::LoadCard(const InPlay<RuntimeCardBase>& card, bool isInteractable) {
    auto cardObject = CardViewUtils::LoadCardUiObject(*card, CardSlotParent_);
    auto view = cardObject->get<VARORACard>();
    view->Initialize(card, true);
    view->Handler = this;
    view->SetCardInteractable(isInteractable);
    using enum RuntimeCardBase::CardPoweredStates;
    auto face = cardObject->get<VARORAHeroDeckCard>();
    if (card->cardPoweredState == PoweredUp) face->CardPoweredUp();
    if (card->cardPoweredState == PoweredDown) face->CardPoweredDown();
    cardObject->setActive(true);
    mCards.push_back(view);
}

void VARORAHandOfCard::RemoveCardFromHand(const InPlay<RuntimeCardBase>& card) {
    auto view = ViewOf(card);
    std::erase(mCards, view);
    view->object().destroy();
}

void VARORAHandOfCard::Reset() {
    stopRoutines();
    mCards.clear();
    ClearChildObjects(*CardSlotParent_);
    ClearChildObjects(*EnlargeCard_);
    PositionTweener_->ResetToBegining();
    mCardsHidden = true;
}

Ref<VARORACard> VARORAHandOfCard::ViewOf(const InPlay<RuntimeCardBase>& card) const {
    auto found = std::ranges::find(mCards, card, [](auto& view) { return view->CardRunTimeData; });
    return found != mCards.end() ? *found : nullptr;
}

// ---- which cards can be chosen

void VARORAHandOfCard::SetListOfCardsInteractableByType(bool state, const std::vector<NASCardType>& types) {
    for (auto& view : mCards) if (std::ranges::count(types, view->CardRunTimeData->CardType())) view->SetCardInteractable(state);
}

void VARORAHandOfCard::SetListOfCardsInteractable(bool state, const CardList& cards) {
    for (auto& card : cards) SetCardInteractable(state, card);
}
void VARORAHandOfCard::SetCardInteractable(bool state, const InPlay<RuntimeCardBase>& card) {
    if (auto view = ViewOf(card)) view->SetCardInteractable(state);
}
void VARORAHandOfCard::DeselectCard(const InPlay<RuntimeCardBase>& card) { ViewOf(card)->Deselect(); }

void VARORAHandOfCard::OnSelectCard(const InPlay<RuntimeCardBase>& card) {
    PlayFX(SFX::SFX_UI_WordCardSelect);
    mOnSelect({0, card});
}

void VARORAHandOfCard::OnDeSelectCard(const InPlay<RuntimeCardBase>& card) {
    PlayFX(SFX::SFX_UI_WordCardDeselect);
    mOnDeselect({0, card});
}

// ---- turning, showing and hiding the hand

void VARORAHandOfCard::SetCardsTurned(bool isFaceUp) { for (auto& view : mCards) view->SetCardTurned(isFaceUp); }

// Calls onAnimationFinish twice: when the last card starts to turn, and when it has turned.
Routine VARORAHandOfCard::TurnOneByOne(bool isFaceUp, Action onAnimationFinish) {
    PlayFX(SFX::SFX_UI_Cards_Turn);
    auto cards = mCards;
    for (auto& view : cards) {
        co_await seconds(0.1);
        if (view) view->SetCardTurnedAnimated(isFaceUp, view == cards.back() ? onAnimationFinish : Action());
    }
    if (auto audio = GameAudio()) audio->StopFX(SFX::SFX_UI_Cards_Turn);
    DirectionArrows_->SetArrowsActive(true);
    onAnimationFinish();
}

void VARORAHandOfCard::Show() {
    mCardsHidden = false;
    object().setActive(true);
    PositionTweener_->ResetToEnd();
}

void VARORAHandOfCard::Hide() {
    mCardsHidden = true;
    object().setActive(false);
    PositionTweener_->ResetToBegining();
}

void VARORAHandOfCard::ShowAnimated(Action onFinish) {
    mCardsHidden = false;
    if (!object().isSwitchedOn()) PositionTweener_->ResetToBegining();
    PositionTweener_->OnceComplete(onFinish);
    PositionTweener_->AnimateForwardFromCurrentValue();
}

void VARORAHandOfCard::HideAnimated(Action onFinish) {
    mCardsHidden = true;
    DirectionArrows_->SetArrowsActive(false);
    if (object().isActive()) {
        PositionTweener_->OnceComplete(onFinish);
        return PositionTweener_->AnimateReverseFromCurrentValue();
    }
    PositionTweener_->ResetToBegining();
    onFinish();
}

void VARORAHandOfCard::Step(float) {
    if (!mCardsHidden) CheckArrows();
    if (EnlargeCard_->childCount() > 0 && input().anythingWentDown()) ClearChildObjects(*EnlargeCard_);
}

// While the hand is scrolled to one of its ends, shows an arrow towards the cards beyond the edge of the screen. In between, shows none.
void VARORAHandOfCard::CheckArrows() {
    using enum ArrowSystemStates;
    float scroll = ScrollList_->position().x;
    DirectionArrows_->ChangeArrowSystemState(!ScrollList_->canScroll() ? Off : scroll >= 0.95f ? Left : scroll <= 0.05f ? Right : Off);
}

void VARORAHandOfCard::EnlargeCard(const InPlay<RuntimeCardBase>& card) {
    if (EnlargeCard_->childCount() > 0) return;
    auto large = CardViewUtils::LoadCardUiObject(*card, EnlargeCard_);
    large->get<VARORACard>()->Initialize(card, false);
    large->get<VARORACardUI>()->ShowFlavorText();
    large->setActive(true);
}

// ---- hints about which card to choose

// If a card pulses, points at this card instead: two different hints would confuse players.
void VARORAHandOfCard::SetOnBoardingArrowActive(bool state, const InPlay<RuntimeCardBase>& card) {
    auto view = state ? ViewOf(card) : nullptr;
    auto pulsing = std::ranges::find_if(mCards, [](auto& other) { return other->IsPulsing(); });
    if (view && pulsing != mCards.end()) view = *pulsing;
    mHint = view ? PointAt({.tap = &view->object()}) : nullptr;
}

void VARORAHandOfCard::IntroCardPulse(const std::string& cardId) {
    for (auto& view : mCards) if (view->CardRunTimeData->CardId() == cardId) view->IntroPulseAnimation();
}

// ---- effects on adverbs that form a chain

void VARORAHandOfCard::DeactivateAllAdverbChainEffects() {
    for (auto& view : mCards) if (auto effect = view->object().get<ChainBonusEffectController>()) effect->DisableAllChainBonuses();
}

void VARORAHandOfCard::DeactivateAdverbChainEffects(const InPlay<RuntimeCardBase>& adverb) {
    if (auto view = ViewOf(adverb)) view->object().get<ChainBonusEffectController>()->DisableAllChainBonuses();
}

void VARORAHandOfCard::SetCardChainBonuseEffect(const GamePlay::ChainList& chains) {
    for (auto& chain : chains) {
        auto forEachEffect = [&](const GamePlay::AdverbList& adverbs, auto change) {
            for (auto& adverb : adverbs) if (auto view = ViewOf(adverb)) change(*view->object().get<ChainBonusEffectController>());
        };
        if (!chain->ChainComplete) {
            for (auto* adverbs : {&chain->ChainingCards, &chain->newCards})
                forEachEffect(*adverbs, [&](auto& effect) { effect.DisableAChainBonus(chain->ChainType); });
            continue;
        }
        ReportEvent("Chain_Bonus", {{"Chain_Bonus", std::string(nameOf(chain->ChainType))}});
        PlayFX(SFX::SFX_UI_Chain_Bonus);
        forEachEffect(chain->ChainingCards, [&](auto& effect) { effect.SetUpChainBonusEffect(false, chain->ChainType); });
        forEachEffect(chain->newCards, [&](auto& effect) { effect.SetUpChainBonusEffect(true, chain->ChainType); });
        chain->MoveNewCardsToChainingCards();
    }
}

}
