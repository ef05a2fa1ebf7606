// What a thing does to all around it: water makes a puddle, a warm stove a glow. Who stands in it hears of it.
//
//   <NASAreaOfEffect EffectRadius="4.8"><AOEAssets>
//     <asset Type="Wet" EffectTemplate="@FX/NAS_AOE_Wet" ParticleEffect="Sploosh"/></AOEAssets></NASAreaOfEffect>
#pragma once
#include "game/nas_1_5/street/NASInteractableObject.h"

namespace Tarnwick::NAS_1_5 {

struct AOEAsset {
    NASIO Type{};
    Ref<Object> EffectTemplate;            // what is seen on the ground
    NASParticleEffect ParticleEffect{};    // as it comes about
    DESCRIBED(AOEAsset);
};

class NASAreaOfEffect : public Component {
public:
    float EffectRadius_ = 2;               // metres from one side to the other
    List<AOEAsset> AOEAssets_ = EMPTY;

    void SetAreaOfEffect(NASIO);           // in place of the one before
    void Reset();                          // nothing spreads any more
    NASIO ActiveAOE() const { return mCurrentActiveAOE; }      // Itself: none
    std::vector<std::string> UpdateAreaOfEffectSphere(const std::vector<Ref<NASInteractableObject>>& of) const;            // who is in it

private:
    NASIO mCurrentActiveAOE{};
    Map<NASIO, Ref<Object>> mSpawnedAOEObjects;
    DESCRIBED(NASAreaOfEffect);
};

}
