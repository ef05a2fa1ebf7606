#include "game/onboarding/pac_tutorial/VAROraCoreGameSecondTimeOnBoarding.h"
#include "engine/core/Describe.h"
#include "game/NAS_PickACard/GamePlay/Advice.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"

namespace Tarnwick::NASPickACard::GamePlay {

using Helper = VAROraCoreGameSecondTimeOnBoarding;

DESCRIBE(VAROraCoreGameSecondTimeOnBoarding)

void Helper::SetUp(IVARORAStateHolder& manager) {
    if (IsOnboardingActive) End();
    mNasManager = Ref<IVARORAStateHolder>(&manager);
}

// Who has read what came of the last sentence waits from then on.
void Helper::Step(float seconds) {
    using enum VARORAManagerStates;
    auto* event = mNasManager ? mNasManager->Event() : nullptr;
    auto state = event && !event->IsOnBoardingEvent ? mNasManager->CurrentState() : Inactive;
    bool isChoosing = state == UpdateEvent;
    if (isChoosing != IsOnboardingActive) isChoosing ? Begin() : End();
    mRest = isChoosing || state == DamageSummaryState || state == StartNewRound ? mRest + seconds : 0;
    constexpr float patience = 8;
    if (!isChoosing || mRest < patience) return;
    mRest = 0;
    Advise();
}

// Whoever has begun a sentence of their own is led on from there, or takes back what leads nowhere.
void Helper::Advise() {
    auto& begun = round().ActiveChain();
    if (mAdvice.empty() || !StillMissing(mAdvice, begun)) mAdvice = SentenceThatWorks(begun);
    if (mAdvice.empty()) mAdvice = StrongestSentence(begun);
    PointAtNext();
    if (!mAdvice.empty()) return;
    if (round().IsPlayButtonInteractable()) PointAtPlay(true);
    else if (begun.SelectedAcionCard) PointAt(begun.SelectedAcionCard);
    else if (!begun.SelectedTargetCards.empty()) PointAt(begun.SelectedTargetCards[0]);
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

// The first time, the button has a hand of its own, which stays.
void Helper::PointAtPlay(bool isOn) {
    if (isOn || mIsAtPlay) playButton().SetEnableArrow(isOn);
    mIsAtPlay = isOn;
}

// Whoever has taken another card has a plan of their own for now.
void Helper::PointAtNext() {
    auto missing = mAdvice.empty() ? std::nullopt : StillMissing(mAdvice, round().ActiveChain());
    PointAt(missing && !missing->empty() ? missing->front() : nullptr);
    PointAtPlay(missing && missing->empty());
}

}
