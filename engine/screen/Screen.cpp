#include "engine/screen/Screen.h"
#include "engine/core/World.h"
#include "engine/screen/Batches.h"
#include "engine/screen/CachedPicture.h"
#include "engine/screen/Camera.h"
#include "engine/screen/DrawOrder.h"
#include "engine/screen/FrameRate.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Layout.h"
#include "engine/screen/PuppetPaint.h"
#include <algorithm>
#include <cmath>
#include <span>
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

// The area of a camera in pixels. It can extend beyond the picture.
struct PixelArea { int left, bottom, width, height; };
PixelArea pixelAreaOf(const Camera& camera, const gpu::Surface& in) {
    auto view = camera.surface() ? Rectangle{{0, 0}, {1, 1}} : camera.viewport;         // a camera always fills its own picture
    auto pixel = [](float part, int whole) { return int(std::lround(part * float(whole))); };
    int left = pixel(view.min.x, in.width()), bottom = pixel(view.min.y, in.height());
    return {left, bottom, pixel(view.max().x, in.width()) - left, pixel(view.max().y, in.height()) - bottom};
}

// Returns the transformation from a camera's area to the whole picture, in clip coordinates.
Matrix toWhole(const PixelArea& p, const gpu::Surface& in) {
    Vector2 part{float(p.width) / float(in.width()), float(p.height) / float(in.height())};
    Vector2 corner{float(p.left) / float(in.width()), float(p.bottom) / float(in.height())};
    return Matrix::compose(Vector3(corner * 2 + part - Vector2{1, 1}, 0), {}, {part.x, part.y, 1});
}

// Lets two caches use the same surface. The view behind the elements is only cached while the view stands still. The elements over the
// screen only have their own layer while the view moves. `isNew`: the view has begun to move, so the whole layer has to be drawn.
void shareSurface(FrameCache& behind, FrameCache& over, bool hasLayer, bool isNew, Parts& changesOver) {
    if (isNew) {
        over.layer = std::move(behind.picture);
        over.picture.reset();
        behind.cachedCount = over.cachedCount = 0;
        changesOver = {everywhere};            // draws the whole layer, because the surface still contains something else
    }
    if (hasLayer || !over.layer) return;
    behind.picture = std::move(over.layer);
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
      mSpaceCache(std::make_unique<FrameCache>()), mScreenCache(std::make_unique<FrameCache>()) {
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

// A window has several buffers, which it shows in turn. Each buffer keeps its old content, so the changes of up to this many frames are
// missing there.
constexpr std::size_t windowBuffers = 4;
constexpr Colour barColour{0.14f, 0.09f, 0.2f, 1};             // colour of the bars above and below the screen: like ink

void Screen::invalidate() { mSpaceCache->recentChanges.clear(); }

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
    Parts missing;
    for (auto& parts : mSpaceCache->recentChanges) missing.insert(missing.end(), parts.begin(), parts.end());
    bool isAnew = mSpaceCache->recentChanges.size() < windowBuffers;
    missing = isAnew ? Parts{everywhere} : merged(missing, mWidth, mHeight);
    if (isAnew && bar) {
        gpu::drawInto(nullptr);
        gpu::viewport(0, 0, mWidth, mHeight + 2 * bar);
        gpu::clear(barColour);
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
    long lastDrawing = std::exchange(mReusableDrawing, 0);
    bool hasLastFrame = lastDrawing && lastDrawing == into.drawingId();
    if (std::exchange(mSession, gpu::session()) != gpu::session()) {
        for (auto* cache : {mSpaceCache.get(), mScreenCache.get()}) *cache = {};
        mCoarse.reset();
        mGrowing.reset();
    }
    placeCanvases();
    auto cameras = order().cameras;
    for (auto* camera : cameras) if (camera->surface()) draw(*camera);
    auto shownCameras = mOrder->cover() ? std::vector<Camera*>() : mOrder->visibleCameras();
    auto toClip = this->toClip();
    auto* cover = mOrder->cover();
    if (!cover) CachedPicture::stopPreloading();
    if (CachedPicture::isPreloading()) {       // goes through the page behind the canvas without showing it, to load its pictures
        cover->canvas->hidesEverythingBehind = false;
        auto hiddenCameras = mOrder->cover() ? std::vector<Camera*>() : mOrder->visibleCameras(); // empty if another canvas hides the page
        {
            CachedPicture::LoadingBudget budget;
            mOverScreen->begin(toClip, nullptr);
            drawElements(nullptr, *mOverScreen);
            for (auto* camera : hiddenCameras) {
                mBatches->begin(camera->toClip(), camera);
                drawElements(camera, *mBatches);
            }
        }
        bool areAllLoaded = !CachedPicture::isPreloading();    // no picture was loaded in this frame, so there is time for the shadows
        for (auto* camera : hiddenCameras)
            if (auto* surroundings = areAllLoaded ? mOrder->surroundingsOf(*camera) : nullptr)
                guarded("drawing", [&] { surroundings->prepare(*camera); });
        cover->canvas->hidesEverythingBehind = true;
    }
    bool drawsOnlyChanges = gpu::isSoftware() && !into.isSmoothed() && (shownCameras.empty() || shownCameras.front()->fillsScreen());
    auto* growing = drawsOnlyChanges ? growingView(shownCameras) : nullptr;
    if (growing) {
        drawInFullSize(*growing, lastDrawing, into.width(), into.height());
    } else if (mGrowing) {
        // If the view has just stopped growing, and fills the screen now, only its changes have to be drawn.
        if (drawsOnlyChanges && lastDrawing == mGrowing->drawingId() && mSharpened.min.y <= -1 && mGrowing->width() == into.width()
            && mGrowing->height() == into.height()) {
            gpu::drawInto(&into);
            gpu::viewport(0, 0, into.width(), into.height());
            into.copyFrom(*mGrowing);
            hasLastFrame = true;
        }
        if (!mNextView) mGrowing.reset();
    }
    mOverScreen->begin(toClip, nullptr);
    drawElements(nullptr, *mOverScreen);

    if (growing) {
        showGrowing(shownCameras, into);
    } else if (drawsOnlyChanges) {
        drawChanges(shownCameras, into, hasLastFrame);
    } else {
        invalidate();
        gpu::drawInto(&into);
        gpu::viewport(0, 0, into.width(), into.height());
        gpu::clear({0, 0, 0, 1});
        for (auto* camera : shownCameras) drawCamera(*camera, into, {everywhere});
        gpu::drawInto(&into);
        gpu::viewport(0, 0, into.width(), into.height());
        mOverScreen->finish();
    }
    if (!cover && !growing) loadPicturesOfNextView();
    CachedPicture::frameDone();
    forgetOldPictures();
    gpu::frameDone();
    into.finish();
    mLastDrawing = into.drawingId();
}

// Draws only what has changed, as far as the surface still contains the last frame.
void Screen::drawChanges(const std::vector<Camera*>& cameras, gpu::Surface& into, bool hasLastFrame) {
    auto* camera = cameras.empty() ? nullptr : cameras.front();
    bool isOneView = cameras.size() < 2;       // with several cameras, everything is drawn again in each frame
    constexpr Colour black{0, 0, 0, 1};
    Batches::Background background{[=](auto&) { gpu::clear(black); }, 0, true};
    Matrix toClip;
    if (camera) {
        auto* surroundings = mOrder->surroundingsOf(*camera);
        if (surroundings) guarded("drawing", [&] { surroundings->prepare(*camera); });
        mOrder->sortByDistance(*camera);
        toClip = toWhole(pixelAreaOf(*camera, into), into) * camera->toClip();
        background.hash = hashWith(hashWith(std::size_t(surroundings ? surroundings->version() : 0), toClip), camera->background);
        background.isCheap = !surroundings;
        background.draw = [=](gpu::Surface& target) {
            auto place = pixelAreaOf(*camera, target);
            gpu::clear(camera->background.a > 0 ? camera->background : black);
            gpu::fitInto(place.left, place.bottom, place.width, place.height);
            if (surroundings) guarded("drawing", [&] { surroundings->draw(*camera); });
            gpu::fitInto(0, 0, target.width(), target.height());
        };
    }
    // Caches from a surface of another size can't be used, for example after the window was resized, or after a small picture was drawn.
    for (auto* cache : {mSpaceCache.get(), mScreenCache.get()})
        if (cache->picture && (cache->picture->width() != into.width() || cache->picture->height() != into.height()))
            cache->cachedCount = 0;
    mBatches->begin(toClip, camera, !background.isCheap);
    if (camera) drawElements(camera, *mBatches);

    std::size_t lastHash = mSpaceCache->hashes.empty() ? 0 : mSpaceCache->hashes[0];
    auto parts = mBatches->changes(background, *mSpaceCache);
    mSpaceCache->changes += !isOneView;
    Batches::Background view{[](auto&) {}, std::size_t(mSpaceCache->changes), true};  // what the cameras show; it is drawn separately
    auto changesOver = mOverScreen->changes(view, *mScreenCache);
    parts.insert(parts.end(), changesOver.begin(), changesOver.end());
    // While the view moves, the elements over the screen are drawn into their own layer. So only those that change are drawn in each frame.
    constexpr int framesUntilLayer = 3;
    auto& moving = mScreenCache->movingFrames;
    moving = lastHash == background.hash ? 0 : moving + 1;
    bool hasLayer = moving >= framesUntilLayer;
    shareSurface(*mSpaceCache, *mScreenCache, hasLayer, moving == framesUntilLayer, changesOver);
    if (hasLayer) mOverScreen->drawLayer(changesOver, *mScreenCache, into.width(), into.height());
    if (!mScreenCache->cachedCount) mBatches->fillCache(background, into.width(), into.height(), *mSpaceCache);
    // If this cache is filled in this frame, everything has to be drawn, and not only what has changed.
    bool isDue = mScreenCache->dueCount;
    bool wasCoarse = mIsCoarse, isGrowing = &into == mGrowing.get();
    mIsCoarse = hasLayer && isOneView && !isDue && !background.isCheap && !mSpaceCache->cachedCount && mWorld.part<FrameRate>().isSlow()
        && !mOverScreen->notHidden({everywhere}).empty();
    bool drawsParts = hasLastFrame && isOneView && !isDue && !wasCoarse && lastHash == background.hash;
    if (isGrowing && drawsParts) {             // see sharpenGrowing()
        float sharpBefore = mSharpened.max().y;
        for (auto& part : parts) {
            float bottom = std::max(part.min.y, sharpBefore);
            part = {{part.min.x, bottom}, {part.size.x, part.max().y - bottom}};
        }
        parts.push_back(mSharpened);
    }
    parts = drawsParts ? merged(parts, into.width(), into.height()) : Parts{everywhere};
    bool isFirstOfGrowing = isGrowing && !hasLastFrame && mSharpened.min.y >= 1;
    auto& changed = mSpaceCache->recentChanges;
    changed.insert(changed.begin(), parts);
    if (changed.size() > windowBuffers) changed.pop_back();

    gpu::drawInto(&into);
    gpu::viewport(0, 0, into.width(), into.height());
    if (!hasLastFrame) gpu::clear(black);
    if (isFirstOfGrowing) drawCoarsely(background.draw, into, 0.25f);
    else if (mIsCoarse) drawCoarsely(background.draw, into, 0.75f);
    else if (!mScreenCache->cachedCount)
        mBatches->draw(background, into, *mSpaceCache, isDue || !isOneView ? parts : mOverScreen->notHidden(parts));
    if (!isOneView) drawOthers(cameras, into);
    if (!hasLayer) mOverScreen->draw(view, into, *mScreenCache, parts);
    gpu::drawOnlyIn(everywhere);
    if (hasLayer) mBatches->showLayer(*mScreenCache);
    if (isOneView) mReusableDrawing = into.drawingId();
}

// ---- growing views

// Call it once in each frame, because it compares the view with that of the last frame.
Camera* Screen::growingView(const std::vector<Camera*>& cameras) {
    auto* view = cameras.size() == 2 ? cameras.back() : nullptr;
    float width = view ? view->viewport.size.x : 0;
    bool isGrowing = width > std::exchange(mGrownTo, width);
    constexpr float tolerance = 1e-3f;
    bool hasShapeOfScreen = view && std::abs(width - view->viewport.size.y) < tolerance;
    return isGrowing && hasShapeOfScreen && view->background.a >= 1 && !mOrder->surroundingsOf(*view) ? view : nullptr;
}

// Draws the view as if it already filled the screen. So its pictures are loaded only once, in their final size, and later frames only draw
// what changes in the view.
void Screen::drawInFullSize(Camera& camera, long lastDrawing, int width, int height) {
    if (!mGrowing || mGrowing->width() != width || mGrowing->height() != height)
        mGrowing = std::make_unique<gpu::Surface>(width, height, gpu::Format::Colour, 1);
    bool hasLastFrame = lastDrawing && lastDrawing == mGrowing->drawingId();
    sharpenGrowing(camera.viewport.size.x, hasLastFrame);
    auto viewport = std::exchange(camera.viewport, {{0, 0}, {1, 1}});
    placeCanvases();
    mOverScreen->begin({}, nullptr);           // nothing is over the screen in this picture
    drawChanges({&camera}, *mGrowing, hasLastFrame);
    mGrowing->finish();
    camera.viewport = viewport;
}

// Drawing the whole view sharply would take too long for one frame. So its first picture is coarse, which isn't visible while the view is
// small. In the next frames, the view becomes sharp from top to bottom. Chooses the band for this frame, by the width of the view.
void Screen::sharpenGrowing(float width, bool hasLastFrame) {
    constexpr float coarseWidth = 0.1f, sharpWidth = 0.5f;     // parts of the screen's width
    float sharpPart = std::clamp((width - coarseWidth) / (sharpWidth - coarseWidth), 0.f, 1.f);
    if (!hasLastFrame) sharpPart = sharpPart < 0.7f ? 0 : 1;   // the first picture is either coarse or sharp
    float top = hasLastFrame ? mSharpened.min.y : 1, bottom = std::min(top, 1 - 2 * sharpPart);
    mSharpened = {{-1, bottom}, {2, top - bottom}};
}

void Screen::showGrowing(const std::vector<Camera*>& cameras, gpu::Surface& into) {
    auto& view = cameras.back()->viewport;
    Rectangle place{view.min * 2 - Vector2{1, 1}, view.size * 2};
    drawCamera(*cameras.front(), into, around(place));
    showPicture(*mGrowing, view);
    mOverScreen->finish();
    invalidate();                              // drawChanges() has only noted what changed in the view, but the window needs everything
}

// ---- views that will appear soon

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

// Draws the view smaller, and enlarges the picture. At 3/4 of the width and height, this saves 1/7 of the time for a frame in the street.
// The view is then less sharp, which isn't noticeable while the hero runs.
void Screen::drawCoarsely(const std::function<void(gpu::Surface&)>& drawBackground, gpu::Surface& into, float scale) {
    int width = int(float(into.width()) * scale), height = int(float(into.height()) * scale);
    if (!mCoarse || mCoarse->width() != width || mCoarse->height() != height)
        mCoarse = std::make_unique<gpu::Surface>(width, height, gpu::Format::Colour, 1);
    gpu::drawInto(mCoarse.get());
    gpu::viewport(0, 0, width, height);
    drawBackground(*mCoarse);
    mBatches->drawAll();
    mCoarse->finish();
    gpu::drawInto(&into);
    gpu::viewport(0, 0, into.width(), into.height());
    showPicture(*mCoarse, {{0, 0}, {1, 1}});
}

void Screen::showPicture(const gpu::Surface& picture, const Rectangle& viewport) {
    mBatches->begin(toClip(), nullptr);
    mBatches->element({}, 1);
    mBatches->picture(*picture.texture(), {viewport.min * mSize, viewport.size * mSize}, {0, 1}, {1, 0}, {1, 1, 1, 1});
    mBatches->finish();
}

void Screen::drawOthers(const std::vector<Camera*>& cameras, gpu::Surface& into) {
    for (auto* camera : std::span(cameras).subspan(1)) drawCamera(*camera, into, {everywhere});
    gpu::drawInto(&into);
    gpu::viewport(0, 0, into.width(), into.height());
}

Pixels Screen::picture() {
    if (!gpu::isReady()) throw std::logic_error("Screen::picture() needs an open window, which can be hidden");
    gpu::Surface surface(mWidth, mHeight);
    draw(surface);
    return {mWidth, mHeight, surface.pixels()};
}

}
