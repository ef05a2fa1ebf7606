// Small things that scenes and models are made of.
#pragma once
#include "engine/screen/Animator.h"
#include "game/Game.h"

class RotateObject : public Component {
public:
    Vector3 mRotateSpeed;                      // degrees a second

private:
    void Step(float seconds) override { transform().setRotation(transform().rotation() * Quaternion::euler(mRotateSpeed * seconds)); }
    DESCRIBED(RotateObject);
};

class DestroyEmpty : public Component {        // when nothing is left below it
    void Step(float) override { if (object().childCount() == 0) object().destroy(); }
    DESCRIBED(DestroyEmpty);
};

class NPCAnimationSetter : public Component {  // beside an Animator
public:
    Text AnimationTrigger_;
    int AnimatorSubStateId_ = 0;
    bool IsUsingGameResAnimator_ = false;      // one that idles and runs by itself
    void SetAnimation(const std::string& trigger, int subStateId);
    void StartRunning() { SetRunning(true); }
    void StopRunning() { SetRunning(false); }

private:
    void Enabled() override;
    void SetRunning(bool);
    DESCRIBED(NPCAnimationSetter);
};

class ActivateRandomObjectOnEnable : public Component {        // one of them, another time another one
public:
    List<Ref<Object>> ObjectToToggle_ = EMPTY;
    bool SuccessText_ = false;                 // its label says what the hero says after a victory

private:
    void Enabled() override;
    DESCRIBED(ActivateRandomObjectOnEnable);
};

class PaperRustle : public Component {         // beside a Sound, which is heard when a house folds
    void Created() override;
    void Rustle();
    DESCRIBED(PaperRustle);
};
