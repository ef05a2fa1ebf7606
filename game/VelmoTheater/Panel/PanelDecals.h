// What a comic panel's template lays over its picture for the effect. Each stands on an object with an Image.
//
//   <object scale="0.2 0.2 1"><Image drawing="VelmoTheater/Bits/Burst"/><SucessDecal/></object>
#pragma once
#include "engine/core/Vector.h"
#include "game/Game.h"

namespace engine { class Chance; }

// Beside a Sound: it is heard when the decal appears, or, where the panel has a clip of its own, later.
class TheaterPanelDecalAudioHandler : public Component {
private:
    void Started() override;
    void PlayAudioClip();
    Routine PlayAudioClipWithDelay();
    float FadeInLengthInSeconds_ = 1;          // so much later
    DESCRIBED(TheaterPanelDecalAudioHandler);
};

// Something has worked: it pops up, and fades away at once. No photograph shows it.
class SucessDecal : public Component {
private:
    void Step(float seconds) override;
    bool mAnimFinished = false;                // it is as large as it gets
    DESCRIBED(SucessDecal);
};

// A touch of another colour in each picture.
class ChangeDecalMaterialColour : public Component {
public:
    void Change(Chance& chance);

private:
    Colour OverrideColor_;
    DESCRIBED(ChangeDecalMaterialColour);
};
