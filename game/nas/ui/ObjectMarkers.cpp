#include "game/nas/ui/ObjectMarkers.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/Draggable.h"
#include "engine/screen/Label.h"
#include "engine/screen/Screen.h"
#include "game/nas/room/RoomThing.h"
#include <algorithm>
#include <cmath>

DESCRIBE(ObjectMarkers, MEMBER(Marker), MEMBER(Character), MEMBER(Top), MEMBER(Side), MEMBER(Bottom))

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
    thing->Word = word;
    mLabels.push_back({marker, thing, place == Ref<Object>(&thing->object()) ? nullptr : place});
    return word;
}

void ObjectMarkers::Clear() {
    for (auto& label : mLabels) {
        if (label.thing) label.thing->Word = nullptr;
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

void ObjectMarkers::LateStep(float seconds) {
    for (auto& l : mLabels) if (!l.thing && l.object) l.object->destroy();     // deletes labels of things that were destroyed
    std::erase_if(mLabels, [](auto& l) { return !l.object || !l.thing; });
    for (auto& l : mLabels) l.object->setActive(l.thing->IsShown()); // a thing that is part of another object's picture has no label
    std::vector<Rectangle> takenAreas;
    std::vector<VisibleThing> things;
    if (!mLabels.empty()) for (auto& thing : world().findAll<RoomThing>()) if (thing->IsShown()) things.push_back({thing, thing->Box()});
    for (auto& l : mLabels) {
        // Areas that this label should leave free: those of labels that are placed already, and the last ones of labels that come later.
        auto others = takenAreas;
        for (auto next = mLabels.rbegin(); &*next != &l; ++next)
            if (next->side >= 0)
                others.push_back(
                    {next->thing->Feet() + next->targetOffset - next->object->transform.size() * 0.5f, next->object->transform.size()});
        auto box = l.thing->Box();
        Vector2 size = l.object->transform.size(), half = size * 0.5f, middle = box.centre();
        Vector2 sides[] = {{middle.x, box.min.y - half.y + 14}, {middle.x, box.min.y + half.y}, {middle.x, box.max().y + half.y - 14},
            {box.min.x - half.x + 20, box.min.y + half.y}, {box.max().x + half.x - 20, box.min.y + half.y},
            {box.min.x - half.x + 20, box.max().y - half.y}, {box.max().x + half.x - 20, box.max().y - half.y},
            {box.min.x - half.x * 0.3f, box.min.y - half.y + 14}, {box.max().x + half.x * 0.3f, box.min.y - half.y + 14}};
        float width = screen().size().x, edge = Side + half.x;
        bool isSeen = middle.x > 0 && middle.x < width;        // if the thing is on the screen, its whole label must be there, too
        if (isSeen) for (auto& side : sides) side.x = std::clamp(side.x, edge, std::max(edge, width - edge));
        constexpr float sideCosts[] = {0, 400, 5000, 3000, 3000, 6000, 6000, 4000, 4000};
        Vector2 feet = l.thing->Feet();
        bool isMoving = (feet - l.feet).length() > 0.5f;       // the camera moves, so another side may be better now
        l.feet = feet;
        int bestSide = -1;
        float lowestCost = 0;
        for (int i = 0; i < int(std::size(sides)); ++i) {
            constexpr float costOfChange = 8000; // keeps the label from changing sides for a small advantage
            float cost = Cost(l, {sides[i] - half, size}, things, others) + sideCosts[i] + (i == l.side || isMoving ? 0 : costOfChange);
            if (bestSide < 0 || cost < lowestCost) { bestSide = i; lowestCost = cost; }
        }
        Vector2 place = l.fixedPlace ? screen().toScreen(*l.fixedPlace, l.fixedPlace->transform.worldPosition()).value_or(feet)
                                     : sides[bestSide];
        Vector2 targetOffset = place - feet;
        l.offset = l.side < 0 ? targetOffset : l.offset + (targetOffset - l.offset) * (1 - std::exp(-seconds * 8));
        l.side = bestSide;
        l.targetOffset = targetOffset;
        takenAreas.push_back({place - half, size});
        l.object->transform.setWorldPosition(Vector3(feet + l.offset, 0));
    }
}
