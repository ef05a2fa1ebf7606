// Interfaces through which the rules use an encounter's screen: the hand, the power meter, the sentence and the buttons. The rules never
// access widgets directly; the player's taps reach them as events.
#pragma once
#include "game/NAS_PickACard/GamePlay/AdverbChains.h"
#include "game/NAS_PickACard/ModelRuntime/RuntimeCards.h"

enum class QuenorHeroID : int;

namespace Tarnwick::NASPickACard::View {

using namespace Model;

struct OnSelectCardActionEventParm {
    int ChainIndex = 0;
    InPlay<RuntimeCardBase> CardInfo;
};

enum class ArrowSystemStates { Off, Left, Right };

struct INASHandOfCard {
    virtual ~INASHandOfCard() = default;
    virtual Event<OnSelectCardActionEventParm>& OnUserSelectCard() = 0;        // raised when the view already shows the card as chosen
    virtual Event<OnSelectCardActionEventParm>& OnUserDeselectCard() = 0;      // raised when the view no longer shows the card as chosen

    // Fills the hand, but doesn't show it yet. Cards of the types in `notInteractable` can't be chosen at first.
    virtual void PopulateHand(const CardList& cards, const std::vector<NASCardType>& notInteractable) = 0;
    virtual void AddNewCard(const InPlay<RuntimeCardBase>&) = 0;
    virtual void RemoveCardFromHand(const InPlay<RuntimeCardBase>&) = 0;       // the card must be in the hand
    virtual void Reset() = 0;

    // A card that can't be chosen is shaded. Cards that aren't in the hand are skipped.
    virtual void SetListOfCardsInteractableByType(bool state, const std::vector<NASCardType>& types) = 0;
    virtual void SetListOfCardsInteractable(bool state, const CardList& cards) = 0;
    virtual void SetCardInteractable(bool state, const InPlay<RuntimeCardBase>& card) = 0;
    virtual void DeselectCard(const InPlay<RuntimeCardBase>&) = 0;             // raises no event; the card must be in the hand

    virtual void SetCardsTurned(bool isFaceUp) = 0;
    virtual void SetCardsTurnedAnimated(bool isFaceUp, Action onAnimationFinish) = 0;      // may call onAnimationFinish twice
    virtual void PrepareHandForChain(Action onFinishAnimate) = 0;              // calls onFinishAnimate immediately
    virtual void Show() = 0;
    virtual void Hide() = 0;
    virtual void ShowAnimated(Action onFinish) = 0;
    virtual void HideAnimated(Action onFinish) = 0;

    virtual bool IsCardEnlarged() const { return false; }      // true while the player reads a card that a long press has enlarged
    virtual void SetOnBoardingArrowActive(bool state, const InPlay<RuntimeCardBase>& card) = 0;
    virtual void IntroCardPulse(const std::string& cardId) = 0;

    virtual void DeactivateAllAdverbChainEffects() = 0;
    virtual void DeactivateAdverbChainEffects(const InPlay<RuntimeCardBase>& adverb) = 0;
    // Shows the chains. Then moves the new cards of complete chains to ChainingCards, because only cards in this list count for the bonus.
    virtual void SetCardChainBonuseEffect(const GamePlay::ChainList&) = 0;
};

// Percentages and health are values from 0 to 1.
struct IThreholdMeterManagerV2 {
    virtual ~IThreholdMeterManagerV2() = default;
    virtual void Reset() = 0;
    virtual void Show() = 0;
    virtual void Hide() = 0;
    virtual void ShowAnimated(Action onFinishShow) = 0;        // calls onFinishShow twice: immediately, and when the animation ends
    virtual void HideAnimated(Action onFinishHide) = 0;

    virtual void SetHeroPowerPercentage(float percentage01, int adverbsSelected) = 0;
    virtual void TurnOnHeroPowerEffect(bool isPowerUp) = 0;
    virtual void TurnOffHeroPowerEffect() = 0;
    virtual void SetHeroHealth(float health01) = 0;
    virtual void SetHeroHealthAnimated(float health01, float seconds) = 0;
    virtual void SetHeroIconActive(QuenorHeroID) = 0;
    virtual void SetHeroSecondaryText(const std::string&) = 0;
    virtual void SetHeroAdjective(const std::string&) = 0;
    virtual void SetAction(ActionCardType) = 0;
    virtual void ClearActionCard() = 0;

    virtual void SetTargetIconActive(const std::string& targetId, const std::string& targetName) = 0;
    virtual void SetTargetAdjective(const std::string&) = 0;
    virtual void SetTargetHealth(float health01) = 0;
    virtual void SetTargetHealthAnimated(float health01, float seconds) = 0;
    virtual void ResetTarget() = 0;

    virtual void SetActiveOnBoardingArrows(bool) = 0;
    virtual void SetObjectiveText(const std::string&) = 0;
    // Marks the power that the sentence needs with a star on the power bar. Nullopt: no star (see PowerNeeded() in Advice.h).
    virtual void SetPowerNeeded(std::optional<float> /*percentage01*/) {}
};

struct INASChainCard {                         // the THEN card, which adds a second sentence to the round; the game keeps it locked
    virtual ~INASChainCard() = default;
    virtual Event<>& OnUserPressChainButton() = 0;
    virtual bool IsInteractable() const = 0;
    virtual void SetInteractable(bool) = 0;
    virtual void Show() = 0;
    virtual void Hide() = 0;
    virtual void Reset() = 0;
    virtual void SetActiveOnBoardingArrow(bool) = 0;
};

struct INASSentenceBuilder {
    virtual ~INASSentenceBuilder() = default;
    virtual void SetPrimaryText(const std::string&) = 0;       // shows a sentence without adverbs
    // Shows adverbs behind the sentence, such as "kindly and warmly", so that players can read out all that they have chosen.
    virtual void SetAdverbs(const std::string&) = 0;
    virtual void SetActivePrimaryText(bool) = 0;
    virtual void Reset() = 0;
};

struct IVARORAPlayButton {
    virtual ~IVARORAPlayButton() = default;
    virtual Event<>& OnUserPressPlayAction() = 0;
    virtual void SetInteractable(bool) = 0;
    virtual void SetEnableArrow(bool) = 0;
    virtual void Show() = 0;                   // shows the button, which can't be pressed yet
    virtual void Hide() = 0;
    virtual void Reset() = 0;
    virtual void IntroPulseAnimation(bool enable) = 0;
};

struct IVARORAHandGuide {                      // the arrows beside a hand that is wider than the screen
    virtual ~IVARORAHandGuide() = default;
    virtual void SetArrowsActive(bool) = 0;
    virtual void ChangeArrowSystemState(ArrowSystemStates) = 0;
    virtual ArrowSystemStates GetArrowSystemState() const = 0;
};

struct INASPickACardScreen {
    virtual ~INASPickACardScreen() = default;
    virtual INASHandOfCard& HandOfCards() = 0;
    virtual IThreholdMeterManagerV2& ThresholdMeter() = 0;
    virtual INASChainCard& ChainCard() = 0;
    virtual INASSentenceBuilder& SentenceBuilder() = 0;
    virtual IVARORAPlayButton& PlayButtonHandler() = 0;
    virtual IVARORAHandGuide& HandGuide() = 0;
    // Resets all parts of the screen, and hides all of them except the sentence; called before and after encounters.
    virtual void RestScreen() = 0;
};

}
