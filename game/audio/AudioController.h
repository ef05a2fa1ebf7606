// Controls the volume of music and effects, and which music plays. Game code plays the game's own sounds like this:
//
//   PlayFX(GameSFX::SFX::BUTTON_CLICK);
//
// One of the sound sources is the current music. CrossFadeSources() fades this source out, and another source in. If the music changes
// again during the fade, the latest change wins, and all other music fades out.
#pragma once
#include "engine/sound/Sound.h"
#include "game/audio/Fade.h"
#include "game/audio/VelmoAudioBase.h"
#include "game/kernel/VelmoSingleton.h"
#include <vector>

// Tells where the player is in a card run: sounds are heard from this position. No component implements this interface yet.
struct IPlayerPlace {
    virtual ~IPlayerPlace() = default;
    virtual Vector3 PlayerPosition() const = 0;
};

class AudioController : public VelmoSingleton<AudioController> {
public:
    static constexpr float LOW_PASS_MAX_CUT_OFF = 22000, MIN_VOLUME_DB = -80;

    template<class T> Ref<T> GetTitleSpecificAudioHandler() { return Cast(object().get<VelmoAudioBase>().template as<T>()); }

    // ---- volume levels, 0 to 1
    enum class Level { Music, Sounds };
    float ChosenLevel(Level) const;            // level that the parents have chosen; SetMusicVolume() and SetSFXVolume() are relative to it
    void ChooseLevel(Level, float level);      // takes effect immediately, and is saved; used in the parents' corner
    void LoadSaveData();
    void SetMusicVolume(float level);
    void SetSFXVolume(float level);
    void LowerMusicVolumn() { LowerMusicFor(this); }           // called when a popup opens
    void IncreaseMusicVolunm() { IncreaseMusicAfter(this); }
    void LowerMusicFor(Ref<Component> requester); // lowers the music until IncreaseMusicAfter() was called for every requester
    void IncreaseMusicAfter(Ref<Component> requester);
    void ToggleMuteMusic() { ToggleMute(Level::Music); }                       // mutes the music, or restores its level
    void ToggleMuteSFX() { ToggleMute(Level::Sounds); }
    void FadeInMusicMixer();
    void FadeOutMusicMixer(Action whenSilent = {});            // after the fade, the volume is back at its maximum for the next music
    void ToggleMusic();                        // fades the music out and stops it, or starts it again
    void FadeInLowPass(float frequency);       // muffles the music: frequencies above this one become quiet
    void FadeOutLowPass();

    // ---- music
    Ref<Sound> CurrentMusic() const { return mCurrentMusic; }
    Ref<Sound> WantedMusic() const { return mNextMusic ? mNextMusic : mCurrentMusic; }     // the latest music that was requested
    const std::vector<Ref<Sound>>& CurrentMusicPlaylist() const { return mCurrentMusicPlaylist; }
    void SetCurrentSource(Ref<Sound> source);
    void PlayMusic(Ref<Sound> source);         // starts this music without a fade
    void PlayCurrentSource();
    void CrossFadeSources(Ref<Sound> source);  // fades to this music; if it is already playing, it starts again
    void FadeInMusicSource(Ref<Sound> source); // fades this music in, but doesn't make it the current music
    void FadeInCurrentMusicSource();
    void FadeOutCurrentMusicSource(Action onComplete = {});
    // Plays these pieces; ignored while another playlist runs; throws if the list is empty
    void StartMusicPlaylist(std::vector<Ref<Sound>> sources);
    void ForceQuitPlaylist() { mPlaylistIsRunning = false; }
    bool IsPlaylistRunning() const { return mPlaylistIsRunning; }
    void StopAllMusic();
    void SetMusicSourceVolume(Ref<Sound> source, float volume) { if (source) source->volume = volume; }

    // ---- sound effects
    void PlaySFX(Ref<Sound> source) { source->play(); }
    void StopSFX(Ref<Sound> source) { source->stop(); }
    void FadeInSFX(Ref<Sound> source) { FadeOutSFXToVolume(source, 1); }
    void FadeOutSFX(Ref<Sound> source, Action onComplete = {}) { FadeOutSFXToVolume(source, 0, std::move(onComplete)); }
    void FadeOutSFXToVolume(Ref<Sound> source, float volume, Action onComplete = {});
    void SetSFXSourceVolume(Ref<Sound> source, float volume) { source->volume = volume; }
    void InterruptMusicForSFX(Ref<Sound> source);
    void WaitForOnComplete(Ref<Sound> source, Action onComplete);          // calls `onComplete` after the duration of the clip

private:
    void Created() override;
    void Started() override;
    void Step(float seconds) override;
    float MaxMusicDecibels() const;
    template<class T> Ref<T> Cast(Ref<T> found) {
        if (!found && object().get<VelmoAudioBase>())
            logError("InvalidCastException - GetTitleSpecificAudioHandler() \n the game's sounds are of another class");
        return found;
    }
    void FadeMusic(Ref<Sound> source, float to, Action whenDone = {});
    void FadeOutAndStop(Ref<Sound> source);
    void StopFade(Ref<Sound> source);
    void ApplyMusicLevel(float level);
    void ToggleMute(Level what);
    void FadeLowPass(float from, float to);
    void PlayNextInCurrentMusicPlaylist();
    void StartTrack(int track);
    Routine WaitForClip(float length, Action onComplete);
    Routine FadeMusicBackIn(float delay);

    float MusicFadeTime_ = 1, SFXFadeTime_ = 1, LowPassFadeTime_ = 1;
    bool ShuffleMusic_ = false;
    float AdjustMucicVulumn_ = 0.6f;
    float RiseAfter_ = 0;                      // seconds from the moment when all popups are closed until the music gets louder again

    float mMaxMusicVolume = 0, mMaxSFXVolume = 0;              // the mixer's volumes at the start of the game, in dB
    float savedMaxVolume = 0;                  // the volume to which FadeMusicBackIn() returns, in dB
    float mMusicLevel = 1;                     // level that was set with SetMusicVolume(), or 1 since the last popup was closed
    std::vector<Ref<Component>> mLowMusicRequests;
    float mSecondsUntilLouder = 0;             // remaining part of RiseAfter_; 0 or less: the music isn't about to get louder
    Ref<Sound> mCurrentMusic, mNextMusic;                      // mNextMusic: the new music, while the current music fades out
    struct MusicFade { Ref<Sound> source; Ref<Run> run; };
    std::vector<MusicFade> mMusicFades;
    std::vector<Ref<Sound>> mCurrentMusicPlaylist;
    int mCurrentMusicID = 0;
    bool mPlaylistIsRunning = false, mWaitingForNextSongInPlaylist = false;
    float mWaitTimer = 0;
    Ref<Run> mLowPassFade;
    Ref<Run> mInterruption;                                    // runs until the music is back after an interruption
    DESCRIBED(AudioController);
};
