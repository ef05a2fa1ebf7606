#include "game/VelmoTheater/Panel/TheaterComicSlots.h"
#include "engine/core/Describe.h"
#include "game/VelmoTheater/Panel/PanelSpot.h"
#include "game/VelmoTheater/Panel/TheaterComicPanelCharacter.h"
#include "game/kernel/VelmoUtils.h"

DESCRIBE(TheaterComicCharacterSlot, MEMBER(SlotId_), MEMBER(IsNeverOverriden_), MEMBER(NonActionBase_), MEMBER(CharacterScale_),
    MEMBER(GenericTalkingSprite_))
DESCRIBE(TheaterComicPropSlot, MEMBER(PropFootprint), MEMBER(PropHeight))

// Puts a character or a thing into a slot, which decides how large it becomes (FitsInPanel).
static void putInto(Object& slot, Object& shown) {
    shown.setParent(&slot);
    shown.transform.setPosition(Vector3{});
    shown.transform.setRotation(Quaternion{});
    if (auto room = slot.get<FitsInPanel>()) room->Fit(shown);
}

void TheaterComicCharacterSlot::AssignCharacter(Ref<TheaterComicPanelCharacterBase> character) {
    if (character == mAssignedCharacter) return;
    if (IsNeverOverriden_) return character->object().destroy();
    for (auto& other : object().findAllBelow<TheaterComicPanelCharacterBase>(Find::All)) if (other != character) other->object().destroy();
    mAssignedCharacter = character;
    if (!character) return;
    putInto(object(), character->object());
    character->SetScale(CharacterScale_);
}

Ref<TheaterComicPanelCharacterBase> TheaterComicCharacterSlot::AssignedCharacter() const {
    return IsNeverOverriden_ ? object().findBelow<TheaterComicPanelCharacterBase>(Find::All) : mAssignedCharacter;
}

std::string TheaterComicCharacterSlot::AssignedCharacterUniqueId() const {
    auto character = AssignedCharacter();
    return character ? character->UniqueCharacterId : "";
}

void TheaterComicCharacterSlot::SetActiveGenericTalkingSign(bool isShown) {
    if (GenericTalkingSprite_) GenericTalkingSprite_->setActive(isShown);
}

void TheaterComicPropSlot::SetProp(Ref<Object> prop) {
    Reset();
    mHasProp = bool(prop);
    if (!prop) return;
    putInto(object(), *prop);
    prop->setActive(true);
}

void TheaterComicPropSlot::Reset() {
    auto characters = object().get<TheaterComicCharacterSlot>();
    if (characters && characters->AssignedCharacter()) return; // some slots can contain either a thing or a character
    ClearChildObjects(object());
    mHasProp = false;
}
