// What kind of event a story holds.
#pragma once
#include "engine/core/Type.h"

ENUM(EventClass, Investigation, Confrontation, Scientific, Rescue)
