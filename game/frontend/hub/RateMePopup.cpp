#include "game/frontend/hub/RateMePopup.h"
#include "engine/core/Describe.h"
#include "game/onboarding/OnBoardingManagerPAC.h"
#include "game/services/VelmoReviewManager.h"

DESCRIBE(RateMePopup, BASE(UIPopupBase), OPERATION(OnClickRate), OPERATION(OnClickCloseButton))

void RateMePopup::OnClickRate() {
    if (auto reviews = VelmoReviewManager::Get()) reviews->ShowReview();
    Hide();
}

void RateMePopup::OnClickCloseButton() {
    MarkOnboardingDone(OnBoardingEventUniqueId::SkipRateMe);
    Hide();
}
