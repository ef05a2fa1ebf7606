// Shows how full another image is, and in its colour, but on a curve: each doubling is a step. For amounts that begin small and
// matter all the same.
#pragma once
#include "game/Game.h"

namespace engine { class Image; }

class FillCurve : public Component {
public:
    static float Seen(float fill);
    Ref<Image> Source_;

private:
    void LateStep(float) override;
    DESCRIBED(FillCurve);
};
