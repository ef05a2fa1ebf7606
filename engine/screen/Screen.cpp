#include "engine/screen/Screen.h"
#include "engine/core/World.h"
#include "engine/screen/Batches.h"
#include "engine/screen/Camera.h"
#include "engine/screen/ChipPicture.h"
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

// Where a camera sees an element. One that stands in space by itself may turn to it.
bool turnsTo(const Camera* camera, const DrawOrder::Layer& layer, const Graphic& graphic) {
    return graphic.facesCamera && camera && !camera->isFlat && !layer.canvas;
}
bool isInSpace(const DrawOrder::Layer& layer) { return !layer.canvas || layer.canvas->kind == CanvasKind::World; }

// As a ring under somebody does: it throws no shadow.
bool liesOnGround(const Graphic& graphic) { return std::abs((graphic.transform().worldRotation() * Vector3(0, 0, 1)).y) > 0.99f; }

// A little nearer, and as much smaller: it looks the same, but doesn't cut into the ground and the wall behind it.
float nearer(Vector3 way) { return std::max(0.5f, 1 - 0.4f / std::max(0.01f, way.length())); }

Matrix placeFor(const Camera* camera, const DrawOrder::Layer& layer, const Graphic& graphic) {
    auto& t = graphic.transform();
    if (!camera || camera->isFlat || !isInSpace(layer)) return t.toWorld();
    Vector3 eye = camera->transform().worldPosition();
    if (layer.canvas) {
        float part = nearer(layer.object->transform.worldPosition() - eye);
        return Matrix::place(eye * (1 - part), {}, {part, part, part}) * t.toWorld();
    }
    if (!turnsTo(camera, layer, graphic)) return t.toWorld();
    Vector3 ahead = camera->transform().worldRotation() * Vector3(0, 0, 1), way = t.worldPosition() - eye;
    float part = nearer(way);
    return Matrix::place(eye + way * part, Quaternion::look({ahead.x, 0, ahead.z}), t.worldScale() * part);
}

constexpr Rectangle everywhere{{-1, -1}, {2, 2}};

// In pixels of a picture, beyond which it may go.
struct Place { int left, bottom, width, height; };
Place placeOf(const Camera& camera, const gpu::Surface& in) {
    auto view = camera.surface() ? Rectangle{{0, 0}, {1, 1}} : camera.viewport;         // its own picture it fills
    auto pixel = [](float part, int whole) { return int(std::lround(part * float(whole))); };
    int left = pixel(view.min.x, in.width()), bottom = pixel(view.min.y, in.height());
    return {left, bottom, pixel(view.max().x, in.width()) - left, pixel(view.max().y, in.height()) - bottom};
}

// From what fills that place to the whole picture.
Matrix toWhole(const Place& p, const gpu::Surface& in) {
    Vector2 part{float(p.width) / float(in.width()), float(p.height) / float(in.height())};
    Vector2 corner{float(p.left) / float(in.width()), float(p.bottom) / float(in.height())};
    return Matrix::place(Vector3(corner * 2 + part - Vector2{1, 1}, 0), {}, {part.x, part.y, 1});
}

// What is behind is kept only while it stands still, and the layer only while it moves: so one picture serves both.
void shareRoom(Still& behind, Still& over, bool hasLayer, bool isNew, Parts& changesOver) {
    if (isNew) {
        if (behind.hasDepth) over.layer = std::move(behind.picture);
        behind.picture.reset();
        over.picture.reset();
        behind.kept = over.kept = 0;
        changesOver = {everywhere};            // it holds something else
    }
    if (hasLayer || !over.layer) return;
    behind.picture = std::move(over.layer);
    behind.hasDepth = true;
}

// Where the line from the camera through a point of the screen meets a plane, in the plane's coordinates.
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
    : mWorld(world), mOrder(std::make_unique<DrawOrder>()), mBatches(std::make_unique<Batches>()), mOver(std::make_unique<Batches>()),
      mStill(std::make_unique<Still>()), mStillOver(std::make_unique<Still>()) {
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

// ---- touches

std::vector<Ref<Graphic>> Screen::at(Vector2 point) const {
    auto& order = this->order();
    std::vector<Ref<Graphic>> met;

    auto isIn = [&](const DrawOrder::Shape& shape, const Camera* camera) {
        auto local = onPlane(shape.mask->transform().toWorld(), camera, point);
        return local && (shape.graphic ? shape.graphic->isAt(*local) : shape.mask->transform().rectangle().contains(*local));
    };
    auto look = [&](const DrawOrder::Layer& layer, const Camera* camera) {
        for (auto e = layer.elements.rbegin(); e != layer.elements.rend(); ++e) {
            if (!e->graphic->isTouchable) continue;
            if (e->group >= 0 && !order.groups[std::size_t(e->group)].blocksTouches) continue;
            auto local = onPlane(placeFor(camera, layer, *e->graphic), camera, point);
            if (!local || !e->graphic->isAt(*local)) continue;
            bool isShown = true;
            for (int s = e->shape; s >= 0 && isShown; s = order.shapes[std::size_t(s)].above)
                isShown = isIn(order.shapes[std::size_t(s)], camera);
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

void Screen::drawElements(const Camera* camera, Batches& batches) {
    auto& order = *mOrder;
    auto* stage = camera ? camera->stage.get() : nullptr;
    auto* around = camera ? order.around(*camera) : nullptr;
    std::vector<int> within;                   // the shapes that hold now, outermost first
    auto enter = [&](int shape) {
        std::vector<int> wanted;
        for (int s = shape; s >= 0; s = order.shapes[std::size_t(s)].above) wanted.insert(wanted.begin(), s);
        std::size_t same = 0;
        while (same < wanted.size() && same < within.size() && wanted[same] == within[same]) ++same;
        for (; within.size() > same; within.pop_back()) batches.leaveShape();
        for (; within.size() < wanted.size(); within.push_back(wanted[within.size()])) {
            auto& next = order.shapes[std::size_t(wanted[within.size()])];
            auto& t = next.mask->transform();
            batches.beginShape();
            batches.element(t.toWorld(), 1);
            auto& plain = batches.plain();
            if (next.graphic) next.graphic->draw(batches);
            else batches.picture(*plain.texture, t.rectangle(), plain.from, plain.to, {});
            batches.endShape();
        }
    };
    auto* cover = camera ? nullptr : order.cover();
    for (auto* layer : camera ? order.inSpace : order.overScreen) {
        if (layer == cover) cover = nullptr;
        if (cover || !isBelow(*layer->object, stage)) continue;
        auto tintAt = [&](const Object& object) {
            return around && isInSpace(*layer) ? around->tintAt(object.transform.worldPosition(), *camera) : Tint{};
        };
        Tint ofCanvas = layer->canvas ? tintAt(*layer->object) : Tint{};
        for (auto& e : layer->elements) {
            float alpha = e.group < 0 ? 1 : order.groups[std::size_t(e.group)].alpha;
            if (alpha <= 0 || (camera && camera->seesOnlyShapes() && liesOnGround(*e.graphic))) continue;
            enter(e.shape);
            Tint tint = layer->canvas ? ofCanvas : tintAt(e.graphic->object());
            if (e.graphic->shinesAtNight) {
                alpha *= tint.lamps;
                tint.light = {};
            }
            batches.element(placeFor(camera, *layer, *e.graphic), alpha, tint, turnsTo(camera, *layer, *e.graphic));
            bool isFine = guarded("drawing", [&] { e.graphic->draw(batches); });
            if (!isFine) e.graphic->setEnabled(false);         // or it would fail in every frame
        }
    }
    enter(-1);
}

void Screen::drawCamera(Camera& camera, gpu::Surface& into) {
    auto [left, bottom, width, height] = placeOf(camera, into);
    if (width <= 0 || height <= 0) return;
    auto* around = mOrder->around(camera);
    if (around && !camera.seesOnlyShapes()) guarded("drawing", [&] { around->prepare(camera); });
    mOrder->sortByDistance(camera);
    mBatches->begin(camera.toClip(), &camera, around);
    drawElements(&camera, *mBatches);          // which may draw pictures of their own
    gpu::drawInto(&into);
    gpu::viewport(left, bottom, width, height);
    if (camera.background.a > 0) gpu::clear(camera.background); else gpu::clearDepth();
    if (around) guarded("drawing", [&] { around->draw(camera); });
    mBatches->finish();
}

void Screen::draw(Camera& camera) {
    auto surface = camera.surface();
    if (!surface || !gpu::isReady()) return;
    for (auto* canvas : order().canvases)                      // those in front of it take its picture's shape
        if (canvas->kind == CanvasKind::Camera && cameraOf(canvas->object()).get() == &camera) canvas->place();
    gpu::drawInto(surface.get());
    gpu::viewport(0, 0, surface->width(), surface->height());
    gpu::clear({0, 0, 0, 0});
    drawCamera(camera, *surface);
    surface->finish();
}

// A window shows several pictures in turn, each of them as it was left: so one of them misses what has changed in that many frames.
constexpr std::size_t inTurn = 4;
constexpr Colour dark{0.14f, 0.09f, 0.2f, 1};                  // around the screen, as ink

void Screen::showAnew() { mStill->changed.clear(); }

bool Screen::drawWindow(int bar) {
    int samples = gpu::samples();
    if (!mPicture || mSession != gpu::session() || mPicture->width() != mWidth || mPicture->height() != mHeight
        || std::exchange(mSamples, samples) != samples) {
        mPicture = std::make_unique<gpu::Surface>(mWidth, mHeight, gpu::Format::Colour, samples);
        showAnew();
    }
    draw(*mPicture);
    Parts missing;
    for (auto& parts : mStill->changed) missing.insert(missing.end(), parts.begin(), parts.end());
    bool isAnew = mStill->changed.size() < inTurn;
    missing = isAnew ? Parts{everywhere} : joined(missing, mWidth, mHeight);
    if (isAnew && bar) {
        gpu::drawInto(nullptr);
        gpu::viewport(0, 0, mWidth, mHeight + 2 * bar);
        gpu::clear(dark);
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
    if (mLastAt && mLastAt == into.drawnAt() && order().isEmpty()) return gpu::frameDone(); // between two pages the last one stays
    bool isAsLeft = mLeftAt && mLeftAt == into.drawnAt();
    mLeftAt = 0;
    if (std::exchange(mSession, gpu::session()) != gpu::session()) {
        for (auto* still : {mStill.get(), mStillOver.get()}) *still = {};
        mCoarse.reset();
    }
    placeCanvases();
    auto cameras = order().cameras;
    for (auto* camera : cameras) if (camera->surface()) draw(*camera);
    auto seen = mOrder->cover() ? std::vector<Camera*>() : mOrder->onScreen();
    Matrix toClip;
    toClip.m[0] = 2 / mSize.x;
    toClip.m[5] = 2 / mSize.y;
    toClip.m[10] = 0;                          // nothing is too near or too far
    toClip.m[12] = toClip.m[13] = -1;
    auto* cover = mOrder->cover();
    if (!cover) ChipPicture::stopBringing();
    if (ChipPicture::isBringing()) {           // as if it were drawn, but it is not
        cover->canvas->hidesRest = false;
        auto behind = mOrder->cover() ? std::vector<Camera*>() : mOrder->onScreen();          // a page that fills the screen hides it still
        {
            ChipPicture::Few few;
            mOver->begin(toClip, nullptr);
            drawElements(nullptr, *mOver);
            for (auto* each : behind) {
                mBatches->begin(each->toClip(), each);
                drawElements(each, *mBatches);
            }
        }
        bool areAllThere = !ChipPicture::isBringing();         // then it is the shadows' turn, in a frame of their own
        for (auto* each : behind)
            if (auto* around = areAllThere ? mOrder->around(*each) : nullptr) guarded("drawing", [&] { around->prepare(*each); });
        cover->canvas->hidesRest = true;
    }
    mOver->begin(toClip, nullptr);
    drawElements(nullptr, *mOver);

    if (gpu::isSoftware() && !into.isSmoothed() && (seen.empty() || seen.front()->fillsScreen())) {
        drawChanges(seen, into, isAsLeft);
    } else {
        showAnew();
        gpu::drawInto(&into);
        gpu::viewport(0, 0, into.width(), into.height());
        gpu::clear({0, 0, 0, 1});
        for (auto* each : seen) drawCamera(*each, into);
        gpu::drawInto(&into);
        gpu::viewport(0, 0, into.width(), into.height());
        mOver->finish();
    }
    ChipPicture::frameDone();
    forgetOldPictures();
    gpu::frameDone();
    into.finish();
    mLastAt = into.drawnAt();
}

// The rest is still there from the last frame.
void Screen::drawChanges(const std::vector<Camera*>& seen, gpu::Surface& into, bool isAsLeft) {
    auto* camera = seen.empty() ? nullptr : seen.front();
    bool isOneView = seen.size() < 2;          // otherwise all is drawn
    constexpr Colour black{0, 0, 0, 1};
    Batches::Background behind{[=] { gpu::clear(black); }, 0, true};
    std::function<void(gpu::Surface&)> drawBehind;
    Matrix toClip;
    if (camera) {
        auto* around = mOrder->around(*camera);
        if (around) guarded("drawing", [&] { around->prepare(*camera); });
        mOrder->sortByDistance(*camera);
        toClip = toWhole(placeOf(*camera, into), into) * camera->toClip();
        behind.look = lookWith(lookWith(std::size_t(around ? around->version() : 0), toClip), camera->background);
        behind.isPlain = !around;
        drawBehind = [=](gpu::Surface& target) {
            auto place = placeOf(*camera, target);
            gpu::clear(camera->background.a > 0 ? camera->background : black);
            gpu::fitInto(place.left, place.bottom, place.width, place.height);
            if (around) guarded("drawing", [&] { around->draw(*camera); });
            gpu::fitInto(0, 0, target.width(), target.height());
        };
        behind.draw = [&] { drawBehind(into); };
    }
    // What was kept for a window of another size, or for a small picture, is of no use here.
    for (auto* still : {mStill.get(), mStillOver.get()})
        if (still->picture && (still->picture->width() != into.width() || still->picture->height() != into.height())) still->kept = 0;
    mBatches->begin(toClip, camera, !behind.isPlain);
    if (camera) drawElements(camera, *mBatches);

    std::size_t lastLook = mStill->looks.empty() ? 0 : mStill->looks[0];
    auto parts = mBatches->changes(behind, *mStill);
    mStill->changes += !isOneView;
    Batches::Background view{[] {}, std::size_t(mStill->changes), true};       // what is behind those over the screen
    auto changesOver = mOver->changes(view, *mStillOver);
    parts.insert(parts.end(), changesOver.begin(), changesOver.end());
    constexpr int patience = 3;
    auto& moving = mStillOver->moving;
    moving = lastLook == behind.look ? 0 : moving + 1;
    bool hasLayer = moving >= patience;
    shareRoom(*mStill, *mStillOver, hasLayer, moving == patience, changesOver);
    if (hasLayer) mOver->drawLayer(changesOver, *mStillOver, into.width(), into.height());
    bool isDue = mStillOver->due || (mStill->due && !mStillOver->kept);
    bool wasCoarse = mIsCoarse;
    mIsCoarse = hasLayer && isOneView && !isDue && !behind.isPlain && !mStill->kept && mWorld.part<FrameRate>().isSlow()
        && !mOver->notHidden({everywhere}).empty();
    parts = isAsLeft && isOneView && !isDue && !wasCoarse && lastLook == behind.look ? joined(parts, into.width(), into.height())
                                                                                     : Parts{everywhere};
    auto& changed = mStill->changed;
    changed.insert(changed.begin(), parts);
    if (changed.size() > inTurn) changed.pop_back();

    gpu::drawInto(&into);
    gpu::viewport(0, 0, into.width(), into.height());
    if (!isAsLeft) gpu::clear(black);
    if (mIsCoarse) drawCoarsely(drawBehind, into);
    else if (!mStillOver->kept) mBatches->draw(behind, into, *mStill, isDue || !isOneView ? parts : mOver->notHidden(parts));
    if (!isOneView) drawOthers(seen, into);
    if (!hasLayer) mOver->draw(view, into, *mStillOver, parts);
    gpu::drawOnlyIn(everywhere);
    if (hasLayer) mBatches->putOver(*mStillOver);
    if (isOneView) mLeftAt = into.drawnAt();
}

// Three quarters as large: softer, which nobody sees who runs, and a frame takes a seventh less time.
void Screen::drawCoarsely(const std::function<void(gpu::Surface&)>& behind, gpu::Surface& into) {
    int width = into.width() * 3 / 4, height = into.height() * 3 / 4;
    if (!mCoarse || mCoarse->width() != width || mCoarse->height() != height)
        mCoarse = std::make_unique<gpu::Surface>(width, height, gpu::Format::Colour, 1);
    gpu::drawInto(mCoarse.get());
    gpu::viewport(0, 0, width, height);
    behind(*mCoarse);
    mBatches->drawAll();
    mCoarse->finish();
    gpu::drawInto(&into);
    gpu::viewport(0, 0, into.width(), into.height());
    mBatches->begin({}, nullptr);
    mBatches->element({}, 1);
    mBatches->picture(*mCoarse->texture(), {{-1, -1}, {2, 2}}, {0, 1}, {1, 0}, {1, 1, 1, 1});
    mBatches->finish();
}

void Screen::drawOthers(const std::vector<Camera*>& seen, gpu::Surface& into) {
    for (auto* camera : std::span(seen).subspan(1)) drawCamera(*camera, into);
    gpu::drawInto(&into);
    gpu::viewport(0, 0, into.width(), into.height());
}

Pixels Screen::picture() {
    if (!gpu::isReady()) throw std::logic_error("a picture needs a window, if only a hidden one");
    gpu::Surface surface(mWidth, mHeight);
    draw(surface);
    return {mWidth, mHeight, surface.pixels()};
}

}
