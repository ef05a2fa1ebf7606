#include "game/audio/LowersMusic.h"
#include "engine/core/Describe.h"
#include "game/audio/AudioController.h"

DESCRIBE(LowersMusic)

void LowersMusic::Enabled() { if (auto audio = AudioController::Get()) audio->LowerMusicVolumn(); }
void LowersMusic::Disabled() { if (auto audio = AudioController::Get()) audio->IncreaseMusicVolunm(); }
