// A small animal that wanders about in its own area, such as a duck on the pond or a butterfly. With a ShyDistance,
// the animal flies away when the hero comes near, and returns after a while.
#pragma once
#include "engine/core/Host.h"
#include "game/Game.h"

namespace engine { class Cutout; class Drawing; }

class WanderingAnimal : public Component {
public:
    Vector2 Area_{4, 3};                       // width and depth of the animal's area in metres, centred at its position in the scene
    float Speed_ = 0.5f, Rest_ = 3;            // Speed_: metres per second; Rest_: longest pause in seconds
    float Flutter_ = 0;                        // how far the animal moves up and down in the air, in metres
    float ShyDistance_ = 0;                    // the animal flies away if the hero is nearer than this, in metres; 0: it never flies away
    std::shared_ptr<const Drawing> Flying_;    // the animal's drawing while it flies away

private:
    void Started() override;
    void Step(float seconds) override;
    void FlyUp();
    void Land();

    Chance mChance{0}; // the animal's own random generator, so that animals don't change the random numbers of the game's rules
    Vector3 mHome, mGoal;
    float mPauseSeconds = 0, mAwaySeconds = 0, mTime = 0;
    std::shared_ptr<const Drawing> mStanding;
    Ref<Object> mHero;
    DESCRIBED(WanderingAnimal);
};
