#include "engine/screen/CachedPicture.h"
#include "engine/core/Host.h"
#include "engine/core/Log.h"
#include "engine/screen/Gpu.h"
#include <algorithm>
#include <chrono>
#include <cmath>
#include <optional>
#include <utility>

namespace engine {
namespace {

constexpr double evictAfterSeconds = 20;
constexpr double recentSeconds = 3;            // evictIdle() keeps pictures drawn this recently: they may only be hidden for a moment
constexpr std::size_t maxIdleBytes = 16'000'000;               // limit for all pictures together that weren't drawn recently
constexpr std::chrono::milliseconds loadingTimePerFrame{8};    // before players see the page
// While players see the page. In software rendering, each of these frames takes long, so there should be few of them.
constexpr std::chrono::milliseconds visibleLoadingTime{30}, visibleLoadingTimeInSoftware{150};
using Time = std::chrono::steady_clock;

struct Cache {
    std::vector<CachedPicture*> pictures;      // all loaded pictures
    std::vector<Atlas::Patch> evictedThisFrame;                // freed at the end of the frame, because the frame may already use them
    bool isPreloading = false, needsAnotherFrame = false, isSingleUse = false, loadsAll = false;
    std::optional<Time::time_point> loadingDeadline;           // null: there is no LoadingBudget, so pictures are loaded immediately
    std::optional<Time::duration> timeLeft;    // loading time that is left in a FrameBudget; null: there is none, so there is no limit
    std::optional<double> preloadingStart;     // when startPreloading() was called; null after the next frameDone()
};
Cache& cache() {
    static auto* all = new Cache;              // never deleted, because pictures may be destroyed after all other objects
    return *all;
}

// Returns how often a picture can be halved without a visible difference.
int halvingsFor(float screenPixels) {
    constexpr float sharp = 0.75f;             // a picture that is enlarged by a third still looks the same
    int times = 0;
    for (float width = screenPixels * sharp; width <= 0.5f && times < BakedDrawing::maxHalvings; width *= 2) ++times;
    return times;
}

}

CachedPicture::CachedPicture(std::string name, Read read, bool mayShare)
    : mName(std::move(name)), mRead(std::move(read)), mMayShare(mayShare) {}
CachedPicture::~CachedPicture() { evict(); }

void CachedPicture::evict() {
    if (!std::exchange(mSession, 0)) return;
    std::erase(cache().pictures, this);
    cache().evictedThisFrame.push_back(std::move(mPatch));
}

// Photographs, and pages that are still hidden, aren't limited by a FrameBudget.
static bool isTimeUsedUp() {
    auto& now = cache();
    return now.timeLeft && *now.timeLeft <= Time::duration{} && !now.isSingleUse && !now.loadingDeadline;
}

bool CachedPicture::isReady() const { return mSession == gpu::session() || !isTimeUsedUp(); }

bool CachedPicture::isSharp(float screenPixels) const { return mSession == gpu::session() && halvingsFor(screenPixels) >= mHalvings; }

const Atlas::Patch& CachedPicture::at(float screenPixels) {
    int halvings = halvingsFor(screenPixels);
    // Only pictures in the atlas can be missing in a frame. Others may be parts of a street, whose picture is kept for many frames.
    if (mMayShare && !isReady()) return atlas().invisible();
    bool isSharpEnough = halvings >= mHalvings || isTimeUsedUp();
    if (mSession != gpu::session() || !isSharpEnough) {
        if (cache().loadingDeadline && Time::now() > *cache().loadingDeadline) {
            cache().needsAnotherFrame = true;
            return atlas().white();
        }
        cache().needsAnotherFrame |= cache().loadingDeadline.has_value(); // preloading goes on until a frame loads no picture
        evict();
        auto start = Time::now();
        mPatch = load(halvings);
        if (cache().timeLeft) *cache().timeLeft -= Time::now() - start;
        mHalvings = halvings;
        mSession = gpu::session();
        mDrawnAt = 0;
        cache().pictures.push_back(this);
    }
    // A picture that is needed only once counts as drawn some time ago. So frameDone() doesn't keep it as a recent picture.
    double drawnAt = host().clock.realNow() - (cache().isSingleUse ? recentSeconds : 0);
    mDrawnAt = std::max(mDrawnAt, drawnAt);
    return mPatch;
}

Atlas::Patch CachedPicture::load(int halvings) const {
    Pixels p;
    if (!guarded(mName, [&] { p = mRead(halvings); })) p = {1, 1, {0, 0, 0, 0}};
    if (mMayShare && p.width <= Atlas::maxDrawingSize && p.height <= Atlas::maxDrawingSize) return atlas().add(p);
    int levels = std::min(p.width, p.height) >= 8 ? 4 : 1;     // with 4 mipmap levels, it stays smooth down to an eighth of its size
    auto texture = std::make_shared<gpu::Texture>(p.width, p.height, gpu::Format::Colour, levels);
    texture->write(p);
    return {texture, {0, 0}, {1, 1}, nullptr};
}

void CachedPicture::startPreloading() {
    cache().isPreloading = gpu::isReady();
    cache().preloadingStart = host().clock.realNow();
}
bool CachedPicture::isPreloading() { return cache().isPreloading; }
void CachedPicture::stopPreloading() { cache().isPreloading = false; }
void CachedPicture::loadAllInNextFrame() { cache().loadsAll = true; }

CachedPicture::LoadingBudget::LoadingBudget() {
    cache().needsAnotherFrame = false;
    cache().loadingDeadline = Time::now() + loadingTimePerFrame;
}
CachedPicture::LoadingBudget::~LoadingBudget() {
    cache().loadingDeadline.reset();
    cache().isPreloading = cache().needsAnotherFrame;
}

CachedPicture::FrameBudget::FrameBudget() {
    if (!std::exchange(cache().loadsAll, false)) cache().timeLeft = gpu::isSoftware() ? visibleLoadingTimeInSoftware : visibleLoadingTime;
}
CachedPicture::FrameBudget::~FrameBudget() { cache().timeLeft.reset(); }

bool CachedPicture::hasLoadingTime() {
    if (!cache().loadingDeadline) return true;
    gpu::wait();                               // waits until everything is drawn, because drawing also uses up loading time
    bool isOver = Time::now() > *cache().loadingDeadline;
    cache().needsAnotherFrame |= isOver;
    return !isOver;
}

CachedPicture::SingleUseScope::SingleUseScope() { cache().isSingleUse = true; }
CachedPicture::SingleUseScope::~SingleUseScope() { cache().isSingleUse = false; }

std::size_t CachedPicture::bytes() const {
    if (!mPatch.texture) return 0;
    Vector2 size = (mPatch.to - mPatch.from) * Vector2{float(mPatch.texture->width()), float(mPatch.texture->height())};
    return std::size_t(size.x * size.y) * 4;
}

void CachedPicture::frameDone() {
    evictIdle();
    // In the frame in which preloading starts, Screen goes through the whole page without showing it. So pictures that weren't drawn then
    // usually belong to older pages. Old and new pictures together would need much memory.
    if (auto preloadingStart = std::exchange(cache().preloadingStart, {})) evictNotDrawnSince(*preloadingStart);
    cache().evictedThisFrame.clear();
}

// Evicts pictures that haven't been drawn for long. If the idle pictures together need too much memory, evicts the oldest ones earlier.
void CachedPicture::evictIdle() {
    double now = host().clock.realNow();
    // The current time can also be earlier than mDrawnAt, because each test has its own clock.
    auto idleSeconds = [now](const CachedPicture* p) { return std::abs(now - p->mDrawnAt); };
    std::vector<CachedPicture*> idle;
    for (auto* p : cache().pictures) if (idleSeconds(p) >= recentSeconds) idle.push_back(p);
    std::ranges::sort(idle, {}, idleSeconds);
    std::size_t idleBytes = 0;                 // memory of this picture and of all that were drawn later
    for (auto* p : idle) {
        idleBytes += p->bytes();
        if (idleBytes > maxIdleBytes || idleSeconds(p) > evictAfterSeconds) p->evict();
    }
}

void CachedPicture::evictNotDrawnSince(double time) {
    for (auto* p : std::vector(cache().pictures)) if (p->mDrawnAt < time) p->evict();        // loops over a copy: evict() changes the list
}

}
