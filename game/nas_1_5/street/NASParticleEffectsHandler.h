// Puffs, stars and splashes of what happens in the street. Each effect has one instance, which goes to where it is wanted next.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/nas_1_5/Records.h"

namespace Tarnwick::NAS_1_5 {

class NASParticleEffectsHandler : public VelmoSingleton<NASParticleEffectsHandler> {
public:
    static constexpr auto FILE_PATH = "FX/NAS_FX_";            // and the effect's name
    void PlayParticleEffect(NASParticleEffect, Vector3 place);

private:
    Map<NASParticleEffect, Ref<Object>> mParticleObjectPool;
    DESCRIBED(NASParticleEffectsHandler);
};

void PlayParticleEffect(NASParticleEffect, Vector3 place);     // nothing where there is no street

}
