// In the parents' corner: what is stored on this device, and how it is deleted.
#pragma once
#include "game/services/parents/ParentCornerLanding.h"
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"

namespace engine { class Label; }

ENUM(DeleteDataPopups, ConfirmDeleteDataPopup)

// Asks before something is gone for good. Confirming takes a button that has to be held.
class FrontEndDeleteDataPopup : public UIPopupBase, public IPopupWithSingleAction {
public:
    EnumName GetPopupId() const override { return DeleteDataPopups::ConfirmDeleteDataPopup; }
    void SetText(const std::string& text);
    void OnClickConfirm();                     // nothing while nobody has said what is to be done
    void OnClickClose() { Hide(); }

private:
    Ref<Label> MainText_;
    DESCRIBED(FrontEndDeleteDataPopup);
};

class ParentsCornerData : public ParentsCornerSectionBase {
public:
    void OnActive() override;
    void OnClickDelete();

private:
    Ref<Label> What;
    DESCRIBED(ParentsCornerData);
};
