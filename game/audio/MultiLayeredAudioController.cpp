#include "game/audio/MultiLayeredAudioController.h"
#include "engine/core/Describe.h"
#include "game/audio/AudioController.h"
#include "game/kernel/ListExtensions.h"

DESCRIBE(MultiLayeredAudioController, MEMBER(MusicSources_), MEMBER(NASAudioLayer_), MEMBER(WordGameAudioLayer_), MEMBER(ResolutionLayer_),
    MEMBER(SuccessNASSting_), MEMBER(FailNASSting_), MEMBER(PanelStingSource_), MEMBER(NASDefaultClip_), MEMBER(NASInvestigationClip_),
    MEMBER(NASConfrontationClip_), MEMBER(NASScientific_), MEMBER(NASVictimClip_), MEMBER(ConfrontationPreparationStings_),
    MEMBER(InvestigationPreparationStings_), MEMBER(ConfrontationSuccessStings_), MEMBER(InvestigationSuccessStings_), MEMBER(LowPassFadeTime_),
    MEMBER(NASLowPassParameter_))

// All three start in one frame, so they stay in step.
void MultiLayeredAudioController::StartNASAudioLayers(EventClass eventClass) {
    mCurrentEventType = eventClass;
    WordGameAudioLayer_->play();
    ResolutionLayer_->isMuted = true;
    ResolutionLayer_->play();
    switch (eventClass) {
    case EventClass::Investigation: NASAudioLayer_->clip = NASInvestigationClip_; break;
    case EventClass::Confrontation: NASAudioLayer_->clip = NASConfrontationClip_; break;
    case EventClass::Scientific: NASAudioLayer_->clip = NASScientific_; break;
    case EventClass::Rescue: NASAudioLayer_->clip = NASVictimClip_; break;
    default: NASAudioLayer_->clip = NASDefaultClip_;
    }
    NASAudioLayer_->isMuted = false;
    NASAudioLayer_->play();
}

void MultiLayeredAudioController::StartResolutionLayer(bool success) {
    (success ? SuccessNASSting_ : FailNASSting_)->play();
    NASAudioLayer_->isMuted = true;
    ResolutionLayer_->isMuted = false;
}

void MultiLayeredAudioController::StartNASAudio() {
    NASAudioLayer_->isMuted = false;
    WordGameAudioLayer_->isMuted = ResolutionLayer_->isMuted = true;
}

void MultiLayeredAudioController::ActivateLayer(int index) {
    if (index > 0) MusicSources_.at(std::size_t(index - 1))->isMuted = true;
    mCurrentTensionLayer = MusicSources_.at(std::size_t(index));
    mCurrentTensionLayer->isMuted = false;
}

// Nobody hears it any more, unless it is to come back with the others.
void MultiLayeredAudioController::StopWordGameLayer() {
    WordGameAudioLayer_->isMuted = true;
    if (!NASAudioLayer_->isPlaying()) WordGameAudioLayer_->stop();
}

void MultiLayeredAudioController::StopMusic() {
    for (auto& layer : MusicSources_) {
        layer->isMuted = true;
        layer->stop();
    }
    if (NASAudioLayer_) NASAudioLayer_->stop();
    if (ResolutionLayer_) ResolutionLayer_->stop();
    if (WordGameAudioLayer_ && WordGameAudioLayer_->isMuted) WordGameAudioLayer_->stop();      // a word game may still be played to it
}

void MultiLayeredAudioController::PlayPanelSting(PanelStingType type) {
    bool isAction = type == PanelStingType::Action;
    const Clips* stings = nullptr;
    if (mCurrentEventType == EventClass::Confrontation) stings = isAction ? &ConfrontationSuccessStings_ : &ConfrontationPreparationStings_;
    if (mCurrentEventType == EventClass::Investigation) stings = isAction ? &InvestigationSuccessStings_ : &InvestigationPreparationStings_;
    if (!stings || stings->empty()) return;
    PanelStingSource_->clip = RandomItem(*stings);
    PanelStingSource_->play();
}

void MultiLayeredAudioController::FadeInLowPass(float frequency, ::Action onComplete) {
    auto set = [name = NASLowPassParameter_](float value) { mixer().set(name, value); };
    start(Fade({.set = set, .from = AudioController::LOW_PASS_MAX_CUT_OFF, .to = frequency, .seconds = LowPassFadeTime_, .approaches = true, .whenDone = onComplete}));
}

void MultiLayeredAudioController::FadeOutLowPass(::Action onComplete) {
    auto set = [name = NASLowPassParameter_](float value) { mixer().set(name, value); };
    start(Fade({.set = set, .from = mixer().value(NASLowPassParameter_), .to = AudioController::LOW_PASS_MAX_CUT_OFF, .seconds = LowPassFadeTime_, .approaches = true,
        .whenDone = onComplete}));
}
