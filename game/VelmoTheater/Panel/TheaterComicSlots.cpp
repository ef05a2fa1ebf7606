#include "game/VelmoTheater/Panel/TheaterComicSlots.h"
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "game/VelmoTheater/Panel/Acting.h"
#include "game/VelmoTheater/Panel/PanelSpot.h"
#include "game/VelmoTheater/Panel/TheaterComicPanelCharacter.h"
#include "game/kernel/VelmoUtils.h"
#include <algorithm>

DESCRIBE(TheaterComicCharacterSlot, MEMBER(SlotId_), MEMBER(IsNeverOverriden_), MEMBER(NonActionBase_), MEMBER(CharacterScale_),
    MEMBER(GenericTalkingSprite_))
DESCRIBE(TheaterComicPropSlot, MEMBER(PropFootprint), MEMBER(PropHeight), MEMBER(leftmost), MEMBER(besideTarget))

static bool isSwitchedOff(const Object& part, const Object& thing) {
    return &part != &thing && (!part.isSwitchedOn() || isSwitchedOff(*part.parent(), thing));
}

Rectangle BoundsOf(const Object& thing, const Transform& stage, Find which) {
    Vector2 low = stage.toLocal(thing.transform.worldPosition()).xy(), high = low;
    for (auto& part : thing.findAllBelow<Graphic>(which)) {
        if (isSwitchedOff(part->object(), thing)) continue;
        for (auto& corner : part->transform().worldCorners()) {
            auto at = stage.toLocal(corner).xy();
            low = {std::min(low.x, at.x), std::min(low.y, at.y)};
            high = {std::max(high.x, at.x), std::max(high.y, at.y)};
        }
    }
    return {low, high - low};
}

namespace {

// Limits the space for a thing, so that two things on the same ground don't hide each other: the space begins at the middle of the slot on
// the left, and ends at the left edge of the thing on the right.
void limitToNeighbours(const Object& slot, float& leftLimit, float& rightLimit) {
    auto& panel = slot.parent()->transform;
    for (auto& other : slot.parent()->children()) {
        auto thing = other->get<TheaterComicPropSlot>();
        auto distance = other->transform.position() - slot.transform.position();
        if (!thing || distance.y != 0 || other->get<AttachedToCharacter>()) continue;
        if (distance.x < 0) leftLimit = std::max(leftLimit, other->transform.position().x);
        if (distance.x > 0 && thing->HasProp()) rightLimit = std::min(rightLimit, BoundsOf(*other, panel).min.x);
    }
}

bool isTargetTaken(Object& slot) {
    auto other = slot.parent()->parent()->find("Cast/Target");
    auto person = other ? other->get<TheaterComicCharacterSlot>() : nullptr;
    return person && person->AssignedCharacter();
}

// Makes a thing smaller and moves it, so that it doesn't hide the character on the left, and is completely visible with its speech bubble.
void fitBesideHero(Object& slot, Object& prop, float leftmost) {
    auto& panel = slot.parent()->transform;
    auto hero = slot.parent()->parent()->find("Cast/Hero");
    float at = slot.transform.position().x;
    if (!hero || slot.get<AttachedToCharacter>()) return;
    bool isBeside = at >= hero->transform.position().x + 300;  // false: the hero hugs the thing, or sits on it
    // Every camera shows what is below maxTop. Drawings have an empty margin, drawingMargin.
    const float maxTop = 480, drawingMargin = 20;
    float rightLimit = 690, leftLimit = leftmost != 0 ? leftmost : isBeside ? hero->transform.position().x + 210 : -rightLimit;
    auto bounds = BoundsOf(prop, panel);
    constexpr float lowestChin = -260;         // a thing below this height can't hide the other character's face, not even a child's
    if (isTargetTaken(slot) && slot.get<TheaterComicPropSlot>()->besideTarget.z > 0 && bounds.max().y > lowestChin) {
        auto& other = slot.parent()->parent()->find("Cast/Target")->transform;
        float x = other.position().x, face = 100 * other.scale().x;
        if (x > at) rightLimit = x - face;
        else leftLimit = std::max(leftLimit, x + face);
    }
    limitToNeighbours(slot, leftLimit, rightLimit);
    float left = std::min(at, bounds.min.x), right = std::max(at, bounds.max().x), foot = panel.toLocal(prop.transform.worldPosition()).y;
    if (left >= leftLimit && right <= rightLimit + drawingMargin && bounds.max().y <= maxTop + drawingMargin) return;
    float height = std::max(1.f, bounds.max().y - foot), maxHeight = std::max(1.f, maxTop - foot);
    float factor = std::min({1.f, (rightLimit - leftLimit) / (right - left), maxHeight / height});
    left = at + (left - at) * factor;
    right = at + (right - at) * factor;
    prop.transform.setScale(prop.transform.scale() * factor);
    float shift = left < leftLimit ? leftLimit - left : std::min(0.f, rightLimit - right);
    prop.transform.setPosition(prop.transform.position() + Vector3(shift / slot.transform.scale().x, 0, 0));
}

// Fits a thing that lies on a character's head. Things from the game's rooms can be so large that they would leave the picture. This
// function makes them as small as other things are in comics (generators/theatre.cpp), and centres them.
void fitOnHead(const Object& slot, Object& prop) {
    constexpr float maxWidth = 420, maxHeight = 340;
    auto bounds = BoundsOf(prop, slot.transform);
    float factor = std::min(maxWidth / bounds.size.x, maxHeight / bounds.size.y);
    if (factor >= 1) return;
    prop.transform.setScale(prop.transform.scale() * factor);
    prop.transform.setPosition(prop.transform.position() * factor - Vector3(bounds.centre().x * factor, 0, 0));
}

void putInto(Object& slot, Object& thing) {
    thing.setParent(&slot);
    thing.transform.setPosition(Vector3{});
    thing.transform.setRotation(Quaternion{});
}

}

// If text beside a character would leave the picture on the right, it moves to the character's other side.
static void keepWordsInPicture(const Object& slot, const Object& character) {
    constexpr float edge = 720;
    auto stage = slot.parent() ? slot.parent()->parent() : nullptr;
    if (!stage) return;
    for (auto& label : character.children()) {
        auto& labelTransform = label->transform;
        if (label->findBelow<Label>(Find::All) && BoundsOf(*label, stage->transform).max().x > edge)
            labelTransform.setPosition(Vector2{-labelTransform.position().x, labelTransform.position().y});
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
    if (auto room = object().get<FitsInPanel>()) return room->Fit(character->object());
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
    if (besideTarget.z > 0 && !object().get<AttachedToCharacter>() && isTargetTaken(object())) {
        transform().setPosition(Vector2{besideTarget.x, besideTarget.y});
        transform().setScale({besideTarget.z, besideTarget.z, 1});
    }
    auto offset = prop->transform.position();
    putInto(object(), *prop);
    if (auto room = object().get<FitsInPanel>()) {
        prop->setActive(true);
        return room->Fit(*prop);
    }
    prop->transform.setPosition(offset);       // keeps the thing's own offset from the slot
    prop->setActive(true);
    if (object().parent()->get<AttachedToCharacter>()) fitOnHead(object(), *prop);
    else fitBesideHero(object(), *prop, leftmost);
}

void TheaterComicPropSlot::KeepFaceBelow(const Rectangle& bubble, const Transform& stage) {
    auto thing = object().childCount() > 0 ? &object().child(0) : nullptr;
    auto face = thing ? thing->find("Face") : nullptr;
    if (!face || !face->isSwitchedOn()) return;
    auto bounds = BoundsOf(*face, stage);
    bool isCovered = bounds.max().y > bubble.min.y && bounds.min.y < bubble.max().y && bounds.max().x > bubble.min.x
        && bounds.min.x < bubble.max().x;
    constexpr float minFactor = 0.6f;          // if the thing would have to shrink more, the bubble is beside it, not above it
    float foot = stage.toLocal(thing->transform.worldPosition()).y, factor = (bubble.min.y - foot) / (bounds.max().y - foot);
    if (isCovered && factor > minFactor) thing->transform.setScale(thing->transform.scale() * factor);
}

void TheaterComicPropSlot::Reset() {
    auto characters = object().get<TheaterComicCharacterSlot>();
    if (characters && characters->AssignedCharacter()) return; // some slots can contain either a thing or a character
    ClearChildObjects(object());
    mHasProp = false;
}
