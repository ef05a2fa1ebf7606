// In the parents' corner: what there is to read.
#pragma once
#include "game/services/parents/ParentCornerLanding.h"
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"

ENUM(ParentsCornerPopupIds, PopUpEmail, PopUpRateGame, PopUpReadMore)

class ReadMorePopup : public UIPopupBase, public IOkPopup {
public:
    EnumName GetPopupId() const override { return ParentsCornerPopupIds::PopUpReadMore; }
    void OnPressOkButton();
    DESCRIBED(ReadMorePopup);
};

class ParentsCornerParentsInfo : public ParentsCornerSectionBase {             // how to play along
public:
    void OnClickReadMore();
    DESCRIBED(ParentsCornerParentsInfo);
};

// Shows one of the game's documents: they are texts in Data/Policies, which whoever publishes the game replaces by their own.
class FrontEndPolicyPopup : public UIPopupBase, public IOkPopup {
public:
    EnumName GetPopupId() const override { return GlobalPopUps::PolicyPopup; }
    void Setup(bool isPolicy);                 // after Show; false: the terms, for this kind of device
    void OnClickCloseButton();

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

class ParentsCornerBuildVersionSection : public Component {    // on a label: "v1.0, build 431"
    void Created() override;
    DESCRIBED(ParentsCornerBuildVersionSection);
};
