// Popups that explain parts of the city's screen. The hero is paused while they are open.
#include "engine/core/Describe.h"
#include "game/ui/UIPopupBase.h"
#include "game/world/TraversalUIView.h"
#include "game/world/player/VelmoPlayerController.h"

using Tarnwick::PlayerController::VelmoPlayerController;

// Popups that the tutorial shows while the hero walks through the city. If a popup is also in TraversalViewPopups, it must have the same
// name there.
ENUM(OnboardingTraversalPopups, TapToMove, Minimap, GoToFirstEvent, TokenOnboarding)

// Explains what coins are for. Later in the game, a tap on the coin counter opens the word game. Until then, it opens this popup.
class TokenOnboardingPopUp : public UIPopupBase {
public:
    void Show() override {
        if (auto hero = VelmoPlayerController::Get()) hero->Pause();
        UIPopupBase::Show();
        mShownAt = clock().realNow();
    }
    void Hide() override {
        if (auto hero = VelmoPlayerController::Get()) hero->Resume();
        UIPopupBase::Hide();
    }
    // Called for a touch anywhere on the popup. Does nothing if the popup has just appeared: the touch was meant to steer the hero.
    void HideWhenSeen() {
        constexpr double seconds = 1.5;
        if (clock().realNow() - mShownAt > seconds) Hide();
    }

private:
    double mShownAt = 0;                       // in real time
    DESCRIBED(TokenOnboardingPopUp);
};

// Explains the progress bar. It appears once, after the player has won an event in a room.
class GameProgressOnboardingPopUp : public TokenOnboardingPopUp {
public:
    DESCRIBED(GameProgressOnboardingPopUp);
};

DESCRIBE(TokenOnboardingPopUp, BASE(UIPopupBase), OPERATION(HideWhenSeen))
DESCRIBE(GameProgressOnboardingPopUp, BASE(TokenOnboardingPopUp))
