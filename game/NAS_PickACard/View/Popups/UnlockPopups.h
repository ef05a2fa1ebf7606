// New cards, and new heroes.
#pragma once
#include "game/NAS_PickACard/ModelRuntime/RuntimeCards.h"
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"

enum class QuenorHeroID : int;
class QuenorMastermindTrack;

namespace Tarnwick::NASPickACard::View {

using namespace Model;
class CardRow;

// Cards that an encounter's round has won.
class VARORAUnlockCardListPopUp : public UIPopupBase, public IPopupWithSingleAction {
public:
    EnumName GetPopupId() const override;
    void SetUp(const CardList& cards);
    void Show() override;
    void OnClickContinue();

private:
    Ref<CardRow> CardsRoot_;
    Ref<Object> SingleCardUnLockText_, MultipleCardsUnLockText_;
    DESCRIBED(VARORAUnlockCardListPopUp);
};

// One more trick that the hero can do. One is used at a time, so the way to all of them is there, too.
class VARORAUnlockHeroFinisherCard : public UIPopupBase, public IPopupWithTwoActions {
public:
    EnumName GetPopupId() const override;
    void SetUp(const CardList& tricks);
    void Show() override;
    void OnClickViewDeck() { Answer(OnPressOption01Action); }
    void OnClickContinue() { Answer(OnPressOption02Action); }

private:
    void Answer(Event<>& option);
    Ref<CardRow> CardsRoot_;
    DESCRIBED(VARORAUnlockHeroFinisherCard);
};

// Cards that a mastermind adds to the deck when their run begins.
class VARORAMastermindRunLandingNarativeCardsPopup : public UIPopupBase, public IPopupWithSingleAction {
public:
    EnumName GetPopupId() const override;
    void SetUpPopUp(const CardList& narrativeCards);
    void PlayMusicOf(MastermindId);            // until it is closed
    void OnClickContinue();

private:
    Ref<CardRow> RootOfCards_;
    Ref<QuenorMastermindTrack> Track_;
    DESCRIBED(VARORAMastermindRunLandingNarativeCardsPopup);
};

// A hero who can be played from now on. Any touch closes it, once the hero has had their time.
class VARORAUnlockNewHero : public UIPopupBase {
public:
    EnumName GetPopupId() const override { return GlobalPopUps::VARORAUnlockNewHero; }
    void LoadHeroUnlockAnimation(QuenorHeroID);
    Event<> OnPressOption01Action;             // once, when it closes

private:
    void Step(float seconds) override;
    Routine LetThemShine();
    static void SendAnalyticHeroUnlockCount();

    Ref<Object> HeroRoot_;
    float LoadingTime_ = 4;                    // seconds
    bool heroLoaded = false;
    DESCRIBED(VARORAUnlockNewHero);
};

}
