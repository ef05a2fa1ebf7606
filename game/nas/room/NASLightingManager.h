// The room's sun. It is switched off while a comic covers the room.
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
    Ref<Light> DirectionalLight_;              // null: the room has no sun
    DESCRIBED(NASLightingManager);
};

}
