// The title screen. It is already open while the game starts, but normally hidden behind the logo, the film or the loading page.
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
