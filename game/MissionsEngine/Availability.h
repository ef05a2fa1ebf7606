// Whether a story or an issue is offered to players. Actors have this value, too, but the game doesn't use it.
#pragma once
#include "engine/core/Type.h"

ENUM(Availability, UnAvailable, ComingSoon, ComingSoonAndHaveData, Available)

// Returns true if players can choose the story or the issue. In development builds, content that is marked as internal is playable unless
// it is UnAvailable.
bool isPlayable(Availability, bool isInternal);
