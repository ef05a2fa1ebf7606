#include "game/ui/FillCurve.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include <cmath>

DESCRIBE(FillCurve, MEMBER(Source_))

float FillCurve::LogarithmicFill(float fill) {
    constexpr float steepness = 72;
    return std::log1p(fill * steepness) / std::log1p(steepness);
}

void FillCurve::LateStep(float) {
    auto image = object().get<Image>();
    if (!image || !Source_) return;
    image->fill = LogarithmicFill(Source_->fill);
    image->colour = Source_->colour;
}
