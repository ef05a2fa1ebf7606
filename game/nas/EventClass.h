// The kinds of events. The kind decides, for example, which music is played and how the hero stands.
#pragma once
#include "engine/core/Type.h"

ENUM(EventClass, Investigation, Confrontation, Scientific, Rescue)
