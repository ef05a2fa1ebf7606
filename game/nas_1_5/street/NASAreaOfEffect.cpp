#include "game/nas_1_5/street/NASAreaOfEffect.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASAreaOfEffect, MEMBER(EffectRadius_))

void NASAreaOfEffect::SetAreaOfEffect(NASIO effect) {
    if (effect == mCurrentActiveAOE) return;
    if (auto& old = mSpawnedAOEObjects[mCurrentActiveAOE]) old->setActive(false);
    mCurrentActiveAOE = effect;
    auto path = "FX/NAS_AOE_" + std::string(nameOf(effect));
    auto& shown = mSpawnedAOEObjects[effect];
    if (!shown && hasResource(path, ".xml")) shown = instantiate(loadTemplate(path), object().parent());
    if (!shown) return logError("No AOE asset applied to base interactable for type [" + std::string(nameOf(effect)) + "]");
    auto here = transform().worldPosition();
    shown->transform.setWorldPosition({here.x, 0, here.z});
    shown->setActive(true);
}

std::vector<Ref<NASInteractableObject>> NASAreaOfEffect::UpdateAreaOfEffectSphere(std::vector<Ref<NASInteractableObject>> all) const {
    auto here = transform().worldPosition();
    auto far = [=](auto& each) { return (each->transform().worldPosition() - here).length(); };
    std::erase_if(all, [&](auto& each) { return &each->object() == &object() || far(each) > EffectRadius_ / 2; });
    std::ranges::sort(all, {}, far);
    return all;
}

}
