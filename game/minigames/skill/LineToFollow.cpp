#include "game/minigames/skill/LineToFollow.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "engine/screen/Tween.h"
#include "game/minigames/skill/MinigamesManager.h"

DESCRIBE(LineToFollow, REQUIRED(Through_), REQUIRED(Paper_), REQUIRED(Dot_))

namespace {

// Returns a point on a Catmull-Rom spline between b (t = 0) and c (t = 1). a and d are the points before and after them.
Vector2 between(Vector2 a, Vector2 b, Vector2 c, Vector2 d, float t) {
    return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) * 0.5f;
}

}

const std::vector<Vector2>& LineToFollow::Points() {
    if (!mPoints.empty()) return mPoints;
    auto at = [&](std::size_t i) { return Through_[std::min(i, Through_.size() - 1)]; };
    mPoints.push_back(at(0));
    constexpr int subdivisions = 100;
    for (std::size_t i = 0; i + 1 < Through_.size(); ++i)
        for (int part = 1; part <= subdivisions; ++part) {
            auto point = between(at(i == 0 ? 0 : i - 1), at(i), at(i + 1), at(i + 2), float(part) / subdivisions);
            if ((point - mPoints.back()).length() >= Step) mPoints.push_back(point);
        }
    Draw();
    return mPoints;
}

void LineToFollow::Draw() {
    auto addPiece = [&](const Ref<Object>& piece, Vector2 position) {
        auto copy = instantiate(piece, &object());
        copy->transform.setPosition(position * MinigamesManager::Unit);
        return copy;
    };
    for (auto& point : mPoints) addPiece(Paper_, point);
    for (std::size_t i = 0; i < mPoints.size(); i += 2) mDots.push_back(addPiece(Dot_, mPoints[i]));
}

void LineToFollow::ShowPassed(std::size_t point) {
    static const Colour passed = Colour::of("coral"), ahead = Colour::of("lilac");
    for (std::size_t i = 0; i < mDots.size(); ++i) {
        bool isPassed = i * 2 <= point;
        if (isPassed == (i * 2 <= mLastPassedPoint && mLastPassedPoint > 0)) continue;
        auto dot = mDots[i];
        dot->get<Image>()->colour = isPassed ? passed : ahead;
        if (isPassed) tween(dot, 2.2f, 1.3f, {.seconds = 0.3f}, [dot](float size) { dot->transform.setScale({size, size, 1}); });
        else dot->transform.setScale({1, 1, 1});
    }
    mLastPassedPoint = point;
}
