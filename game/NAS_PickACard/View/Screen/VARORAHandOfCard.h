// The hand at the bottom of an encounter's screen. It has a view for each card, in the order in which the cards were dealt.
#pragma once
#include "game/NAS_PickACard/GamePlay/INASPickACardScreen.h"
#include "game/NAS_PickACard/View/Cards/VARORACard.h"
#include "game/onboarding/Guide/Pointing.h"

namespace engine { class ScrollList; }

namespace Tarnwick::NASPickACard::View {

// This component belongs on the scrolled content of the hand. When the hand is shown again, it scrolls back to the first card.
class VARORAHandOfCardPosition : public Component {
    void Enabled() override;
    DESCRIBED(VARORAHandOfCardPosition);
};

class VARORAHandOfCard : public Component, public INASHandOfCard {
public:
    Event<OnSelectCardActionEventParm>& OnUserSelectCard() override { return mOnSelect; }
    Event<OnSelectCardActionEventParm>& OnUserDeselectCard() override { return mOnDeselect; }

    void PopulateHand(const CardList& cards, const std::vector<NASCardType>& notInteractable) override;
    void AddNewCard(const InPlay<RuntimeCardBase>& card) override { LoadCard(card, true); }
    void RemoveCardFromHand(const InPlay<RuntimeCardBase>&) override;
    void Reset() override;

    void SetListOfCardsInteractableByType(bool state, const std::vector<NASCardType>& types) override;
    void SetListOfCardsInteractable(bool state, const CardList& cards) override;
    void SetCardInteractable(bool state, const InPlay<RuntimeCardBase>& card) override;
    void DeselectCard(const InPlay<RuntimeCardBase>&) override;

    void SetCardsTurned(bool isFaceUp) override;
    void SetCardsTurnedAnimated(bool isFaceUp, Action onAnimationFinish) override { start(TurnOneByOne(isFaceUp, onAnimationFinish)); }
    void PrepareHandForChain(Action onFinishAnimate) override { onFinishAnimate(); }
    void Show() override;
    void Hide() override;
    void ShowAnimated(Action onFinish) override;
    void HideAnimated(Action onFinish) override;

    bool IsCardEnlarged() const override { return EnlargeCard_->childCount() > 0; }
    void SetOnBoardingArrowActive(bool state, const InPlay<RuntimeCardBase>& card) override;
    void IntroCardPulse(const std::string& cardId) override;

    void DeactivateAllAdverbChainEffects() override;
    void DeactivateAdverbChainEffects(const InPlay<RuntimeCardBase>& adverb) override;
    void SetCardChainBonuseEffect(const GamePlay::ChainList&) override;

    Ref<VARORACard> ViewOf(const InPlay<RuntimeCardBase>&) const;          // null if the card isn't in the hand
    const std::vector<Ref<VARORACard>>& CardsOnHand() const { return mCards; }

    // ---- called by the cards
    // Cards react to taps only while the rules listen to OnUserSelectCard. Otherwise the hand would show cards as chosen that the rules
    // don't count.
    bool AcceptsTaps() const { return mOnSelect.hasListeners(); }
    void OnSelectCard(const InPlay<RuntimeCardBase>&);
    void OnDeSelectCard(const InPlay<RuntimeCardBase>&);
    void EnlargeCard(const InPlay<RuntimeCardBase>&);

private:
    void Step(float seconds) override;
    void LoadCard(const InPlay<RuntimeCardBase>&, bool isInteractable);
    Routine TurnOneByOne(bool isFaceUp, Action onAnimationFinish);
    void CheckArrows();

    Ref<Object> CardSlotParent_, EnlargeCard_;
    Ref<ScrollList> ScrollList_;
    Ref<IVelmoUITweenBase> PositionTweener_;    // moves the hand from its hidden to its visible position
    Ref<IVARORAHandGuide> DirectionArrows_;
    Event<OnSelectCardActionEventParm> mOnSelect, mOnDeselect;
    std::vector<Ref<VARORACard>> mCards;
    bool mCardsHidden = true;
    Hint mHint;
    DESCRIBED(VARORAHandOfCard);
};

}
