// Plays particle effects in the street: puffs, stars and splashes. Each effect has one instance, which moves to the place of the next call.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/nas_1_5/Records.h"

namespace Tarnwick::NAS_1_5 {

class NASParticleEffectsHandler : public VelmoSingleton<NASParticleEffectsHandler> {
public:
    static constexpr auto FILE_PATH = "FX/NAS_FX_";            // the path of an effect's template is this text and the effect's name
    static void LoadParticleEffects();         // loads all effects, so that the first one appears without a delay
    void PlayParticleEffect(NASParticleEffect, Vector3 place);

private:
    static Ref<Object> TemplateOf(NASParticleEffect);          // null if the effect has no template
    Map<NASParticleEffect, Ref<Object>> mParticleObjectPool;
    DESCRIBED(NASParticleEffectsHandler);
};

void PlayParticleEffect(NASParticleEffect, Vector3 place);     // does nothing outside of the street

// Lets an animation play a particle effect: <call at="0.2" call="NASAnimParticleTrigger.OnTriggerEffect"/>
class NASAnimParticleTrigger : public Component {
public:
    void OnTriggerEffect() { PlayParticleEffect(ParticleEffect_, transform().worldPosition()); }

private:
    NASParticleEffect ParticleEffect_{};
    DESCRIBED(NASAnimParticleTrigger);
};

}
