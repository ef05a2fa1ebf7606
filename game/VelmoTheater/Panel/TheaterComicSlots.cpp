#include "game/VelmoTheater/Panel/TheaterComicSlots.h"
#include "engine/core/Describe.h"
#include "game/VelmoTheater/Panel/TheaterComicPanelCharacter.h"

DESCRIBE(TheaterComicCharacterSlot, MEMBER(SlotId_))
DESCRIBE(TheaterComicPropSlot)

namespace {

void putInto(Object& slot, Object& thing) {
    thing.setParent(&slot);
    thing.transform.setPosition(Vector3{});
    thing.transform.setRotation(Quaternion{});
}

}

void TheaterComicCharacterSlot::AssignCharacter(Ref<TheaterComicPanelCharacterBase> character) {
    if (mAssignedCharacter && mAssignedCharacter != character) mAssignedCharacter->object().destroy();
    mAssignedCharacter = character;
    if (character) putInto(object(), character->object());
}

std::string TheaterComicCharacterSlot::AssignedCharacterUniqueId() const { return mAssignedCharacter ? mAssignedCharacter->UniqueCharacterId : ""; }

void TheaterComicPropSlot::SetProp(Ref<Object> prop) {
    Reset();
    mHasProp = bool(prop);
    if (!prop) return;
    auto place = prop->transform.position();
    putInto(object(), *prop);
    prop->transform.setPosition(place);        // things have their own middle
    prop->setActive(true);
}

void TheaterComicPropSlot::Reset() {
    for (auto& child : object().children()) child->destroy();
    mHasProp = false;
}
