// What coins are for: whoever touches their counter before the first one was found is told. The hero waits meanwhile.
#pragma once
#include "game/ui/UIPopupBase.h"

// What may open over the first steps' walks, by names that the city's own view has as well
ENUM(OnboardingTraversalPopups, TapToMove, Minimap, GoToFirstEvent, TokenOnboarding)

class TokenOnboardingPopUp : public UIPopupBase {
public:
    void Show() override;
    void Hide() override;
    EnumName GetPopupId() const override { return OnboardingTraversalPopups::TokenOnboarding; }
    DESCRIBED(TokenOnboardingPopUp);
};
