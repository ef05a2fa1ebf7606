#include "game/ui/FillCurve.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include <cmath>

DESCRIBE(FillCurve, MEMBER(Source_))

void FillCurve::LateStep(float) {
    auto image = object().get<Image>();
    if (!image || !Source_) return;
    image->fill = std::sqrt(Source_->fill);
    image->colour = Source_->colour;
}
