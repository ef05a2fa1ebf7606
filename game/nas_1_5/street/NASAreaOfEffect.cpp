#include "game/nas_1_5/street/NASAreaOfEffect.h"
#include "engine/core/Describe.h"
#include "game/nas_1_5/street/NASParticleEffectsHandler.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(AOEAsset, MEMBER(Type), MEMBER(EffectTemplate), MEMBER(ParticleEffect))
DESCRIBE(NASAreaOfEffect, MEMBER(EffectRadius_), MEMBER(AOEAssets_))

void NASAreaOfEffect::SetAreaOfEffect(NASIO effect) {
    if (effect == mCurrentActiveAOE) return;
    if (auto& old = mSpawnedAOEObjects[mCurrentActiveAOE]) old->setActive(false);
    mCurrentActiveAOE = effect;
    auto place = transform().worldPosition() * Vector3(1, 0, 1);
    auto& shown = mSpawnedAOEObjects[effect];
    if (!shown) {
        auto asset = std::ranges::find(AOEAssets_, effect, &AOEAsset::Type);
        if (asset == AOEAssets_.end())
            return logError("No AOE asset applied to base interactable for type [" + std::string(nameOf(effect)) + "]");
        shown = instantiate(asset->EffectTemplate, object().parent());
        PlayParticleEffect(asset->ParticleEffect, place);
    }
    shown->transform.setWorldPosition(place);
    shown->setActive(true);
}

void NASAreaOfEffect::Reset() {
    mCurrentActiveAOE = NASIO::Itself;
    for (auto& [effect, shown] : mSpawnedAOEObjects) if (shown) shown->setActive(false);
}

std::vector<std::string> NASAreaOfEffect::UpdateAreaOfEffectSphere(const std::vector<Ref<NASInteractableObject>>& things) const {
    auto centre = transform().worldPosition();
    std::vector<std::string> reached;
    for (auto& each : things) {
        if ((each->transform().worldPosition() - centre).length() > EffectRadius_ / 2) continue;
        logInfo("AOE HIT ON [" + each->InstanceId() + "]");
        reached.push_back(each->InstanceId());
    }
    return reached;
}

}
