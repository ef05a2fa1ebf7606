#include "engine/screen/Screen.h"
#include "engine/core/World.h"
#include "engine/screen/Batches.h"
#include "engine/screen/CachedPicture.h"
#include "engine/screen/Camera.h"
#include "engine/screen/DarkBars.h"
#include "engine/screen/DrawOrder.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Layout.h"
#include "engine/screen/PuppetPaint.h"
#include "engine/screen/SoftwareFrames.h"
#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {
namespace {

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

// True if the element is turned towards the camera. This is only possible in space, and not in a canvas.
bool turnsTo(const Camera* camera, const DrawOrder::Layer& layer, const Graphic& graphic) {
    return graphic.facesCamera && camera && !camera->isFlat && !layer.canvas;
}
bool isInSpace(const DrawOrder::Layer& layer) { return !layer.canvas || layer.canvas->kind == CanvasKind::World; }

// True for flat things on the ground, such as the ring under a figure. They cast no shadow.
bool liesOnGround(const Graphic& graphic) { return std::abs((graphic.transform().worldRotation() * Vector3(0, 0, 1)).y) > 0.99f; }

// Returns a factor that moves an element a little towards the camera, and makes the element smaller by as much. The element then looks the
// same, but doesn't intersect the ground and the wall behind it.
float nearer(Vector3 offset) { return std::max(0.5f, 1 - 0.4f / std::max(0.01f, offset.length())); }

Matrix matrixFor(const Camera* camera, const DrawOrder::Layer& layer, const Graphic& graphic) {
    auto& t = graphic.transform();
    if (!camera || camera->isFlat || !isInSpace(layer)) return t.toWorld();
    Vector3 eye = camera->transform().worldPosition();
    if (layer.canvas) {
        float part = nearer(layer.object->transform.worldPosition() - eye);
        return Matrix::compose(eye * (1 - part), {}, {part, part, part}) * t.toWorld();
    }
    if (!turnsTo(camera, layer, graphic)) return t.toWorld();
    Vector3 ahead = camera->transform().worldRotation() * Vector3(0, 0, 1), offset = t.worldPosition() - eye;
    float part = nearer(offset);
    return Matrix::compose(eye + offset * part, Quaternion::look({ahead.x, 0, ahead.z}), t.worldScale() * part);
}

// Returns the point where the line from the camera through a point of the screen meets a plane, in the plane's coordinates.
std::optional<Vector2> onPlane(const Matrix& plane, const Camera* camera, Vector2 point) {
    auto inverse = plane.inverse();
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

Screen::Screen(World& world)
    : mWorld(world), mOrder(std::make_unique<DrawOrder>()), mBatches(std::make_unique<Batches>()), mOverScreen(std::make_unique<Batches>()),
      mSoftware(std::make_unique<SoftwareFrames>(*this)) {
    world.at(Phase::Layout, [this](float) {
        placeCanvases();
        arrangeAll(mWorld);
    });
}
Screen::~Screen() = default;

// Moves the canvases of kind Camera to their place in front of their camera, which may have moved.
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
    auto local = onPlane(plane.transform.toWorld(), camera.get(), point);
    return local ? std::optional(plane.transform.toWorld(*local)) : std::nullopt;
}

std::optional<Vector2> Screen::toScreen(const Object& object, Vector3 point) const {
    auto canvas = outermostCanvas(object);
    if (canvas && canvas->kind == CanvasKind::Screen) return point.xy();
    auto camera = cameraOf(object);
    auto seen = camera ? camera->toScreen(point) : std::nullopt;
    return seen ? std::optional(seen->xy()) : std::nullopt;
}

// ---- finding the elements under a touch

std::vector<Ref<Graphic>> Screen::at(Vector2 point) const {
    auto& order = this->order();
    std::vector<Ref<Graphic>> hits;

    auto isIn = [&](const DrawOrder::Shape& shape, const Camera* camera) {
        auto local = onPlane(shape.mask->transform().toWorld(), camera, point);
        return local && (shape.graphic ? shape.graphic->isAt(*local) : shape.mask->transform().rectangle().contains(*local));
    };
    auto collectHits = [&](const DrawOrder::Layer& layer, const Camera* camera) {
        for (auto e = layer.elements.rbegin(); e != layer.elements.rend(); ++e) {
            if (!e->graphic->isTouchable) continue;
            if (e->group >= 0 && !order.groups[std::size_t(e->group)].blocksTouches) continue;
            auto local = onPlane(matrixFor(camera, layer, *e->graphic), camera, point);
            if (!local || !e->graphic->isAt(*local)) continue;
            bool isShown = true;
            for (int s = e->shape; s >= 0 && isShown; s = order.shapes[std::size_t(s)].above)
                isShown = isIn(order.shapes[std::size_t(s)], camera);
            if (isShown) hits.push_back(e->graphic);
        }
    };
    for (auto layer = order.overScreen.rbegin(); layer != order.overScreen.rend(); ++layer) collectHits(**layer, nullptr);

    for (auto camera = order.cameras.rbegin(); camera != order.cameras.rend(); ++camera) {
        auto& c = **camera;
        Vector2 part{point.x / mSize.x, point.y / mSize.y};
        if (c.surface() || !c.viewport.contains(part)) continue;
        mOrder->sortByDistance(c);
        for (auto layer = order.inSpace.rbegin(); layer != order.inSpace.rend(); ++layer)
            if (isBelow(*(*layer)->object, c.stage.get())) collectHits(**layer, &c);
    }
    return hits;
}

// ---- drawing

Matrix Screen::toClip() const {
    Matrix toClip;
    toClip.m[0] = 2 / mSize.x;
    toClip.m[5] = 2 / mSize.y;
    toClip.m[10] = 0;                          // ignores the z coordinate, so that nothing is too near or too far to be visible
    toClip.m[12] = toClip.m[13] = -1;
    return toClip;
}

void Screen::drawElements(const Camera* camera, Batches& batches) {
    auto& order = *mOrder;
    auto* stage = camera ? camera->stage.get() : nullptr;
    auto* surroundings = camera ? order.surroundingsOf(*camera) : nullptr;
    std::vector<int> clipShapes;               // the shapes that elements are currently clipped to, outermost first
    auto clipTo = [&](int shape) {
        std::vector<int> wanted;
        for (int s = shape; s >= 0; s = order.shapes[std::size_t(s)].above) wanted.insert(wanted.begin(), s);
        std::size_t same = 0;
        while (same < wanted.size() && same < clipShapes.size() && wanted[same] == clipShapes[same]) ++same;
        for (; clipShapes.size() > same; clipShapes.pop_back()) batches.leaveShape();
        for (; clipShapes.size() < wanted.size(); clipShapes.push_back(wanted[clipShapes.size()])) {
            auto& next = order.shapes[std::size_t(wanted[clipShapes.size()])];
            auto& t = next.mask->transform();
            batches.beginShape();
            batches.element(t.toWorld(), 1);
            auto& whitePixel = batches.whitePixel();
            if (next.graphic) next.graphic->draw(batches);
            else batches.picture(*whitePixel.texture, t.rectangle(), whitePixel.from, whitePixel.to, {});
            batches.endShape();
        }
    };
    auto* cover = camera ? nullptr : order.cover();
    for (auto* layer : camera ? order.inSpace : order.overScreen) {
        if (layer == cover) cover = nullptr;
        if (cover || !isBelow(*layer->object, stage)) continue;
        auto tintAt = [&](const Object& object) {
            return surroundings && isInSpace(*layer) ? surroundings->tintAt(object.transform.worldPosition(), *camera) : Tint{};
        };
        Tint ofCanvas = layer->canvas ? tintAt(*layer->object) : Tint{};
        for (auto& e : layer->elements) {
            float alpha = e.group < 0 ? 1 : order.groups[std::size_t(e.group)].alpha;
            if (alpha <= 0 || (camera && camera->seesOnlyDepth() && liesOnGround(*e.graphic))) continue;
            clipTo(e.shape);
            Tint tint = layer->canvas ? ofCanvas : tintAt(e.graphic->object());
            if (e.graphic->shinesAtNight) {
                alpha *= tint.lamps;
                tint.light = {};
            }
            batches.element(matrixFor(camera, *layer, *e.graphic), alpha, tint, turnsTo(camera, *layer, *e.graphic));
            bool isFine = guarded("drawing", [&] { e.graphic->draw(batches); });
            if (!isFine) e.graphic->setEnabled(false);         // hides an element that failed, because it would fail again in every frame
        }
    }
    clipTo(-1);
}

void Screen::collectOverScreen() {
    mOverScreen->begin(toClip(), nullptr);
    drawElements(nullptr, *mOverScreen);
}

Screen::PixelArea Screen::pixelAreaOf(const Camera& camera, const gpu::Surface& in) {
    auto view = camera.surface() ? Rectangle{{0, 0}, {1, 1}} : camera.viewport;         // a camera always fills its own picture
    auto pixel = [](float part, int whole) { return int(std::lround(part * float(whole))); };
    int left = pixel(view.min.x, in.width()), bottom = pixel(view.min.y, in.height());
    return {left, bottom, pixel(view.max().x, in.width()) - left, pixel(view.max().y, in.height()) - bottom};
}

void Screen::drawCamera(Camera& camera, gpu::Surface& into, const Parts& parts) {
    auto [left, bottom, width, height] = pixelAreaOf(camera, into);
    if (width <= 0 || height <= 0) return;
    auto* surroundings = mOrder->surroundingsOf(camera);
    if (surroundings && !camera.seesOnlyDepth()) guarded("drawing", [&] { surroundings->prepare(camera); });
    mOrder->sortByDistance(camera);
    mBatches->begin(camera.toClip(), &camera, surroundings);
    drawElements(&camera, *mBatches);          // must come before drawInto(), because elements can draw into their own surfaces
    gpu::drawInto(&into);
    gpu::viewport(left, bottom, width, height);
    if (camera.background.a > 0) gpu::clear(camera.background); else gpu::clearDepth();
    if (surroundings) guarded("drawing", [&] { surroundings->draw(camera); });
    mBatches->finish(parts);
    gpu::viewport(0, 0, into.width(), into.height());
}

void Screen::draw(Camera& camera) {
    auto surface = camera.surface();
    if (!surface || !gpu::isReady()) return;
    for (auto* canvas : order().canvases)                      // canvases in front of the camera get the size of its view
        if (canvas->kind == CanvasKind::Camera && cameraOf(canvas->object()).get() == &camera) canvas->place();
    gpu::drawInto(surface.get());
    gpu::viewport(0, 0, surface->width(), surface->height());
    gpu::clear({0, 0, 0, 0});
    drawCamera(camera, *surface, {everywhere});
    surface->finish();
}

void Screen::invalidate() { mSoftware->invalidateWindow(); }

bool Screen::drawWindow(int bar) {
    int samples = gpu::samples();
    if (!mPicture || mSession != gpu::session() || mPicture->width() != mWidth || mPicture->height() != mHeight
        || std::exchange(mSamples, samples) != samples) {
        mPicture = std::make_unique<gpu::Surface>(mWidth, mHeight, gpu::Format::Colour, samples);
        invalidate();
    }
    {
        CachedPicture::FrameBudget budget;
        draw(*mPicture);
    }
    auto missing = mSoftware->missingInWindow(mWidth, mHeight);
    if (bar && missing == Parts{everywhere}) {
        gpu::drawInto(nullptr);
        gpu::viewport(0, 0, mWidth, mHeight + 2 * bar);
        gpu::clear(darkBarColour);
    }
    gpu::viewport(0, 0, mWidth, mHeight);
    for (auto& part : missing) {
        gpu::drawOnlyIn(part);
        mPicture->copyToWindow(bar);
    }
    return !missing.empty();
}

void Screen::draw(gpu::Surface& into) {
    if (!gpu::isReady()) return;
    // Keeps the picture of the previous page until there is something new to draw.
    if (mLastDrawing && mLastDrawing == into.drawingId() && order().isEmpty()) return gpu::frameDone();
    if (std::exchange(mSession, gpu::session()) != gpu::session()) mSoftware = std::make_unique<SoftwareFrames>(*this);
    placeCanvases();
    auto cameras = order().cameras;
    for (auto* camera : cameras) if (camera->surface()) draw(*camera);
    auto* cover = mOrder->cover();
    auto shownCameras = cover ? std::vector<Camera*>() : mOrder->visibleCameras();
    if (!cover) CachedPicture::stopPreloading();
    if (CachedPicture::isPreloading()) loadPicturesBehind(*cover->canvas);

    if (!mSoftware->draw(shownCameras, into)) {
        collectOverScreen();
        gpu::drawInto(&into);
        gpu::viewport(0, 0, into.width(), into.height());
        gpu::clear({0, 0, 0, 1});
        for (auto* camera : shownCameras) drawCamera(*camera, into, {everywhere});
        mOverScreen->finish();
    }
    if (!cover && !mSoftware->isViewGrowing()) loadPicturesOfNextView();
    CachedPicture::frameDone();
    forgetOldPictures();
    gpu::frameDone();
    into.finish();
    mLastDrawing = into.drawingId();
}

// ---- views that will appear soon

// Goes through the page behind the canvas without showing it.
void Screen::loadPicturesBehind(Canvas& canvas) {
    canvas.hidesEverythingBehind = false;
    auto cameras = mOrder->cover() ? std::vector<Camera*>() : mOrder->visibleCameras();    // empty if another canvas hides the page
    {
        CachedPicture::LoadingBudget budget;
        collectOverScreen();
        for (auto* camera : cameras) {
            mBatches->begin(camera->toClip(), camera);
            drawElements(camera, *mBatches);
        }
    }
    bool areAllLoaded = !CachedPicture::isPreloading();        // no picture was loaded in this frame, so there is time for the shadows
    for (auto* camera : cameras)
        if (auto* surroundings = areAllLoaded ? mOrder->surroundingsOf(*camera) : nullptr)
            guarded("drawing", [&] { surroundings->prepare(*camera); });
    canvas.hidesEverythingBehind = true;
}

void Screen::prepare(Ref<Camera> next) {
    mNextView = next;
    mPreparedAt = 0;
}

void Screen::loadPicturesOfNextView() {
    constexpr double secondsUntilAgain = 1;    // pictures that aren't drawn for some seconds are evicted
    double now = mWorld.host.clock.realNow();
    if (!mNextView || !mNextView->stage || (mPreparedAt > 0 && now < mPreparedAt + secondsUntilAgain)) return;
    {
        CachedPicture::LoadingBudget budget;
        mBatches->begin(mNextView->toClip(), mNextView.get());
        drawHidden(*mNextView->stage);
    }
    mPreparedAt = CachedPicture::isPreloading() ? 0 : now;
    CachedPicture::stopPreloading();
}

void Screen::drawHidden(const Object& object) {
    if (auto graphic = object.get<Graphic>()) {
        mBatches->element(object.transform.toWorld(), 1);
        guarded("drawing", [&] { graphic->draw(*mBatches); });
    }
    for (auto& child : object.children()) if (child->isSwitchedOn()) drawHidden(*child);
}

Pixels Screen::picture() {
    if (!gpu::isReady()) throw std::logic_error("Screen::picture() needs an open window, which can be hidden");
    gpu::Surface surface(mWidth, mHeight);
    draw(surface);
    return {mWidth, mHeight, surface.pixels()};
}

}
