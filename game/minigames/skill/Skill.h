// "Every duck needs a pillow!" An arrow swings to and fro; a touch anywhere throws the pillow where it points. A duck that gets one falls
// asleep on it, and the next one comes swimming. Clouds send pillows back.
#pragma once
#include "engine/screen/Input.h"
#include "game/minigames/skill/MinigamesBase.h"
#include "game/minigames/skill/MinigamesSettings.h"

namespace engine { class Puppet; }

class Skill : public MinigamesBase, public PressHandler {
public:
    void SetUp(const MinigamesSettingsBase&, int action) override;
    void CircleThrow();                        // nothing while the next pillow is on its way

private:
    struct Thrown { Ref<Object> pillow; Vector2 place, speed; float time = 0; };
    struct Moving { Ref<Object> object; Vector2 place; };

    void InitializeMinigame() override;
    void Step(float seconds) override;
    void Pressed(const Pointer&) override { CircleThrow(); }
    void Released(const Pointer&) override {}
    static void Swing(float& angle, float& speed, float seconds);
    void SwingDial(float seconds);
    bool WouldHit(float after) const;          // a pillow that is thrown in so many seconds
    void ShowWhen(float seconds);
    void MoveTarget(float seconds);
    void MoveObstacles(float seconds);
    void Fly(Thrown&, float seconds);
    void NextCircle();
    void NextTarget();
    void IncreaseHit(Thrown&);
    static void Put(const Ref<Object>&, Vector2 place);

    Ref<Object> CircleSpriteThrowTemplate_, TargetThrowTemplate_, ObstacleTemplate_, Dial_;
    Ref<Puppet> Thrower_;
    SkillData mData;
    Ref<Object> mCircle;                       // the pillow that is thrown next; none while it is on its way
    Moving mTarget;
    std::vector<Thrown> mThrown;
    std::vector<Moving> mObstacles;
    float ThrowSpeed_ = 20, NextAfter_ = 1;    // a pillow's, in units a second; seconds until the next one is there
    float mTargetSpeed = 0, mObstacleSpeed = 2, mDialAngle = -70, mDialSpeed = 100, mWait = 0, mTargetWait = 0, mAlone = 0;
    int mHits = 0;
    DESCRIBED(Skill);
};
