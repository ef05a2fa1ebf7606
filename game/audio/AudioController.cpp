#include "game/audio/AudioController.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/system/Preferences.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/Manager.h"
#include "game/kernel/PopupSignals.h"
#include <algorithm>
#include <cmath>

DESCRIBE(AudioController, MEMBER(MusicFadeTime_), MEMBER(SFXFadeTime_), MEMBER(LowPassFadeTime_), MEMBER(ShuffleMusic_),
    MEMBER(AdjustMucicVulumn_), MEMBER(RiseAfter_))

namespace {

constexpr auto MusicVolume = "MusicVolume", SFXVolume = "SFXVolume", MusicLowPass = "MusicLowPass";

std::function<void(float)> Parameter(const char* name) { return [name](float value) { mixer().set(name, value); }; }

// Returns a volume in dB.
// `level`: set by the game, from 0 (silent) to 1. Changes near 0 have the most effect.
// `chosen`: set by the parents, from 0 (silent) to 1. Half the value sounds half as loud.
// `full`: the volume if `level` and `chosen` are 1.
float Decibels(float level, float chosen, float full) {
    constexpr float least = AudioController::MIN_VOLUME_DB, halfAsLoud = 10;
    float part = std::clamp((2 - level) * level, 0.f, 1.f);
    return std::max(least + (full - least) * part + halfAsLoud * std::log2(chosen), least);
}

}

void AudioController::Created() {
    VelmoSingleton::Created();
    if (!object().get<VelmoAudioBase>()) logWarning("No game specific audio added!");
}

void AudioController::Started() {
    mMaxMusicVolume = mixer().value(MusicVolume);
    mMaxSFXVolume = mixer().value(SFXVolume);
    mixer().set(MusicLowPass, LOW_PASS_MAX_CUT_OFF);
    LoadSaveData();
    PopupSignals::OnShowLowerVolumn.add(this, &AudioController::LowerMusicVolumn);
    PopupSignals::OnHideLouderVolumn.add(this, &AudioController::IncreaseMusicVolunm);
}

void AudioController::Step(float seconds) {
    if (mSecondsUntilLouder > 0 && (mSecondsUntilLouder -= seconds) <= 0) ApplyMusicLevel(mMusicLevel);
    if (!mPlaylistIsRunning || mWaitingForNextSongInPlaylist) {
        mWaitTimer = 0;
    } else if (mWaitTimer < mCurrentMusic->length() - MusicFadeTime_) {
        mWaitTimer += seconds;
    } else {
        mWaitingForNextSongInPlaylist = true;
        FadeOutCurrentMusicSource(Action(this, &AudioController::PlayNextInCurrentMusicPlaylist));
    }
    auto player = GameContextManager::IsIn(GameContextId::PAC_Run) ? manager<IPlayerPlace>() : nullptr;
    if (player) transform().setWorldPosition(player->PlayerPosition());
}

// ---- volume

static const char* PreferenceOf(AudioController::Level what) { return what == AudioController::Level::Music ? "MusicLevel" : "SoundLevel"; }

float AudioController::ChosenLevel(Level what) const { return std::clamp(preferences().real(PreferenceOf(what), 1), 0.f, 1.f); }

void AudioController::ChooseLevel(Level what, float level) {
    preferences().set(PreferenceOf(what), std::clamp(level, 0.f, 1.f));
    LoadSaveData();
}

void AudioController::LoadSaveData() {
    SetMusicVolume(mMusicLevel);
    SetSFXVolume(1);
}

float AudioController::MaxMusicDecibels() const { return Decibels(1, ChosenLevel(Level::Music), mMaxMusicVolume); }
void AudioController::ApplyMusicLevel(float level) {
    float decibels = Decibels(level, ChosenLevel(Level::Music), mMaxMusicVolume);
    if (mInterruption) savedMaxVolume = decibels;              // the music returns to this volume after the interruption
    else mixer().set(MusicVolume, decibels);
}
void AudioController::SetMusicVolume(float level) { ApplyMusicLevel(mMusicLevel = level); }
void AudioController::SetSFXVolume(float level) { mixer().set(SFXVolume, Decibels(level, ChosenLevel(Level::Sounds), mMaxSFXVolume)); }

void AudioController::LowerMusicFor(Ref<Component> requester) {
    std::erase(mLowMusicRequests, requester);  // removes the requester's earlier entry, because each requester is listed only once
    mLowMusicRequests.push_back(requester);
    mSecondsUntilLouder = 0;
    ApplyMusicLevel(std::min(AdjustMucicVulumn_, mMusicLevel));
}

void AudioController::IncreaseMusicAfter(Ref<Component> requester) {
    std::erase_if(mLowMusicRequests, [&](auto& other) { return !other || other == requester; });
    if (!mLowMusicRequests.empty()) return;
    mMusicLevel = 1;
    if (RiseAfter_ > 0) mSecondsUntilLouder = RiseAfter_;
    else ApplyMusicLevel(mMusicLevel);
}

// Mutes by setting the parents' level to 0, because each change of the volume takes this level into account. If only the mixer's volume
// were changed, the next popup would make the music audible again.
void AudioController::ToggleMute(Level what) {
    auto previousLevelKey = std::string(PreferenceOf(what)) + "Before";
    float level = ChosenLevel(what);
    if (level > 0) preferences().set(previousLevelKey, level);
    ChooseLevel(what, level > 0 ? 0 : preferences().real(previousLevelKey, 1));
}

void AudioController::FadeInMusicMixer() { start(FadeMusicBackIn(0)); }

Routine AudioController::FadeMusicBackIn(float delay) {
    Action nothing;
    co_await WaitForClip(delay, nothing);
    FadePlan plan{
        .set = Parameter(MusicVolume), .from = MIN_VOLUME_DB, .to = savedMaxVolume, .seconds = MusicFadeTime_, .easesOut = true};
    co_await Fade(std::move(plan));
    mixer().set(MusicVolume, savedMaxVolume);
}

void AudioController::FadeOutMusicMixer(Action whenSilent) {
    auto end = [this, whenSilent] {
        whenSilent();
        mixer().set(MusicVolume, MaxMusicDecibels());
    };
    start(Fade({.set = Parameter(MusicVolume), .from = MaxMusicDecibels(), .to = MIN_VOLUME_DB, .seconds = MusicFadeTime_,
        .whenDone = Action(this, end)}));
}

void AudioController::ToggleMusic() {
    if (mCurrentMusic && mCurrentMusic->isPlaying()) return FadeOutMusicMixer(Action(this, &AudioController::StopAllMusic));
    if (!mCurrentMusic) return;
    savedMaxVolume = MaxMusicDecibels();
    PlayCurrentSource();
    FadeInMusicMixer();
}

void AudioController::FadeInLowPass(float frequency) { FadeLowPass(LOW_PASS_MAX_CUT_OFF, frequency); }
void AudioController::FadeOutLowPass() { FadeLowPass(mixer().value(MusicLowPass), LOW_PASS_MAX_CUT_OFF); }

void AudioController::FadeLowPass(float from, float to) {
    stop(mLowPassFade);
    mLowPassFade = start(Fade({.set = Parameter(MusicLowPass), .from = from, .to = to, .seconds = LowPassFadeTime_, .easesOut = true}));
}

// ---- music

void AudioController::SetCurrentSource(Ref<Sound> source) {
    auto name = [](Ref<Sound> s) { return s ? s->object().name : std::string("none"); };
    logInfo("REPLACING CURRENT MUSIC: " + name(mCurrentMusic) + " with " + name(source));
    mCurrentMusic = source;
}

void AudioController::PlayMusic(Ref<Sound> source) {
    mCurrentMusic = source;
    source->play();
}

void AudioController::PlayCurrentSource() { mCurrentMusic->play(); }

// Stops the current fade of this source, so that a new fade can begin.
void AudioController::StopFade(Ref<Sound> source) {
    std::erase_if(mMusicFades, [&](auto& fade) {
        if (fade.source == source) stop(fade.run);
        return !fade.run || fade.source == source;
    });
}

void AudioController::FadeMusic(Ref<Sound> source, float to, Action whenDone) {
    StopFade(source);
    float from = to > 0 ? 0 : source->volume;
    auto volume = [source](float value) { if (source) source->volume = value; };
    FadePlan plan{.set = volume, .from = from, .to = to, .seconds = MusicFadeTime_, .whenDone = whenDone};
    mMusicFades.push_back({source, start(Fade(std::move(plan)))});
}

void AudioController::FadeInMusicSource(Ref<Sound> source) {
    if (!source) return;
    logInfo("FADE IN: " + source->object().name);
    source->play();
    FadeMusic(source, 1);
}

void AudioController::FadeInCurrentMusicSource() { if (mCurrentMusic) FadeMusic(mCurrentMusic, 1); }

void AudioController::FadeOutAndStop(Ref<Sound> source) { FadeMusic(source, 0, Action(this, [source] { if (source) source->stop(); })); }

void AudioController::FadeOutCurrentMusicSource(Action onComplete) {
    if (auto next = std::exchange(mNextMusic, nullptr)) FadeOutAndStop(next);
    if (!mCurrentMusic) return onComplete();
    logInfo("FADE OUT: " + mCurrentMusic->object().name);
    auto source = mCurrentMusic;
    FadeMusic(source, 0, Action(this, [source, onComplete] {
        onComplete();
        if (source) source->stop();
    }));
}

void AudioController::CrossFadeSources(Ref<Sound> source) {
    auto waiting = std::exchange(mNextMusic, nullptr);
    if (waiting && waiting != source) FadeOutAndStop(waiting);
    if (mCurrentMusic && mCurrentMusic != source) {
        bool isFadingOut = bool(waiting);
        if (!isFadingOut)
            FadeOutCurrentMusicSource(Action(this, [this] {
                if (auto next = std::exchange(mNextMusic, nullptr)) SetCurrentSource(next);
            }));
        mNextMusic = source;
    } else {
        mCurrentMusic = source;
    }
    FadeInMusicSource(source);
}

void AudioController::StopAllMusic() {
    mPlaylistIsRunning = false;
    if (auto next = std::exchange(mNextMusic, nullptr)) next->stop();
    if (mCurrentMusic) mCurrentMusic->stop();
}

// ---- playlists

void AudioController::StartTrack(int track) {
    mCurrentMusicID = track;
    mCurrentMusic = mCurrentMusicPlaylist.at(std::size_t(track));
    FadeInMusicSource(mCurrentMusic);
    mWaitingForNextSongInPlaylist = false;
}

void AudioController::StartMusicPlaylist(std::vector<Ref<Sound>> sources) {
    if (mPlaylistIsRunning) return;
    if (sources.empty()) throw std::out_of_range("a playlist needs music");
    mCurrentMusicPlaylist = std::move(sources);
    int count = int(mCurrentMusicPlaylist.size());
    mWaitTimer = 0;
    if (count == 1) mCurrentMusicPlaylist[0]->loops = true;
    mPlaylistIsRunning = count > 1;
    StartTrack(ShuffleMusic_ && count > 1 ? host().chance.between(0, count) : 0);
}

void AudioController::PlayNextInCurrentMusicPlaylist() {
    if (!mPlaylistIsRunning) return;
    mWaitTimer = 0;
    if (mCurrentMusic) mCurrentMusic->stop();
    StartTrack((mCurrentMusicID + 1) % int(mCurrentMusicPlaylist.size()));
}

// ---- sound effects

void AudioController::FadeOutSFXToVolume(Ref<Sound> source, float volume, Action onComplete) {
    auto set = [source](float value) { if (source) source->volume = value; };
    auto read = [source] { return source ? source->volume : 0; };
    start(Fade({.set = set,
        .from = source->volume,
        .to = volume,
        .seconds = SFXFadeTime_,
        .easesOut = true,
        .read = read,
        .whenDone = std::move(onComplete)}));
}

void AudioController::InterruptMusicForSFX(Ref<Sound> source) {
    if (ChosenLevel(Level::Sounds) == 0) return;               // nobody would hear the sound, so the music goes on
    if (mInterruption) stop(mInterruption);    // an earlier interruption isn't over, so savedMaxVolume is still the volume to return to
    else savedMaxVolume = mixer().value(MusicVolume);
    mixer().set(MusicVolume, MIN_VOLUME_DB);
    source->play();
    mInterruption = start(FadeMusicBackIn(source->length()));
}

void AudioController::WaitForOnComplete(Ref<Sound> source, Action onComplete) { start(WaitForClip(source->length(), onComplete)); }

Routine AudioController::WaitForClip(float length, Action onComplete) {
    for (float timer = 0; timer < length; timer += host().clock.frameSeconds()) co_await endOfFrame();
    onComplete();
}

// ---- playing the game's sounds by name

DESCRIBE(VelmoAudioBase, MEMBER(SFXSource_))

Ref<AudioController> VelmoAudioBase::mAudioController() const { return object().get<AudioController>(); }

Ref<Sound> VelmoAudioBase::Source(const EnumName& key) {
    if (auto* source = mAudioSources.find(key)) return *source;
    auto clip = Clip::load("Sounds/" + key.str());
    if (!clip) return nullptr;
    auto copy = instantiate(&SFXSource_->object(), SFXSource_->object().parent());
    copy->name = key.str();
    auto source = copy->get<Sound>();
    source->clip = clip;
    return mAudioSources[key] = source;
}

void VelmoAudioBase::PlayFX(const EnumName& key) {
    auto source = Source(key);
    if (!source) return logWarning("Failed to PlayFX " + key.str());
    logInfo("SFX: " + key.str());
    source->clip = NextTake(source->object().name, source->clip);
    mLastEffectFrame = host().clock.frame();
    mAudioController()->PlaySFX(source);
}

std::shared_ptr<const Clip> VelmoAudioBase::NextTake(const std::string& name, std::shared_ptr<const Clip> first) {
    auto& takes = mTakes[name];
    if (takes.clips.empty())
        for (auto clip = first; clip; clip = Clip::load(first->name + "_" + std::to_string(takes.clips.size() + 1)))
            takes.clips.push_back(clip);
    return takes.clips.empty() ? first : takes.clips[takes.next++ % takes.clips.size()];
}

void VelmoAudioBase::PlayTake(Sound& source) {
    auto first = source.clip;
    if (first) source.clip = NextTake(first->name, first);
    source.play();
    source.clip = first;
}

void VelmoAudioBase::PlayFX(std::shared_ptr<const Clip> clip) {
    SFXSource_->clip = std::move(clip);
    SFXSource_->play();
}

void VelmoAudioBase::PlayDefaultClick() {
    if (mLastEffectFrame != host().clock.frame()) PlayFX(GameSFX::SFX::BUTTON_CLICK);
}

void VelmoAudioBase::StopFX(const EnumName& key) { mAudioController()->StopSFX(Source(key)); }
void VelmoAudioBase::InterruptWithSFX(const EnumName& key) { mAudioController()->InterruptMusicForSFX(Source(key)); }
