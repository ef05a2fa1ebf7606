// Small things that scenes and models are made of.
#pragma once
#include "engine/screen/Animator.h"
#include "game/Game.h"

class ActivateRandomObjectOnEnable : public Component {        // one of them, another time another one
public:
    List<Ref<Object>> ObjectToToggle_ = EMPTY;
    bool SuccessText_ = false;                 // its label says what the hero says after a victory

private:
    void Enabled() override;
    DESCRIBED(ActivateRandomObjectOnEnable);
};

class DestroyEmpty : public Component {                        // a holder that goes when the last of what it held has gone
    void Step(float) override { if (object().childCount() == 0) object().destroy(); }
    DESCRIBED(DestroyEmpty);
};

class NPCAnimationSetter : public Component {  // above an Animator: what somebody does whenever they appear
public:
    Text AnimationTrigger_;
    int AnimatorSubStateId_ = 0;               // which way of doing it
    bool IsUsingGameResAnimator_ = false;      // or they idle until they run

    Ref<Animator> CharacterAnimator() const { return object().findBelow<Animator>(Find::All); }
    void SetAnimation(const std::string& trigger, int subStateId);             // something else
    void StartRunning() { Run(true); }
    void StopRunning() { Run(false); }

private:
    void Enabled() override;
    void Run(bool);
    DESCRIBED(NPCAnimationSetter);
};

class PaperRustle : public Component {         // beside a Sound, which is heard when a house folds
    void Created() override;
    void Rustle();
    DESCRIBED(PaperRustle);
};
