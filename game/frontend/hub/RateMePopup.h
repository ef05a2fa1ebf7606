// Asks whether the family would like to rate the game. Closed, it is offered once more on another day.
#pragma once
#include "game/ui/UIPopupBase.h"

class RateMePopup : public UIPopupBase {
public:
    EnumName GetPopupId() const override { return GlobalPopUps::VARORARateme; }
    void OnClickRate();
    void OnClickCloseButton();
    DESCRIBED(RateMePopup);
};
