#include "game/minigames/skill/CircleSpriteEnemy.h"
#include "engine/core/Describe.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/minigames/skill/MinigamesAudio.h"
#include "game/minigames/skill/MinigamesManager.h"
#include <cmath>

DESCRIBE(CircleSpriteEnemy)

namespace {

constexpr Vector2 edges{7, 2.9f};

// Where somebody is who went so far between two walls.
float Between(float edge, float way) {
    float round = 4 * edge, there = std::fmod(std::fmod(way + edge, round) + round, round);
    return there < 2 * edge ? there - edge : 3 * edge - there;
}

}

Vector2 CircleSpriteEnemy::Position() const { return transform().position().xy() * (1 / MinigamesManager::Unit); }

Vector2 CircleSpriteEnemy::PositionIn(float seconds) const {
    auto way = Position() + mSpeed * seconds;
    return {Between(edges.x, way.x), Between(edges.y, way.y)};
}

void CircleSpriteEnemy::Step(float seconds) {
    if (mRests) return;
    auto place = Position() + mSpeed * seconds;
    bool turns = false;
    for (auto axis : {&Vector2::x, &Vector2::y}) {
        if (std::abs(place.*axis) < edges.*axis || place.*axis * mSpeed.*axis < 0) continue;
        mSpeed.*axis = -(mSpeed.*axis);
        turns = true;
    }
    if (turns) PlayFX(MinigameSFX::MinigameCoo);
    transform().setPosition(place * MinigamesManager::Unit);
    transform().setScale({std::copysign(transform().scale().y, mSpeed.x), transform().scale().y, 1});
}
