// What the games of skill sound like (resources/Sounds/Effects.txt): PlayFX(MinigameSFX::MinigameTone). The tones climb a scale, so that a
// good run is a tune; the ticks of the last seconds climb, too.
#pragma once
#include "engine/core/Type.h"

ENUM(MinigameSFX, MinigameTone, MinigamePunch, MinigameReady, MinigameGo, MinigameTick, MinigameCurtain)
