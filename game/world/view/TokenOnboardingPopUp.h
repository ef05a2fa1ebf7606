// Popups that explain the city. The hero waits meanwhile.
#pragma once
#include "game/ui/UIPopupBase.h"
#include "game/world/TraversalUIView.h"

// What may open over the first steps' walks, by names that the city's own view has as well
ENUM(OnboardingTraversalPopups, TapToMove, Minimap, GoToFirstEvent, TokenOnboarding)

// What coins are for: whoever touches their counter before the first one was found is told.
class TokenOnboardingPopUp : public UIPopupBase {
public:
    void Show() override;
    void Hide() override;
    EnumName GetPopupId() const override { return OnboardingTraversalPopups::TokenOnboarding; }
    DESCRIBED(TokenOnboardingPopUp);
};

class GameProgressOnboardingPopUp : public TokenOnboardingPopUp {              // what the bar is for: after a story's first event
public:
    EnumName GetPopupId() const override { return TraversalViewPopups::ProgressOnboarding; }
    DESCRIBED(GameProgressOnboardingPopUp);
};
