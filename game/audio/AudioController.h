// Decides how loud music and effects are, and which music plays. Game code asks it for the game's own sounds:
//
//   PlayFX(GameSFX::SFX::BUTTON_CLICK);
//
// One source is the current music. Changing it fades the old one out and the new one in; whoever changes it again meanwhile is
// right, and nothing else keeps sounding.
#pragma once
#include "engine/sound/Sound.h"
#include "game/audio/Fade.h"
#include "game/audio/VelmoAudioBase.h"
#include "game/kernel/VelmoSingleton.h"
#include <vector>

// Whoever moves the player through the world; sounds are heard from there.
struct IPlayerPlace {
    virtual ~IPlayerPlace() = default;
    virtual Vector3 PlayerPosition() const = 0;
};

class AudioController : public VelmoSingleton<AudioController> {
public:
    static constexpr float LOW_PASS_MAX_CUT_OFF = 22000, MIN_VOLUME_DB = -80;

    template<class T> Ref<T> GetTitleSpecificAudioHandler() { return Cast(object().get<VelmoAudioBase>().template as<T>()); }

    // ---- levels, 0 to 1
    enum class Level { Music, Sounds };
    float ChosenLevel(Level) const;            // by the player's family; everything else is a part of it
    void ChooseLevel(Level, float level);      // heard at once, and kept
    void LoadSaveData();
    void SetMusicVolume(float level);
    void SetSFXVolume(float level);
    void LowerMusicVolumn() { LowerMusicFor(this); }           // while a popup is open
    void IncreaseMusicVolunm() { IncreaseMusicAfter(this); }
    void LowerMusicFor(Ref<Component> who);    // until nobody wants it low any more; then it is as loud as it was set to
    void IncreaseMusicAfter(Ref<Component> who);
    void ToggleMuteMusic() { ToggleMute(Level::Music); }                       // silent; then as loud as before
    void ToggleMuteSFX() { ToggleMute(Level::Sounds); }
    void FadeInMusicMixer();
    void FadeOutMusicMixer(Action whenSilent = {});            // then its level is as before, for whatever plays next
    void ToggleMusic();                        // it fades to silence and stops; or it begins again
    void FadeInLowPass(float frequency);       // the music is heard as through a wall
    void FadeOutLowPass();

    // ---- music
    Ref<Sound> CurrentMusic() const { return mCurrentMusic; }
    Ref<Sound> WantedMusic() const { return mNextMusic ? mNextMusic : mCurrentMusic; }     // also while the one before still fades out
    const std::vector<Ref<Sound>>& CurrentMusicPlaylist() const { return mCurrentMusicPlaylist; }
    void SetCurrentSource(Ref<Sound> source);
    void PlayMusic(Ref<Sound> source);         // without a fade
    void PlayCurrentSource();
    void CrossFadeSources(Ref<Sound> source);  // what plays already begins anew
    void FadeInMusicSource(Ref<Sound> source); // it doesn't become current
    void FadeInCurrentMusicSource();
    void FadeOutCurrentMusicSource(Action onComplete = {});
    void StartMusicPlaylist(std::vector<Ref<Sound>> sources);              // nothing while one runs; an empty one throws
    void ForceQuitPlaylist() { mPlaylistIsRunning = false; }
    bool IsPlaylistRunning() const { return mPlaylistIsRunning; }
    void StopAllMusic();
    void SetMusicSourceVolume(Ref<Sound> source, float volume) { if (source) source->volume = volume; }

    // ---- effects
    void PlaySFX(Ref<Sound> source) { source->play(); }
    void StopSFX(Ref<Sound> source) { source->stop(); }
    void FadeInSFX(Ref<Sound> source) { FadeOutSFXToVolume(source, 1); }
    void FadeOutSFX(Ref<Sound> source, Action onComplete = {}) { FadeOutSFXToVolume(source, 0, std::move(onComplete)); }
    void FadeOutSFXToVolume(Ref<Sound> source, float volume, Action onComplete = {});
    void SetSFXSourceVolume(Ref<Sound> source, float volume) { source->volume = volume; }
    void InterruptMusicForSFX(Ref<Sound> source);
    void WaitForOnComplete(Ref<Sound> source, Action onComplete);          // once the clip's length has passed

private:
    void Created() override;
    void Started() override;
    void Step(float seconds) override;
    float FullMusic() const;                   // dB
    template<class T> Ref<T> Cast(Ref<T> found) {
        if (!found && object().get<VelmoAudioBase>())
            logError("InvalidCastException - GetTitleSpecificAudioHandler() \n the game's sounds are of another class");
        return found;
    }
    void FadeMusic(Ref<Sound> source, float to, Action whenDone = {});
    void FadeOutAndStop(Ref<Sound> source);
    void StopFade(Ref<Sound> source);
    void HearMusicAt(float level);
    void ToggleMute(Level what);
    void FadeLowPass(float from, float to);
    void PlayNextInCurrentMusicPlaylist();
    void StartTrack(int track);
    Routine WaitForClip(float length, Action onComplete);
    Routine BringMusicBack(float after);

    float MusicFadeTime_ = 1, SFXFadeTime_ = 1, LowPassFadeTime_ = 1;
    bool ShuffleMusic_ = false;
    float AdjustMucicVulumn_ = 0.6f;
    float RiseAfter_ = 0;                      // seconds after the last popup

    float mMaxMusicVolume = 0, mMaxSFXVolume = 0;              // dB, as the mixer was set at the start
    float savedMaxVolume = 0;
    float mMusicLevel = 1;                     // as it was set, whatever popups make of it
    std::vector<Ref<Component>> mWantItLow;
    float mRisesIn = 0;                        // seconds; 0: it doesn't
    Ref<Sound> mCurrentMusic, mNextMusic;                      // the next one, while the current one fades out
    struct MusicFade { Ref<Sound> source; Ref<Run> run; };
    std::vector<MusicFade> mMusicFades;
    std::vector<Ref<Sound>> mCurrentMusicPlaylist;
    int mCurrentMusicID = 0;
    bool mPlaylistIsRunning = false, mWaitingForNextSongInPlaylist = false;
    float mWaitTimer = 0;
    Ref<Run> mLowPassFade;
    Ref<Run> mInterruption;                                    // of the music, until it is back
    DESCRIBED(AudioController);
};
