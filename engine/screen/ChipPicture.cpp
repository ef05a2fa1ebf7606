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
constexpr std::chrono::milliseconds fewTake{8};
using Time = std::chrono::steady_clock;

struct Chip {
    std::vector<ChipPicture*> pictures;
    std::vector<Atlas::Place> left;            // during the frame that is being drawn, which may show them already
    bool isBringing = false, isAnyAway = false;
    std::optional<Time::time_point> fewUntil;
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

ChipPicture::ChipPicture(std::string name, Read read, bool mayShare) : mName(std::move(name)), mRead(std::move(read)), mMayShare(mayShare) {}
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
        leave();
        mPlace = toChip(halvings);
        mHalvings = halvings;
        mSession = gpu::session();
        chip().pictures.push_back(this);
    }
    mDrawnAt = host().clock.realNow();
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

void ChipPicture::bringAhead() { chip().isBringing = gpu::isReady(); }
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

void ChipPicture::frameDone() {
    double now = host().clock.realNow();
    auto all = chip().pictures;
    for (auto* p : all) if (std::abs(now - p->mDrawnAt) > patience) p->leave();            // the time may be another world's
    chip().left.clear();
}

}
