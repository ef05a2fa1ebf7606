// The room's sun. It is switched off while a comic covers the room.
#pragma once
#include "game/kernel/VelmoSingleton.h"

namespace engine { class Light; }

namespace Tarnwick::NAS {

class NASLightingManager : public VelmoSingleton<NASLightingManager> {
public:
    void EnableLighting() { Shine(true); }
    void DisableLighting() { Shine(false); }

private:
    void Started() override;
    void Shine(bool isOn);
    Ref<Light> DirectionalLight_;              // null: the room has no sun
    DESCRIBED(NASLightingManager);
};

}
