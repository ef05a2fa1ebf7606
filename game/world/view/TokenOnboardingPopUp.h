// What coins are for: whoever touches their counter before the first one was found is told. The hero waits meanwhile.
#pragma once
#include "game/ui/UIPopupBase.h"

class TokenOnboardingPopUp : public UIPopupBase {
public:
    void Show() override;
    void Hide() override;
    DESCRIBED(TokenOnboardingPopUp);
};
