#include "game/minigames/skill/CircleSpriteFollowLine.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "game/audio/GameSFX.h"
#include "game/minigames/skill/LineToFollow.h"
#include "game/minigames/skill/MinigamesAudio.h"
#include "game/minigames/skill/MinigamesManager.h"

DESCRIBE(CircleSpriteFollowLine, MEMBER(LineToFollow_), REQUIRED(Halo_), MEMBER(AutoMove), MEMBER(CircleSpeed_))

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
