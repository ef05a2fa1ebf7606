// What things do in the street: they are thrown and searched, and people are comforted. All of it is seen, and takes its time.
#pragma once
#include "game/nas_1_5/street/NASInteractableObject.h"

namespace Tarnwick::NAS_1_5 {

// The hero lifts it as soon as the verb is chosen, and carries it about until there is a target and a word.
class NASThrowBehaviour : public NASBehaviourBase {
public:
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::Throw; }
    Routine OnStartAction() override;
    Routine OnSucceed(std::string value, TrackDegreeOfSuccess) override;       // hits its target, and rolls off
    Routine OnFail() override;                                 // flies past it
    void OnReset() override;

private:
    void LateStep(float seconds) override;
    Routine ThrowTo(Vector3 place, bool isHit);
    bool mIsHeld = false;
    Vector3 mStart;                        // where it lay before it was lifted
    DESCRIBED(NASThrowBehaviour);
};

class NASComfortBehaviour : public NASBehaviourBase {          // spoken to, hugged, tickled: the hero's pose is the verb's
public:
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::Comfort; }
    Routine OnSucceed(std::string value, TrackDegreeOfSuccess) override;
    DESCRIBED(NASComfortBehaviour);
};

class NASRevealObjectBehaviour : public NASBehaviourBase {     // searched, it gives what was in it, once
public:
    Text InteractableToReveal_;            // its instance id
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::RevealObject; }
    Routine OnSucceed(std::string value, TrackDegreeOfSuccess) override;

private:
    DESCRIBED(NASRevealObjectBehaviour);
};

class NASMoveBehaviour : public NASBehaviourBase {             // goes to a place of its own, once: a balloon comes down
public:
    Vector3 MovePosition_;                 // from the event's middle
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::Move; }
    Routine OnSucceed(std::string value, TrackDegreeOfSuccess) override;

private:
    DESCRIBED(NASMoveBehaviour);
};

}
