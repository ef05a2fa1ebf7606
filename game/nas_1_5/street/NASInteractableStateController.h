// Displays the state of a thing in the street: always a base state, and sometimes an additional state on top of it, such as drops or
// sparks.
#pragma once
#include "game/nas_1_5/Records.h"

namespace Tarnwick::NAS_1_5 {

// Plays an effect and a sound when the thing gets into a state, except at the start, when the thing gets its initial state. This component
// is on a child object of the thing; the child object has the name of the state.
class NASInteractableObjectState : public Component {
public:
    void Activate(bool isOnInit);

private:
    bool TriggerFX_ = false;
    NASParticleEffect OnActivateFX_{};
    Text OnActivateSFX_;                   // id of a sound in AudioSFXData; can be empty
    DESCRIBED(NASInteractableObjectState);
};

class NASInteractableStateController : public Component {
public:
    Text StartingAdditionalState_;         // the additional state in which the thing starts; can be empty
    const std::string& StartingBaseState() const;

    // The record of the state tells whether it is a base state or an additional state.
    void ChangeState(const std::string& id, bool isOnInit = false);
    void RemoveState(const std::string& id);                   // removes an additional state; does nothing if `id` is a base state

private:
    void Started() override { if (!StartingAdditionalState_.empty()) ChangeState(StartingAdditionalState_.str(), true); }
    std::string mAdditionalState;          // the additional state that is displayed; empty: none
    Ref<Object> mAdditionalPicture;
    DESCRIBED(NASInteractableStateController);
};

}
