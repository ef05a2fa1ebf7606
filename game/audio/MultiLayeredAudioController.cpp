#include "game/audio/MultiLayeredAudioController.h"
#include "engine/core/Describe.h"
#include "game/audio/AudioController.h"
#include "game/kernel/ListExtensions.h"

DESCRIBE(MultiLayeredAudioController, MEMBER(MusicSources_), MEMBER(NASAudioLayer_), MEMBER(WordGameAudioLayer_), MEMBER(ResolutionLayer_),
    MEMBER(SuccessNASSting_), MEMBER(FailNASSting_), MEMBER(PanelStingSource_), MEMBER(NASDefaultClip_), MEMBER(NASInvestigationClip_),
    MEMBER(NASConfrontationClip_), MEMBER(NASScientific_), MEMBER(NASVictimClip_), MEMBER(ConfrontationPreparationStings_),
    MEMBER(InvestigationPreparationStings_), MEMBER(ConfrontationSuccessStings_), MEMBER(InvestigationSuccessStings_),
    MEMBER(LowPassFadeTime_), MEMBER(NASLowPassParameter_))

// All layers start in the same frame, so they stay in sync. They continue where NASAudioLayer_ was last heard: otherwise, players would hear
// the first bars again in each event.
void MultiLayeredAudioController::StartNASAudioLayers(EventClass eventClass) {
    WordGameAudioLayer_->play();
    mCurrentEventType = eventClass;
    ResolutionLayer_->isMuted = true;
    ResolutionLayer_->play();
    for (auto& layer : MusicSources_) {
        layer->isMuted = true;
        layer->play();
    }
    switch (eventClass) {
    case EventClass::Investigation: NASAudioLayer_->clip = NASInvestigationClip_; break;
    case EventClass::Confrontation: NASAudioLayer_->clip = NASConfrontationClip_; break;
    case EventClass::Scientific: NASAudioLayer_->clip = NASScientific_; break;
    case EventClass::Rescue: NASAudioLayer_->clip = NASVictimClip_; break;
    default: NASAudioLayer_->clip = NASDefaultClip_;
    }
    NASAudioLayer_->isMuted = false;
    NASAudioLayer_->play();
    auto layers = MusicSources_;
    for (auto& layer : {NASAudioLayer_, WordGameAudioLayer_, ResolutionLayer_}) layers.push_back(layer);
    for (auto& layer : layers) layer->setPosition(mHeardUntil);
}

void MultiLayeredAudioController::StartResolutionLayer(bool success) {
    if (PanelStingSource_) PanelStingSource_->stop();          // otherwise two tunes would play at the same time
    (success ? SuccessNASSting_ : FailNASSting_)->play();
    mHeardUntil = NASAudioLayer_->position();
    NASAudioLayer_->isMuted = true;
    ResolutionLayer_->isMuted = false;
    for (auto& layer : MusicSources_) layer->isMuted = true;
}

void MultiLayeredAudioController::StartNASAudio() {
    NASAudioLayer_->isMuted = false;
    WordGameAudioLayer_->isMuted = ResolutionLayer_->isMuted = true;
}

// The music stays as it is while the player reads a comic.
void MultiLayeredAudioController::StartPanelAudio() {}

void MultiLayeredAudioController::StartWordGameLayer() { WordGameAudioLayer_->isMuted = false; }

void MultiLayeredAudioController::ActivateLayer(int index) {
    if (index > 0) MusicSources_.at(std::size_t(index - 1))->isMuted = true;
    MusicSources_.at(std::size_t(index))->isMuted = false;
}

void MultiLayeredAudioController::PlayPanelSting(PanelStingType type) {
    bool isAction = type == PanelStingType::Action;
    Clips stings;
    if (mCurrentEventType == EventClass::Confrontation) stings = isAction ? ConfrontationSuccessStings_ : ConfrontationPreparationStings_;
    if (mCurrentEventType == EventClass::Investigation) stings = isAction ? InvestigationSuccessStings_ : InvestigationPreparationStings_;
    if (stings.size() > 1) std::erase(stings, mLastSting);     // so that the same tune isn't played twice in a row
    if (stings.empty()) return;
    PanelStingSource_->clip = mLastSting = RandomItem(stings);
    PanelStingSource_->play();
}

// Mutes the layer of the word game. While the other layers play, it continues silently, so that it stays in sync with them.
void MultiLayeredAudioController::StopWordGameLayer() {
    WordGameAudioLayer_->isMuted = true;
    if (!NASAudioLayer_->isPlaying()) WordGameAudioLayer_->stop();
}

void MultiLayeredAudioController::StopMusic() {
    if (NASAudioLayer_ && NASAudioLayer_->isPlaying() && !NASAudioLayer_->isMuted) mHeardUntil = NASAudioLayer_->position();
    for (auto& layer : MusicSources_) {
        layer->isMuted = true;
        layer->stop();
    }
    if (NASAudioLayer_) NASAudioLayer_->stop();
    if (ResolutionLayer_) ResolutionLayer_->stop();
    if (WordGameAudioLayer_ && WordGameAudioLayer_->isMuted) WordGameAudioLayer_->stop(); // if it is audible, a word game still needs it
}

void MultiLayeredAudioController::FadeLowPass(float from, float to, ::Action onComplete) {
    auto set = [name = NASLowPassParameter_](float value) { mixer().set(name, value); };
    stop(mLowPassFade);
    mLowPassFade = start(
        Fade({.set = set, .from = from, .to = to, .seconds = LowPassFadeTime_, .easesOut = true, .whenDone = std::move(onComplete)}));
}

void MultiLayeredAudioController::FadeInLowPassRoutine(float frequency, ::Action onComplete) {
    FadeLowPass(AudioController::LOW_PASS_MAX_CUT_OFF, frequency, std::move(onComplete));
}
void MultiLayeredAudioController::FadeOutLowPassRoutine(::Action onComplete) {
    FadeLowPass(mixer().value(NASLowPassParameter_), AudioController::LOW_PASS_MAX_CUT_OFF, std::move(onComplete));
}
