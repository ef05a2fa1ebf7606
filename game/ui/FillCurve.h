// Copies the colour and the fill level of another image, such as a progress bar. But it shows the fill level on a logarithmic scale, so
// that small amounts are easy to see.
#pragma once
#include "game/Game.h"

namespace engine { class Image; }

class FillCurve : public Component {
public:
    static float LogarithmicFill(float fill);
    Ref<Image> Source_;

private:
    void LateStep(float) override;
    DESCRIBED(FillCurve);
};
