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

// It also leads on with a sentence of one's own that can be said.
void Helper::Step(float seconds) {
    auto* event = mNasManager ? mNasManager->Event() : nullptr;
    bool isChoosing = event && !event->IsOnBoardingEvent && mNasManager->CurrentState() == VARORAManagerStates::UpdateEvent;
    if (isChoosing != IsOnboardingActive) isChoosing ? Begin() : End();
    constexpr float patience = 8;
    if (!isChoosing || (mRest += seconds) < patience) return;
    auto& cards = round().ActiveChain().ActiveHand;
    if (mAdvice.empty()) mAdvice = SentenceThatWorks(cards);
    if (mAdvice.empty()) mAdvice = SentenceThatCanBeSaid(cards);
    PointAtNext();
    if (!StillMissing(mAdvice, round().ActiveChain())) playButton().SetEnableArrow(round().IsPlayButtonInteractable());
}

void Helper::Begin() {
    IsOnboardingActive = true;
    hand().OnUserSelectCard().add(this, &Helper::OnUserChange);
    hand().OnUserDeselectCard().add(this, &Helper::OnUserChange);
    constexpr int triesAlone = 2;
    auto* lost = VARORARunManager::Get()->TimesLost.find(mNasManager->Event()->ActiveEventId().str());
    if (lost && *lost >= triesAlone) mAdvice = SentenceThatWorks(round().ActiveChain().ActiveHand);
    PointAtNext();
}

void Helper::End() {
    IsOnboardingActive = false;
    hand().OnUserSelectCard().remove(this, &Helper::OnUserChange);
    hand().OnUserDeselectCard().remove(this, &Helper::OnUserChange);
    for (auto& card : mAdvice) hand().SetOnBoardingArrowActive(false, card);
    if (!std::exchange(mAdvice, {}).empty()) playButton().SetEnableArrow(false);
}

// Whoever has taken another card has a plan of their own, until it is back in the hand.
void Helper::PointAtNext() {
    mRest = 0;
    if (mAdvice.empty()) return;
    auto missing = StillMissing(mAdvice, round().ActiveChain());
    for (auto& card : mAdvice) hand().SetOnBoardingArrowActive(missing && !missing->empty() && card == missing->front(), card);
    playButton().SetEnableArrow(missing && missing->empty());
}

}
