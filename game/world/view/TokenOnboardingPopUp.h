// Popups that explain parts of the city's screen. The hero is paused while they are open.
#pragma once
#include "game/ui/UIPopupBase.h"
#include "game/world/TraversalUIView.h"

// Popups that the tutorial shows while the hero walks through the city. If a popup is also in TraversalViewPopups, it must have the same
// name there.
ENUM(OnboardingTraversalPopups, TapToMove, Minimap, GoToFirstEvent, TokenOnboarding)

// Explains what coins are for. Later in the game, a tap on the coin counter opens the word game. Until then, it opens this popup.
class TokenOnboardingPopUp : public UIPopupBase {
public:
    void Show() override;
    void Hide() override;
    // Called for a touch anywhere on the popup. Does nothing if the popup has just appeared: the touch was meant to steer the hero.
    void HideWhenSeen();

private:
    double mShownAt = 0;                       // in real time
    DESCRIBED(TokenOnboardingPopUp);
};

// Explains the progress bar. It appears once, after the player has won an event in a room.
class GameProgressOnboardingPopUp : public TokenOnboardingPopUp {
public:
    DESCRIBED(GameProgressOnboardingPopUp);
};
