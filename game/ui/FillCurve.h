// Shows how full another image is, and in its colour, but on a curve: a quarter is seen as a half. For amounts that begin small and
// matter all the same.
#pragma once
#include "game/Game.h"

namespace engine { class Image; }

class FillCurve : public Component {
public:
    Ref<Image> Source_;

private:
    void LateStep(float) override;
    DESCRIBED(FillCurve);
};
