// Popups for new cards and new heroes.
#pragma once
#include "game/NAS_PickACard/ModelRuntime/RuntimeCards.h"
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"

enum class QuenorHeroID : int;
class QuenorMastermindTrack;

namespace Tarnwick::NASPickACard::View {

using namespace Model;
class CardRow;

// Shows the cards that the player has won in a round.
class VARORAUnlockCardListPopUp : public UIPopupBase, public IPopupWithSingleAction {
public:
    void SetUp(const CardList& cards);
    void Show() override;
    void OnClickContinue() { Answer(OnPressOption01Action); }

private:
    Ref<CardRow> CardsRoot_;
    Ref<Object> SingleCardUnLockText_, MultipleCardsUnLockText_;
    DESCRIBED(VARORAUnlockCardListPopUp);
};

// Shows a new finisher (special move) of the hero. The hero uses only one finisher at a time, so the popup also has a button to the page
// where the player chooses which one.
class VARORAUnlockHeroFinisherCard : public UIPopupBase, public IPopupWithTwoActions {
public:
    void SetUp(const CardList& finishers);
    void Show() override;
    void OnClickViewDeck() { Answer(OnPressOption01Action); }
    void OnClickContinue() { Answer(OnPressOption02Action); }

private:
    Ref<CardRow> CardsRoot_;
    DESCRIBED(VARORAUnlockHeroFinisherCard);
};

// Shows the cards that a mastermind (the villain behind a story) adds to the deck at the start of a run.
class VARORAMastermindRunLandingNarativeCardsPopup : public UIPopupBase, public IPopupWithSingleAction {
public:
    void SetUpPopUp(const CardList& narrativeCards);
    void PlayMusicOf(MastermindId);            // plays this mastermind's music until the popup is closed
    void OnClickContinue();

private:
    Ref<CardRow> RootOfCards_;
    Ref<QuenorMastermindTrack> Track_;
    DESCRIBED(VARORAMastermindRunLandingNarativeCardsPopup);
};

// Shows a newly unlocked hero. Any touch or key closes the popup; but when it is shown for the first time, only after LoadingTime_.
class VARORAUnlockNewHero : public UIPopupBase, public IPopupWithSingleAction {
public:
    void LoadHeroUnlockAnimation(QuenorHeroID);

private:
    void Step(float seconds) override;
    Routine EnableClosingLater();
    static void SendAnalyticHeroUnlockCount();

    Ref<Object> HeroRoot_;
    float LoadingTime_ = 4;                    // seconds until a touch can close the popup, the first time that it is shown
    bool heroLoaded = false;                   // true: a touch can close the popup, because LoadingTime_ has passed; never reset
    DESCRIBED(VARORAUnlockNewHero);
};

}
