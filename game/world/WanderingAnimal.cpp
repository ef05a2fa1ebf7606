// A small animal that wanders about in its own area, such as a duck on the pond or a butterfly. With a ShyDistance,
// the animal flies away when the hero comes near, and returns after a while.
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/Drawing.h"
#include "engine/space/Cutout.h"
#include "game/Game.h"
#include <cmath>

namespace {
constexpr float flightSpeed = 5, flightSeconds = 6;
Vector3 horizontal(Vector3 v) { return {v.x, 0, v.z}; }
}

class WanderingAnimal : public Component {
public:
    Vector2 Area_{4, 3};                       // width and depth of the animal's area in metres, centred at its position in the scene
    float Speed_ = 0.5f, Rest_ = 3;            // Speed_: metres per second; Rest_: longest pause in seconds
    float Flutter_ = 0;                        // how far the animal moves up and down in the air, in metres
    float ShyDistance_ = 0;                    // the animal flies away if the hero is nearer than this, in metres; 0: it never flies away
    std::shared_ptr<const Drawing> Flying_;    // the animal's drawing while it flies away

private:
    void Started() override {
        mHome = mGoal = transform().worldPosition();
        mChance.seed(std::uint64_t(std::int64_t(mHome.x * 100) * 7919 + std::int64_t(mHome.z * 100)));
        mPauseSeconds = mChance.real(0, Rest_);
        mTime = mChance.real(0, 6);
        mHero = scenes().find("Player");
        transform().setWorldRotation(Quaternion::euler({0, mChance.real() < 0.5f ? 90.f : -90.f, 0}));
    }

    void Step(float seconds) override {
        mTime += seconds;
        Vector3 position = transform().worldPosition();
        if (mAwaySeconds > 0 && (mAwaySeconds -= seconds) <= 0) Land();
        bool isHeroNear = mHero && horizontal(mHero->transform.worldPosition() - position).length() < ShyDistance_;
        if (mAwaySeconds <= 0 && isHeroNear) FlyUp();
        if (mAwaySeconds <= 0 && mPauseSeconds > 0) {
            mPauseSeconds -= seconds;
            if (mPauseSeconds <= 0) mGoal = mHome + Vector3(mChance.real(-0.5f, 0.5f) * Area_.x, 0, mChance.real(-0.5f, 0.5f) * Area_.y);
        }
        Vector3 offset = mGoal + Vector3(0, std::sin(mTime * 5) * Flutter_, 0) - position;
        float step = (mAwaySeconds > 0 ? flightSpeed : Speed_) * seconds;
        if (horizontal(offset).length() <= step && std::abs(offset.y) <= step) {
            if (mPauseSeconds <= 0 && mAwaySeconds <= 0) mPauseSeconds = 0.01f + mChance.real(0, Rest_);
            return;
        }
        transform().setWorldPosition(position + offset.normalized() * std::min(step, offset.length()));
        if (std::abs(offset.x) > 0.1f) transform().setWorldRotation(Quaternion::look({offset.x, 0, 0}));
    }

    void FlyUp() {
        mAwaySeconds = flightSeconds;
        bool toTheLeft = mHero->transform.worldPosition().x > transform().worldPosition().x;
        mGoal = mHome + Vector3(toTheLeft ? -9.f : 9.f, 7, 3);
        auto cutout = object().get<Cutout>();
        if (!cutout || !Flying_) return;
        mStanding = cutout->drawing;
        cutout->drawing = Flying_;
    }

    void Land() {
        mGoal = mHome;
        if (auto cutout = object().get<Cutout>(); cutout && mStanding) cutout->drawing = mStanding;
    }

    Chance mChance{0}; // the animal's own random generator, so that animals don't change the random numbers of the game's rules
    Vector3 mHome, mGoal;
    float mPauseSeconds = 0, mAwaySeconds = 0, mTime = 0;
    std::shared_ptr<const Drawing> mStanding;
    Ref<Object> mHero;
    DESCRIBED(WanderingAnimal);
};

DESCRIBE(WanderingAnimal, MEMBER(Area_), MEMBER(Speed_), MEMBER(Rest_), MEMBER(Flutter_), MEMBER(ShyDistance_), MEMBER(Flying_))
