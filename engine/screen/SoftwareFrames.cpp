#include "engine/screen/SoftwareFrames.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/screen/Camera.h"
#include "engine/screen/DrawOrder.h"
#include "engine/screen/FrameRate.h"
#include <algorithm>
#include <cmath>
#include <span>
#include <utility>

namespace engine {
namespace {

// A window has several buffers, which it shows in turn. Each buffer keeps its old content, so the changes of up to this many frames are
// missing there.
constexpr std::size_t windowBuffers = 4;

constexpr Colour black{0, 0, 0, 1};

bool hasSizeOf(const gpu::Surface& a, const gpu::Surface& b) { return a.width() == b.width() && a.height() == b.height(); }

void drawIntoWhole(gpu::Surface& surface) {
    gpu::drawInto(&surface);
    gpu::viewport(0, 0, surface.width(), surface.height());
}

}

SoftwareFrames::SoftwareFrames(Screen& screen)
    : mScreen(screen), mBatches(*screen.mBatches), mOverScreen(*screen.mOverScreen) {}

bool SoftwareFrames::draw(const std::vector<Camera*>& cameras, gpu::Surface& into) {
    long lastDrawing = std::exchange(mLastDrawing, 0);
    bool hasLastFrame = lastDrawing && lastDrawing == into.drawingId();
    bool canDraw = gpu::isSoftware() && !into.isSmoothed() && (cameras.empty() || cameras.front()->fillsScreen());
    auto* growing = canDraw ? growingView(cameras) : nullptr;
    if (growing) {
        drawInFullSize(*growing, lastDrawing, into);
    } else if (mGrowing) {
        // If the view has just stopped growing, and fills the screen now, only its changes have to be drawn.
        if (canDraw && lastDrawing == mGrowing->drawingId() && mSharpBand.min.y <= -1 && hasSizeOf(*mGrowing, into)) {
            drawIntoWhole(into);
            into.copyFrom(*mGrowing);
            hasLastFrame = true;
        }
        if (!mScreen.mNextView) mGrowing.reset();
    }
    if (!canDraw) {
        invalidateWindow();
        return false;
    }
    mScreen.collectOverScreen();
    if (growing) showGrowing(cameras, into); else drawChanges(cameras, into, hasLastFrame);
    return true;
}

Parts SoftwareFrames::missingInWindow(int width, int height) const {
    if (mViewCache.recentChanges.size() < windowBuffers) return {everywhere};
    Parts missing;
    for (auto& parts : mViewCache.recentChanges) missing.insert(missing.end(), parts.begin(), parts.end());
    return merged(missing, width, height);
}

// ---- drawing what has changed

// Draws only what has changed, as far as the surface still contains the last frame. With several cameras, draws everything.
void SoftwareFrames::drawChanges(const std::vector<Camera*>& cameras, gpu::Surface& into, bool hasLastFrame) {
    bool isOneView = cameras.size() < 2, isGrowing = &into == mGrowing.get();
    // Caches from a surface of another size can't be used, for example after the window was resized, or after a small picture was drawn.
    for (auto* cache : {&mViewCache, &mOverCache}) if (cache->picture && !hasSizeOf(*cache->picture, into)) cache->cachedCount = 0;

    // Finds out what has changed.
    std::size_t lastBackground = mViewCache.hashes.empty() ? 0 : mViewCache.hashes[0];
    auto background = collectView(cameras.empty() ? nullptr : cameras.front(), into);
    bool isMoving = lastBackground != background.hash;
    auto parts = mBatches.changes(background, mViewCache);
    mViewCache.changes += !isOneView;
    Batches::Background view{[](auto&) {}, std::size_t(mViewCache.changes), true};         // what the cameras show; it is drawn separately
    auto changesOver = mOverScreen.changes(view, mOverCache);
    parts.insert(parts.end(), changesOver.begin(), changesOver.end());

    // Fills the caches, and decides how much has to be drawn. While mOverCache is being filled, this is the whole picture.
    bool hasLayer = updateLayer(isMoving, std::move(changesOver), into);
    if (!mOverCache.cachedCount) mBatches.fillCache(background, into.width(), into.height(), mViewCache);
    bool isDue = mOverCache.dueCount;
    bool isCoarse = hasLayer && isOneView && !isDue && !background.isCheap && !mViewCache.cachedCount
        && mScreen.mWorld.part<FrameRate>().isSlow() && !mOverScreen.notHidden({everywhere}).empty();
    bool wasCoarse = std::exchange(mIsCoarse, isCoarse);
    bool drawsParts = hasLastFrame && isOneView && !isDue && !wasCoarse && !isMoving;
    if (isGrowing && drawsParts) {             // draws changes only where the view was already sharp, and the whole new band
        for (auto& part : parts) {
            float bottom = std::max(part.min.y, mSharpBand.max().y);
            part = {{part.min.x, bottom}, {part.size.x, part.max().y - bottom}};
        }
        parts.push_back(mSharpBand);
    }
    parts = drawsParts ? merged(parts, into.width(), into.height()) : Parts{everywhere};
    auto& recent = mViewCache.recentChanges;
    recent.insert(recent.begin(), parts);
    if (recent.size() > windowBuffers) recent.pop_back();

    drawIntoWhole(into);
    if (!hasLastFrame) gpu::clear(black);
    if (isGrowing && !hasLastFrame && mSharpBand.min.y >= 1) drawCoarsely(background, into, 0.25f);
    else if (isCoarse) drawCoarsely(background, into, 0.75f);
    else if (!mOverCache.cachedCount)
        mBatches.draw(background, into, mViewCache, isDue || !isOneView ? parts : mOverScreen.notHidden(parts));
    if (!isOneView) for (auto* camera : std::span(cameras).subspan(1)) mScreen.drawCamera(*camera, into, {everywhere});
    if (!hasLayer) mOverScreen.draw(view, into, mOverCache, parts);
    gpu::drawOnlyIn(everywhere);
    if (hasLayer) mBatches.showLayer(mOverCache);
    if (isOneView) mLastDrawing = into.drawingId();
}

// Collects the elements that the camera sees. Returns what is behind them.
Batches::Background SoftwareFrames::collectView(Camera* camera, const gpu::Surface& into) {
    if (!camera) {
        mBatches.begin({}, nullptr);
        return {[](auto&) { gpu::clear(black); }, 0, true};
    }
    auto* surroundings = mScreen.mOrder->surroundingsOf(*camera);
    if (surroundings) guarded("drawing", [&] { surroundings->prepare(*camera); });
    mScreen.mOrder->sortByDistance(*camera);
    auto area = Screen::pixelAreaOf(*camera, into);
    float width = float(into.width()), height = float(into.height());
    Vector2 part{float(area.width) / width, float(area.height) / height}, corner{float(area.left) / width, float(area.bottom) / height};
    auto toWhole = Matrix::compose(Vector3(corner * 2 + part - Vector2{1, 1}, 0), {}, {part.x, part.y, 1});
    auto toClip = toWhole * camera->toClip();
    auto hash = hashWith(hashWith(std::size_t(surroundings ? surroundings->version() : 0), toClip), camera->background);
    mBatches.begin(toClip, camera, surroundings);
    mScreen.drawElements(camera, mBatches);
    auto draw = [=](gpu::Surface& target) {
        auto place = Screen::pixelAreaOf(*camera, target);
        gpu::clear(camera->background.a > 0 ? camera->background : black);
        gpu::fitInto(place.left, place.bottom, place.width, place.height);
        if (surroundings) guarded("drawing", [&] { surroundings->draw(*camera); });
        gpu::fitInto(0, 0, target.width(), target.height());
    };
    return {draw, hash, !surroundings};
}

// While the view moves, the elements over the screen are drawn into their own layer. So only those that change are drawn in each frame.
// Returns false if the view hasn't been moving for long enough.
bool SoftwareFrames::updateLayer(bool isMoving, Parts changes, const gpu::Surface& into) {
    constexpr int framesUntilLayer = 3;
    mOverCache.movingFrames = isMoving ? mOverCache.movingFrames + 1 : 0;
    // The layer and the cached view use the same surface, because a moving view isn't cached.
    if (mOverCache.movingFrames < framesUntilLayer) {
        if (mOverCache.layer) mViewCache.picture = std::move(mOverCache.layer);
        return false;
    }
    if (mOverCache.movingFrames == framesUntilLayer) {
        mOverCache.layer = std::move(mViewCache.picture);
        mOverCache.picture.reset();
        mViewCache.cachedCount = mOverCache.cachedCount = 0;
        changes = {everywhere};                // the surface still contains the view
    }
    mOverScreen.drawLayer(changes, mOverCache, into.width(), into.height());
    return true;
}

// Draws the view smaller, and enlarges the picture. At 3/4 of the width and height, this saves 1/7 of the time for a frame in the street.
// The view is then less sharp, which isn't noticeable while the hero runs.
void SoftwareFrames::drawCoarsely(const Batches::Background& background, gpu::Surface& into, float scale) {
    int width = int(float(into.width()) * scale), height = int(float(into.height()) * scale);
    if (!mCoarse || mCoarse->width() != width || mCoarse->height() != height)
        mCoarse = std::make_unique<gpu::Surface>(width, height, gpu::Format::Colour, 1);
    drawIntoWhole(*mCoarse);
    background.draw(*mCoarse);
    mBatches.drawAll();
    mCoarse->finish();
    drawIntoWhole(into);
    showPicture(*mCoarse, {{0, 0}, {1, 1}});
}

void SoftwareFrames::showPicture(const gpu::Surface& picture, const Rectangle& viewport) {
    Vector2 size = mScreen.size();
    mBatches.begin(mScreen.toClip(), nullptr);
    mBatches.element({}, 1);
    mBatches.picture(*picture.texture(), {viewport.min * size, viewport.size * size}, {0, 1}, {1, 0}, {1, 1, 1, 1});
    mBatches.finish();
}

// ---- views that grow until they fill the screen, such as a comic panel that appears

// Call it once in each frame, because it compares the view with that of the last frame.
Camera* SoftwareFrames::growingView(const std::vector<Camera*>& cameras) {
    auto* view = cameras.size() == 2 ? cameras.back() : nullptr;
    float width = view ? view->viewport.size.x : 0;
    bool isGrowing = width > std::exchange(mGrownTo, width);
    constexpr float tolerance = 1e-3f;
    bool hasShapeOfScreen = view && std::abs(width - view->viewport.size.y) < tolerance;
    return isGrowing && hasShapeOfScreen && view->background.a >= 1 && !mScreen.mOrder->surroundingsOf(*view) ? view : nullptr;
}

// Draws the view as if it already filled the screen. So its pictures are loaded only once, in their final size, and later frames only draw
// what changes in the view.
void SoftwareFrames::drawInFullSize(Camera& camera, long lastDrawing, const gpu::Surface& into) {
    if (!mGrowing || !hasSizeOf(*mGrowing, into))
        mGrowing = std::make_unique<gpu::Surface>(into.width(), into.height(), gpu::Format::Colour, 1);
    bool hasLastFrame = lastDrawing && lastDrawing == mGrowing->drawingId();
    chooseSharpBand(camera.viewport.size.x, hasLastFrame);
    auto viewport = std::exchange(camera.viewport, {{0, 0}, {1, 1}});
    mScreen.placeCanvases();
    mOverScreen.begin({}, nullptr);            // nothing is over the screen in this picture
    drawChanges({&camera}, *mGrowing, hasLastFrame);
    mGrowing->finish();
    camera.viewport = viewport;
}

// Drawing the whole view sharply would take too long for one frame. So its first picture is coarse, which isn't visible while the view is
// small. In the next frames, the view becomes sharp from top to bottom. Chooses the band for this frame, by the width of the view.
void SoftwareFrames::chooseSharpBand(float width, bool hasLastFrame) {
    constexpr float coarseWidth = 0.1f, sharpWidth = 0.5f;     // parts of the screen's width
    float sharpPart = std::clamp((width - coarseWidth) / (sharpWidth - coarseWidth), 0.f, 1.f);
    if (!hasLastFrame) sharpPart = sharpPart < 0.7f ? 0 : 1;   // the first picture is either coarse or sharp
    float top = hasLastFrame ? mSharpBand.min.y : 1, bottom = std::min(top, 1 - 2 * sharpPart);
    mSharpBand = {{-1, bottom}, {2, top - bottom}};
}

void SoftwareFrames::showGrowing(const std::vector<Camera*>& cameras, gpu::Surface& into) {
    auto& view = cameras.back()->viewport;
    Rectangle place{view.min * 2 - Vector2{1, 1}, view.size * 2};
    mScreen.drawCamera(*cameras.front(), into, around(place));
    showPicture(*mGrowing, view);
    mOverScreen.finish();
    invalidateWindow();                        // drawChanges() has only noted what changed in the view, but the window needs everything
}

}
