#include "game/world/Stray.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/Drawing.h"
#include "engine/space/Cutout.h"
#include <cmath>

namespace {
constexpr float flightSpeed = 5, flightSeconds = 6;
Vector3 level(Vector3 v) { return {v.x, 0, v.z}; }
}

void Stray::Started() {
    mHome = mGoal = transform().worldPosition();
    mChance.seed(std::uint64_t(std::int64_t(mHome.x * 100) * 7919 + std::int64_t(mHome.z * 100)));
    mRest = mChance.real(0, Rest_);
    mTime = mChance.real(0, 6);
    mHero = scenes().find("Player");
    transform().setWorldRotation(Quaternion::euler({0, mChance.real() < 0.5f ? 90.f : -90.f, 0}));
}

void Stray::Step(float seconds) {
    mTime += seconds;
    Vector3 here = transform().worldPosition();
    if (mAway > 0 && (mAway -= seconds) <= 0) Land();
    if (mAway <= 0 && Shy_ > 0 && mHero && level(mHero->transform.worldPosition() - here).length() < Shy_) FlyUp();
    if (mAway <= 0 && mRest > 0) {
        mRest -= seconds;
        if (mRest <= 0) mGoal = mHome + Vector3(mChance.real(-0.5f, 0.5f) * Patch_.x, 0, mChance.real(-0.5f, 0.5f) * Patch_.y);
    }
    Vector3 way = mGoal + Vector3(0, std::sin(mTime * 5) * Flutter_, 0) - here;
    float step = (mAway > 0 ? flightSpeed : Speed_) * seconds;
    if (level(way).length() <= step && std::abs(way.y) <= step) {
        if (mRest <= 0 && mAway <= 0) mRest = 0.01f + mChance.real(0, Rest_);
        return;
    }
    transform().setWorldPosition(here + way.normalized() * std::min(step, way.length()));
    if (std::abs(way.x) > 0.1f) transform().setWorldRotation(Quaternion::look({way.x, 0, 0}));
}

void Stray::FlyUp() {
    mAway = flightSeconds;
    bool toTheLeft = mHero->transform.worldPosition().x > transform().worldPosition().x;
    mGoal = mHome + Vector3(toTheLeft ? -9.f : 9.f, 7, 3);
    auto look = object().get<Cutout>();
    if (!look || !Flying_) return;
    mStanding = look->drawing;
    look->drawing = Flying_;
}

void Stray::Land() {
    mGoal = mHome;
    if (auto look = object().get<Cutout>(); look && mStanding) look->drawing = mStanding;
}

DESCRIBE(Stray, MEMBER(Patch_), MEMBER(Speed_), MEMBER(Rest_), MEMBER(Flutter_), MEMBER(Shy_), MEMBER(Flying_))
