// What several behaviours come to: hearts for the hero, or something that was hidden.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/nas_1_5/street/NASInteractableObject.h"

namespace Tarnwick::NAS_1_5 {

class NASRestoreHealthModule : public VelmoSingleton<NASRestoreHealthModule> {
public:
    float Time_ = 3.5f;                    // seconds until the hero goes on
    Routine Activate(int health);
    DESCRIBED(NASRestoreHealthModule);
};

class NASDispenseItemModule : public VelmoSingleton<NASDispenseItemModule> {
public:
    Routine Activate(Ref<NASInteractableObject> from, std::string item);       // once: nothing when it is out already
    DESCRIBED(NASDispenseItemModule);
};

}
