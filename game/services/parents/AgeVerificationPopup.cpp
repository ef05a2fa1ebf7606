#include "game/services/parents/AgeVerificationPopup.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Animator.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "game/kernel/IAnalytics.h"

DESCRIBE(AgeVerificationPopup, BASE(UIPopupBase), MEMBER(PINStarsUgui), MEMBER(Pad), MEMBER(AGE_MINIMUM), MEMBER(AGE_MAXIMUM),
    OPERATION_WITH(OnPressedButtonNumber, int))

void AgeVerificationPopup::ShowPopup(Action onSuccess) {
    if (!IsVisible()) Show();                  // after two calls of Show(), the popup would count as open for ever
    mCallBackOnSuccessVerification = onSuccess;
    mCallBackOnFailVerification.clear();
    Reset();
    ReportEvent("FrontEnd_ParentsCorner");
}

void AgeVerificationPopup::SetAnalyticsCallBack() {
    mCallBackOnFailVerification.add(this, [] { ReportEvent("Pin_Pad_Fail"); });
}

void AgeVerificationPopup::Reset() {
    mKeypad.Clear();
    ShowStars();
}

void AgeVerificationPopup::ShowStars() { PINStarsUgui->text = mKeypad.Stars(); }

void AgeVerificationPopup::OnPressedButtonNumber(int index) {
    if (mKeypad.ButtonPressed(index) == AgeKeypad::Answer::Leave) Exit();
    ShowStars();
}

// Returns the button that was pressed on the keyboard or its number pad; nullopt if there was none.
static std::optional<int> ButtonFromKeyboard() {
    for (int digit = AgeKeypad::Num_0; digit <= AgeKeypad::Num_9; ++digit) {
        auto key = std::to_string(digit);
        if (input().keyWentDown(key) || input().keyWentDown("Keypad " + key)) return digit;
    }
    if (input().keyWentDown("Backspace") || input().keyWentDown("Delete")) return AgeKeypad::Delete;
    return std::nullopt;
}

void AgeVerificationPopup::Step(float seconds) {
    if (auto button = IsVisible() ? ButtonFromKeyboard() : std::nullopt) OnPressedButtonNumber(*button);
    mKeypad.youngest = AGE_MINIMUM;
    mKeypad.oldest = AGE_MAXIMUM;
    auto answer = mKeypad.Step(seconds, clock().local().tm_year + 1900);
    if (answer == AgeKeypad::Answer::None) return;
    ShowStars();
    if (answer == AgeKeypad::Answer::Fail) {
        if (auto head = Pad ? Pad->get<Animator>() : nullptr) head->play("AccessDenied");
        return AgeFail();
    }
    mCallBackOnSuccessVerification();
    Hide();
    ReportEvent("FrontEnd_ParentsCorner_Success");
}
