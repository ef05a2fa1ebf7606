// How a thing in the street looks: always in one of its own states, and sometimes with one that lies over it, as drops or sparks do.
#pragma once
#include "game/nas_1_5/Records.h"

namespace Tarnwick::NAS_1_5 {

// On a child of the thing that is called like the state: what is seen and heard when it comes about. How a thing begins, nobody hears.
class NASInteractableObjectState : public Component {
public:
    void Activate(bool isOnInit);

private:
    bool TriggerFX_ = false;
    NASParticleEffect OnActivateFX_{};
    Text OnActivateSFX_;                   // one of AudioSFXData, or none
    DESCRIBED(NASInteractableObjectState);
};

class NASInteractableStateController : public Component {
public:
    Text StartingAdditionalState_;         // that lies over its own from the beginning, or none
    const std::string& StartingBaseState() const;

    void ChangeState(const std::string& id, bool isOnInit = false);            // its record says which of the two it is
    void RemoveState(const std::string& id);                   // that lies over its own

private:
    void Started() override { if (!StartingAdditionalState_.empty()) ChangeState(StartingAdditionalState_.str(), true); }
    std::string mAdditionalState;          // that is seen; empty: none
    Ref<Object> mShownOver;
    DESCRIBED(NASInteractableStateController);
};

}
