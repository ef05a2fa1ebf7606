// A sheet of paper with two sides. Each side is an object, and only the one that faces the viewer is active. Rotate the sheet about the x
// or y axis to turn it over.
#pragma once
#include "engine/core/Component.h"

namespace engine {

class TwoSided : public Component {
public:
    Ref<Object> front, back;

private:
    void Enabled() override { turn(); }
    void LateStep(float) override { turn(); }
    void turn();
    DESCRIBED(TwoSided);
};

}
