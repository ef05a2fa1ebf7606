// In the parents' corner: tells parents what is stored on this device, and lets them delete it.
#pragma once
#include "game/services/parents/ParentCornerLanding.h"
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"

namespace engine { class Label; }

ENUM(DeleteDataPopups, ConfirmDeleteDataPopup)

// Asks for confirmation before something is deleted for good. The player has to hold the button that confirms.
class FrontEndDeleteDataPopup : public UIPopupBase, public IPopupWithSingleAction {
public:
    void SetText(const std::string& text);
    void OnClickConfirm();                     // does nothing if there is no action to confirm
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
    Ref<Label> Summary;                        // tells what is stored
    DESCRIBED(ParentsCornerData);
};
