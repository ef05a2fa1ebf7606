#include "game/minigames/skill/CircleSpriteDrag.h"
#include "engine/core/Describe.h"
#include "engine/space/Trail.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/minigames/DraggableWord.h"
#include "game/minigames/skill/MinigamesAudio.h"
#include "game/minigames/skill/MinigamesManager.h"
#include <algorithm>

DESCRIBE(CircleSpriteDrag, REQUIRED(Egg_), REQUIRED(Chick_), REQUIRED(Spoon_), REQUIRED(Trail_))

void CircleSpriteDrag::Started() {
    auto heroes = HeroSettingsManager::Get();
    auto look = heroes ? heroes->GetHeroSettingsByID(MinigamesManager::Get()->CurrentCharacter) : nullptr;
    if (look) Trail_->stripes = {look->AltUIColour, look->UIColour, look->DarkUIColour};
}

Vector2 CircleSpriteDrag::Position() const { return Spoon_->transform.position().xy() * (1 / MinigamesManager::Unit); }

void CircleSpriteDrag::Pressed(const Pointer& pointer) {
    mFinger = pointer.number;
    PlayFX(GameSFX::SFX::UI_WORD_CLICK);
}

void CircleSpriteDrag::Released(const Pointer& pointer) { if (pointer.number == mFinger) mFinger = none; }

void CircleSpriteDrag::Step(float seconds) {
    auto finger = std::ranges::find(input().touches(), mFinger, &Pointer::number);
    if (finger == input().touches().end() || Chick_->isSwitchedOn()) return;
    input().keep(mFinger);
    constexpr float quickest = 24;             // units a second: it flies over nobody's head
    constexpr Vector2 above{0, 1}, lowest{-7.2f, -3.3f}, highest{7.2f, 2.8f};
    auto goal = MinigamesManager::Get()->ToBoard(finger->position) + above;
    goal = {std::clamp(goal.x, lowest.x, highest.x), std::clamp(goal.y, lowest.y, highest.y)};
    auto way = goal - Position();
    float length = way.length();
    if (length > quickest * seconds) way = way * (quickest * seconds / length);
    Spoon_->transform.setPosition((Position() + way) * MinigamesManager::Unit);
}

void CircleSpriteDrag::Hatch() {
    Egg_->setActive(false);
    Chick_->setActive(true);
    Hop(Chick_);
    PlayFX(MinigameSFX::MinigameHatch);
}
