#include "engine/screen/DrawOrder.h"
#include "engine/screen/Camera.h"
#include <algorithm>
#include <typeindex>
#include <unordered_map>

namespace engine {
namespace {

// Compares two values of Layer::rank. Numbers that are missing in the shorter one count as 0.
int compare(const std::vector<int>& a, const std::vector<int>& b) {
    for (std::size_t i = 0; i < std::max(a.size(), b.size()); ++i) {
        int x = i < a.size() ? a[i] : 0, y = i < b.size() ? b[i] : 0;
        if (x != y) return x - y;
    }
    return 0;
}

enum class Role { None, Graphic, Canvas, Group, Mask, Camera, Surroundings };

// Returns the role of a component in the drawing order. Most components have no role there: None. The result is cached for each class,
// because a dynamic_cast of every component takes long.
Role roleOf(const Component& c) {
    static std::unordered_map<std::type_index, Role> known;
    auto [at, isNew] = known.try_emplace(typeid(c), Role::None);
    if (!isNew) return at->second;
    if (dynamic_cast<const Graphic*>(&c)) at->second = Role::Graphic;
    else if (dynamic_cast<const Canvas*>(&c)) at->second = Role::Canvas;
    else if (dynamic_cast<const CanvasGroup*>(&c)) at->second = Role::Group;
    else if (dynamic_cast<const Mask*>(&c)) at->second = Role::Mask;
    else if (dynamic_cast<const Camera*>(&c)) at->second = Role::Camera;
    else if (dynamic_cast<const Surroundings*>(&c)) at->second = Role::Surroundings;
    return at->second;
}

}

bool isBelow(const Object& object, const Object* stage) {
    if (!stage) return true;
    for (Ref<Object> o = const_cast<Object*>(&object); o; o = o->parent()) if (o.get() == stage) return true;
    return false;
}

Surroundings* DrawOrder::surroundingsOf(const Camera& camera) const {
    for (auto* s : surroundings) if (isBelow(s->object(), camera.stage.get())) return s;
    return nullptr;
}

std::vector<Camera*> DrawOrder::visibleCameras() const {
    std::vector<Camera*> seen;
    for (auto* c : cameras) {
        if (c->surface()) continue;
        if (c->background.a >= 1 && c->fillsScreen()) seen.clear();
        seen.push_back(c);
    }
    return seen;
}

void DrawOrder::refresh(const World& world) {
    bool hasNewLayers = std::any_of(mNested.begin(), mNested.end(), [](auto& n) { return n.isLayer != (n.canvas->order != 0); });
    if (mVersion != world.hierarchyVersion() || hasNewLayers) {
        mVersion = world.hierarchyVersion();
        mLayers.clear();
        mNested.clear();
        cameras.clear();
        surroundings.clear();
        canvases.clear();
        groups.clear();
        shapes.clear();
        for (auto* scene : world.scenes.loaded()) for (auto& root : scene->roots()) collect(*root, {});
    }
    sort();
    std::stable_sort(cameras.begin(), cameras.end(), [](auto* a, auto* b) { return a->order < b->order; });
    for (auto& g : groups) {
        g.alpha = g.group->alpha * (g.above < 0 ? 1 : groups[std::size_t(g.above)].alpha);
        g.blocksTouches = g.group->blocksTouches && (g.above < 0 || groups[std::size_t(g.above)].blocksTouches);
    }
}

bool DrawOrder::isEmpty() const {
    return surroundings.empty() && std::all_of(mLayers.begin(), mLayers.end(), [](auto& layer) { return layer.elements.empty(); });
}

int DrawOrder::startLayer(Object& object, Canvas* canvas, int above) {
    mLayers.push_back({&object, canvas, above, {}, 0, {}});
    return int(mLayers.size()) - 1;
}

void DrawOrder::collect(Object& object, Parents parents) {
    if (!object.isSwitchedOn() || object.isDoomed()) return;
    Graphic* graphic = nullptr;
    Mask* mask = nullptr;
    for (auto& c : object.components()) {
        auto role = roleOf(*c);
        if (role == Role::None || !c->isEnabled()) continue;
        if (role == Role::Graphic && !graphic) graphic = dynamic_cast<Graphic*>(c.get());
        if (role == Role::Mask) mask = dynamic_cast<Mask*>(c.get());
        if (role == Role::Camera) cameras.push_back(dynamic_cast<Camera*>(c.get()));
        if (role == Role::Surroundings) surroundings.push_back(dynamic_cast<Surroundings*>(c.get()));
        if (role == Role::Group) {
            groups.push_back({dynamic_cast<CanvasGroup*>(c.get()), parents.group, 1, true});
            parents.group = int(groups.size()) - 1;
        }
        if (role == Role::Canvas) {
            auto* canvas = dynamic_cast<Canvas*>(c.get());
            canvases.push_back(canvas);
            bool isNested = parents.layer >= 0, isLayer = !isNested || canvas->order != 0;
            if (isNested) mNested.push_back({canvas, isLayer});
            if (isLayer) parents.layer = startLayer(object, canvas, parents.layer);
            if (isLayer && canvas->ignoresMasks) parents.shape = -1;
        }
    }
    if (graphic && parents.layer < 0) parents.layer = startLayer(object, nullptr, -1);
    if (graphic && (!mask || mask->showsItself))
        mLayers[std::size_t(parents.layer)].elements.push_back({graphic, parents.group, parents.shape});
    if (mask) {
        shapes.push_back({mask, graphic, parents.shape});
        parents.shape = int(shapes.size()) - 1;
    }
    for (std::size_t i = 0; i < object.childCount(); ++i) collect(object.child(i), parents);
}

void DrawOrder::sort() {
    overScreen.clear();
    inSpace.clear();
    for (auto& layer : mLayers) {              // in this list, outer layers come before inner ones
        layer.rank.clear();
        const Layer* outermost = &layer;
        if (layer.above >= 0) layer.rank = mLayers[std::size_t(layer.above)].rank;
        while (outermost->above >= 0) outermost = &mLayers[std::size_t(outermost->above)];
        layer.rank.push_back(layer.canvas ? layer.canvas->order : 0);
        bool isOverScreen = outermost->canvas && outermost->canvas->kind == CanvasKind::Screen;
        (isOverScreen ? overScreen : inSpace).push_back(&layer);
    }
    std::stable_sort(overScreen.begin(), overScreen.end(), [](auto* a, auto* b) { return compare(a->rank, b->rank) < 0; });
}

const DrawOrder::Layer* DrawOrder::cover() const {
    auto hides = [](auto* layer) { return layer->canvas && layer->canvas->hidesEverythingBehind; };
    auto last = std::find_if(overScreen.rbegin(), overScreen.rend(), hides);
    return last == overScreen.rend() ? nullptr : *last;
}

void DrawOrder::sortByDistance(const Camera& camera) {
    Vector3 ahead = camera.transform().worldRotation() * Vector3(0, 0, 1), eye = camera.transform().worldPosition();
    for (auto* layer : inSpace) layer->distance = dot(layer->object->transform.worldPosition() - eye, ahead);
    std::sort(inSpace.begin(), inSpace.end(), [](auto* a, auto* b) {
        int rank = compare(a->rank, b->rank);
        if (rank) return rank < 0;
        return a->distance != b->distance ? a->distance > b->distance : a < b;           // same distance: the order in the hierarchy counts
    });
}

}
