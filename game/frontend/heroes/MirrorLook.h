// On a Puppet: looks and stands as the player chose in the heroes' mirror. The mirror's own one keeps what is chosen there.
//
//   <Puppet pose="Proud"/><MirrorLook IsMirror="true"/>
#pragma once
#include "game/Game.h"

class FacialBlendshapesSlider : public Component {             // on a Slider: how much of a face is seen
public:
    ActionOf<float> ValueChanged;
    void OnValueChanged(float value) { ValueChanged(value); }
    DESCRIBED(FacialBlendshapesSlider);
};

class MirrorLook : public Component {
    void Enabled() override;
    void Step(float seconds) override;
    bool IsMirror = false;
    Ref<FacialBlendshapesSlider> Strength;     // the mirror's
    DESCRIBED(MirrorLook);
};
