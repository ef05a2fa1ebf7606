// Sizes of props, as designers specify them.
#pragma once
#include "engine/core/Type.h"

ENUM(TheaterPropFootprint, FP_NOT_DEFINED, FP_XS, FP_Small, FP_Medium, FP_Large)
ENUM(TheaterPropHeight, NOT_DEFINED, Small, Medium, Large)

struct PropSizes {                             // sizes, as multiples of the height of a small prop
    static constexpr float GetFootprintSize(TheaterPropFootprint size) {
        constexpr float sizes[] = {0, 0.5f, 1, 2, 5};
        return sizes[int(size)];
    }
    static constexpr float GetHeightSize(TheaterPropHeight size) { return float(size); }
};
