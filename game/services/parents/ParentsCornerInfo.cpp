#include "game/services/parents/ParentsCornerInfo.h"
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "game/kernel/ApplicationSpecific.h"
#include "game/kernel/IAnalytics.h"
#include "game/ui/UIPopupCollection.h"

DESCRIBE(ReadMorePopup, BASE(UIPopupBase), OPERATION(OnPressOkButton))
DESCRIBE(ParentsCornerParentsInfo, BASE(ParentsCornerSectionBase), OPERATION(OnClickReadMore))
DESCRIBE(FrontEndPolicyPopup, BASE(UIPopupBase), REQUIRED(PrivacyPolicy_), REQUIRED(iOSTermsAndConditions_),
    REQUIRED(AndroidTermsAndConditions_), OPERATION(OnClickCloseButton))
DESCRIBE(ParentsCornerBuildVersionSection)
DESCRIBE(ParentsCornerTnC, OPERATION(OnClickTnCButton), OPERATION(OnClickPrivacyButton))

void ParentsCornerParentsInfo::OnClickReadMore() {
    ReportEvent("GUC_ReadMore");
    if (auto popup = FindPopup(ParentsCornerPopupIds::PopUpReadMore)) popup->Show();
}

void FrontEndPolicyPopup::Setup(bool isPolicy) {
#ifdef __APPLE__
    constexpr bool isiOS = true;
#else
    constexpr bool isiOS = false;
#endif
    PrivacyPolicy_->setActive(isPolicy);
    iOSTermsAndConditions_->setActive(!isPolicy && isiOS);
    AndroidTermsAndConditions_->setActive(!isPolicy && !isiOS);
}

void ParentsCornerTnC::Open(bool isPolicy) {
    auto popup = FindPopup<FrontEndPolicyPopup>(GlobalPopUps::PolicyPopup);
    if (!popup) return;
    popup->Show();
    popup->Setup(isPolicy);
}

void ParentsCornerBuildVersionSection::Created() {
    if (auto build = ReadBuildVersion(); !build.empty()) object().get<Label>()->text = "v1.0, build " + build;
}
