// The title screen. It is open while the game starts, but normally behind the logo, the film and the loading page.
#pragma once
#include "game/ui/UIScreenBase.h"
#include "game/ui/UIViewBase.h"

ENUM(InitialLandingScreens, Default)
ENUM(InitialLandingPopups, GenericOneButtonConfirmationPopup, GenericTwoButtonConfirmationPopup, NarrativePopUp)

class InitialLandingUIView : public UIOverlayViewBase {
public:
    DESCRIBED(InitialLandingUIView);
};

class InitialLandingDefaultScreen : public UIOverlayScreenBase {
public:
    EnumName GetScreenId() const override { return InitialLandingScreens::Default; }
    DESCRIBED(InitialLandingDefaultScreen);
};
