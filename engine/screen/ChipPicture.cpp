#include "engine/screen/ChipPicture.h"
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
constexpr double recentSeconds = 3;            // seconds for which a picture is kept in any case, as it may only be hidden for a moment
constexpr std::size_t maxIdleBytes = 16'000'000;               // limit in bytes for all other pictures that aren't drawn
constexpr std::chrono::milliseconds loadingTimePerFrame{8};
using Time = std::chrono::steady_clock;

struct Chip {
    std::vector<ChipPicture*> pictures;
    std::vector<Atlas::Patch> evictedThisFrame;                // freed at the end of the frame, because the frame may already contain them
    bool isPreloading = false, needsAnotherFrame = false, isSingleUse = false;
    std::optional<Time::time_point> loadingDeadline;
    std::optional<double> preloadingStart;     // when startPreloading() was called, if that was in this frame
};
Chip& chip() {
    static auto* all = new Chip;               // never deleted, because pictures may be destroyed after all other objects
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

ChipPicture::ChipPicture(std::string name, Read read, bool mayShare)
    : mName(std::move(name)), mRead(std::move(read)), mMayShare(mayShare) {}
ChipPicture::~ChipPicture() { evict(); }

void ChipPicture::evict() {
    if (!std::exchange(mSession, 0)) return;
    std::erase(chip().pictures, this);
    chip().evictedThisFrame.push_back(std::move(mPatch));
}

const Atlas::Patch& ChipPicture::at(float screenPixels) {
    int halvings = halvingsFor(screenPixels);
    if (mSession != gpu::session() || halvings < mHalvings) {
        if (chip().loadingDeadline && Time::now() > *chip().loadingDeadline) {
            chip().needsAnotherFrame = true;
            return atlas().white();
        }
        chip().needsAnotherFrame |= chip().loadingDeadline.has_value(); // preloading ends only after a frame that has loaded no picture
        evict();
        mPatch = load(halvings);
        mHalvings = halvings;
        mSession = gpu::session();
        mDrawnAt = 0;
        chip().pictures.push_back(this);
    }
    mDrawnAt = std::max(mDrawnAt, host().clock.realNow() - (chip().isSingleUse ? recentSeconds : 0));
    return mPatch;
}

Atlas::Patch ChipPicture::load(int halvings) const {
    Pixels p;
    if (!guarded(mName, [&] { p = mRead(halvings); })) p = {1, 1, {0, 0, 0, 0}};
    if (mMayShare && p.width <= Atlas::maxDrawingSize && p.height <= Atlas::maxDrawingSize) return atlas().add(p);
    int levels = std::min(p.width, p.height) >= 8 ? 4 : 1;     // mipmap levels: smooth down to an eighth of its size
    auto texture = std::make_shared<gpu::Texture>(p.width, p.height, gpu::Format::Colour, levels);
    texture->write(p);
    return {texture, {0, 0}, {1, 1}, nullptr};
}

void ChipPicture::startPreloading() {
    chip().isPreloading = gpu::isReady();
    chip().preloadingStart = host().clock.realNow();
}
bool ChipPicture::isPreloading() { return chip().isPreloading; }
void ChipPicture::stopPreloading() { chip().isPreloading = false; }

ChipPicture::LoadingBudget::LoadingBudget() {
    chip().needsAnotherFrame = false;
    chip().loadingDeadline = Time::now() + loadingTimePerFrame;
}
ChipPicture::LoadingBudget::~LoadingBudget() {
    chip().loadingDeadline.reset();
    chip().isPreloading = chip().needsAnotherFrame;
}

bool ChipPicture::hasLoadingTime() {
    if (!chip().loadingDeadline) return true;
    gpu::wait();                               // so that the time for painting is included
    bool isOver = Time::now() > *chip().loadingDeadline;
    chip().needsAnotherFrame |= isOver;
    return !isOver;
}

ChipPicture::SingleUseScope::SingleUseScope() { chip().isSingleUse = true; }
ChipPicture::SingleUseScope::~SingleUseScope() { chip().isSingleUse = false; }

std::size_t ChipPicture::bytes() const {
    if (!mPatch.texture) return 0;
    Vector2 size = (mPatch.to - mPatch.from) * Vector2{float(mPatch.texture->width()), float(mPatch.texture->height())};
    return std::size_t(size.x * size.y) * 4;
}

// Evicts pictures that haven't been drawn for long. When the game begins to load a new page behind a canvas, also evicts all pictures that
// the page doesn't use: old and new pictures together would need more memory than anything else in the game.
void ChipPicture::frameDone() {
    double now = host().clock.realNow();
    auto age = [now](const ChipPicture* p) { return std::abs(now - p->mDrawnAt); };        // abs: mDrawnAt may come from another world
    std::vector<ChipPicture*> idle;
    for (auto* p : chip().pictures) if (age(p) >= recentSeconds) idle.push_back(p);
    std::ranges::sort(idle, {}, age);
    std::size_t idleBytes = 0;
    for (auto* p : idle) if ((idleBytes += p->bytes()) > maxIdleBytes || age(p) > evictAfterSeconds) p->evict();
    if (auto preloadingStart = std::exchange(chip().preloadingStart, {}))
        for (auto* p : std::vector(chip().pictures))
            if (p->mDrawnAt < *preloadingStart) p->evict();
    chip().evictedThisFrame.clear();
}

}
