// In the parents' corner: ways to contact the game's developers. A button is visible only if Deployment.xml has an address for it, and the
// card only if it has a button. The addresses open outside of the game. Nothing about the player is sent.
#pragma once
#include "game/services/parents/ParentCornerLanding.h"
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"

class EmailPopup : public UIPopupBase, public IPopupWithTwoOptions {           // "PopUpEmail": asks whether to write an e-mail now or later
public:
    void OnPressEmail();
    void OnPressLater() { Answer(OnPressOption02); }
    DESCRIBED(EmailPopup);
};

// "PopUpRateGame": asks whether to rate the game now, never or later.
class RateGamePopup : public UIPopupBase, public IPopupWithThreeOptions {
public:
    void OnPressRate() { Answer(OnPressOption01); }
    void OnPressNever() { Answer(OnPressOption02); }
    void OnPressLater() { Answer(OnPressOption03); }
    DESCRIBED(RateGamePopup);
};

class ParentsCornerRatetheGame : public ParentsCornerSectionBase {
public:
    void OnClickRateUs();
    void OnClickDontLikeButton();
    void OnClickEmailUs();

private:
    void Created() override;
    Ref<Object> RateButton, DontLikeButton;
    DESCRIBED(ParentsCornerRatetheGame);
};

class ParentsCornerSocial : public ParentsCornerSectionBase {
public:
    void OnPressTwitter();
    void OnPressFacebook();
    void OnPressYoutube();
    void OnPressInstagram();

private:
    void Created() override;
    List<Ref<Object>> Buttons;                 // in the order of the functions above; each shows the name of its website
    DESCRIBED(ParentsCornerSocial);
};
