#include "engine/screen/Specks.h"
#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include "engine/screen/Painter.h"
#include <algorithm>
#include <cmath>

namespace engine {
namespace {

// Returns a random number from 0 to 1, which is always the same for the same particle and purpose. The game's own random numbers aren't
// affected.
float chanceOf(int number, int purpose) {
    auto x = std::uint32_t(number) * 747796405u + std::uint32_t(purpose) * 2891336453u;
    x = ((x >> ((x >> 28) + 4)) ^ x) * 277803737u;
    return float((x ^ x >> 22) & 0xffff) / 65535;
}

}

void Specks::burst(int count) { for (int i = 0; i < count; ++i) mSpecks.push_back({mNextNumber++, 0, transform().worldPosition()}); }

// If particles are created continuously, starts as if this had already been going on for a while. With `staysBehind`, this isn't possible,
// because it isn't known where the object would have been.
void Specks::Enabled() {
    mSpecks.clear();
    if (staysBehind) return;
    int count = int(rate * life);
    burst(count);
    for (int i = 0; i < count; ++i) mSpecks[std::size_t(i)].age = life * float(count - i) / float(count);
}

void Specks::Step(float seconds) {
    for (auto& s : mSpecks) s.age += seconds;
    std::erase_if(mSpecks, [&](auto& s) { return s.age >= life; });
    mDueCount = rate > 0 ? mDueCount + rate * seconds : 0;
    burst(int(mDueCount));
    mDueCount -= std::floor(mDueCount);
}

void Specks::draw(Painter& painter) const {
    if (!drawing || mSpecks.empty()) return;
    auto patch = drawing->patch(painter.context().pixelsInUnit * size / drawing->size.y);
    auto room = transform().rectangle();
    Matrix toHere = staysBehind ? painter.context().toWorld.inverse() : Matrix();
    std::vector<Painter::Corner> corners;
    std::vector<std::uint32_t> indices;
    for (auto& s : mSpecks) {
        auto chance = [&](int purpose) { return chanceOf(s.number, purpose); };
        float t = s.age, part = t / life, direction = 6.28318f * chance(3);
        Vector2 at = room.min + Vector2{room.size.x * chance(1), room.size.y * chance(2)};
        at = at + speed * t + Vector2{std::cos(direction), std::sin(direction)} * (spread * (0.4f + 0.6f * chance(4)) * t)
            - Vector2{0, fall * t * t / 2};
        if (staysBehind) at = at + toHere.point(s.from).xy();
        // Particles grow at the start and shrink at the end. They don't fade out, because they should look like paper, which can't become
        // transparent.
        float scale = std::min({1.f, part * 8, (1 - part) * 3}),
              half = size / 2 * (0.5f + 0.5f * chance(5)) * mix(1.f, growth, part) * scale;
        if (staysBehind) at.y = std::max(at.y, toHere.point(s.from).y + half); // otherwise the ground would hide a part of the particle
        float turn = 6.28318f * chance(6) + (chance(7) * 2 - 1) * spin * 0.0174533f * t;
        Vector2 right{std::cos(turn) * half, std::sin(turn) * half}, up{-right.y, right.x};
        if (spin == 0) right = {half, 0}, up = {0, half};
        auto first = std::uint32_t(corners.size());
        corners.push_back({at - right - up, {patch.from.x, patch.to.y}});
        corners.push_back({at + right - up, patch.to});
        corners.push_back({at + right + up, {patch.to.x, patch.from.y}});
        corners.push_back({at - right + up, patch.from});
        for (std::uint32_t i : {0, 1, 2, 0, 2, 3}) indices.push_back(first + i);
    }
    painter.triangles(*patch.texture, corners, indices, colour);
}

DESCRIBE(Specks, BASE(Graphic), MEMBER(drawing), MEMBER(rate), MEMBER(life), MEMBER(size), MEMBER(growth), MEMBER(speed), MEMBER(spread),
    MEMBER(fall), MEMBER(spin), MEMBER(staysBehind))
}
