// The age check for the pages and links for adults. The popup stays open until somebody passes the check or closes it.
//
//   gate->ShowPopup(Action(this, &Screen::OpenParentsCorner));
#pragma once
#include "game/services/parents/AgeKeypad.h"
#include "game/ui/UIPopupBase.h"

namespace engine { class Label; }

class AgeVerificationPopup : public UIPopupBase {
public:
    void ShowPopup(Action onSuccess);
    void SetAnalyticsCallBack();                           // call this after ShowPopup() to report failed attempts
    void OnPressedButtonNumber(int index);                 // `index` is an AgeKeypad::PINButton
    void Reset();
    void Exit() { Hide(); }
    void AgeFail() { mCallBackOnFailVerification(); }

private:
    void Step(float seconds) override;
    void ShowStars();

    Ref<Label> PINStarsUgui;
    Ref<Object> Pad;                                       // shakes after a wrong year
    int AGE_MINIMUM = 18, AGE_MAXIMUM = 100;
    AgeKeypad mKeypad;
    Action mCallBackOnSuccessVerification;
    Event<> mCallBackOnFailVerification;
    DESCRIBED(AgeVerificationPopup);
};
