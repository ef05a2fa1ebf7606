// Music in layers that run together; which of them is heard changes as an encounter moves on.
#pragma once
#include "engine/sound/Sound.h"
#include "game/Game.h"
#include "game/nas/EventClass.h"

ENUM(PanelStingType, Preparation, Action)

class MultiLayeredAudioController : public Component {
public:
    void StartNASAudioLayers(EventClass eventClass);
    void StartWordGameLayer();
    void StopWordGameLayer();
    void StartResolutionLayer(bool success);
    void StartNASAudio();                      // the player says a sentence
    void StartPanelAudio();                    // and reads what comes of it: the music is heard as through a wall
    void ActivateLayer(int index);             // of the tension layers; the one before falls silent
    int TensionLayers() const { return int(MusicSources_.size()); }
    void PlayPanelSting(PanelStingType type);  // by the kind of event; some have none
    void StopMusic();
    void FadeInLowPassRoutine(float frequency, ::Action onComplete = {});
    void FadeOutLowPassRoutine(::Action onComplete = {});

private:
    void FadeLowPass(float from, float to, ::Action onComplete);
    using Clips = List<std::shared_ptr<const Clip>>;
    List<Ref<Sound>> MusicSources_;            // the tension layers
    Ref<Sound> NASAudioLayer_, WordGameAudioLayer_, ResolutionLayer_, SuccessNASSting_, FailNASSting_, PanelStingSource_;
    std::shared_ptr<const Clip> NASDefaultClip_, NASInvestigationClip_, NASConfrontationClip_, NASScientific_, NASVictimClip_;
    Clips ConfrontationPreparationStings_, InvestigationPreparationStings_, ConfrontationSuccessStings_, InvestigationSuccessStings_;
    float LowPassFadeTime_ = 1;
    std::string NASLowPassParameter_ = "NAS_LowPass";

    EventClass mCurrentEventType = EventClass::Investigation;
    std::shared_ptr<const Clip> mLastSting;
    Ref<Run> mLowPassFade;
    DESCRIBED(MultiLayeredAudioController);
};
