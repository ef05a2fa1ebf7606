// "Throw each duck a pillow!" An arrow swings from side to side; a touch anywhere throws a pillow in the direction of the arrow. A duck
// that is hit by a pillow falls asleep on it, and the next duck appears. Pillows bounce off clouds.
#pragma once
#include "engine/screen/Input.h"
#include "game/minigames/skill/MinigamesBase.h"

namespace engine { class Puppet; }

class Skill : public MinigameWithLevels<MinigamesSettingsSkill>, public PressHandler {
public:
    void CircleThrow();                        // throws the pillow; does nothing until the next pillow is ready

private:
    struct ThrownPillow { Ref<Object> pillow; Vector2 place, speed; float time = 0; };
    struct MovingObject { Ref<Object> object; Vector2 place; };

    std::string Instruction() const override { return "Hit the target! Throw each duck a pillow."; }
    void InitializeMinigame() override;
    void Step(float seconds) override;
    bool AllowsOtherPresses() const override { return true; }                  // players tap with two thumbs
    void Pressed(const Pointer&) override { CircleThrow(); }
    void Released(const Pointer&) override {}
    void SwingDial(float seconds);
    float AngleToDuck() const;                 // angle at which a pillow thrown now hits the duck, in degrees
    void ShowWhenToThrow();
    void MoveTarget(float seconds);
    void MoveObstacles(float seconds);
    void Fly(ThrownPillow&, float seconds);
    void NextCircle();
    void NextTarget();
    void IncreaseHit(ThrownPillow&);
    static void Put(const Ref<Object>&, Vector2 place);        // `place`: in board units

    Ref<Object> CircleSpriteThrowTemplate_, TargetThrowTemplate_, ObstacleTemplate_, Dial_;
    Ref<Object> Finger_;                       // a hand that shows when to throw the first pillows
    Ref<Puppet> Thrower_;
    Ref<Object> mCircle;                       // the pillow to throw next; null until it appears
    MovingObject mTarget;
    std::vector<ThrownPillow> mThrown;
    std::vector<MovingObject> mObstacles;
    float mTargetSpeed = 0, mObstacleSpeed = 2, mDialAngle = -70, mDialSpeed = 100, mPillowDelay = 0, mTargetDelay = 0;
    int mHits = 0;
    DESCRIBED(Skill);
};
