#include "engine/screen/DrawOrder.h"
#include "engine/screen/Camera.h"
#include <algorithm>

namespace engine {
namespace {

// What a shorter rank leaves out counts as 0.
int compare(const std::vector<int>& a, const std::vector<int>& b) {
    for (std::size_t i = 0; i < std::max(a.size(), b.size()); ++i) {
        int x = i < a.size() ? a[i] : 0, y = i < b.size() ? b[i] : 0;
        if (x != y) return x - y;
    }
    return 0;
}

}

void DrawOrder::refresh(const World& world) {
    bool hasNewLayers = std::any_of(mNested.begin(), mNested.end(), [](auto& n) { return n.isLayer != (n.canvas->order != 0); });
    if (mVersion != world.hierarchyVersion() || hasNewLayers) {
        mVersion = world.hierarchyVersion();
        mLayers.clear();
        mNested.clear();
        groups.clear();
        shapes.clear();
        for (auto* scene : world.scenes.loaded()) for (auto& root : scene->roots()) collect(*root, {});
    }
    sort();
    for (auto& g : groups) {
        g.alpha = g.group->alpha * (g.above < 0 ? 1 : groups[std::size_t(g.above)].alpha);
        g.blocksTouches = g.group->blocksTouches && (g.above < 0 || groups[std::size_t(g.above)].blocksTouches);
    }
}

int DrawOrder::startLayer(Object& object, Canvas* canvas, int above) {
    mLayers.push_back({&object, canvas, above, {}, 0, {}});
    return int(mLayers.size()) - 1;
}

void DrawOrder::collect(Object& object, Around around) {
    if (!object.isSwitchedOn() || object.isDoomed()) return;
    Graphic* graphic = nullptr;
    Mask* mask = nullptr;
    for (auto& c : object.components()) {
        if (!c->isEnabled()) continue;
        if (auto* g = dynamic_cast<Graphic*>(c.get())) graphic = graphic ? graphic : g;
        else if (auto* m = dynamic_cast<Mask*>(c.get())) mask = m;
        else if (auto* canvas = dynamic_cast<Canvas*>(c.get())) {
            bool isNested = around.layer >= 0, isLayer = !isNested || canvas->order != 0;
            if (isNested) mNested.push_back({canvas, isLayer});
            if (isLayer) around.layer = startLayer(object, canvas, around.layer);
        }
        else if (auto* group = dynamic_cast<CanvasGroup*>(c.get())) {
            groups.push_back({group, around.group, 1, true});
            around.group = int(groups.size()) - 1;
        }
    }
    if (graphic && around.layer < 0) around.layer = startLayer(object, nullptr, -1);
    if (graphic && (!mask || mask->showsItself)) mLayers[std::size_t(around.layer)].elements.push_back({graphic, around.group, around.shape});
    if (mask) {
        shapes.push_back({mask, graphic, around.shape});
        around.shape = int(shapes.size()) - 1;
    }
    for (std::size_t i = 0; i < object.childCount(); ++i) collect(object.child(i), around);
}

void DrawOrder::sort() {
    overScreen.clear();
    inSpace.clear();
    for (auto& layer : mLayers) {              // those around come first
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

void DrawOrder::sortByDistance(const Camera& camera) {
    Vector3 ahead = camera.transform().worldRotation() * Vector3(0, 0, 1), eye = camera.transform().worldPosition();
    for (auto* layer : inSpace) layer->distance = dot(layer->object->transform.worldPosition() - eye, ahead);
    std::sort(inSpace.begin(), inSpace.end(), [](auto* a, auto* b) {
        int rank = compare(a->rank, b->rank);
        if (rank) return rank < 0;
        return a->distance != b->distance ? a->distance > b->distance : a < b;           // as they stand in the hierarchy
    });
}

}
