// In the parents' corner: texts for parents.
#pragma once
#include "game/services/parents/ParentCornerLanding.h"
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"

ENUM(ParentsCornerPopupIds, PopUpEmail, PopUpRateGame, PopUpReadMore)

class ReadMorePopup : public UIPopupBase, public IOkPopup {
public:
    void OnPressOkButton() { Hide(); OnPressOk(); }
    DESCRIBED(ReadMorePopup);
};

class ParentsCornerParentsInfo : public ParentsCornerSectionBase {             // a text about how parents can play with their child
public:
    void OnClickReadMore();
    DESCRIBED(ParentsCornerParentsInfo);
};

// Shows the privacy policy or the terms and conditions. The texts are in Data/Policies. Publishers of the game replace them with their own.
class FrontEndPolicyPopup : public UIPopupBase, public IOkPopup {
public:
    void Setup(bool isPolicy); // call this after Show(); true: shows the privacy policy; false: shows the terms for this kind of device
    void OnClickCloseButton() { Hide(); OnPressOk(); }

private:
    Ref<Object> PrivacyPolicy_, iOSTermsAndConditions_, AndroidTermsAndConditions_;
    DESCRIBED(FrontEndPolicyPopup);
};

class ParentsCornerTnC : public Component {
public:
    void OnClickTnCButton() { Open(false); }
    void OnClickPrivacyButton() { Open(true); }

private:
    void Open(bool isPolicy);
    DESCRIBED(ParentsCornerTnC);
};

class ParentsCornerBuildVersionSection : public Component {    // belongs on a label; shows "v1.0, build 431"
    void Created() override;
    DESCRIBED(ParentsCornerBuildVersionSection);
};
