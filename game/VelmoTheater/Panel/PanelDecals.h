// Effects for decals, which are drawings such as a burst or a crack in a comic panel. Each effect is a component of the decal's object.
//
//   <object scale="0.2 0.2 1"><Image drawing="VelmoTheater/Bits/Burst"/><SucessDecal/></object>
#pragma once
#include "engine/core/Vector.h"
#include "game/Game.h"

namespace engine { class Chance; }

// Plays the Sound of the same object when the decal appears. If the panel has its own clip, the sound is delayed.
class TheaterPanelDecalAudioHandler : public Component {
private:
    void Started() override;
    void PlayAudioClip();
    Routine PlayAudioClipWithDelay();
    float FadeInLengthInSeconds_ = 1;          // not the length of a fade, but the delay of the sound
    DESCRIBED(TheaterPanelDecalAudioHandler);
};

// Marks a success: the object grows to its full size, and then fades out immediately. The object is hidden when a picture of the panel is
// made.
class SucessDecal : public Component {
private:
    void Step(float seconds) override;
    bool mAnimFinished = false;                // true when the object has reached its full size
    DESCRIBED(SucessDecal);
};

// Gives the decal a slightly different colour in each picture.
class ChangeDecalMaterialColour : public Component {
public:
    void Change(Chance& chance);

private:
    Colour OverrideColor_;
    DESCRIBED(ChangeDecalMaterialColour);
};
