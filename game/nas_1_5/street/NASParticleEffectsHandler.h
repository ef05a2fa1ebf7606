// Puffs, stars and splashes of what happens in the street. Each effect has one instance, which goes to where it is wanted next.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/nas_1_5/Records.h"

namespace Tarnwick::NAS_1_5 {

class NASParticleEffectsHandler : public VelmoSingleton<NASParticleEffectsHandler> {
public:
    static constexpr auto FILE_PATH = "FX/NAS_FX_";            // and the effect's name
    static void LoadParticleEffects();         // all of them, so that the first throw doesn't wait
    void PlayParticleEffect(NASParticleEffect, Vector3 place);

private:
    static Ref<Object> TemplateOf(NASParticleEffect);          // or none
    Map<NASParticleEffect, Ref<Object>> mParticleObjectPool;
    DESCRIBED(NASParticleEffectsHandler);
};

void PlayParticleEffect(NASParticleEffect, Vector3 place);     // nothing where there is no street

// For animations: <call at="0.2" call="NASAnimParticleTrigger.OnTriggerEffect"/>
class NASAnimParticleTrigger : public Component {
public:
    void OnTriggerEffect() { PlayParticleEffect(ParticleEffect_, transform().worldPosition()); }

private:
    NASParticleEffect ParticleEffect_{};
    DESCRIBED(NASAnimParticleTrigger);
};

}
