// How big a prop is, as designers tell it.
#pragma once
#include "engine/core/Type.h"

ENUM(TheaterPropFootprint, FP_NOT_DEFINED, FP_XS, FP_Small, FP_Medium, FP_Large)
ENUM(TheaterPropHeight, NOT_DEFINED, Small, Medium, Large)
