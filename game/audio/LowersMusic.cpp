#include "game/audio/LowersMusic.h"
#include "engine/core/Describe.h"
#include "game/audio/AudioController.h"

DESCRIBE(LowersMusic)
DESCRIBE(MufflesMusic, MEMBER(Frequency))

// Waits for the end of the frame, because pages are active for a moment when they are built, before anybody can see them.
Routine LowersMusic::LowerOnceSeen() {
    co_await endOfFrame();
    if (auto audio = AudioController::Get()) audio->LowerMusicFor(this);
}
void LowersMusic::Disabled() { if (auto audio = AudioController::Get()) audio->IncreaseMusicAfter(this); }

void MufflesMusic::Enabled() { if (auto audio = AudioController::Get()) audio->FadeInLowPass(Frequency); }
void MufflesMusic::Disabled() { if (auto audio = AudioController::Get()) audio->FadeOutLowPass(); }
