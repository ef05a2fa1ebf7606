// Put this on a Puppet: the figure then has the pose and the face that the player has chosen in the heroes' mirror. The Puppet in the
// mirror itself needs IsMirror="true": it saves the pose and the face that the player chooses.
//
//   <Puppet pose="Proud"/><MirrorLook IsMirror="true"/>
#pragma once
#include "game/Game.h"

class FacialBlendshapesSlider : public Component {             // put this on the Slider that sets the strength of the facial expression
public:
    ActionOf<float> ValueChanged;
    void OnValueChanged(float value) { ValueChanged(value); }
    DESCRIBED(FacialBlendshapesSlider);
};

class MirrorLook : public Component {
    void Enabled() override;
    void Step(float seconds) override;
    bool IsMirror = false;
    Ref<FacialBlendshapesSlider> Strength;     // slider for the strength of the facial expression
    DESCRIBED(MirrorLook);
};
