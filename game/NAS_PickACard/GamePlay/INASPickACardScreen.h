// The screen of an encounter, as the rules see it: the hand, the meter, the sentence and the buttons. Rules never touch a widget.
// What the player taps comes back as events.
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
    virtual Event<OnSelectCardActionEventParm>& OnUserSelectCard() = 0;        // the card was lifted already
    virtual Event<OnSelectCardActionEventParm>& OnUserDeselectCard() = 0;      // and lowered

    // The hand stays hidden until it is shown. Cards of the given types can't be chosen at first.
    virtual void PopulateHand(const CardList& cards, const std::vector<NASCardType>& notInteractable) = 0;
    virtual void AddNewCard(const InPlay<RuntimeCardBase>&) = 0;
    virtual void RemoveCardFromHand(const InPlay<RuntimeCardBase>&) = 0;       // it must be there, as for DeselectCard
    virtual void Reset() = 0;

    // A card that can't be chosen is grey. Cards that aren't in the hand are skipped.
    virtual void SetListOfCardsInteractableByType(bool state, const std::vector<NASCardType>& types) = 0;
    virtual void SetListOfCardsInteractable(bool state, const CardList& cards) = 0;
    virtual void SetCardInteractable(bool state, const InPlay<RuntimeCardBase>& card) = 0;
    virtual void DeselectCard(const InPlay<RuntimeCardBase>&) = 0;             // raises no event

    virtual void SetCardsTurned(bool isFaceUp) = 0;
    virtual void SetCardsTurnedAnimated(bool isFaceUp, Action onAnimationFinish) = 0;      // which may run twice
    virtual void PrepareHandForChain(Action onFinishAnimate) = 0;              // calls it at once
    virtual void Show() = 0;
    virtual void Hide() = 0;
    virtual void ShowAnimated(Action onFinish) = 0;
    virtual void HideAnimated(Action onFinish) = 0;

    virtual void SetOnBoardingArrowActive(bool state, const InPlay<RuntimeCardBase>& card) = 0;
    virtual void IntroCardPulse(const std::string& cardId) = 0;

    virtual void DeactivateAllAdverbChainEffects() = 0;
    virtual void DeactivateAdverbChainEffects(const InPlay<RuntimeCardBase>& adverb) = 0;
    // Shows the chains, and then moves the new cards of complete ones to those that count: the rules rely on it.
    virtual void SetCardChainBonuseEffect(const GamePlay::ChainList&) = 0;
};

// Parts of a whole are given as 0 to 1.
struct IThreholdMeterManagerV2 {
    virtual ~IThreholdMeterManagerV2() = default;
    virtual void Reset() = 0;
    virtual void Show() = 0;
    virtual void Hide() = 0;
    virtual void ShowAnimated(Action onFinishShow) = 0;        // which runs twice: at once, and at the end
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
    // A star on the power bar: how far it has to go. None where the sentence works without, or nothing makes it work.
    virtual void SetPowerNeeded(std::optional<float> /*percentage01*/) {}
};

struct INASChainCard {                         // the THEN card, which would open a further chain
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
    virtual void SetPrimaryText(const std::string&) = 0;
    virtual void SetActivePrimaryText(bool) = 0;
    virtual void Reset() = 0;
};

struct IVARORAPlayButton {
    virtual ~IVARORAPlayButton() = default;
    virtual Event<>& OnUserPressPlayAction() = 0;
    virtual void SetInteractable(bool) = 0;
    virtual void SetEnableArrow(bool) = 0;
    virtual void Show() = 0;                   // it can't be pressed yet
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
    virtual void RestScreen() = 0;             // everything reset and hidden, before the first use in every encounter
};

}
