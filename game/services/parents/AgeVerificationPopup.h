// The adult gate of the front end. It stays open until somebody passes it or leaves it.
//
//   gate->ShowPopup(Action(this, &Screen::OpenParentsCorner));
#pragma once
#include "game/services/parents/AgeKeypad.h"
#include "game/ui/UIPopupBase.h"

namespace engine { class Label; }

class AgeVerificationPopup : public UIPopupBase {
public:
    EnumName GetPopupId() const override { return GlobalPopUps::AgeVerificationPopup; }
    void ShowPopup(Action onSuccess);
    void SetAnalyticsCallBack();                           // comes next: failures of this showing are reported
    void OnPressedButtonNumber(int index);                 // an AgeKeypad::PINButton
    void Reset();
    void Exit() { Hide(); }
    void AgeFail() { mCallBackOnFailVerification(); }

private:
    void Step(float seconds) override;
    void ShowStars();

    Ref<Label> PINStarsUgui;
    Ref<Object> Pad;                                       // shakes its head at a wrong year
    int AGE_MINIMUM = 18, AGE_MAXIMUM = 100;
    AgeKeypad mKeypad;
    Action mCallBackOnSuccessVerification;
    Event<> mCallBackOnFailVerification;
    DESCRIBED(AgeVerificationPopup);
};
