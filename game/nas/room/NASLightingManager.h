// The room's sun, which needs not shine while a comic lies over the room.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/nas/controller/EventStage.h"

namespace engine { class Light; }

namespace Tarnwick::NAS {

class NASLightingManager : public VelmoSingleton<NASLightingManager>, public IRoomLight {
public:
    void EnableLighting() override { Shine(true); }
    void DisableLighting() override { Shine(false); }

private:
    void Started() override;
    void Shine(bool isOn);
    Ref<Light> DirectionalLight_;              // may be none
    DESCRIBED(NASLightingManager);
};

}
