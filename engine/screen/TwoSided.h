// A sheet of paper with something on both sides: of two objects, the one is seen that faces the viewer. Turn its object about x or y.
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
