#include "game/minigames/skill/CircleSpriteEnemy.h"
#include "engine/core/Describe.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/minigames/skill/MinigamesAudio.h"
#include "game/minigames/skill/MinigamesManager.h"
#include <cmath>

DESCRIBE(CircleSpriteEnemy)

namespace {

constexpr Vector2 edges{7, 2.9f};

// Reflects the coordinate at -edge and edge, as if the pigeon had bounced off the board's edges.
float Reflect(float edge, float coordinate) {
    float period = 4 * edge, phase = std::fmod(std::fmod(coordinate + edge, period) + period, period);
    return phase < 2 * edge ? phase - edge : 3 * edge - phase;
}

}

Vector2 CircleSpriteEnemy::Position() const { return transform().position().xy() * (1 / MinigamesManager::Unit); }

Vector2 CircleSpriteEnemy::PositionIn(float seconds) const {
    auto straight = Position() + mSpeed * seconds;
    return {Reflect(edges.x, straight.x), Reflect(edges.y, straight.y)};
}

void CircleSpriteEnemy::Step(float seconds) {
    if (mIsResting) return;
    auto position = Position() + mSpeed * seconds;
    bool hasTurned = false;
    for (auto axis : {&Vector2::x, &Vector2::y}) {
        if (std::abs(position.*axis) < edges.*axis || position.*axis * mSpeed.*axis < 0) continue;
        mSpeed.*axis = -(mSpeed.*axis);
        hasTurned = true;
    }
    if (hasTurned) PlayFX(MinigameSFX::MinigameCoo);
    transform().setPosition(position * MinigamesManager::Unit);
    transform().setScale({std::copysign(transform().scale().y, mSpeed.x), transform().scale().y, 1});
}
