#include "game/VelmoTheater/Panel/TheaterComicSlots.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "game/VelmoTheater/Panel/TheaterComicPanelCharacter.h"
#include "game/kernel/VelmoUtils.h"
#include <algorithm>

DESCRIBE(TheaterComicCharacterSlot, MEMBER(SlotId_))
DESCRIBE(TheaterComicPropSlot, MEMBER(leftmost), MEMBER(beside))

namespace {

// Whoever stands on the left is seen, however large the thing on the right is.
void keepRight(Object& slot, Object& prop, float leftmost) {
    auto& panel = slot.parent()->transform;
    auto hero = slot.parent()->parent()->find("Cast/Hero");
    float at = slot.transform.position().x, left = at, right = at;
    if (!hero || (leftmost == 0 && at < hero->transform.position().x + 300)) return;       // what is held or worn
    // Beside a head, and in every picture
    const float from = leftmost != 0 ? leftmost : hero->transform.position().x + 210, to = 700;
    for (auto& image : prop.findAllBelow<engine::Image>(Find::All)) {
        auto room = image->transform().rectangle();
        for (auto corner : {room.min, room.max()}) {
            float x = panel.toLocal(image->transform().toWorld(Vector3(corner))).x;
            left = std::min(left, x);
            right = std::max(right, x);
        }
    }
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
    if (mAssignedCharacter && mAssignedCharacter != character) mAssignedCharacter->object().destroy();
    mAssignedCharacter = character;
    if (character) putInto(object(), character->object());
}

std::string TheaterComicCharacterSlot::AssignedCharacterUniqueId() const {
    return mAssignedCharacter ? mAssignedCharacter->UniqueCharacterId : "";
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
