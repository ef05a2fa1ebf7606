#include "game/onboarding/pac_tutorial/VAROraCoreGameSecondTimeOnBoarding.h"
#include "engine/core/Describe.h"
#include "engine/screen/Input.h"
#include "game/NAS_PickACard/GamePlay/Advice.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/ui/UIPopupCollection.h"

namespace Tarnwick::NASPickACard::GamePlay {

using Helper = VAROraCoreGameSecondTimeOnBoarding;

DESCRIBE(VAROraCoreGameSecondTimeOnBoarding)

void Helper::SetUp(IVARORAStateHolder& manager) {
    if (IsOnboardingActive) End();
    mNasManager = Ref<IVARORAStateHolder>(&manager);
}

// The time without input also counts while the result of the last sentence is shown, but not while somebody speaks or a card is enlarged:
// players need this time to read. A finger that only rests on the screen (see Input::keepActive) is no input.
void Helper::Step(float seconds) {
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

// If the player has begun a sentence, points at the cards that complete it. If no card helps, points at the play button. If the sentence
// can't be played, either, points at one of the chosen cards, which the player should take back.
void Helper::Advise() {
    auto& sentence = round().ActiveChain();
    if (mAdvice.empty() || !RemainingCards(mAdvice, sentence)) mAdvice = BestSentence(sentence);
    PointAtNext();
    if (!mAdvice.empty()) return;
    if (round().IsPlayButtonInteractable()) PointAtPlay(true);
    else if (sentence.SelectedAcionCard) PointAt(sentence.SelectedAcionCard);
    else if (!sentence.SelectedTargetCards.empty()) PointAt(sentence.SelectedTargetCards[0]);
}

void Helper::Begin() {
    IsOnboardingActive = true;
    hand().OnUserSelectCard().add(this, &Helper::OnUserChange);
    hand().OnUserDeselectCard().add(this, &Helper::OnUserChange);
    constexpr int triesAlone = 2;
    auto* lost = VARORARunManager::Get()->TimesLost.find(mNasManager->Event()->ActiveEventId().str());
    if (lost && *lost >= triesAlone) mAdvice = SentenceThatWorks(round().ActiveChain());
    PointAtNext();
}

void Helper::End() {
    IsOnboardingActive = false;
    hand().OnUserSelectCard().remove(this, &Helper::OnUserChange);
    hand().OnUserDeselectCard().remove(this, &Helper::OnUserChange);
    mAdvice.clear();
    PointAt(nullptr);
    PointAtPlay(false);
}

void Helper::PointAt(InPlay<RuntimeCardBase> card) {
    if (mShown) hand().SetOnBoardingArrowActive(false, mShown);
    mShown = card;
    if (mShown) hand().SetOnBoardingArrowActive(true, mShown);
}

// The play button can also show a hand by itself (VARORAPlayButton::SetInteractable). This function only hides the hand that it has shown
// before.
void Helper::PointAtPlay(bool isOn) {
    if (isOn || mPointsAtPlay) playButton().SetEnableArrow(isOn);
    mPointsAtPlay = isOn;
}

// If the player has chosen a card that doesn't belong to the recommended sentence, points at nothing.
void Helper::PointAtNext() {
    auto missing = mAdvice.empty() ? std::nullopt : RemainingCards(mAdvice, round().ActiveChain());
    PointAt(missing && !missing->empty() ? missing->front() : nullptr);
    PointAtPlay(missing && missing->empty());
}

}
