// What things do in the street: they are thrown, given, eaten, searched. All of it is seen, and takes its time. NASPeople.h has what people
// do.
#pragma once
#include "game/nas_1_5/street/NASInteractableObject.h"

namespace Tarnwick::NAS_1_5 {

void fly(Ref<Object> what, Vector3 to, float arc, float time, float turn);     // and however few frames there are, it arrives
void hear(const Text& sound);              // one of AudioSFXData, or none

// The hero lifts it as soon as the verb is chosen, and has it in hand until there is a target and a word.
class NASCarriedBehaviour : public INASBehaviour {
public:
    void OnStartAction() override;
    void OnReset() override;               // it is back where it was

protected:
    void LetGo() { mIsWanted = false; }
    void Lift();                           // now, if it isn't in hand yet
    const Vector3& Start() const { return mStart; }

private:
    virtual bool IsInLeftHand() const { return false; }
    virtual const char* Trigger() const = 0;                   // of the hero, who lifts it
    void LateStep(float seconds) override;
    bool mIsWanted = false;
    float mLifted = 0;                     // 1: it is in the hand
    Vector3 mStart;                        // where it lay before
    DESCRIBED(NASCarriedBehaviour);
};

class NASThrowBehaviour : public NASCarriedBehaviour {
public:
    static constexpr auto PICKUP_ANIMATION_TRIGGER_ID = "NAS_PickUp", THROW_ANIMATION_TRIGGER_ID = "NAS_Throw";            // of the hero
    float ThrowSpeed_ = 2;                 // so many times a second it would go all the way
    float ThrowWaitTime_ = 1.25f;          // seconds that the hero swings their arm
    Text HitSfx_;                          // one of AudioSFXData, or none
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::Throw; }
    Routine OnSucceed(std::string value, TrackDegreeOfSuccess) override;       // hits its target, and rolls off
    Routine OnFail() override;             // hits something else

private:
    const char* Trigger() const override { return PICKUP_ANIMATION_TRIGGER_ID; }
    Routine ThrowAt(Ref<Object> target);
    DESCRIBED(NASThrowBehaviour);
};

// Taken to its target. What is given stays there, if that is what the target asked for; what is poured or pointed comes back.
class NASGiveBehaviour : public NASCarriedBehaviour {
public:
    static constexpr auto PICKUP_ANIMATION_TRIGGER_ID = "NAS_GivingPickUp", GIVE_INTRO_ANIMATION_TRIGGER_ID = "NAS_Giving_Intro";
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::Give; }
    Routine OnSucceed(std::string value, TrackDegreeOfSuccess) override;       // value: what the target hears of it, an NASIO

private:
    const char* Trigger() const override { return PICKUP_ANIMATION_TRIGGER_ID; }
    DESCRIBED(NASGiveBehaviour);
};

// Eaten or drunk, which gives a heart back. Without a state for it, it is gone
class NASConsumeBehaviour : public NASCarriedBehaviour {
public:
    Text AudioSFX_;                        // one of AudioSFXData, or none
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::Consume; }
    Routine OnSucceed(std::string state, TrackDegreeOfSuccess) override;

private:
    bool IsInLeftHand() const override { return true; }
    const char* Trigger() const override { return "NAS_Consume"; }
    DESCRIBED(NASConsumeBehaviour);
};

class NASRevealObjectBehaviour : public INASBehaviour {        // gives what was in it, once
public:
    static constexpr auto SEARCH_ANIM_TRIGGER = "NAS_Searching";               // of the hero
    bool UseParticleIndicator_ = true;     // it sparkles while something is in it
    float SearchTime_ = 3;                 // seconds
    Text EmptyDialogue_;                   // when nothing is in it any more
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::RevealObject; }
    Routine OnSucceed(std::string item, TrackDegreeOfSuccess) override;        // searched first, when that is the sentence's verb
    void OnInitialise() override;
    DESCRIBED(NASRevealObjectBehaviour);
};

// What was in it comes out at once with the best word, else it lies among the pieces
class NASBreakBehaviour : public INASBehaviour {
public:
    static constexpr auto BREAK_ANIM_TRIGGER = "NAS_Smash";    // of the hero
    static constexpr float BREAK_ANIM_TIME = 0.8f;
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::Break; }
    Routine OnSucceed(std::string item, TrackDegreeOfSuccess) override;
    DESCRIBED(NASBreakBehaviour);
};

class NASMoveBehaviour : public INASBehaviour {                // goes to another place, and bumps into all that stands in its way
public:
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::Move; }
    float LowMoveSpeed_ = 2, PerfectMoveSpeed_ = 5;            // the best word makes it quick, until another one does
    Text AudioSFX_;                        // one of AudioSFXData, or none
    Routine OnSucceed(std::string place, TrackDegreeOfSuccess) override;       // metres from the event's middle

private:
    Routine Hit(Vector3 from, Vector3 to, TrackDegreeOfSuccess);
    float mMoveSpeed = 2;
    DESCRIBED(NASMoveBehaviour);
};

}
