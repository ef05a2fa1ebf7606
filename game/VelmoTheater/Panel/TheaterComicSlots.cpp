#include "game/VelmoTheater/Panel/TheaterComicSlots.h"
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "game/VelmoTheater/Panel/Acting.h"
#include "game/VelmoTheater/Panel/TheaterComicPanelCharacter.h"
#include "game/kernel/VelmoUtils.h"
#include <algorithm>

DESCRIBE(TheaterComicCharacterSlot, MEMBER(SlotId_), MEMBER(IsNeverOverriden_), MEMBER(NonActionBase_), MEMBER(CharacterScale_),
    MEMBER(GenericTalkingSprite_))
DESCRIBE(TheaterComicPropSlot, MEMBER(PropFootprint), MEMBER(PropHeight), MEMBER(leftmost), MEMBER(beside))

static bool isSwitchedOff(const Object& part, const Object& thing) {
    return &part != &thing && (!part.isSwitchedOn() || isSwitchedOff(*part.parent(), thing));
}

Rectangle RoomOf(const Object& thing, const Transform& stage, Find which) {
    Vector2 low = stage.toLocal(thing.transform.worldPosition()).xy(), high = low;
    for (auto& part : thing.findAllBelow<Graphic>(which)) {
        if (isSwitchedOff(part->object(), thing)) continue;
        auto room = part->transform().rectangle();
        for (auto corner : {room.min, room.max()}) {
            auto at = stage.toLocal(part->transform().toWorld(Vector3(corner))).xy();
            low = {std::min(low.x, at.x), std::min(low.y, at.y)};
            high = {std::max(high.x, at.x), std::max(high.y, at.y)};
        }
    }
    return {low, high - low};
}

namespace {

// Two things on the same ground don't hide each other's faces: the one behind leaves the other half of the room, which that one fills.
void shareGround(const Object& slot, float& from, float& to) {
    auto& panel = slot.parent()->transform;
    for (auto& other : slot.parent()->children()) {
        auto thing = other->get<TheaterComicPropSlot>();
        auto there = other->transform.position() - slot.transform.position();
        if (!thing || there.y != 0 || other->get<Held>()) continue;
        if (there.x < 0) from = std::max(from, other->transform.position().x);
        if (there.x > 0 && thing->HasProp()) to = std::min(to, RoomOf(*other, panel).min.x);
    }
}

// Whoever stands on the left is seen, however large the thing on the right is, and so is all of the thing, with what it says.
void keepRight(Object& slot, Object& prop, float leftmost) {
    auto& panel = slot.parent()->transform;
    auto hero = slot.parent()->parent()->find("Cast/Hero");
    float at = slot.transform.position().x;
    if (!hero || slot.get<Held>()) return;
    bool isBeside = at >= hero->transform.position().x + 300;  // otherwise they embrace it, or sit on it
    // Beside a head, and in every picture. Drawings have some air around them
    const float highest = 480, air = 20;
    float to = 690, from = leftmost != 0 ? leftmost : isBeside ? hero->transform.position().x + 210 : -to;
    shareGround(slot, from, to);
    auto room = RoomOf(prop, panel);
    float left = std::min(at, room.min.x), right = std::max(at, room.max().x), foot = panel.toLocal(prop.transform.worldPosition()).y;
    if (left >= from && right <= to + air && room.max().y <= highest + air) return;
    float smaller = std::min({1.f, (to - from) / (right - left), std::max(1.f, highest - foot) / std::max(1.f, room.max().y - foot)});
    left = at + (left - at) * smaller;
    right = at + (right - at) * smaller;
    prop.transform.setScale(prop.transform.scale() * smaller);
    float aside = left < from ? from - left : std::min(0.f, to - right);
    prop.transform.setPosition(prop.transform.position() + Vector3(aside / slot.transform.scale().x, 0, 0));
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

// What is written beside somebody stands on their other side where the picture ends.
static void keepWordsInPicture(const Object& slot, const Object& character) {
    constexpr float edge = 720;
    auto stage = slot.parent() ? slot.parent()->parent() : nullptr;
    if (!stage) return;
    for (auto& beside : character.children()) {
        auto& place = beside->transform;
        if (beside->findBelow<Label>(Find::All) && RoomOf(*beside, stage->transform).max().x > edge)
            place.setPosition(Vector2{-place.position().x, place.position().y});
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
    keepWordsInPicture(object(), character->object());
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
