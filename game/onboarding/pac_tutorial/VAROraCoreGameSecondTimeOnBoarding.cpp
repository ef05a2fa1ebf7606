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

// It also leads on with a sentence of one's own that can be said. Who has read what came of the last one waits from then on.
void Helper::Step(float seconds) {
    using enum VARORAManagerStates;
    auto* event = mNasManager ? mNasManager->Event() : nullptr;
    auto state = event && !event->IsOnBoardingEvent ? mNasManager->CurrentState() : Inactive;
    bool isChoosing = state == UpdateEvent;
    if (isChoosing != IsOnboardingActive) isChoosing ? Begin() : End();
    mRest = isChoosing || state == DamageSummaryState || state == StartNewRound ? mRest + seconds : 0;
    constexpr float patience = 8;
    if (!isChoosing || mRest < patience) return;
    auto& cards = round().ActiveChain().ActiveHand;
    if (mAdvice.empty()) mAdvice = SentenceThatWorks(cards);
    if (mAdvice.empty()) mAdvice = SentenceThatCanBeSaid(cards);
    mRest = 0;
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
    if (mAdvice.empty()) return;
    auto missing = StillMissing(mAdvice, round().ActiveChain());
    for (auto& card : mAdvice) hand().SetOnBoardingArrowActive(missing && !missing->empty() && card == missing->front(), card);
    playButton().SetEnableArrow(missing && missing->empty());
}

}
