#include "game/ui/UIPopupCollection.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Lookup.h"
#include "game/ui/VelmoUIManager.h"
#include <stdexcept>

DESCRIBE(UIPopupSlot, BASE(TemplateSlot), MEMBER(PopUpPrefab_))

UIPopupCollection::UIPopupCollection(UIViewBase& view) {
    for (auto& slot : view.object().findAllBelow<UIPopupSlot>(Find::All)) slot->LoadPopupOnRuntime();
    for (auto& popup : view.object().findAllBelow<UIPopupBase>(Find::All)) {
        auto id = popup->GetPopupId();
        if (ContainPopup(id)) throw std::invalid_argument(view.object().path() + " has two popups " + id.str());
        mPopUpCollection[id] = popup;
    }
    for (auto& [id, popup] : mPopUpCollection)
        guarded("setting up the popup " + id.str(), [&popup] {
            popup->Hide();
            popup->Construct();
        });
}

Ref<UIPopupBase> UIPopupCollection::GetPopUp(const EnumName& id) const { return valueOr(mPopUpCollection, id); }

Ref<UIPopupBase> FindPopup(const EnumName& id) {
    auto view = VelmoUIManager::ActiveOverlayView();
    return view ? view->PopupLibrary().GetPopUp(id) : nullptr;
}
