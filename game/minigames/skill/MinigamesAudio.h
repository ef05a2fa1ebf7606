// What the games of skill sound like (resources/Sounds/Effects.txt): PlayFX(MinigameSFX::MinigameTone). The tones climb a scale, so that a
// good run is a tune; the ticks of the last seconds climb, too.
#pragma once
#include "game/audio/QuenorSpecificAudio.h"

ENUM(MinigameSFX, MinigameTone, MinigamePunch, MinigameReady, MinigameGo, MinigameTick, MinigameCurtain, MinigameKnock, MinigameCrack,
    MinigameDoor, MinigameThrow, MinigameBoing, MinigameNap, MinigameCoo, MinigameHatch, MinigamePump, MinigamePop)

// One of them by its number, always the same.
inline void PlayTone(std::size_t number) { PlayFX(EnumName("MinigameTone_" + std::to_string(number % 9 + 2))); }
