#include "game/nas/ui/NASDragAndDropManager.h"
#include "engine/core/Describe.h"
#include "engine/screen/Draggable.h"
#include "game/kernel/HiddenCopy.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas/ui/NASSentenceUI.h"
#include "game/nas/ui/ObjectMarkers.h"

namespace Tarnwick::NAS {

DESCRIBE(NASDragAndDropManager, REQUIRED(NASSentenceUI_), REQUIRED(ObjectMarkers_), REQUIRED(ButtonParent_))

Ref<NASObjectButton> NASDragAndDropManager::SetObjectButtonTarget(
    NASWordType type, Ref<RoomThing> thing, const std::string& name, Ref<Object> place) {
    ObjectMarkers_->Bottom = NASSentenceUI_->transform().offsetMax().y + 6;
    auto button = ObjectMarkers_->Add(thing, name, place)->object().get<NASObjectButton>();
    button->SetUpDrag(NASSentenceUI_->GetTarget(type));
    return button;
}

Ref<NASActionButton> NASDragAndDropManager::SetActionButtonTarget(
    NASWordType type, const NASActionButton::Offer& offer, Ref<Object> original) {
    if (!mButtons.empty() && mButtons.back()->CanAdd(offer)) {
        mButtons.back()->Add(offer);
        return nullptr;
    }
    auto button = copyHidden(original, ButtonParent_)->get<NASActionButton>();
    button->SetUp(offer, int(mButtons.size()));
    button->SetUpDrag(NASSentenceUI_->GetTarget(type));
    button->object().setActive(true);
    mButtons.push_back(button);
    return button;
}

void NASDragAndDropManager::Reset() {
    for (auto& button : mButtons) if (button) button->object().destroy();
    mButtons.clear();
    ObjectMarkers_->Clear();
}

}
