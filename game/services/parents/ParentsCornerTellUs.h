// In the parents' corner: how families reach the makers. Each button is there only with its address (Deployment.xml), and the card only
// with a button. Addresses open outside the game; nothing about the player goes along.
#pragma once
#include "game/services/parents/ParentCornerLanding.h"
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"

class EmailPopup : public UIPopupBase, public IPopupWithTwoOptions {           // "PopUpEmail": write to us now, or later
public:
    EnumName GetPopupId() const override;
    void OnPressEmail();
    void OnPressLater();
    DESCRIBED(EmailPopup);
};

class RateGamePopup : public UIPopupBase, public IPopupWithThreeOptions {      // "PopUpRateGame": now, never, later
public:
    EnumName GetPopupId() const override;
    void OnPressRate() { Answer(OnPressOption01); }
    void OnPressNever() { Answer(OnPressOption02); }
    void OnPressLater() { Answer(OnPressOption03); }

private:
    void Answer(const Event<Ref<UIPopupBase>>& chosen);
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
    List<Ref<Object>> Buttons;                 // in this order; each is called by its address
    DESCRIBED(ParentsCornerSocial);
};
