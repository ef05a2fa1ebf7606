#include "game/minigames/skill/Dexterity.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/space/Trail.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/audio/GameSFX.h"
#include "game/minigames/DraggableWord.h"
#include "game/minigames/skill/MinigameBanners.h"
#include "game/minigames/skill/MinigamesAudio.h"
#include "game/minigames/skill/MinigamesManager.h"
#include "game/minigames/skill/MinigamesUIHandler.h"
#include <algorithm>
#include <cmath>
#include <utility>

DESCRIBE(CircleSpriteDrag, REQUIRED(Egg_), REQUIRED(Chick_), REQUIRED(Spoon_), REQUIRED(Halo_), REQUIRED(Trail_))
DESCRIBE(CircleSpriteEnemy)
DESCRIBE(Dexterity, REQUIRED(CircleSpriteDrag_), REQUIRED(CircleSpriteBlueList_), REQUIRED(DecalTemplate_),
    REQUIRED(Apologies_), REQUIRED(DragTarget_))

// ---- the egg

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

// ---- the pigeons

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

// ---- the game

void Dexterity::InitializeMinigame() {
    SetMaxSuccessPoints(TimeLeft);
    // The pushes are random in both directions, so some pigeons are faster than others.
    constexpr float strongest = 1.5f;
    auto push = [&] { return host().chance.real(-strongest, strongest) * float(mData.BlueCircleSpeed); };
    for (std::size_t i = 0; i < CircleSpriteBlueList_.size(); ++i) {
        auto& pigeon = CircleSpriteBlueList_[i]->object();
        float size = float(mData.BlueCircleSize) / 100;
        pigeon.setActive(int(i) < mData.BlueCircleAmount);
        pigeon.transform.setScale({size, size, 1});
        CircleSpriteBlueList_[i]->SetSpeed({push(), push()});
    }
    PointAt({.drag = CircleSpriteDrag_->object().find("Spoon/Handle"), .to = DragTarget_});
    start(StartPigeons());
}

Routine Dexterity::StartPigeons() {
    co_await seconds(1);
    if (IsRunning()) SetPigeonsFlying(true);
}

void Dexterity::SetPigeonsFlying(bool isOn) { for (auto& pigeon : CircleSpriteBlueList_) pigeon->SetResting(!isOn); }

float Dexterity::TouchDistance() const { return 0.5f + 0.65f * float(mData.BlueCircleSize) / 100; }

// In this game, the player wins when the time is up.
void Dexterity::Countdown(float seconds) {
    // The pointing hand carries the egg up or down, to the other half of the board.
    auto egg = CircleSpriteDrag_->Position();
    DragTarget_->transform.setPosition(Vector2{egg.x, egg.y > 0 ? -3.f : 1.f} * MinigamesManager::Unit);
    float before = std::exchange(TimeLeft, TimeLeft - seconds);
    UI()->SetTimerSliderValue(TimeLeft);
    if (std::ceil(before) > std::ceil(TimeLeft)) AddSuccessPoints(1);
    for (auto& pigeon : CircleSpriteBlueList_) {
        if (!pigeon->object().isSwitchedOn()) continue;
        float distance = (pigeon->Position() - egg).length();
        if (distance < TouchDistance() && CanBeLost) return CollisionDetected();
        bool isNear = distance < TouchDistance() + 0.5f;
        if (std::exchange(pigeon->IsNearEgg, isNear) && !isNear) OnNearMiss(pigeon);
    }
    if (TimeLeft >= 0) return;
    SetPigeonsFlying(false);
    CompleteSucceed();
}

void Dexterity::OnNearMiss(const Ref<CircleSpriteEnemy>& pigeon) {
    auto apology = Exclaim(DecalTemplate_, Apologies_, pigeon->object());
    // The text is drawn behind the egg and all pigeons.
    apology->setSiblingIndex(CircleSpriteBlueList_[0]->object().siblingIndex());
    PlayFX(MinigameSFX::MinigameCoo);
    PlayFX(MinigameSFX::MinigameTone);
}

void Dexterity::CollisionDetected() {
    SetPigeonsFlying(false);
    CircleSpriteDrag_->Hatch();
    CompleteFail();
}
