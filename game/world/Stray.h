// Small life that minds its own business within its patch: a duck on the pond, a pigeon on the square, a butterfly. What is shy
// flies up when the hero comes near, and is back after a while.
#pragma once
#include "engine/core/Host.h"
#include "game/Game.h"

namespace engine { class Cutout; class Drawing; }

class Stray : public Component {
public:
    Vector2 Patch_{4, 3};                      // so wide and so deep, around its place in the scene
    float Speed_ = 0.5f, Rest_ = 3;            // metres a second; seconds at most
    float Flutter_ = 0;                        // so far up and down, in the air
    float Shy_ = 0;                            // so near may the hero come
    std::shared_ptr<const Drawing> Flying_;    // how it looks then

private:
    void Started() override;
    void Step(float seconds) override;
    void FlyUp();
    void Land();

    Chance mChance{0};                         // its own, so that it disturbs no rule
    Vector3 mHome, mGoal;
    float mRest = 0, mAway = 0, mTime = 0;
    std::shared_ptr<const Drawing> mStanding;
    Ref<Object> mHero;
    DESCRIBED(Stray);
};
