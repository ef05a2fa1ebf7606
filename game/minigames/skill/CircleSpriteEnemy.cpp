#include "game/minigames/skill/CircleSpriteEnemy.h"
#include "engine/core/Describe.h"
#include "game/audio/GameSFX.h"
#include "game/minigames/skill/MinigamesAudio.h"
#include "game/minigames/skill/MinigamesManager.h"
#include <cmath>

DESCRIBE(CircleSpriteEnemy)

Vector2 CircleSpriteEnemy::Position() const { return transform().position().xy() * (1 / MinigamesManager::Unit); }

void CircleSpriteEnemy::Step(float seconds) {
    if (mIsResting) return;
    constexpr Vector2 edges{7, 2.9f};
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
