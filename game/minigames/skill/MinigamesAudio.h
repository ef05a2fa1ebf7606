// Sound effects of the skill games, from resources/Sounds/Effects.txt. Example: PlayFX(MinigameSFX::MinigameTone). The tones are a rising
// scale, so that a series of hits sounds like a tune.
#pragma once
#include "game/audio/GameSFX.h"

ENUM(MinigameSFX, MinigameTone, MinigamePunch, MinigameReady, MinigameGo, MinigameTick, MinigameCurtain, MinigameKnock, MinigameCrack,
    MinigameDoor, MinigameThrow, MinigameBoing, MinigameNap, MinigameCoo, MinigameHatch, MinigamePump, MinigamePop)

// Plays one of the tones. The same number always plays the same tone.
inline void PlayTone(std::size_t number) { PlayFX(EnumName("MinigameTone_" + std::to_string(number % 9 + 2))); }
