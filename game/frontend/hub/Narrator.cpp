#include "game/frontend/hub/Narrator.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/View/Popups/NarrativePopUp.h"
#include "game/frontend/hub/FrontEndUIView.h"
#include "game/ui/UIPopupCollection.h"

static auto DialogOf(const std::string& dialogId) {
    auto tables = Tarnwick::NASPickACard::Controller::PickACardDesignerDataManager::Get();
    return tables ? tables->NarrativeDialogCollection.GetNarrativeDialog(dialogId) : nullptr;
}

static Ref<NarrativePopUpView> Narrator() {
    auto view = LoadedFrontEnd();
    return view ? view->PopupLibrary().GetPopUp<NarrativePopUpView>(FrontEndUIViewPopups::NarrativePopUp) : nullptr;
}

bool CanNarrate(const std::string& dialogId) { return DialogOf(dialogId) && Narrator(); }

void Narrate(const std::string& dialogId, Action onClose, bool isAtBottom) {
    if (!CanNarrate(dialogId)) return onClose();
    auto place = isAtBottom ? NarrativePopUpViewLocation::Left_Bottom : NarrativePopUpViewLocation::Left_Middle;
    Narrator()->Show(place, NarrativePopUpModel(*DialogOf(dialogId)), false, onClose, false, true);
}
