#include "game/nas/ui/ObjectMarkers.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/Draggable.h"
#include "engine/screen/Label.h"
#include "engine/screen/Screen.h"
#include "game/nas/room/RoomThing.h"
#include <algorithm>
#include <array>
#include <cmath>

DESCRIBE(ObjectMarkers, MEMBER(Marker), MEMBER(Character), MEMBER(Avoids), MEMBER(Top), MEMBER(Side), MEMBER(Bottom))

float sharedArea(const Rectangle& a, const Rectangle& b) {
    Vector2 high{std::min(a.max().x, b.max().x), std::min(a.max().y, b.max().y)},
        low{std::max(a.min.x, b.min.x), std::max(a.min.y, b.min.y)};
    return std::max(0.f, high.x - low.x) * std::max(0.f, high.y - low.y);
}

Ref<Draggable> ObjectMarkers::Add(Ref<RoomThing> thing, const std::string& name, Ref<Object> place) {
    auto marker = instantiate(Marker, &object());
    auto label = marker->findBelow<engine::Label>(Find::All);
    label->text = name;
    constexpr float padding = 92;              // space for the hole at the label's left end, and for its right edge
    marker->transform.setSize({std::max(130.f, label->naturalSize(600).x + padding), marker->transform.size().y});
    marker->setActive(true);
    auto word = marker->get<Draggable>();
    thing->NameLabel = word;
    mLabels.push_back({marker, thing, place == Ref<Object>(&thing->object()) ? nullptr : place});
    return word;
}

void ObjectMarkers::Clear() {
    for (auto& label : mLabels) {
        if (label.thing) label.thing->NameLabel = nullptr;
        if (label.object) label.object->destroy();
    }
    mLabels.clear();
}

// Returns the cost of a place for a label. Hiding a thing has a cost; hiding its face costs more, and hiding another label most. Places
// directly below or beside another thing also cost more, because players would take the label for that thing's name.
float ObjectMarkers::Cost(
    const Label& label, const Rectangle& place, const std::vector<VisibleThing>& things, const std::vector<Rectangle>& takenAreas) const {
    Vector2 room = screen().size();
    Rectangle free{{Side, Bottom}, {room.x - 2 * Side, room.y - Top - Bottom}};
    float cost = (place.size.x * place.size.y - sharedArea(place, free)) * 20 + sharedArea(place, Character) * 20;
    for (auto& other : takenAreas) cost += sharedArea(place, other) * 20;
    for (auto& [thing, box] : things) {
        float hidden = sharedArea(place, box), share = hidden / std::max(box.size.x * box.size.y, 1.f);
        Rectangle head{{box.min.x, box.min.y + box.size.y * 0.6f}, {box.size.x, box.size.y * 0.4f}};
        // The hidden share of the thing counts here, not the hidden area: a label quickly hides most of a small thing.
        cost += share * share * 70000 + sharedArea(place, head) * 2;
        if (thing == label.thing) cost += hidden * 0.15f;
        else cost += hidden + sharedArea(place, {box.min - Vector2{60, 100}, box.size + Vector2{120, 100}}) * 1.5f;
    }
    return cost;
}

Rectangle ObjectMarkers::AreaOf(const Label& label) {
    Vector2 size = label.object->transform.size();
    return {label.thing->Feet() + label.targetOffset - size * 0.5f, size};
}

std::vector<Rectangle> ObjectMarkers::AvoidedAreas() const {
    std::vector<Rectangle> areas;
    for (auto& element : Avoids) {
        if (!element || !element->isActive()) continue;
        auto box = element->transform.rectangle();
        areas.push_back({element->transform.toWorld(Vector3(box.min)).xy(), box.size});
    }
    return areas;
}

namespace {

struct LabelPlace { Vector2 middle; float cost; };             // places with a lower cost are preferred

// Returns the places beside a thing where its label can be. The place directly below the thing is the best.
std::array<LabelPlace, 9> placesBeside(const Rectangle& thing, Vector2 labelSize) {
    Vector2 half = labelSize * 0.5f;
    float centre = thing.centre().x, left = thing.min.x - half.x + 20, right = thing.max().x + half.x - 20;
    float below = thing.min.y - half.y + 14, feet = thing.min.y + half.y;
    float above = thing.max().y + half.y - 14, head = thing.max().y - half.y;
    float belowLeft = thing.min.x - half.x * 0.3f, belowRight = thing.max().x + half.x * 0.3f;
    return {{{{centre, below}, 0}, {{centre, feet}, 400}, {{centre, above}, 5000}, {{left, feet}, 3000}, {{right, feet}, 3000},
        {{left, head}, 6000}, {{right, head}, 6000}, {{belowLeft, below}, 4000}, {{belowRight, below}, 4000}}};
}

}

void ObjectMarkers::LateStep(float seconds) {
    for (auto& label : mLabels) if (!label.thing && label.object) label.object->destroy();     // the label's thing no longer exists
    std::erase_if(mLabels, [](auto& label) { return !label.object || !label.thing; });
    if (mLabels.empty()) return;
    // A thing that is part of another thing's picture has no label.
    for (auto& label : mLabels) label.object->setActive(label.thing->IsShown());
    std::vector<VisibleThing> things;
    for (auto& thing : world().findAll<RoomThing>()) if (thing->IsShown()) things.push_back({thing, thing->Box()});
    for (auto& label : mLabels) PlaceLabel(label, things, seconds);
}

void ObjectMarkers::PlaceLabel(Label& label, const std::vector<VisibleThing>& things, float seconds) {
    // Areas of the other labels; those that come later in the list still have their areas of the last frame.
    std::vector<Rectangle> avoidedAreas = AvoidedAreas(), takenAreas = avoidedAreas;
    for (auto& other : mLabels) if (&other != &label && other.side >= 0) takenAreas.push_back(AreaOf(other));
    Vector2 size = label.object->transform.size(), half = size * 0.5f;
    auto box = label.thing->Box();
    auto places = placesBeside(box, size);
    float width = screen().size().x, edge = Side + half.x;
    bool isOnScreen = box.centre().x > 0 && box.centre().x < width;            // true: the label mustn't stick out at the screen's sides
    if (isOnScreen) for (auto& place : places) place.middle.x = std::clamp(place.middle.x, edge, std::max(edge, width - edge));

    Vector2 feet = label.thing->Feet();
    bool isMoving = (feet - label.feet).length() > 0.5f;       // for example because the camera moves: another side may be better now
    label.feet = feet;
    int bestSide = -1;
    float lowestCost = 0;
    for (int i = 0; i < int(places.size()); ++i) {
        constexpr float costOfChange = 8000;   // keeps the label from changing sides for a small advantage
        auto& [middle, ownCost] = places[std::size_t(i)];
        float cost = Cost(label, {middle - half, size}, things, takenAreas) + ownCost + (i == label.side || isMoving ? 0 : costOfChange);
        if (bestSide < 0 || cost < lowestCost) { bestSide = i; lowestCost = cost; }
    }
    Vector2 target = places[std::size_t(bestSide)].middle;
    if (label.fixedPlace) {
        auto place = screen().toScreen(*label.fixedPlace, label.fixedPlace->transform.worldPosition()).value_or(feet);
        auto isHidden = [&](auto& area) { return sharedArea(area, {place - half, size}) > 0; };
        if (std::ranges::none_of(avoidedAreas, isHidden)) target = place;
    }
    label.targetOffset = target - feet;
    bool isNew = label.side < 0;
    label.offset = isNew ? label.targetOffset : label.offset + (label.targetOffset - label.offset) * (1 - std::exp(-seconds * 8));
    label.side = bestSide;
    label.object->transform.setWorldPosition(Vector3(feet + label.offset, 0));
}
