// Whether a story, an issue or an actor is offered to players.
#pragma once
#include "engine/core/Type.h"

ENUM(Availability, UnAvailable, ComingSoon, ComingSoonAndHaveData, Available)

// Returns true if players can choose the story or the issue. In development builds, internal content is playable unless it is
// UnAvailable.
bool isPlayable(Availability, bool isInternal);
