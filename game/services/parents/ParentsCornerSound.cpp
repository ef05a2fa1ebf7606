#include "game/services/parents/ParentsCornerSound.h"
#include "engine/core/Describe.h"
#include "engine/screen/Slider.h"
#include "game/audio/AudioController.h"
#include "game/audio/GameSFX.h"

DESCRIBE(ParentsCornerSound, BASE(ParentsCornerSectionBase), REQUIRED(Music), REQUIRED(Sounds), OPERATION_WITH(ChooseMusic, float),
    OPERATION_WITH(ChooseSounds, float), OPERATION(MuteMusic), OPERATION(MuteSounds))

using Level = AudioController::Level;

void ParentsCornerSound::ShowLevels() {
    auto audio = AudioController::Get();
    if (!audio) return;
    Music->setQuietly(audio->ChosenLevel(Level::Music));
    Sounds->setQuietly(audio->ChosenLevel(Level::Sounds));
}

void ParentsCornerSound::MuteMusic() {
    if (auto audio = AudioController::Get()) audio->ToggleMuteMusic();
    ShowLevels();
}

void ParentsCornerSound::MuteSounds() {
    if (auto audio = AudioController::Get()) audio->ToggleMuteSFX();
    ShowLevels();
}

void ParentsCornerSound::ChooseMusic(float level) { if (auto audio = AudioController::Get()) audio->ChooseLevel(Level::Music, level); }

void ParentsCornerSound::ChooseSounds(float level) {
    if (auto audio = AudioController::Get()) audio->ChooseLevel(Level::Sounds, level);
    mSampleDelay = 0.15f;                      // plays the example after the slider has stopped, not at each of its steps
}

void ParentsCornerSound::Step(float seconds) {
    if (mSampleDelay <= 0) return;
    mSampleDelay -= seconds;
    if (mSampleDelay <= 0) PlayFX(GameSFX::SFX::BUTTON_CLICK);
}
