#include "game/minigames/skill/CircleSpriteDrag.h"
#include "engine/core/Describe.h"
#include "engine/space/Trail.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/audio/GameSFX.h"
#include "game/minigames/DraggableWord.h"
#include "game/minigames/skill/MinigameBanners.h"
#include "game/minigames/skill/MinigamesAudio.h"
#include "game/minigames/skill/MinigamesManager.h"
#include <algorithm>

DESCRIBE(CircleSpriteDrag, REQUIRED(Egg_), REQUIRED(Chick_), REQUIRED(Spoon_), REQUIRED(Halo_), REQUIRED(Trail_))

void CircleSpriteDrag::Started() {
    if (auto settings = HeroSettingsManager::Get()->GetHeroSettingsByID(MinigamesManager::Get()->CurrentCharacter))
        Trail_->stripes = {settings->AltUIColour, settings->UIColour, settings->DarkUIColour};
}

Vector2 CircleSpriteDrag::Position() const { return Spoon_->transform.position().xy() * (1 / MinigamesManager::Unit); }

void CircleSpriteDrag::Pressed(const Pointer& pointer) {
    mFinger = pointer.number;
    PlayFX(GameSFX::SFX::UI_WORD_CLICK);
}

void CircleSpriteDrag::Step(float seconds) {
    // A finger that was already down before the curtain had opened carries the egg, too.
    if (mFinger == none && input().isDown() && !Curtain::Get()->IsOpen()) mFinger = input().pointer();
    auto finger = std::ranges::find(input().touches(), mFinger, &Pointer::number);
    bool isHeld = finger != input().touches().end();
    Halo_->setActive(isHeld && finger->isDown);
    if (!isHeld) mFinger = none;
    if (!isHeld || Chick_->isSwitchedOn()) return;
    input().keepActive(mFinger);
    constexpr float maxSpeed = 24;             // board units per second; limited so that the egg doesn't jump over pigeons
    constexpr Vector2 fingerOffset{0, 1}, lowest{-7.2f, -3.3f}, highest{7.2f, 2.8f};
    auto target = MinigamesManager::Get()->ToBoard(finger->position) + fingerOffset;
    target = {std::clamp(target.x, lowest.x, highest.x), std::clamp(target.y, lowest.y, highest.y)};
    auto offset = target - Position();
    float length = offset.length();
    if (length > maxSpeed * seconds) offset = offset * (maxSpeed * seconds / length);
    Spoon_->transform.setPosition((Position() + offset) * MinigamesManager::Unit);
}

void CircleSpriteDrag::Hatch() {
    Egg_->setActive(false);
    Chick_->setActive(true);
    Hop(Chick_);
    PlayFX(MinigameSFX::MinigameHatch);
}
