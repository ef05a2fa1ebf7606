#include "game/minigames/skill/LineToFollow.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "engine/screen/Tween.h"
#include "game/audio/GameSFX.h"
#include "game/minigames/skill/MinigamesAudio.h"
#include "game/minigames/skill/MinigamesManager.h"

DESCRIBE(CircleSpriteFollowLine, MEMBER(LineToFollow_), REQUIRED(Halo_), MEMBER(AutoMove), MEMBER(CircleSpeed_))
DESCRIBE(LineToFollow, REQUIRED(Through_), REQUIRED(Paper_), REQUIRED(Dot_))

// ---- the present

constexpr int largestJump = 8;                 // maximum distance that the present can move in one step, in points of the line

Vector2 CircleSpriteFollowLine::Position() const { return transform().position().xy() * (1 / MinigamesManager::Unit); }

void CircleSpriteFollowLine::StartToFollow() {
    transform().setPosition(LineToFollow_->Points().front() * MinigamesManager::Unit);
    object().get<Image>()->isTouchable = !AutoMove;
    if (AutoMove) start(FollowAlone());
}

Routine CircleSpriteFollowLine::FollowAlone() {
    for (std::size_t point = 0; point < LineToFollow_->Points().size(); ++point) {
        MoveTo(point);
        co_await seconds(CircleSpeed_);
    }
}

void CircleSpriteFollowLine::Pressed(const Pointer&) {
    Halo_->setActive(true);
    PlayFX(GameSFX::SFX::UI_WORD_CLICK);
}

void CircleSpriteFollowLine::Released(const Pointer&) { Halo_->setActive(false); }

// Returns the line's nearest point, but never the last one. If two points are equally near, returns the one that is further along the line.
std::size_t CircleSpriteFollowLine::Nearest(Vector2 from) const {
    auto& points = LineToFollow_->Points();
    std::size_t nearest = 0;
    for (std::size_t i = 1; i + 1 < points.size(); ++i) if ((points[i] - from).length() <= (points[nearest] - from).length()) nearest = i;
    return nearest;
}

Vector2 CircleSpriteFollowLine::PositionAhead() const {
    auto& points = LineToFollow_->Points();
    return points[std::min(Nearest(Position()) + largestJump, points.size() - 1)];
}

void CircleSpriteFollowLine::Follow(const Pointer& pointer) {
    // Largest distance from the finger to the line at which the present still follows, in board units.
    constexpr float maxDistance = 2;
    auto finger = MinigamesManager::Get()->ToBoard(pointer.position);
    auto target = Nearest(finger), current = Nearest(Position());
    if (std::abs(int(target) - int(current)) > largestJump || (LineToFollow_->Points()[target] - finger).length() > maxDistance) return;
    MoveTo(target);
    if (target / 5 > current / 5) PlayFX(MinigameSFX::MinigameTone);
}

void CircleSpriteFollowLine::MoveTo(std::size_t point) {
    transform().setPosition(LineToFollow_->Points()[point] * MinigamesManager::Unit);
    LineToFollow_->ShowPassed(point);
}

// ---- the line

// Returns a point on a Catmull-Rom spline between b (t = 0) and c (t = 1). a and d are the points before and after them.
static Vector2 between(Vector2 a, Vector2 b, Vector2 c, Vector2 d, float t) {
    return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) * 0.5f;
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
