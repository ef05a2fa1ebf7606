// Plays most music and sounds of the game. Their sources are in the scene "03_Audio": the sources of music are members of this component,
// and those of effects are found by name among the children of the object "Effects".
#pragma once
#include "game/NAS_PickACard/Model/Enums.h"
#include "game/audio/AudioData.h"
#include "game/audio/MultiLayeredAudioController.h"
#include "game/audio/VelmoAudioBase.h"
#include "game/kernel/VelmoSceneManager.h"

enum class QuenorHeroID : int;
class QuenorSpecificAudio : public VelmoAudioBase, public IThemeMusic {
public:
    // ---- music. Most of these functions fade the old music out and the new one in. A piece continues where it was last heard: otherwise,
    // players would hear its first bars again after each event.
    void PlayMusic(Ref<Sound> source);
    void PlayQuenorHeroTheme() override { PlayMusic(QuenorTheme_); }
    void PlayNewsLetterMusic() { PlayMusic(NewsLetterMusic_); }
    void PlayMenuMusic();                      // if the menu music is already playing, it continues
    void PlayMapMusic();
    // Plays the clip "MapOverrideMusic/" + name. From then on, card runs without a mastermind play this clip, too, instead of their own
    // music, until PlayMapMusic() is called without a name.
    void PlayMapMusic(const std::string& name);
    void PlayIntroPanelMusic(const std::string& name = "");         // plays a hero's own music; without a name, the usual music
    void PlayEmergencyMusic() { PlayMusic(HeroEmergency_); }
    void PlayDictionaryMusic() { PlayMusic(DictionaryMusic_); }
    void PlayScientificMusic() { PlayMusic(ScientificMusic_); }
    void PlayOnboardingMusic() { PlayMusic(OnboardingMusic_); }
    void PlayNAS150Music() { PlayMusic(NAS150Music_); }
    // Despite its name, starts nothing, but ends the current music. Layered music stops at once, other music fades out.
    void StartMusicPlaylist();
    void PlayAllPieces();                      // plays AllPieces_ one after the other, starting with a random one
    void EndAllPieces(); // returns to the music that played before PlayAllPieces(), unless the music has changed since

    // ---- music of card runs
    using RunType = Tarnwick::NASPickACard::Model::RunType;
    using MastermindId = Tarnwick::NASPickACard::Model::MastermindId;
    Ref<Sound> GetCurrentTraversalMusic(RunType type) const {
        return type == RunType::Mastermind ? TraversalMasterMindMusic_ : TraversalMusic_;
    }
    void PlayTraversalMusic(bool resume);                      // music of the active run; `resume`: continues where it was paused
    void PauseTraversalMusic();
    void PlayNormalTraversalMusic() { PlayMusic(TraversalMusic_); }
    void PlayMasterMindTraversalMusic() { PlayMusic(TraversalMasterMindMusic_); }
    void PlayEmergencyEventMusic() { PlayMusic(EmergencyRunEventMusic_); }
    void PlayRandomGeneralRunEventMusic();
    void PlayRandomMasterMindRunEventMusic();
    void PlayMasterMindRunEventMusic(int index) { PlayMusic(MasterMindRunEventMusic_.at(std::size_t(index))); }
    void PlayerMastermindEventMusic(MastermindId mastermind);
    void PlayerStoryEventMusic(std::string_view storyId);      // for stories other than "Vantor" and "Cadrel", the music stays the same
    void SetEncounterRound(int round);         // counts from 1; more instruments join in round 2, and get louder in round 3

    // ---- layered music
    void StartLayeredMusic(EventClass eventClass);
    void StartWordGameLayer() { MultiLayeredAudioController_->StartWordGameLayer(); }
    void StopWordGameLayer() { MultiLayeredAudioController_->StopWordGameLayer(); }
    void PlayResolutionLayer(bool success) { MultiLayeredAudioController_->StartResolutionLayer(success); }
    void PlayMusicLayer(int layer) { MultiLayeredAudioController_->ActivateLayer(layer); }
    void SetTurnsLeft(int turns);              // adds tension to the music in the last turns
    void PlayPanelSting(PanelStingType type) { MultiLayeredAudioController_->PlayPanelSting(type); }
    void StartNASAudio() { MultiLayeredAudioController_->StartNASAudio(); }
    void StartPanelAudio() { MultiLayeredAudioController_->StartPanelAudio(); }

    // ---- sound effects
    void PlayHeroFinisherSFX(QuenorHeroID hero);
    void SetPowerScalePitch(int cardCount);                    // more cards give a higher pitch
    void LoadHeroTraversalSFX(const std::string& heroId, const std::vector<std::string>& actions);
    void UnloadTraversalSFX() { mTraversalSFXDictionary = {}; }
    void PlayHeroTraversalSFX(const std::string& action);
    void PlayNASAmbientSFX(std::shared_ptr<const Clip> clip);  // fades in the background sound of a room
    void StopNASAmbientSFX();                  // ends the background sound of a room
    bool IsAmbiencePlaying() const;            // true if the background sound of a room, the street or the roofs is playing
    void PlayMinigameSuccessFailSting(bool success) { Effect(success ? "MinigameSuccess" : "MinigameFail")->play(); }
    void PlayAudioData(const std::string& id);
    void PlayAudioData(const std::shared_ptr<const IAudioClip>& data);
    void PlayNASSFX(const std::string& action, const std::string& object, const std::string& hero);
    std::shared_ptr<const Clip> GetNASHeroSFX(const std::string& hero, const std::string& action, const std::string& object) const;
    std::vector<std::string> GetNASSFXPath(
        const std::string& action, const std::string& object, const std::string& hero, bool success, bool fail) const;
    void PlayOnBoardingAudio(GameSFX::OnBoarding key, Action onComplete);

private:
    void Started() override;
    void Step(float seconds) override;
    Ref<Sound> CopyOfSource(const std::string& name);
    void Continue(Ref<Sound> music);
    void StartExtraInstruments(Ref<Sound> music);
    void FindEffects();
    Ref<Sound> Effect(const std::string& name) const;          // throws if the scene has no such effect
    void Play(const std::string& effect, std::shared_ptr<const Clip> clip);
    void PlayMapClip(std::shared_ptr<const Clip> clip);

    Ref<Sound> QuenorTheme_, MenuMusic_, HeroEmergency_, InitialPanels_, DictionaryMusic_, OnboardingMusic_, ScientificMusic_,
        NewsLetterMusic_, TraversalMusic_, TraversalMasterMindMusic_, NAS150Music_, MasterMindRunMordrakeEventMusic_,
        MasterMindRunSupremeAxolanEventMusic_, MasterMindRunZorvathEventMusic_, MasterMindRunVantorEventMusic_, StoryRunCadrelMusic_,
        EmergencyRunEventMusic_;
    List<Ref<Sound>> GeneralRunEventMusic_, MasterMindRunEventMusic_, AllPieces_;
    Ref<Sound> mMusicBeforeAllPieces;
    Ref<Object> SfxSourceObject_;              // template of a sound source; copied for each AudioSFXData, and for ExtraInstruments
    Ref<MultiLayeredAudioController> MultiLayeredAudioController_;

    std::shared_ptr<const Clip> mDefaultIntroPanelMusic, mDefaultTraversalMusic;
    Map<std::string, std::shared_ptr<const Clip>> mTraversalSFXDictionary;
    Map<std::string, Ref<Sound>> mNasAudioSources;
    // Additional instruments for a piece of music, from the clip "Music/NAME_More". They play in sync with the music, but can't be heard
    // until a later round of the encounter.
    struct ExtraInstruments {
        Ref<Sound> music, instruments;
        float level = 0, targetLevel = 0;
    };
    Map<std::string, ExtraInstruments> mExtraInstruments;      // the key is the name of the music's object + "_More"
    std::map<std::string, float> mHeardUntil;                  // position in seconds of each piece, by the name of its clip
    float mAudioPlayTime = 0;                                  // position in seconds at which the run's music was paused
    Ref<Sound> mPreviousOnboardingClip;
    DESCRIBED(QuenorSpecificAudio);
};

Ref<QuenorSpecificAudio> GameAudio();          // returns the instance of the current World, or null
void PlayTake(Sound& source); // plays a sound, such as one in a comic; if there are several recordings of it, each call plays the next one

// Belongs on a button or toggle. Plays the sound SFXSoundToPlay instead of the usual click.
class UIAudioTrigger : public Component {
    void Started() override;
    EnumName SFXSoundToPlay = GameSFX::SFX::BUTTON_CLICK;
    DESCRIBED(UIAudioTrigger);
};
