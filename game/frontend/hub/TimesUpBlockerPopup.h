// The time that grown-ups have set is up: they alone can lead on from here, into the parents' corner.
#pragma once
#include "game/frontend/hub/FrontEndUIView.h"
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"

class TimesUpBlockerPopup : public UIPopupBase, public IPopupWithSingleOption {
public:
    EnumName GetPopupId() const override { return FrontEndUIViewPopups::TimesUpBlockerPopup; }
    void OnClickUnlock();
    void OnClickLeave();                       // ends the game
    void ShowParentsCorner();
    DESCRIBED(TimesUpBlockerPopup);
};

// On the front end's view: shows that popup over whatever page is open as soon as the time is up.
class PlayTimeWatch : public Component {
    void Step(float) override;
    bool mHasShown = false;
    DESCRIBED(PlayTimeWatch);
};
