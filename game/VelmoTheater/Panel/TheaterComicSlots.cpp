#include "game/VelmoTheater/Panel/TheaterComicSlots.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "game/VelmoTheater/Panel/TheaterComicPanelCharacter.h"
#include "game/kernel/VelmoUtils.h"
#include <algorithm>

DESCRIBE(TheaterComicCharacterSlot, MEMBER(SlotId_), MEMBER(IsNeverOverriden_), MEMBER(NonActionBase_), MEMBER(CharacterScale_),
    MEMBER(GenericTalkingSprite_))
DESCRIBE(TheaterComicPropSlot, MEMBER(PropFootprint), MEMBER(PropHeight), MEMBER(leftmost), MEMBER(beside))

Rectangle RoomOf(const Object& thing, const Transform& stage, Find which) {
    Vector2 low = stage.toLocal(thing.transform.worldPosition()).xy(), high = low;
    for (auto& image : thing.findAllBelow<engine::Image>(which)) {
        auto room = image->transform().rectangle();
        for (auto corner : {room.min, room.max()}) {
            auto at = stage.toLocal(image->transform().toWorld(Vector3(corner))).xy();
            low = {std::min(low.x, at.x), std::min(low.y, at.y)};
            high = {std::max(high.x, at.x), std::max(high.y, at.y)};
        }
    }
    return {low, high - low};
}

namespace {

// Whoever stands on the left is seen, however large the thing on the right is.
void keepRight(Object& slot, Object& prop, float leftmost) {
    auto& panel = slot.parent()->transform;
    auto hero = slot.parent()->parent()->find("Cast/Hero");
    float at = slot.transform.position().x;
    if (!hero || (leftmost == 0 && at < hero->transform.position().x + 300)) return;       // what is held or worn
    // Beside a head, and in every picture
    const float from = leftmost != 0 ? leftmost : hero->transform.position().x + 210, to = 700;
    auto room = RoomOf(prop, panel);
    float left = std::min(at, room.min.x), right = std::max(at, room.max().x);
    if (left >= from) return;
    float smaller = std::min(1.f, (to - from) / (right - left)), now = at + (left - at) * smaller;
    prop.transform.setScale(prop.transform.scale() * smaller);
    if (now < from) prop.transform.setPosition(prop.transform.position() + Vector3((from - now) / slot.transform.scale().x, 0, 0));
}

bool isSomebodyThere(Object& slot) {
    auto other = slot.parent()->parent()->find("Cast/Target");
    auto person = other ? other->get<TheaterComicCharacterSlot>() : nullptr;
    return person && person->AssignedCharacter();
}

void putInto(Object& slot, Object& thing) {
    thing.setParent(&slot);
    thing.transform.setPosition(Vector3{});
    thing.transform.setRotation(Quaternion{});
}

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
    if (beside.z > 0 && isSomebodyThere(object())) {
        transform().setPosition(Vector2{beside.x, beside.y});
        transform().setScale({beside.z, beside.z, 1});
    }
    auto place = prop->transform.position();
    putInto(object(), *prop);
    prop->transform.setPosition(place);        // things have their own middle
    prop->setActive(true);
    keepRight(object(), *prop, leftmost);
}

void TheaterComicPropSlot::Reset() {
    ClearChildObjects(object());
    mHasProp = false;
}
