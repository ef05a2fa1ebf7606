#include "game/minigames/skill/CircleSpriteEnemy.h"
#include "engine/core/Describe.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/minigames/skill/MinigamesAudio.h"
#include "game/minigames/skill/MinigamesManager.h"
#include <cmath>

DESCRIBE(CircleSpriteEnemy)

Vector2 CircleSpriteEnemy::Position() const { return transform().position().xy() * (1 / MinigamesManager::Unit); }

void CircleSpriteEnemy::Step(float seconds) {
    if (mSpeed == Vector2{}) return;
    constexpr Vector2 edges{7, 2.9f};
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
