// Music in layers that run together; which of them is heard changes as an encounter moves on.
#pragma once
#include "engine/sound/Sound.h"
#include "game/Game.h"
#include "game/nas/EventClass.h"

class MultiLayeredAudioController : public Component {
public:
    void StartNASAudioLayers(EventClass eventClass);
    void StartWordGameLayer();
    void StopWordGameLayer();
    void StartResolutionLayer(bool success);
    void StartNASAudio();                      // the player says a sentence
    void StartPanelAudio();                    // and reads what comes of it: the music is heard as through a wall
    void StopMusic();
    void FadeInLowPass(float frequency, ::Action onComplete = {});
    void FadeOutLowPass(::Action onComplete = {});

private:
    void FadeLowPass(float from, float to, ::Action onComplete);
    Ref<Sound> NASAudioLayer_, WordGameAudioLayer_, ResolutionLayer_, SuccessNASSting_, FailNASSting_;
    std::shared_ptr<const Clip> NASDefaultClip_, NASInvestigationClip_, NASConfrontationClip_, NASScientific_, NASVictimClip_;
    float LowPassFadeTime_ = 1;
    std::string NASLowPassParameter_ = "NAS_LowPass";

    Ref<Run> mLowPassFade;
    DESCRIBED(MultiLayeredAudioController);
};
