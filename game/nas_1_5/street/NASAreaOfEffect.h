// Spreads an effect of a thing, such as Wet, to all things nearby, which can react to it. A picture on the ground shows the area: a puddle
// around water, a glow around a warm stove.
//
//   <NASAreaOfEffect EffectRadius="4.8"><AOEAssets>
//     <asset Type="Wet" EffectTemplate="@FX/NAS_AOE_Wet" ParticleEffect="Sploosh"/></AOEAssets></NASAreaOfEffect>
#pragma once
#include "game/nas_1_5/street/NASInteractableObject.h"

namespace Tarnwick::NAS_1_5 {

struct AOEAsset {
    NASIO Type{};
    Ref<Object> EffectTemplate;            // picture on the ground that shows the area
    NASParticleEffect ParticleEffect{};    // played when the effect first appears
    DESCRIBED(AOEAsset);
};

class NASAreaOfEffect : public Component {
public:
    float EffectRadius_ = 2;               // in spite of its name, the diameter of the area in metres
    List<AOEAsset> AOEAssets_;

    void SetAreaOfEffect(NASIO);           // replaces the current effect
    void Reset();                          // ends the effect
    NASIO ActiveAOE() const { return mCurrentActiveAOE; }      // the current effect; NASIO::Itself: there is none
    // Returns the ids of those `things` that are within the area.
    std::vector<std::string> UpdateAreaOfEffectSphere(const std::vector<Ref<NASInteractableObject>>& things) const;

private:
    NASIO mCurrentActiveAOE{};
    Map<NASIO, Ref<Object>> mSpawnedAOEObjects;
    DESCRIBED(NASAreaOfEffect);
};

}
