// In the parents' corner: the volume of music and sounds, for example to play in a car or a classroom.
#include "engine/core/Describe.h"
#include "engine/screen/Slider.h"
#include "game/audio/AudioController.h"
#include "game/audio/GameSFX.h"
#include "game/services/parents/ParentCornerLanding.h"

using Level = AudioController::Level;

class ParentsCornerSound : public ParentsCornerSectionBase {
public:
    void OnActive() override { ShowLevels(); }
    void ChooseMusic(float level) { if (auto audio = AudioController::Get()) audio->ChooseLevel(Level::Music, level); }
    // Also plays a sound as an example.
    void ChooseSounds(float level) {
        if (auto audio = AudioController::Get()) audio->ChooseLevel(Level::Sounds, level);
        mSampleDelay = 0.15f;                  // plays the example after the slider has stopped, not at each of its steps
    }
    // Mutes the music or, if it is muted already, unmutes it.
    void MuteMusic() {
        if (auto audio = AudioController::Get()) audio->ToggleMuteMusic();
        ShowLevels();
    }
    void MuteSounds() {
        if (auto audio = AudioController::Get()) audio->ToggleMuteSFX();
        ShowLevels();
    }

private:
    void Step(float seconds) override {
        if (mSampleDelay <= 0) return;
        mSampleDelay -= seconds;
        if (mSampleDelay <= 0) PlayFX(GameSFX::SFX::BUTTON_CLICK);
    }

    void ShowLevels() {
        auto audio = AudioController::Get();
        if (!audio) return;
        Music->setQuietly(audio->ChosenLevel(Level::Music));
        Sounds->setQuietly(audio->ChosenLevel(Level::Sounds));
    }
    Ref<Slider> Music, Sounds;
    float mSampleDelay = 0;                    // seconds until an example of the sounds is played; 0: no example is waiting
    DESCRIBED(ParentsCornerSound);
};

DESCRIBE(ParentsCornerSound, BASE(ParentsCornerSectionBase), REQUIRED(Music), REQUIRED(Sounds), OPERATION_WITH(ChooseMusic, float),
    OPERATION_WITH(ChooseSounds, float), OPERATION(MuteMusic), OPERATION(MuteSounds))
