// Behaviours of things in the street: what happens when they are thrown, given, eaten or searched. Each behaviour is an animated routine.
// The behaviours of people are in NASPeople.h.
#pragma once
#include "game/nas_1_5/street/NASInteractableObject.h"

namespace Tarnwick::NAS_1_5 {

// Moves a thing to `to` in a curve. `arc`: how far the curve rises above the straight line, in metres; `time`: seconds; `turn`: degrees by
// which the thing turns on the way.
void fly(Ref<Object> thing, Vector3 to, float arc, float time, float turn);
void PlayAudioData(const Text& sound);     // `sound`: id from AudioSFXData; empty: plays nothing

// Base class of behaviours for which the hero has to hold the thing. If the verb needs a target, the hero picks the thing up once the verb
// is chosen and the hero stands beside the thing. Otherwise, the hero picks the thing up when the sentence takes effect.
class NASCarriedBehaviour : public INASBehaviour {
public:
    void OnStartAction() override;
    void OnReset() override;               // puts the thing back in its place

protected:
    void LetGo() { mIsCarried = false; }
    void Lift();                           // picks the thing up immediately, if the hero doesn't hold it yet
    const Vector3& StartPosition() const { return mStartPosition; }

private:
    virtual bool IsInLeftHand() const { return false; }
    virtual const char* PickupTrigger() const = 0;             // the hero's animation when picking it up
    void LateStep(float seconds) override;
    bool mIsCarried = false;
    float mLiftProgress = 0;               // 1: the thing is in the hero's hand
    Vector3 mStartPosition;
    DESCRIBED(NASCarriedBehaviour);
};

class NASThrowBehaviour : public NASCarriedBehaviour {
public:
    static constexpr auto PICKUP_ANIMATION_TRIGGER_ID = "NAS_PickUp", THROW_ANIMATION_TRIGGER_ID = "NAS_Throw"; // the hero's animations
    static constexpr float THROW_WAIT_TIME = 1.25f;            // seconds until the thing leaves the hero's hand
    float ThrowSpeed_ = 2;                 // flights per second: at 2, a flight takes half a second
    Text HitSfx_;                          // id of a sound in AudioSFXData; can be empty
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::Throw; }
    Routine OnSucceed(std::string value, TrackDegreeOfSuccess) override;       // the thing hits the target, and falls to the ground
    Routine OnFail() override;             // the thing misses the target, and flies to the target's FailTarget()

private:
    const char* PickupTrigger() const override { return PICKUP_ANIMATION_TRIGGER_ID; }
    Routine ThrowAt(Ref<Object> target);
    DESCRIBED(NASThrowBehaviour);
};

// The hero takes the thing to the target. If it is a gift that the target wants, the target keeps it. Otherwise the thing returns to its
// place.
class NASGiveBehaviour : public NASCarriedBehaviour {
public:
    static constexpr auto PICKUP_ANIMATION_TRIGGER_ID = "NAS_GivingPickUp", GIVE_INTRO_ANIMATION_TRIGGER_ID = "NAS_Giving_Intro";
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::Give; }
    Routine OnSucceed(std::string value, TrackDegreeOfSuccess) override;       // `value`: the NASIO effect on the target
    Routine OnFail() override;             // the hero holds the thing out in vain

private:
    const char* PickupTrigger() const override { return PICKUP_ANIMATION_TRIGGER_ID; }
    DESCRIBED(NASGiveBehaviour);
};

// The hero eats or drinks the thing, and gets a heart back. Then the thing disappears, unless the reaction gives it a new state.
class NASConsumeBehaviour : public NASCarriedBehaviour {
public:
    Text AudioSFX_;                        // id of a sound in AudioSFXData; can be empty
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::Consume; }
    Routine OnSucceed(std::string state, TrackDegreeOfSuccess) override;

private:
    bool IsInLeftHand() const override { return true; }
    const char* PickupTrigger() const override { return "NAS_Consume"; }
    DESCRIBED(NASConsumeBehaviour);
};

class NASRevealObjectBehaviour : public INASBehaviour {        // reveals the thing that is hidden in this one; works only once
public:
    static constexpr auto SEARCH_ANIM_TRIGGER = "NAS_Searching";               // the hero's animation
    // True: if another thing is hidden in this thing, this thing sparkles when the hero comes to the event.
    bool UseParticleIndicator_ = true;
    Text EmptyDialogue_;                   // id of the dialogue that plays if nothing is hidden in the thing
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::RevealObject; }
    // If the sentence's verb is a search, the hero searches the thing first.
    Routine OnSucceed(std::string item, TrackDegreeOfSuccess) override;
    void OnInitialise() override;
    DESCRIBED(NASRevealObjectBehaviour);
};

// Breaks the thing. If the adverb suits the thing perfectly, the hidden thing comes out immediately. Otherwise, the hero has to examine the
// pieces.
class NASBreakBehaviour : public INASBehaviour {
public:
    static constexpr auto BREAK_ANIM_TRIGGER = "NAS_Smash";    // the hero's animation
    static constexpr float BREAK_ANIM_TIME = 0.8f;
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::Break; }
    Routine OnSucceed(std::string item, TrackDegreeOfSuccess) override;
    DESCRIBED(NASBreakBehaviour);
};

// The thing moves to another place, and hits all things in its way. If the player has chosen to push or to pull it, the hero goes with it:
// behind the thing to push it, and in front of it to pull it.
class NASMoveBehaviour : public INASBehaviour {
public:
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::Move; }
    // Speeds for Low_Success and Perfect_Success. With Mid_Success, the thing keeps the speed of its last movement.
    float LowMoveSpeed_ = 2, PerfectMoveSpeed_ = 5;
    Text AudioSFX_;                        // id of a sound in AudioSFXData; can be empty
    // `place`: offset from the event's centre in metres, as three numbers.
    Routine OnSucceed(std::string place, TrackDegreeOfSuccess) override;

private:
    Routine TakeHold(float direction);     // `direction`: 1 if the thing will move to the right, -1 if it will move to the left
    Routine Hit(Vector3 from, Vector3 to, TrackDegreeOfSuccess);
    float mMoveSpeed = 2;
    DESCRIBED(NASMoveBehaviour);
};

}
