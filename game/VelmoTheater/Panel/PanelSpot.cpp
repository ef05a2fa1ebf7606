#include "game/VelmoTheater/Panel/PanelSpot.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Outline.h"
#include "engine/screen/PuppetAim.h"
#include "game/VelmoTheater/Panel/Acting.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Panel/TheaterComicPanelCharacter.h"
#include "game/VelmoTheater/Panel/TheaterPanelSpeechBubble.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <sstream>
#include <stdexcept>

DESCRIBE(FitsInPanel, MEMBER(personHeight), MEMBER(personBelow), MEMBER(withWords), MEMBER(standsOnEnd))

// ---- reading

PanelSpot PanelSpot::Read(std::string_view text) {
    static constexpr std::array edges{"left", "right", "top", "bottom"};
    static constexpr std::array points{"middle", "face", "chin", "brow", "head", "nearHand", "farHand"};
    PanelSpot spot;
    std::istringstream words{std::string(text)};
    std::vector<float> numbers;
    bool hasPart = false;
    for (std::string word; words >> word;) {
        char* end = nullptr;
        float number = std::strtof(word.c_str(), &end);
        if (*end == 0) numbers.push_back(number);
        else if (spot.name.empty()) spot.name = word;
        else if (!hasPart && (std::ranges::count(edges, word) || std::ranges::count(points, word))) spot.part = word, hasPart = true;
        else throw std::runtime_error("a panel has no \"" + word + "\", in \"" + std::string(text) + "\"");
    }
    if (numbers.size() % 2 == 1 && std::ranges::count(edges, spot.part)) {
        spot.along = numbers[0];
        numbers.erase(numbers.begin());
    }
    if (numbers.size() == 2) spot.offset = {numbers[0], numbers[1]};
    else if (!numbers.empty()) throw std::runtime_error("a point of a panel has two numbers, not as in \"" + std::string(text) + "\"");
    spot.mIsSet = !spot.name.empty() || !numbers.empty();
    return spot;
}

const Type& describe(Tag<PanelSpot>) {
    static const Type type = record<PanelSpot>("PanelSpot", {}, [](void* to, std::string_view text) {
        *static_cast<PanelSpot*>(to) = PanelSpot::Read(text);
        return true;
    });
    return type;
}

// ---- finding

static Ref<Object> stageOf(const Object& part) {
    auto panel = part.findAbove<TheaterActiveComicPanel>();
    return panel ? panel->object().find("Stage") : nullptr;
}

static Ref<Object> findNamed(const Object& above, std::string_view name) {
    for (auto& child : above.children()) {
        if (child->name == name) return child;
        if (auto found = findNamed(*child, name)) return found;
    }
    return nullptr;
}

Ref<Object> ShownInPanel(const Object& panel, std::string_view name) {
    auto stage = stageOf(panel);
    if (!stage) return nullptr;
    auto slot = stage->find("Cast/" + std::string(name));
    if (slot && slot->get<FitsInPanel>())
        return slot->childCount() > 0 && slot->isSwitchedOn() ? Ref<Object>(&slot->child(0)) : nullptr;
    if (auto cast = stage->find("Cast"))
        for (auto& each : cast->children()) {
            if (!each->get<FitsInPanel>() || each->childCount() == 0 || !each->isSwitchedOn()) continue;
            if (auto figure = PersonIn(each->child(0)); figure && figure->figure == name) return Ref<Object>(&each->child(0));
        }
    for (auto* layer : {"Cast", "Front", "Behind"})
        if (auto parent = stage->find(layer)) if (auto found = findNamed(*parent, name)) return found;
    return nullptr;
}

std::optional<Vector3> PanelSpot::Find(const Object& panel) const {
    auto stage = stageOf(panel);
    auto cast = stage ? stage->find("Cast") : nullptr;
    if (!cast) return {};
    auto move = [&](Vector3 point) { return cast->transform.toWorld(cast->transform.toLocal(point) + Vector3(offset)); };
    if (name.empty()) return cast->transform.toWorld(Vector3(offset));
    auto shown = ShownInPanel(panel, name);
    if (!shown) return {};
    if (part == "nearHand" || part == "farHand") {
        auto figure = PersonIn(*shown);
        auto hand = figure ? figure->object().find(part == "nearHand" ? "NearHand" : "FarHand") : nullptr;
        return hand ? std::optional(move(hand->transform.worldPosition())) : std::nullopt;
    }
    auto& frame = FrameOfShown(*shown);
    auto shape = PanelShape::Of(*shown, frame);
    Vector2 at = shape.bounds.centre();
    if (part == "face" || part == "chin" || part == "brow") {
        auto face = FaceOfShown(*shown, frame).value_or(Rectangle{shape.bounds.min + shape.bounds.size * 0.4f, shape.bounds.size * 0.2f});
        at = {face.centre().x, part == "face" ? face.centre().y : part == "chin" ? face.min.y : face.max().y};
    } else if (part == "head") {
        auto face = PersonIn(*shown) ? FaceOfShown(*shown, frame) : std::nullopt;
        at = face ? Vector2{face->centre().x, face->max().y} : shape.At("top", 0.5f);
    } else if (part != "middle") {
        at = shape.At(part, along);
    }
    return move(frame.toWorld(Vector3(at)));
}

Ref<Puppet> PersonIn(const Object& shown) {
    auto figure = shown.find("Figure");
    auto own = shown.get<Puppet>();
    return own || !figure ? own : figure->get<Puppet>();
}

const Transform& FrameOfShown(const Object& shown) {
    auto slot = shown.parent();
    return slot && slot->get<FitsInPanel>() ? slot->transform : shown.transform;
}

std::optional<Rectangle> FaceOfShown(const Object& shown, const Transform& frame) {
    auto figure = PersonIn(shown);
    auto face = figure ? figure->object().find("Head") : shown.find("Face");
    if (!face || !face->isSwitchedOn()) return {};
    constexpr float radius = 0.11f;            // of a person's face, as a fraction of the figure's height
    float half = figure ? figure->transform().rectangle().size.y * radius : 0;
    auto room = figure ? Rectangle{{-half, -half}, {half * 2, half * 2}} : face->transform.rectangle();
    if (room.size.x <= 0) return {};
    auto at = [&](Vector2 point) { return frame.toLocal(face->transform.toWorld(Vector3(point))).xy(); };
    Vector2 middle = at(room.centre());
    // The rectangle isn't turned with the face, so that chin and brow are always below and above it.
    float factor = (at(room.centre() + Vector2{1, 0}) - middle).length();
    return Rectangle{middle - room.size * (factor / 2), room.size * factor};
}

// ---- shapes

// True for parts that don't belong to the shape: what is switched off, shadows, faces, which lie on a drawing, and the "zzz" of somebody whom
// the panel wakes.
static bool isLeftOut(const Object& part, const Object& whole) {
    auto acting = whole.parent() ? whole.parent()->get<Acting>() : nullptr;
    bool staysAsleep = acting && acting->pose.empty();
    for (auto* at = &part; at != &whole; at = at->parent().get())
        if (!at->isSwitchedOn() || at->name == "Shadow" || at->name == "Face" || (at->name == "SaidAsleep" && !staysAsleep)) return true;
    return false;
}

Ref<PuppetAim> AimOf(Object& figure) {
    auto aim = figure.get<PuppetAim>();
    return aim ? aim : figure.add<PuppetAim>();
}

PanelShape PanelShape::Of(const Object& object, const Transform& frame) {
    PanelShape shape;
    auto& edge = shape.edge;
    auto add = [&](const Transform& from, Vector2 point) {
        edge.push_back(frame.toLocal(from.toWorld(Vector3(point))).xy());
    };
    for (auto& graphic : object.findAllBelow<Graphic>(Find::All)) {
        auto& from = graphic->transform();
        if (isLeftOut(graphic->object(), object)) continue;
        if (dynamic_cast<Puppet*>(graphic.get())) {
            for (auto point : AimOf(graphic->object())->outline()) add(from, point);
        } else if (auto* image = dynamic_cast<Image*>(graphic.get())) {
            auto* drawing = image->material && image->material->drawing ? image->material->drawing.get() : image->drawing.get();
            static const std::vector<Vector2> corners{{0, 0}, {0, 1}, {1, 1}, {1, 0}};
            auto& outline = drawing ? outlineOf(*drawing) : corners;
            Rectangle room = from.rectangle();
            if (drawing && image->keepsShape) {
                Vector2 size = drawing->size * std::min(room.size.x / drawing->size.x, room.size.y / drawing->size.y);
                room = {room.centre() - size * 0.5f, size};
            }
            for (auto part : outline.empty() ? corners : outline) add(from, room.min + room.size * part);
        }
    }
    if (edge.empty()) return shape;
    Vector2 low = edge[0], high = low;
    for (auto point : edge) {
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    shape.bounds = {low, high - low};
    return shape;
}

// Takes the outermost of the points that are about as high (or as far to the right) as asked.
Vector2 PanelShape::At(std::string_view side, float along) const {
    bool isAside = side == "left" || side == "right", isLow = side == "left" || side == "bottom";
    auto across = [&](Vector2 p) { return isAside ? p.x : p.y; };
    auto length = [&](Vector2 p) { return isAside ? p.y : p.x; };
    float wanted = length(bounds.min) + length(bounds.size) * along, nearest = 1e9f;
    for (auto point : edge) nearest = std::min(nearest, std::abs(length(point) - wanted));
    float tolerance = std::max(nearest, length(bounds.size) / 30) * 1.01f, outermost = isLow ? 1e9f : -1e9f;
    for (auto point : edge)
        if (std::abs(length(point) - wanted) <= tolerance)
            outermost = isLow ? std::min(outermost, across(point)) : std::max(outermost, across(point));
    if (edge.empty()) return bounds.centre();
    return isAside ? Vector2{outermost, wanted} : Vector2{wanted, outermost};
}

float PanelShape::WidthAt(float height) const { return At("right", height).x - At("left", height).x; }

Rectangle WithWordsOf(const Object& shown, const Rectangle& bounds, const Transform& frame) {
    Vector2 low = bounds.min, high = bounds.max();
    for (auto& graphic : shown.findAllBelow<Graphic>(Find::All)) {
        auto* label = dynamic_cast<Label*>(graphic.get());
        if ((!label && !dynamic_cast<TheaterPanelSpeechBubble*>(graphic.get())) || isLeftOut(graphic->object(), shown)) continue;
        auto room = graphic->transform().rectangle();
        // A short word, such as "?", doesn't fill the whole width of its label.
        float width = label ? std::min(label->naturalSize(room.size.x).x, room.size.x) : room.size.x;
        Vector2 right{width / 2, 0}, up{0, room.size.y / 2};
        for (auto corner : {right + up, right - up, up - right, (right + up) * -1}) {
            auto at = frame.toLocal(graphic->transform().toWorld(Vector3(room.centre() + corner))).xy();
            low = {std::min(low.x, at.x), std::min(low.y, at.y)};
            high = {std::max(high.x, at.x), std::max(high.y, at.y)};
        }
    }
    return {low, high - low};
}

void FitsInPanel::Fit(Object& shown) const {
    auto room = transform().rectangle();
    // What people hold or wear is only at its place once they have taken their pose.
    if (personHeight <= 0)
        for (auto& puppet : shown.findAllBelow<Puppet>()) {
            AimOf(puppet->object());
            puppet->settle();
        }
    auto shape = PanelShape::Of(shown, transform());
    if (room.size.x <= 0 || shape.bounds.size.x <= 0 || shape.bounds.size.y <= 0) return;
    bool isPerson = bool(PersonIn(shown));
    constexpr float wide = 1.4f;               // from this ratio of width and height on, a thing counts as wide and low
    if (standsOnEnd && !isPerson && shape.bounds.size.x > wide * shape.bounds.size.y) {
        shown.transform.setRotation(Quaternion::euler({0, 0, 90}) * shown.transform.rotation());
        shape = PanelShape::Of(shown, transform());
    }
    auto& bounds = shape.bounds;
    if (withWords) bounds = WithWordsOf(shown, bounds, transform());
    float factor = std::min(room.size.x / bounds.size.x, room.size.y / bounds.size.y);
    if (isPerson && personHeight > 0) factor = personHeight / bounds.size.y;
    auto scale = shown.transform.scale();
    shown.transform.setScale({scale.x * factor, scale.y * factor, 1});
    // Moves the point of the shape that belongs at the slot's pivot there. `from` is where the object is now.
    Vector2 from = shown.transform.localPosition().xy(), at = bounds.min + bounds.size * transform().pivot();
    shown.transform.setLocalPosition(Vector3((at - from) * -factor - Vector2{0, isPerson ? personBelow : 0}));
}
