// Whether a story, an issue or an actor is offered to players.
#pragma once
#include "engine/core/Type.h"

ENUM(Availability, UnAvailable, ComingSoon, ComingSoonAndHaveData, Available)

// What is internal can be played by its makers long before it is available.
bool isPlayable(Availability, bool isInternal);
