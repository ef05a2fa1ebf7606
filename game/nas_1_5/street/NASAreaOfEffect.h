// What a thing does to all around it: water makes a puddle, a warm stove a glow. Who stands in it hears of it
// (NASLiveDataHandler::ApplyAreaOfEffect).
#pragma once
#include "game/nas_1_5/street/NASInteractableObject.h"

namespace Tarnwick::NAS_1_5 {

class NASAreaOfEffect : public Component {
public:
    float EffectRadius_ = 2;               // metres from one side to the other

    void SetAreaOfEffect(NASIO);           // shows FX/NAS_AOE_ and its name on the ground, in place of the one before; Itself: none
    // The nearest first, without itself
    std::vector<Ref<NASInteractableObject>> UpdateAreaOfEffectSphere(std::vector<Ref<NASInteractableObject>> of) const;

private:
    NASIO mCurrentActiveAOE{};
    Map<NASIO, Ref<Object>> mSpawnedAOEObjects;
    DESCRIBED(NASAreaOfEffect);
};

}
