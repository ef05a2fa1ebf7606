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
    constexpr float around = 92;               // the hole on the left, the edge on the right
    marker->transform.setSize({std::max(130.f, label->naturalSize(600).x + around), marker->transform.size().y});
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

// How much it would hide, of things, of faces more, and of labels most of all; and how easily it is read as the name of somebody else:
// what stands right under or close beside a thing is taken for its name.
float ObjectMarkers::Cost(
    const Label& label, const Rectangle& place, const std::vector<Seen>& things, const std::vector<Rectangle>& taken) const {
    Vector2 room = screen().size();
    Rectangle free{{Side, Bottom}, {room.x - 2 * Side, room.y - Top - Bottom}};
    float cost = (place.size.x * place.size.y - sharedArea(place, free)) * 20 + sharedArea(place, Character) * 20;
    for (auto& other : taken) cost += sharedArea(place, other) * 20;
    for (auto& [thing, box] : things) {
        float hidden = sharedArea(place, box), share = hidden / std::max(box.size.x * box.size.y, 1.f);
        Rectangle head{{box.min.x, box.min.y + box.size.y * 0.6f}, {box.size.x, box.size.y * 0.4f}};
        cost += share * share * 70000 + sharedArea(place, head) * 2;        // small things are soon gone
        if (thing == label.thing) cost += hidden * 0.15f;
        else cost += hidden + sharedArea(place, {box.min - Vector2{60, 100}, box.size + Vector2{120, 100}}) * 1.5f;
    }
    return cost;
}

void ObjectMarkers::LateStep(float seconds) {
    for (auto& l : mLabels) if (!l.thing && l.object) l.object->destroy();     // nobody is called that any more
    std::erase_if(mLabels, [](auto& l) { return !l.object || !l.thing; });
    for (auto& l : mLabels) l.object->setActive(l.thing->IsShown());           // for a moment it may be in somebody else's picture
    std::vector<Rectangle> taken;
    std::vector<Seen> things;
    if (!mLabels.empty()) for (auto& thing : world().findAll<RoomThing>()) if (thing->IsShown()) things.push_back({thing, thing->Box()});
    for (auto& l : mLabels) {
        auto others = taken;                   // those that had their turn, and where the rest were last time
        for (auto next = mLabels.rbegin(); &*next != &l; ++next)
            if (next->side >= 0)
                others.push_back(
                    {next->thing->Feet() + next->wanted - next->object->transform.size() * 0.5f, next->object->transform.size()});
        auto box = l.thing->Box();
        Vector2 size = l.object->transform.size(), half = size * 0.5f, middle = box.centre();
        Vector2 sides[] = {{middle.x, box.min.y - half.y + 14}, {middle.x, box.min.y + half.y}, {middle.x, box.max().y + half.y - 14},
            {box.min.x - half.x + 20, box.min.y + half.y}, {box.max().x + half.x - 20, box.min.y + half.y},
            {box.min.x - half.x + 20, box.max().y - half.y}, {box.max().x + half.x - 20, box.max().y - half.y},
            {box.min.x - half.x * 0.3f, box.min.y - half.y + 14}, {box.max().x + half.x * 0.3f, box.min.y - half.y + 14}};
        float width = screen().size().x, edge = Side + half.x;
        bool isSeen = middle.x > 0 && middle.x < width;        // then all of its name is, too
        if (isSeen) for (auto& side : sides) side.x = std::clamp(side.x, edge, std::max(edge, width - edge));
        constexpr float dislike[] = {0, 400, 5000, 3000, 3000, 6000, 6000, 4000, 4000};
        Vector2 feet = l.thing->Feet();
        bool isMoving = (feet - l.feet).length() > 0.5f;       // the camera comes or goes: then another side may do better
        l.feet = feet;
        int best = -1;
        float least = 0;
        for (int i = 0; i < int(std::size(sides)); ++i) {
            constexpr float change = 8000;     // not for a little
            float cost = Cost(l, {sides[i] - half, size}, things, others) + dislike[i] + (i == l.side || isMoving ? 0 : change);
            if (best < 0 || cost < least) { best = i; least = cost; }
        }
        Vector2 place = l.own ? screen().toScreen(*l.own, l.own->transform.worldPosition()).value_or(feet) : sides[best];
        Vector2 wanted = place - feet;
        l.at = l.side < 0 ? wanted : l.at + (wanted - l.at) * (1 - std::exp(-seconds * 8));
        l.side = best;
        l.wanted = wanted;
        taken.push_back({place - half, size});
        l.object->transform.setWorldPosition(Vector3(feet + l.at, 0));
    }
}
