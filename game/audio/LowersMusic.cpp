#include "game/audio/LowersMusic.h"
#include "engine/core/Describe.h"
#include "game/audio/AudioController.h"

DESCRIBE(LowersMusic)
DESCRIBE(MufflesMusic, MEMBER(Frequency))

// Pages are hidden as soon as they are built: nobody has seen them.
Routine LowersMusic::LowerOnceSeen() {
    co_await endOfFrame();
    if (auto audio = AudioController::Get()) audio->LowerMusicFor(this);
}
void LowersMusic::Disabled() { if (auto audio = AudioController::Get()) audio->IncreaseMusicAfter(this); }

void MufflesMusic::Enabled() { if (auto audio = AudioController::Get()) audio->FadeInLowPass(Frequency); }
void MufflesMusic::Disabled() { if (auto audio = AudioController::Get()) audio->FadeOutLowPass(); }
