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

constexpr double patience = 20;                // seconds
constexpr double soon = 3;                     // seconds in which one is likely to be drawn again: something may lie in front of it
constexpr std::size_t mostAside = 16'000'000;  // bytes that the others may take
constexpr std::chrono::milliseconds fewTake{8};
using Time = std::chrono::steady_clock;

struct Chip {
    std::vector<ChipPicture*> pictures;
    std::vector<Atlas::Place> left;            // during the frame that is being drawn, which may show them already
    bool isBringing = false, isAnyAway = false, isOnce = false;
    std::optional<Time::time_point> fewUntil;
    std::optional<double> hiddenAt;            // what a canvas hides now
};
Chip& chip() {
    static auto* all = new Chip;               // pictures may go later than anything else
    return *all;
}

// How often a picture can be halved before that is seen.
int halvingsFor(float screenPixels) {
    constexpr float sharp = 0.75f;             // a third larger still looks the same
    int times = 0;
    for (float width = screenPixels * sharp; width <= 0.5f && times < BakedDrawing::mostHalvings; width *= 2) ++times;
    return times;
}

}

ChipPicture::ChipPicture(std::string name, Read read, bool mayShare)
    : mName(std::move(name)), mRead(std::move(read)), mMayShare(mayShare) {}
ChipPicture::~ChipPicture() { leave(); }

void ChipPicture::leave() {
    if (!std::exchange(mSession, 0)) return;
    std::erase(chip().pictures, this);
    chip().left.push_back(std::move(mPlace));
}

const Atlas::Place& ChipPicture::at(float screenPixels) {
    int halvings = halvingsFor(screenPixels);
    if (mSession != gpu::session() || halvings < mHalvings) {
        if (chip().fewUntil && Time::now() > *chip().fewUntil) {
            chip().isAnyAway = true;
            return atlas().white();
        }
        chip().isAnyAway |= chip().fewUntil.has_value();       // others may follow: it isn't over until a frame has brought none
        leave();
        mPlace = toChip(halvings);
        mHalvings = halvings;
        mSession = gpu::session();
        mDrawnAt = 0;
        chip().pictures.push_back(this);
    }
    mDrawnAt = std::max(mDrawnAt, host().clock.realNow() - (chip().isOnce ? soon : 0));
    return mPlace;
}

Atlas::Place ChipPicture::toChip(int halvings) const {
    Pixels p;
    if (!guarded(mName, [&] { p = mRead(halvings); })) p = {1, 1, {0, 0, 0, 0}};
    if (mMayShare && p.width <= Atlas::largest && p.height <= Atlas::largest) return atlas().add(p);
    int levels = std::min(p.width, p.height) >= 8 ? 4 : 1;     // smooth down to an eighth of its size
    auto texture = std::make_shared<gpu::Texture>(p.width, p.height, gpu::Format::Colour, levels);
    texture->write(p);
    return {texture, {0, 0}, {1, 1}, nullptr};
}

void ChipPicture::bringAhead() {
    chip().isBringing = gpu::isReady();
    chip().hiddenAt = host().clock.realNow();
}
bool ChipPicture::isBringing() { return chip().isBringing; }
void ChipPicture::stopBringing() { chip().isBringing = false; }

ChipPicture::Few::Few() {
    chip().isAnyAway = false;
    chip().fewUntil = Time::now() + fewTake;
}
ChipPicture::Few::~Few() {
    chip().fewUntil.reset();
    chip().isBringing = chip().isAnyAway;
}

bool ChipPicture::hasTime() {
    if (!chip().fewUntil) return true;
    gpu::wait();                               // what was painted takes its time, too
    bool isOver = Time::now() > *chip().fewUntil;
    chip().isAnyAway |= isOver;
    return !isOver;
}

ChipPicture::Once::Once() { chip().isOnce = true; }
ChipPicture::Once::~Once() { chip().isOnce = false; }

std::size_t ChipPicture::bytes() const {
    if (!mPlace.texture) return 0;
    Vector2 size = (mPlace.to - mPlace.from) * Vector2{float(mPlace.texture->width()), float(mPlace.texture->height())};
    return std::size_t(size.x * size.y) * 4;
}

// Those that were drawn last stay longest. What isn't wanted again behind a canvas has gone with its place: beside the next one's, it would
// take the most memory of an evening.
void ChipPicture::frameDone() {
    double now = host().clock.realNow();
    auto age = [now](const ChipPicture* p) { return std::abs(now - p->mDrawnAt); };        // the time may be another world's
    std::vector<ChipPicture*> aside;
    for (auto* p : chip().pictures) if (age(p) >= soon) aside.push_back(p);
    std::ranges::sort(aside, {}, age);
    std::size_t kept = 0;
    for (auto* p : aside) if ((kept += p->bytes()) > mostAside || age(p) > patience) p->leave();
    if (auto hiddenAt = std::exchange(chip().hiddenAt, {}))
        for (auto* p : std::vector(chip().pictures))
            if (p->mDrawnAt < *hiddenAt) p->leave();
    chip().left.clear();
}

}
