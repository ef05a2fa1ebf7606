#include "game/nas_1_5/street/NASParticleEffectsHandler.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Specks.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASParticleEffectsHandler)
DESCRIBE(NASAnimParticleTrigger, MEMBER(ParticleEffect_), OPERATION(OnTriggerEffect))

Ref<Object> NASParticleEffectsHandler::TemplateOf(NASParticleEffect effect) {
    auto path = FILE_PATH + std::string(nameOf(effect));
    return hasResource(path, ".xml") ? loadTemplate(path) : nullptr;
}

void NASParticleEffectsHandler::LoadParticleEffects() { for (auto effect : valuesOf<NASParticleEffect>()) TemplateOf(effect); }

void NASParticleEffectsHandler::PlayParticleEffect(NASParticleEffect effect, Vector3 place) {
    auto& instance = mParticleObjectPool[effect];
    auto original = instance ? nullptr : TemplateOf(effect);
    if (original) instance = instantiate(original, Ref<Object>(&object()));
    if (!instance) return;
    instance->transform.setWorldPosition(place);
    for (auto& specks : instance->findAllBelow<Specks>()) specks->burst(14);
}

void PlayParticleEffect(NASParticleEffect effect, Vector3 place) {
    if (auto effects = NASParticleEffectsHandler::Get()) effects->PlayParticleEffect(effect, place);
}

}
