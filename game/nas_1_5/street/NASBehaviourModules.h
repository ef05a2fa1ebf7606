// Effects that several behaviours share: giving hearts back to the hero, and revealing a hidden thing.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/nas_1_5/street/NASInteractableObject.h"

namespace Tarnwick::NAS_1_5 {

class NASRestoreHealthModule : public VelmoSingleton<NASRestoreHealthModule> {
public:
    void Activate(int health);             // gives hearts back to the hero; a heart flies to the counter
    bool IsActive() const { return bool(mFlight); }            // until then, the sentence isn't over

private:
    Routine ShowFlight(int oldHealth);
    Ref<Run> mFlight;
    DESCRIBED(NASRestoreHealthModule);
};

class NASDispenseItemModule : public VelmoSingleton<NASDispenseItemModule> {
public:
    Routine Activate(Ref<NASInteractableObject> from, std::string item);       // does nothing if the item was revealed before
    DESCRIBED(NASDispenseItemModule);
};

}
