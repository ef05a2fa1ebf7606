// Helps players in all encounters, but not while the scripted tutorial runs. If the player has lost an encounter twice, or does nothing for
// a while (perhaps because the player can't read yet), a hand points at the cards of a good sentence, one card after the other. A good
// sentence defeats its target, or at least costs few hearts.
#include "engine/core/Describe.h"
#include "engine/screen/Input.h"
#include "game/NAS_PickACard/GamePlay/Advice.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/ui/UIPopupCollection.h"

namespace Tarnwick::NASPickACard::GamePlay {

class VAROraCoreGameSecondTimeOnBoarding : public Component, public ILaterEncounterTutorial {
public:
    void SetUp(IVARORAStateHolder& manager) override {
        if (IsOnboardingActive) End();
        mNasManager = Ref<IVARORAStateHolder>(&manager);
    }

private:
    // The time without input also counts while the result of the last sentence is shown, but not while somebody speaks or a card is
    // enlarged: players need this time to read. A finger that only rests on the screen (see Input::keepActive) is no input.
    void Step(float seconds) override {
        using enum VARORAManagerStates;
        auto* event = mNasManager ? mNasManager->Event() : nullptr;
        auto state = event && !event->IsOnBoardingEvent ? mNasManager->CurrentState() : Inactive;
        bool isChoosing = state == UpdateEvent;
        if (isChoosing != IsOnboardingActive) isChoosing ? Begin() : End();
        auto narrator = FindPopup(GlobalPopUps::NarrativePopUp);
        bool isReading = (narrator && narrator->IsVisible()) || (isChoosing && hand().IsCardEnlarged());
        bool isTouching = input().anythingWentDown() || input().isAnythingDown();
        bool isIdle = !isReading && !isTouching && (isChoosing || state == DamageSummaryState || state == StartNewRound);
        mIdleSeconds = isIdle ? mIdleSeconds + seconds : 0;
        constexpr float hintAfterSeconds = 8;
        if (!isChoosing || mIdleSeconds < hintAfterSeconds) return;
        mIdleSeconds = 0;
        Advise();
    }

    // Starts to help, when the player can choose cards.
    void Begin() {
        IsOnboardingActive = true;
        hand().OnUserSelectCard().add(this, &VAROraCoreGameSecondTimeOnBoarding::OnUserChange);
        hand().OnUserDeselectCard().add(this, &VAROraCoreGameSecondTimeOnBoarding::OnUserChange);
        constexpr int triesAlone = 2;
        auto* lost = VARORARunManager::Get()->TimesLost.find(mNasManager->Event()->ActiveEventId().str());
        if (lost && *lost >= triesAlone) mAdvice = SentenceThatWorks(round().ActiveChain());
        PointAtNext();
    }

    void End() {
        IsOnboardingActive = false;
        hand().OnUserSelectCard().remove(this, &VAROraCoreGameSecondTimeOnBoarding::OnUserChange);
        hand().OnUserDeselectCard().remove(this, &VAROraCoreGameSecondTimeOnBoarding::OnUserChange);
        mAdvice.clear();
        PointAt(nullptr);
        PointAtPlay(false);
    }

    // If the player has begun a sentence, points at the cards that complete it. If no card helps, points at the play button. If the
    // sentence can't be played, either, points at one of the chosen cards, which the player should take back.
    void Advise() {
        auto& sentence = round().ActiveChain();
        if (mAdvice.empty() || !RemainingCards(mAdvice, sentence)) mAdvice = BestSentence(sentence);
        PointAtNext();
        if (!mAdvice.empty()) return;
        if (round().IsPlayButtonInteractable()) PointAtPlay(true);
        else if (sentence.SelectedAcionCard) PointAt(sentence.SelectedAcionCard);
        else if (!sentence.SelectedTargetCards.empty()) PointAt(sentence.SelectedTargetCards[0]);
    }

    // If the card is null, points at nothing.
    void PointAt(InPlay<RuntimeCardBase> card) {
        if (mShown) hand().SetOnBoardingArrowActive(false, mShown);
        mShown = card;
        if (mShown) hand().SetOnBoardingArrowActive(true, mShown);
    }
    // The play button can also show a hand by itself (VARORAPlayButton::SetInteractable). This function only hides the hand that it has
    // shown before.
    void PointAtPlay(bool isOn) {
        if (isOn || mPointsAtPlay) playButton().SetEnableArrow(isOn);
        mPointsAtPlay = isOn;
    }
    // If the player has chosen a card that doesn't belong to the recommended sentence, points at nothing.
    void PointAtNext() {
        auto missing = mAdvice.empty() ? std::nullopt : RemainingCards(mAdvice, round().ActiveChain());
        PointAt(missing && !missing->empty() ? missing->front() : nullptr);
        PointAtPlay(missing && missing->empty());
    }
    void OnUserChange(View::OnSelectCardActionEventParm) {
        mIdleSeconds = 0;
        PointAtNext();
    }

    EventRoundDataContainer& round() { return *mNasManager->Event()->ActiveRoundData; }
    View::INASHandOfCard& hand() { return mNasManager->UIScreen().HandOfCards(); }
    View::IVARORAPlayButton& playButton() { return mNasManager->UIScreen().PlayButtonHandler(); }

    Ref<IVARORAStateHolder> mNasManager;
    bool IsOnboardingActive = false;
    CardList mAdvice;
    InPlay<RuntimeCardBase> mShown;
    bool mPointsAtPlay = false;
    float mIdleSeconds = 0;                    // seconds since the player last touched the screen, or saw a comic or a hint
    DESCRIBED(VAROraCoreGameSecondTimeOnBoarding);
};

DESCRIBE(VAROraCoreGameSecondTimeOnBoarding)

}
