#include "engine/screen/Screen.h"
#include "engine/core/World.h"
#include "engine/screen/Batches.h"
#include "engine/screen/Camera.h"
#include "engine/screen/DrawOrder.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Layout.h"
#include <algorithm>
#include <cmath>

namespace engine {
namespace {

bool isBelow(const Object& object, const Object* stage) {
    if (!stage) return true;
    for (Ref<Object> o = const_cast<Object*>(&object); o; o = o->parent()) if (o.get() == stage) return true;
    return false;
}

Ref<Canvas> outermostCanvas(const Object& object) {
    Ref<Canvas> canvas = object.findAbove<Canvas>();
    while (canvas) {
        auto above = canvas->object().parent();
        auto next = above ? above->findAbove<Canvas>() : nullptr;
        if (!next) break;
        canvas = next;
    }
    return canvas;
}

// Where the line from the camera through a point of the screen meets an object's plane, in the object's coordinates.
std::optional<Vector2> onPlane(const Transform& plane, const Camera* camera, Vector2 point) {
    auto inverse = plane.toWorld().inverse();
    Vector3 near = inverse.point(camera ? camera->toWorld(point, camera->nearest) : Vector3(point, -1));
    Vector3 far = inverse.point(camera ? camera->toWorld(point, camera->farthest) : Vector3(point, 1));
    float depth = far.z - near.z;
    if (depth == 0) return std::nullopt;
    float part = -near.z / depth;
    if (camera && (part < 0 || part > 1)) return std::nullopt;
    return (near + (far - near) * part).xy();
}

}

Screen& screen() { return World::current().part<Screen>(); }

Screen::Screen(World& world) : mWorld(world), mOrder(std::make_unique<DrawOrder>()), mBatches(std::make_unique<Batches>()) {
    world.at(Phase::Layout, [this](float) {
        placeCanvases();
        arrangeAll(mWorld);
    });
}
Screen::~Screen() = default;

// Those in front of cameras go with them.
void Screen::placeCanvases() const {
    for (auto* canvas : order().canvases) if (canvas->kind == CanvasKind::Camera) canvas->place();
}

const DrawOrder& Screen::order() const {
    mOrder->refresh(mWorld);
    return *mOrder;
}

void Screen::setPixels(int width, int height) {
    if (width <= 0 || height <= 0 || (width == mWidth && height == mHeight)) return;
    mWidth = width;
    mHeight = height;
    mSize = {Screen::height * float(width) / float(height), Screen::height};
    for (auto* canvas : order().canvases) canvas->place();
    OnResized();
}

// ---- cameras

Ref<Camera> Screen::mainCamera() const {
    for (auto* c : order().cameras) if (!c->surface()) return c;
    return nullptr;
}

Ref<Camera> Screen::cameraOf(const Object& object) const {
    auto canvas = outermostCanvas(object);
    if (canvas && canvas->kind == CanvasKind::Screen) return nullptr;
    if (canvas && canvas->kind == CanvasKind::Camera && canvas->camera) return canvas->camera;
    for (auto* c : order().cameras) if (c->stage && isBelow(object, c->stage.get())) return c;
    return mainCamera();
}

std::optional<Vector3> Screen::toWorld(const Object& plane, Vector2 point) const {
    auto canvas = outermostCanvas(plane);
    if (canvas && canvas->kind == CanvasKind::Screen) return Vector3(point, plane.transform.worldPosition().z);
    auto camera = cameraOf(plane);
    if (!camera) return std::nullopt;
    auto local = onPlane(plane.transform, camera.get(), point);
    return local ? std::optional(plane.transform.toWorld(*local)) : std::nullopt;
}

std::optional<Vector2> Screen::toScreen(const Object& object, Vector3 point) const {
    auto canvas = outermostCanvas(object);
    if (canvas && canvas->kind == CanvasKind::Screen) return point.xy();
    auto camera = cameraOf(object);
    auto seen = camera ? camera->toScreen(point) : std::nullopt;
    return seen ? std::optional(seen->xy()) : std::nullopt;
}

// ---- touches

std::vector<Ref<Graphic>> Screen::at(Vector2 point) const {
    auto& order = this->order();
    std::vector<Ref<Graphic>> met;

    auto isIn = [&](const DrawOrder::Shape& shape, const Camera* camera) {
        auto local = onPlane(shape.mask->transform(), camera, point);
        return local && (shape.graphic ? shape.graphic->isAt(*local) : shape.mask->transform().rectangle().contains(*local));
    };
    auto look = [&](const DrawOrder::Layer& layer, const Camera* camera) {
        for (auto e = layer.elements.rbegin(); e != layer.elements.rend(); ++e) {
            if (!e->graphic->isTouchable) continue;
            if (e->group >= 0 && !order.groups[std::size_t(e->group)].blocksTouches) continue;
            auto local = onPlane(e->graphic->transform(), camera, point);
            if (!local || !e->graphic->isAt(*local)) continue;
            bool isShown = true;
            for (int s = e->shape; s >= 0 && isShown; s = order.shapes[std::size_t(s)].above) isShown = isIn(order.shapes[std::size_t(s)], camera);
            if (isShown) met.push_back(e->graphic);
        }
    };
    for (auto layer = order.overScreen.rbegin(); layer != order.overScreen.rend(); ++layer) look(**layer, nullptr);

    for (auto camera = order.cameras.rbegin(); camera != order.cameras.rend(); ++camera) {
        auto& c = **camera;
        Vector2 part{point.x / mSize.x, point.y / mSize.y};
        if (c.surface() || !c.viewport.contains(part)) continue;
        mOrder->sortByDistance(c);
        for (auto layer = order.inSpace.rbegin(); layer != order.inSpace.rend(); ++layer)
            if (isBelow(*(*layer)->object, c.stage.get())) look(**layer, &c);
    }
    return met;
}

// ---- drawing

void Screen::drawElements(const Object* stage, bool isInSpace) {
    auto& order = *mOrder;
    std::vector<int> within;                   // the shapes that hold now, outermost first
    auto enter = [&](int shape) {
        std::vector<int> wanted;
        for (int s = shape; s >= 0; s = order.shapes[std::size_t(s)].above) wanted.insert(wanted.begin(), s);
        std::size_t same = 0;
        while (same < wanted.size() && same < within.size() && wanted[same] == within[same]) ++same;
        for (; within.size() > same; within.pop_back()) mBatches->leaveShape();
        for (; within.size() < wanted.size(); within.push_back(wanted[within.size()])) {
            auto& next = order.shapes[std::size_t(wanted[within.size()])];
            auto& t = next.mask->transform();
            mBatches->beginShape();
            mBatches->element(t.toWorld(), 1);
            auto& plain = mBatches->plain();
            if (next.graphic) next.graphic->draw(*mBatches);
            else mBatches->picture(*plain.texture, t.rectangle(), plain.from, plain.to, {});
            mBatches->endShape();
        }
    };
    auto* cover = isInSpace ? nullptr : order.cover();
    for (auto* layer : isInSpace ? order.inSpace : order.overScreen) {
        if (layer == cover) cover = nullptr;
        if (cover || !isBelow(*layer->object, stage)) continue;
        for (auto& e : layer->elements) {
            float alpha = e.group < 0 ? 1 : order.groups[std::size_t(e.group)].alpha;
            if (alpha <= 0) continue;
            enter(e.shape);
            mBatches->element(e.graphic->transform().toWorld(), alpha);
            bool isFine = guarded("drawing", [&] { e.graphic->draw(*mBatches); });
            if (!isFine) e.graphic->setEnabled(false);         // or it would fail in every frame
        }
    }
    enter(-1);
}

void Screen::drawCamera(Camera& camera, int width, int height) {
    auto& view = camera.viewport;
    auto pixel = [](float part, int whole) { return int(std::lround(part * float(whole))); };
    int left = pixel(view.min.x, width), bottom = pixel(view.min.y, height);
    int right = pixel(view.max().x, width), top = pixel(view.max().y, height);
    if (right <= left || top <= bottom) return;
    gpu::viewport(left, bottom, right - left, top - bottom);
    if (camera.background.a > 0) gpu::clear(camera.background); else gpu::clearDepth();
    mOrder->sortByDistance(camera);
    mBatches->begin(camera.toClip(), &camera);
    drawElements(camera.stage.get(), true);
    mBatches->finish();
}

void Screen::draw(Camera& camera) {
    auto surface = camera.surface();
    if (!surface || !gpu::isReady()) return;
    order();
    gpu::drawInto(surface.get());
    gpu::viewport(0, 0, surface->width(), surface->height());
    gpu::clear({0, 0, 0, 0});
    drawCamera(camera, surface->width(), surface->height());
    surface->finish();
}

// A chip has time for smooth edges.
void Screen::drawWindow() {
    if (gpu::isSoftware()) return draw(nullptr);
    if (!mSmooth || mSmooth->width() != mWidth || mSmooth->height() != mHeight) mSmooth = std::make_unique<gpu::Surface>(mWidth, mHeight);
    draw(mSmooth.get());
    mSmooth->copyToWindow();
}

void Screen::draw(gpu::Surface* into) {
    if (!gpu::isReady()) return;
    placeCanvases();
    auto cameras = order().cameras;
    for (auto* camera : cameras) if (camera->surface()) draw(*camera);

    int width = into ? into->width() : mWidth, height = into ? into->height() : mHeight;
    gpu::drawInto(into);
    gpu::viewport(0, 0, width, height);
    gpu::clear({0, 0, 0, 1});
    if (!mOrder->cover()) for (auto* camera : cameras) if (!camera->surface()) drawCamera(*camera, width, height);

    gpu::viewport(0, 0, width, height);
    Matrix toClip;
    toClip.m[0] = 2 / mSize.x;
    toClip.m[5] = 2 / mSize.y;
    toClip.m[10] = 0;                          // nothing is too near or too far
    toClip.m[12] = toClip.m[13] = -1;
    mBatches->begin(toClip, nullptr);
    drawElements(nullptr, false);
    mBatches->finish();
    if (into) into->finish();
}

Pixels Screen::picture() {
    if (!gpu::isReady()) throw std::logic_error("a picture needs a window, if only a hidden one");
    gpu::Surface surface(mWidth, mHeight);
    draw(&surface);
    return {mWidth, mHeight, surface.pixels()};
}

}
