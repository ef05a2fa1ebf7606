// Small components for scenes and models.
#pragma once
#include "engine/screen/Animator.h"
#include "game/Game.h"

class ActivateRandomObjectOnEnable : public Component {        // whenever it is enabled, shows one object of its list, chosen at random
public:
    List<Ref<Object>> ObjectToToggle_;
    bool SuccessText_ = false;                 // true: the label of the shown object gets a sentence that the hero says after a victory

private:
    void Enabled() override;
    DESCRIBED(ActivateRandomObjectOnEnable);
};

class DestroyEmpty : public Component {                        // destroys its object as soon as the object has no children
    void Step(float) override { if (object().childCount() == 0) object().destroy(); }
    DESCRIBED(DestroyEmpty);
};

class NPCAnimationSetter : public Component {  // belongs on a parent of an Animator; plays an animation whenever the character appears
public:
    Text AnimationTrigger_;
    int AnimatorSubStateId_ = 0;               // number of the variant of the animation that is played
    bool IsUsingGameResAnimator_ = false;      // true: the character is idle until StartRunning(), and AnimationTrigger_ isn't used

    Ref<Animator> CharacterAnimator() const { return object().findBelow<Animator>(Find::All); }
    void SetAnimation(const std::string& trigger, int subStateId);
    void StartRunning() { Run(true); }
    void StopRunning() { Run(false); }

private:
    void Enabled() override;
    void Run(bool);
    DESCRIBED(NPCAnimationSetter);
};

class PaperRustle : public Component {         // plays the Sound on the same object when a paper house folds flat
    void Created() override;
    void Rustle();
    DESCRIBED(PaperRustle);
};
