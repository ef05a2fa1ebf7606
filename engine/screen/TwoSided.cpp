#include "engine/screen/TwoSided.h"
#include "engine/core/Describe.h"
#include "engine/core/Object.h"

namespace engine {

DESCRIBE(TwoSided, MEMBER(front), MEMBER(back))

void TwoSided::turn() {
    bool isFront = (transform().worldRotation() * Vector3(0, 0, 1)).z >= 0;
    if (front) front->setActive(isFront);
    if (back) back->setActive(!isFront);
}

}
