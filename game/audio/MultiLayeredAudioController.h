// Music with several layers that play in sync. Which layers can be heard changes during an event.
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
    void StartNASAudio();                      // starts the music for the time in which the player makes a sentence
    void StartPanelAudio();                    // called when the comic about a sentence begins; the music stays as it is
    void ActivateLayer(int index);             // makes this layer of MusicSources_ audible, and mutes the previous layer
    int TensionLayers() const { return int(MusicSources_.size()); }
    void PlayPanelSting(PanelStingType type);  // plays a short tune that fits the current event; for some types of event, plays nothing
    void StopMusic();
    void FadeInLowPassRoutine(float frequency, ::Action onComplete = {});
    void FadeOutLowPassRoutine(::Action onComplete = {});

private:
    void FadeLowPass(float from, float to, ::Action onComplete);
    using Clips = List<std::shared_ptr<const Clip>>;
    List<Ref<Sound>> MusicSources_;            // layers that add tension to the music in the last turns of an event
    Ref<Sound> NASAudioLayer_, WordGameAudioLayer_, ResolutionLayer_, SuccessNASSting_, FailNASSting_, PanelStingSource_;
    std::shared_ptr<const Clip> NASDefaultClip_, NASInvestigationClip_, NASConfrontationClip_, NASScientific_, NASVictimClip_;
    Clips ConfrontationPreparationStings_, InvestigationPreparationStings_, ConfrontationSuccessStings_, InvestigationSuccessStings_;
    float LowPassFadeTime_ = 1;
    std::string NASLowPassParameter_ = "NAS_LowPass";

    EventClass mCurrentEventType = EventClass::Investigation;
    std::shared_ptr<const Clip> mLastSting;
    float mHeardUntil = 0;                     // position in seconds at which NASAudioLayer_ was last heard
    Ref<Run> mLowPassFade;
    DESCRIBED(MultiLayeredAudioController);
};
