// From where a story's panel is seen, when it says so: VelmoTheater/Layouts has most panels from near and from far.
#pragma once
#include "engine/core/Type.h"

ENUM(PanelCamera, Near, Middle, Far)
