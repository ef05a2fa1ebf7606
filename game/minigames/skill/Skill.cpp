#include "game/minigames/skill/Skill.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Tween.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/minigames/skill/MinigamesAudio.h"
#include "game/minigames/skill/MinigamesManager.h"
#include "game/minigames/skill/MinigamesUIHandler.h"
#include "game/onboarding/Guide/Pointing.h"
#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

DESCRIBE(Skill, REQUIRED(CircleSpriteThrowTemplate_), REQUIRED(TargetThrowTemplate_), REQUIRED(ObstacleTemplate_), REQUIRED(Dial_),
    REQUIRED(Thrower_), MEMBER(ThrowSpeed_), MEMBER(NextAfter_))

namespace {

constexpr Vector2 hand{0, -3.35f};             // where pillows are thrown from
constexpr float rail = 2.2f, edge = 6.4f, wall = 7.6f;         // the ducks' water, and how far they swim; where pillows come back from
constexpr float lifeTime = 3;
constexpr float duckReach = 1.45f;             // a pillow is large
constexpr Vector2 cloudReach{1.5f, 0.8f};

float radians(float degrees) { return degrees * std::numbers::pi_v<float> / 180; }

}

void Skill::Put(const Ref<Object>& what, Vector2 place) { what->transform.setPosition(place * MinigamesManager::Unit); }

void Skill::SetUp(const MinigamesSettingsBase& settings, int action) {
    mData = dynamic_cast<const MinigamesSettingsSkill&>(settings).ForAction(action);
    Say("Hit the target! Throw each duck a pillow.");
}

void Skill::InitializeMinigame() {
    SetMaxSuccessPoints(float(mData.HitsNeeded));
    constexpr float speeds[] = {0, 1, 3, 5};
    mTargetSpeed = mData.WhiteSquareSpeed >= 0 && mData.WhiteSquareSpeed < 4 ? speeds[mData.WhiteSquareSpeed] : 0;
    for (int i = 0; i < mData.Obstacles; ++i) {
        float part = (float(i) + host().chance.real(0.2f, 0.8f)) / float(mData.Obstacles);         // side by side: there is always a gap
        mObstacles.push_back({instantiate(ObstacleTemplate_, &object()), {-5.5f + 11 * part, -0.3f}});
        Put(mObstacles.back().object, mObstacles.back().place);
    }
    Dial_->setSiblingIndex(int(object().childCount()));        // before the clouds
    if (auto& hero = MinigamesManager::Get()->CurrentCharacter; !hero.empty()) Thrower_->figure = hero;
    NextTarget();
    NextCircle();
}

// ---- the hand

bool Skill::WouldHit(float after) const {
    constexpr float surely = 0.7f;
    float angle = mDialAngle, speed = mDialSpeed;
    Swing(angle, speed, after);
    float up = rail - hand.y, flight = up / std::cos(radians(angle)) / ThrowSpeed_;
    return std::abs(hand.x - std::tan(radians(angle)) * up - mTarget.place.x - mTargetSpeed * (after + flight)) < duckReach * surely;
}

// Until a duck sleeps, or as long as it takes: the finger comes down when the arrow points there, so that it helps to do the same.
void Skill::ShowWhen(float seconds) {
    constexpr float patience = 2.5f, soon = 0.45f, step = 0.05f;
    mAlone += seconds;
    bool isTime = false;
    if (mAlone > patience && (mHits == 0 || !CanBeLost) && mCircle && mTargetWait <= 0)
        for (float after = 0; after <= soon && !isTime; after += step) isTime = WouldHit(after);
    auto pointing = UI()->Hand();
    if (isTime == (pointing->gesture == Gesture::Tap)) return;
    if (!isTime) return pointing->Off();
    auto usual = std::exchange(pointing->waits, 0.f);
    pointing->Tap(mTarget.object);
    pointing->waits = usual;
}

// ---- the pillow

void Skill::NextCircle() {
    mCircle = instantiate(CircleSpriteThrowTemplate_, &object());
    Put(mCircle, hand);
    Swell(mCircle);
    Thrower_->setPose("ThrowReady");
    Dial_->setActive(true);
}

void Skill::Swing(float& angle, float& speed, float seconds) {
    constexpr float widest = 70;
    angle += speed * seconds;
    if (std::abs(angle) >= widest) speed = std::copysign(speed, -angle);
}

// From side to side; or to the duck, so that any touch hits.
void Skill::SwingDial(float seconds) {
    if (CanBeLost) Swing(mDialAngle, mDialSpeed, seconds);
    else {
        auto way = mTarget.place - hand;
        float goal = std::atan2(-way.x, way.y) / radians(1), most = std::abs(mDialSpeed) * seconds;
        mDialAngle += std::clamp(goal - mDialAngle, -most, most);
    }
    Dial_->transform.setRotation(Quaternion::euler({0, 0, mDialAngle}));
}

void Skill::CircleThrow() {
    if (!IsRunning() || !mCircle) return;
    float angle = radians(mDialAngle);
    mThrown.push_back({mCircle, hand, Vector2{-std::sin(angle), std::cos(angle)} * ThrowSpeed_});
    mCircle = nullptr;
    mWait = NextAfter_;
    Dial_->setActive(false);
    Thrower_->setPose("Throw");
    PlayFX(MinigameSFX::MinigameThrow);
}

void Skill::Fly(Thrown& thrown, float seconds) {
    thrown.time += seconds;
    auto& place = thrown.place;
    place += thrown.speed * seconds;
    if (std::abs(place.x) > wall) thrown.speed.x = std::copysign(thrown.speed.x, -place.x);
    for (auto& cloud : mObstacles) {
        auto away = place - cloud.place;
        if (std::abs(away.x) > cloudReach.x || std::abs(away.y) > cloudReach.y || away.y * thrown.speed.y > 0) continue;
        thrown.speed.y = -thrown.speed.y;
        Swell(cloud.object);
        PlayFX(MinigameSFX::MinigameBoing);
    }
    Put(thrown.pillow, place);
    thrown.pillow->transform.setRotation(Quaternion::euler({0, 0, -thrown.time * 420}));
    if (mTargetWait <= 0 && (place - mTarget.place).length() < duckReach) IncreaseHit(thrown);
}

// ---- who wants it

void Skill::NextTarget() {
    float from = host().chance.real(-edge, edge);
    mTarget = {instantiate(TargetThrowTemplate_, &object()), {from, rail}};
    mTarget.object->setSiblingIndex(object().find("Heap")->siblingIndex());              // behind whatever flies
    Put(mTarget.object, mTarget.place);
    Swell(mTarget.object);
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

// It lies down on the pillow, and drifts off.
void Skill::IncreaseHit(Thrown& thrown) {
    thrown.pillow->destroy();
    thrown.time = lifeTime;
    auto duck = mTarget.object;
    duck->find("Duck")->setActive(false);
    duck->find("Asleep")->setActive(true);
    tween(duck, 0.f, 1.f, {.seconds = 1.3f, .ease = Ease::InQuad}, [duck, from = mTarget.place](float way) {
        Put(duck, from + Vector2{0, way * 1.4f});
        duck->get<CanvasGroup>()->alpha = 1 - way * way;
    }, [duck] { duck->destroy(); });
    PlayFX(MinigameSFX::MinigameNap);
    PlayFX(MinigameSFX::MinigameTone);
    MinigamesManager::Get()->Shake(0.15f);
    mTargetWait = 0.9f;
    AddSuccessPoints(1);
    if (++mHits >= mData.HitsNeeded) CompleteSucceed();
}

void Skill::Step(float seconds) {
    MinigamesBase::Step(seconds);
    if (!IsRunning()) return;
    if (mCircle) SwingDial(seconds);
    else if ((mWait -= seconds) <= 0) NextCircle();
    if (mTargetWait <= 0) MoveTarget(seconds);
    else if ((mTargetWait -= seconds) <= 0) NextTarget();
    MoveObstacles(seconds);
    ShowWhen(seconds);
    constexpr float longest = 0.03f;           // a second's parts, so that on slow machines, too, no pillow flies through a duck
    for (float left = seconds; left > 0 && IsRunning(); left -= longest)
        for (auto& thrown : mThrown)
            if (thrown.time < lifeTime) Fly(thrown, std::min(left, longest));
    std::erase_if(mThrown, [](auto& thrown) {
        if (thrown.time < lifeTime) return false;
        if (thrown.pillow) thrown.pillow->destroy();
        return true;
    });
}
