// Shown when the player has used up the play time that grown-ups have set. Only a grown-up can continue, through the parents' corner.
#pragma once
#include "game/frontend/hub/FrontEndUIView.h"
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"

class TimesUpBlockerPopup : public UIPopupBase, public IPopupWithSingleOption {
public:
    void OnClickUnlock();
    void OnClickLeave();                       // quits the game
    void ShowParentsCorner();
    DESCRIBED(TimesUpBlockerPopup);
};

// Put this on the front end's view: it shows the popup over the open page as soon as the play time is over.
class PlayTimeWatch : public Component {
    void Step(float) override;
    bool mHasShown = false;
    DESCRIBED(PlayTimeWatch);
};
