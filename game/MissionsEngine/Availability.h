// Tells whether players can play a series (a story) or an issue (one of the story's comic books). ComingSoonAndHaveData means that the
// content exists, but isn't released yet. Actors have an availability, too, but the game doesn't use it.
#pragma once
#include "engine/core/Type.h"

ENUM(Availability, UnAvailable, ComingSoon, ComingSoonAndHaveData, Available)

// Returns true if players can choose the story or the issue. In development builds, content that is marked as internal is playable unless
// it is UnAvailable.
bool isPlayable(Availability, bool isInternal);
