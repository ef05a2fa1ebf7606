// What things do in the street: they are thrown, given, eaten, searched. All of it is seen, and takes its time. NASPeople.h has what people
// do.
#pragma once
#include "game/nas_1_5/street/NASInteractableObject.h"

namespace Tarnwick::NAS_1_5 {

void fly(Ref<Object> what, Vector3 to, float arc, float time, float turn);     // and however few frames there are, it arrives

// The hero lifts it as soon as the verb is chosen, and has it in hand until there is a target and a word.
class NASCarriedBehaviour : public INASBehaviour {
public:
    void OnStartAction() override;
    void OnReset() override;               // it is back where it was

protected:
    void LetGo();
    void Lift();                           // now, if it isn't in hand yet
    const Vector3& Start() const { return mStart; }

private:
    virtual Vector3 Hand() const { return {0, 1.05f, -0.3f}; }             // from the hero's feet
    virtual const char* Trigger() const { return "NAS_GivingPickUp"; }
    void LateStep(float seconds) override;
    bool mIsWanted = false;
    float mLifted = 0;                     // 1: it is in the hand
    Vector3 mStart;                        // where it lay before
    DESCRIBED(NASCarriedBehaviour);
};

class NASThrowBehaviour : public NASCarriedBehaviour {
public:
    static constexpr auto PICKUP_ANIMATION_TRIGGER_ID = "NAS_PickUp", THROW_ANIMATION_TRIGGER_ID = "NAS_Throw";            // of the hero
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::Throw; }
    Routine OnSucceed(std::string value, TrackDegreeOfSuccess) override;       // hits its target, and rolls off
    Routine OnFail() override;             // flies past it, or hits something else

private:
    Vector3 Hand() const override { return {0, 2.05f, -0.1f}; }            // over the head, where everybody sees it
    const char* Trigger() const override { return PICKUP_ANIMATION_TRIGGER_ID; }
    Routine ThrowTo(Vector3 place, NASParticleEffect effect, Ref<NASInteractableObject> bumped);
    DESCRIBED(NASThrowBehaviour);
};

// Taken to its target. What is given stays there, if that is what the target asked for; what is poured or pointed comes back.
class NASGiveBehaviour : public NASCarriedBehaviour {
public:
    static constexpr auto GIVE_INTRO_ANIMATION_TRIGGER_ID = "NAS_Giving_Intro";                // of the hero
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::Give; }
    Routine OnSucceed(std::string value, TrackDegreeOfSuccess) override;       // value: what the target hears of it, an NASIO
    DESCRIBED(NASGiveBehaviour);
};

// Eaten or drunk, which gives a heart back. Without a state for it, it is gone
class NASConsumeBehaviour : public NASCarriedBehaviour {
public:
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::Consume; }
    Routine OnSucceed(std::string state, TrackDegreeOfSuccess) override;

private:
    Vector3 Hand() const override { return {0, 1.25f, -0.3f}; }
    const char* Trigger() const override { return "NAS_Consume"; }
    DESCRIBED(NASConsumeBehaviour);
};

class NASRevealObjectBehaviour : public INASBehaviour {        // gives what was in it, once
public:
    static constexpr auto SEARCH_ANIM_TRIGGER = "NAS_Searching";               // of the hero
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::RevealObject; }
    Routine OnSucceed(std::string item, TrackDegreeOfSuccess) override;        // searched first, when that is the sentence's verb
    void OnInitialise() override;
    bool UseParticleIndicator_ = true;     // it sparkles while something is in it
    DESCRIBED(NASRevealObjectBehaviour);
};

// What was in it comes out at once with the best word, else it lies among the pieces
class NASBreakBehaviour : public INASBehaviour {
public:
    static constexpr auto BREAK_ANIM_TRIGGER = "NAS_Smash";    // of the hero
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::Break; }
    Routine OnSucceed(std::string item, TrackDegreeOfSuccess) override;
    DESCRIBED(NASBreakBehaviour);
};

class NASMoveBehaviour : public INASBehaviour {                // goes to another place, and bumps into all that stands in its way
public:
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::Move; }
    float LowMoveSpeed_ = 2, PerfectMoveSpeed_ = 5;            // the best word makes it quick, until another one does
    Routine OnSucceed(std::string place, TrackDegreeOfSuccess) override;       // metres from the event's middle

private:
    float mMoveSpeed = 2;
    DESCRIBED(NASMoveBehaviour);
};

}
