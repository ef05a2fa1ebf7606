#include "game/minigames/skill/Skill.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Tween.h"
#include "game/audio/GameSFX.h"
#include "game/minigames/skill/MinigamesAudio.h"
#include "game/minigames/skill/MinigamesManager.h"
#include <algorithm>
#include <cmath>
#include <numbers>

DESCRIBE(Skill, REQUIRED(CircleSpriteThrowTemplate_), REQUIRED(TargetThrowTemplate_), REQUIRED(ObstacleTemplate_), REQUIRED(Dial_),
    REQUIRED(Finger_), REQUIRED(Thrower_))

namespace {

constexpr Vector2 hand{0, -3.35f};             // the place from which pillows are thrown
// duckY: y of the ducks; edge: x at which ducks and clouds turn; wall: x at which pillows bounce off
constexpr float duckY = 2.2f, edge = 6.4f, wall = 7.6f;
constexpr float lifeTime = 3;
constexpr float throwSpeed = 20;               // of a pillow, in board units per second
constexpr float nextAfter = 1;                 // seconds until the next pillow appears
constexpr float duckReach = 1.45f;             // a pillow closer than this hits the duck
constexpr Vector2 cloudReach{1.5f, 0.8f};

float radians(float degrees) { return degrees * std::numbers::pi_v<float> / 180; }

}

void Skill::Put(const Ref<Object>& item, Vector2 place) { item->transform.setPosition(place * MinigamesManager::Unit); }

void Skill::InitializeMinigame() {
    SetMaxSuccessPoints(float(mData.HitsNeeded));
    constexpr float speeds[] = {0, 1, 3, 5};
    mTargetSpeed = mData.WhiteSquareSpeed >= 0 && mData.WhiteSquareSpeed < 4 ? speeds[mData.WhiteSquareSpeed] : 0;
    for (int i = 0; i < mData.Obstacles; ++i) {
        // Each cloud starts in its own part of the sky, so that they don't all hang on the same side.
        float part = (float(i) + host().chance.real(0.2f, 0.8f)) / float(mData.Obstacles);
        mObstacles.push_back({instantiate(ObstacleTemplate_, &object()), {-5.5f + 11 * part, -0.3f}});
        Put(mObstacles.back().object, mObstacles.back().place);
    }
    Dial_->setSiblingIndex(int(object().childCount()));        // the arrow is drawn in front of the clouds
    if (auto hero = HeroFigure(); !hero.empty()) Thrower_->figure = hero;
    NextTarget();
    NextCircle();
}

// ---- the pillow

void Skill::NextCircle() {
    mCircle = instantiate(CircleSpriteThrowTemplate_, &object());
    Put(mCircle, hand);
    PopIn(mCircle);
    Thrower_->setPose("ThrowReady");
    Dial_->setActive(true);
}

// The arrow swings from side to side. If the game can't be lost, the arrow follows the duck instead, so that players needn't aim.
void Skill::SwingDial(float seconds) {
    if (CanBeLost) {
        constexpr float maxAngle = 70;
        mDialAngle += mDialSpeed * seconds;
        if (std::abs(mDialAngle) >= maxAngle) mDialSpeed = std::copysign(mDialSpeed, -mDialAngle);
    } else {
        float maxTurn = std::abs(mDialSpeed) * seconds;
        mDialAngle += std::clamp(AngleToDuck() - mDialAngle, -maxTurn, maxTurn);
    }
    Dial_->transform.setRotation(Quaternion::euler({0, 0, mDialAngle}));
}

float Skill::AngleToDuck() const {
    constexpr float flight = 0.3f;             // seconds until the pillow reaches the duck, on average
    auto direction = mTarget.place + Vector2{mTargetSpeed * flight, 0} - hand;
    return std::atan2(-direction.x, direction.y) / radians(1);
}

// Until the first hit, a hand comes down on the pillow whenever the arrow comes to the duck. If the game can't be lost, the arrow stays on
// the duck, so that players can always tap it.
void Skill::ShowWhenToThrow() {
    Finger_->setActive(CanBeLost && mHits == 0 && mCircle && mTargetDelay <= 0);
    constexpr float maxLift = 130, liftPerDegree = 4;
    float lift = std::clamp((std::abs(AngleToDuck() - mDialAngle) - 10) * liftPerDegree, 0.f, maxLift);
    Finger_->find("Hand")->transform.setPosition(Vector2{0, -lift});
    Finger_->find("Touch")->setActive(lift == 0);
    if (!CanBeLost && !mHint) PointAt({.tap = mTarget.object});
}

void Skill::CircleThrow() {
    if (!IsRunning() || !mCircle) return;
    float angle = radians(mDialAngle);
    mThrown.push_back({mCircle, hand, Vector2{-std::sin(angle), std::cos(angle)} * throwSpeed});
    mCircle = nullptr;
    mPillowDelay = nextAfter;
    Dial_->setActive(false);
    Thrower_->setPose("Throw");
    PlayFX(MinigameSFX::MinigameThrow);
}

void Skill::Fly(ThrownPillow& thrown, float seconds) {
    thrown.time += seconds;
    auto& place = thrown.place;
    place += thrown.speed * seconds;
    if (std::abs(place.x) > wall) thrown.speed.x = std::copysign(thrown.speed.x, -place.x);
    for (auto& cloud : mObstacles) {
        auto offset = place - cloud.place;
        if (std::abs(offset.x) > cloudReach.x || std::abs(offset.y) > cloudReach.y || offset.y * thrown.speed.y > 0) continue;
        thrown.speed.y = -thrown.speed.y;
        PopIn(cloud.object);
        PlayFX(MinigameSFX::MinigameBoing);
    }
    Put(thrown.pillow, place);
    thrown.pillow->transform.setRotation(Quaternion::euler({0, 0, -thrown.time * 420}));
    if (mTargetDelay <= 0 && (place - mTarget.place).length() < duckReach) IncreaseHit(thrown);
}

// ---- the ducks and the clouds

void Skill::NextTarget() {
    float from = host().chance.real(-edge, edge);
    mTarget = {instantiate(TargetThrowTemplate_, &object()), {from, duckY}};
    mTarget.object->setSiblingIndex(object().find("Heap")->siblingIndex());              // the duck is drawn behind the flying pillows
    Put(mTarget.object, mTarget.place);
    PopIn(mTarget.object);
    mHint = nullptr;
}

void Skill::MoveTarget(float seconds) {
    auto& place = mTarget.place;
    if (std::abs(place.x) >= edge) mTargetSpeed = std::copysign(mTargetSpeed, -place.x);
    place.x += mTargetSpeed * seconds;
    Put(mTarget.object, place);
    mTarget.object->find("Duck")->transform.setScale({mTargetSpeed < 0 ? -1.f : 1.f, 1, 1});
}

void Skill::MoveObstacles(float seconds) {
    if (!mData.ObstaclesMovements) return;
    for (auto& cloud : mObstacles) if (std::abs(cloud.place.x) >= edge) mObstacleSpeed = std::copysign(mObstacleSpeed, -cloud.place.x);
    for (auto& cloud : mObstacles) {
        cloud.place.x += mObstacleSpeed * seconds;
        Put(cloud.object, cloud.place);
    }
}

// The duck falls asleep on the pillow, drifts away and fades.
void Skill::IncreaseHit(ThrownPillow& thrown) {
    thrown.pillow->destroy();
    thrown.time = lifeTime;
    auto duck = mTarget.object;
    duck->find("Duck")->setActive(false);
    duck->find("Asleep")->setActive(true);
    tween(duck, 0.f, 1.f, {.seconds = 1.3f, .ease = Ease::InQuad}, [duck, from = mTarget.place](float progress) {
        Put(duck, from + Vector2{0, progress * 1.4f});
        duck->get<CanvasGroup>()->alpha = 1 - progress * progress;
    }, [duck] { duck->destroy(); });
    PlayFX(MinigameSFX::MinigameNap);
    PlayFX(MinigameSFX::MinigameTone);
    MinigamesManager::Get()->Shake(0.15f);
    mTargetDelay = 0.9f;
    AddSuccessPoints(1);
    if (++mHits >= mData.HitsNeeded) CompleteSucceed();
}

void Skill::Step(float seconds) {
    MinigamesBase::Step(seconds);
    if (!IsRunning()) return;
    if (mCircle) SwingDial(seconds);
    else if ((mPillowDelay -= seconds) <= 0) NextCircle();
    if (mTargetDelay <= 0) MoveTarget(seconds);
    else if ((mTargetDelay -= seconds) <= 0) NextTarget();
    ShowWhenToThrow();
    MoveObstacles(seconds);
    constexpr float maxStep = 0.03f;           // seconds; in longer steps, a pillow could fly through a duck on slow machines
    for (float remaining = seconds; remaining > 0 && IsRunning(); remaining -= maxStep)
        for (auto& thrown : mThrown)
            if (thrown.time < lifeTime) Fly(thrown, std::min(remaining, maxStep));
    std::erase_if(mThrown, [](auto& thrown) {
        if (thrown.time < lifeTime) return false;
        if (thrown.pillow) thrown.pillow->destroy();
        return true;
    });
}
