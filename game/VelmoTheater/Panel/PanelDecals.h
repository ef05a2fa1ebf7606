// Effects that a panel's template may hold.
#pragma once
#include "engine/core/Vector.h"
#include "game/Game.h"

namespace engine { class Image; }

class SucessDecal : public Component {         // beside an Image: pops up, and fades away in ten frames
private:
    void Step(float seconds) override;
    bool mAnimFinished = false;
    static constexpr float mAnimSpeed = 4;     // of its size, in a second
    DESCRIBED(SucessDecal);
};

class ChangeDecalMaterialColour : public Component {           // gives an effect's material its colour, and two by chance
private:
    void Started() override;
    Colour OverrideColor_{1, 1, 1, 1};
    Ref<Image> Renderer_;                      // none: the one beside it
    DESCRIBED(ChangeDecalMaterialColour);
};
