// Every sound and piece of music of the game, by what it is for. The scene "03_Audio" holds the sources: music as settings, effects
// by name below "Effects".
#pragma once
#include "game/NAS_PickACard/Model/Enums.h"
#include "game/audio/AudioController.h"
#include "game/audio/AudioData.h"
#include "game/audio/MultiLayeredAudioController.h"
#include "game/kernel/VelmoSceneManager.h"

enum class QuenorHeroID : int;
class QuenorSpecificAudio : public VelmoAudioBase, public IThemeMusic {
public:
    // ---- music; a change fades from one piece to the next
    void PlayMusic(Ref<Sound> source);
    void PlayQuenorHeroTheme() override { PlayMusic(QuenorTheme_); }
    void PlayNewsLetterMusic() { PlayMusic(NewsLetterMusic_); }
    void PlayMenuMusic();                      // where it plays already, it goes on
    void PlayMapMusic();
    void PlayMapMusic(const std::string& name);                // "MapOverrideMusic/" + name instead, until it is told otherwise
    void PlayIntroPanelMusic(const std::string& name = "");         // a hero's own; everybody's without a name
    void PlayEmergencyMusic() { PlayMusic(HeroEmergency_); }
    void PlayDictionaryMusic() { PlayMusic(DictionaryMusic_); }
    void PlayScientificMusic() { PlayMusic(ScientificMusic_); }
    void PlayOnboardingMusic() { PlayMusic(OnboardingMusic_); }
    void PlayNAS150Music() { PlayMusic(NAS150Music_); }
    void StartMusicPlaylist();                                 // silence
    void PlayAllPieces();                      // one after the other, beginning with any of them
    void EndAllPieces();                       // what played before comes back, unless something else plays by now

    // ---- music of card runs
    using RunType = Tarnwick::NASPickACard::Model::RunType;
    using MastermindId = Tarnwick::NASPickACard::Model::MastermindId;
    Ref<Sound> GetCurrentTraversalMusic(RunType type) const {
        return type == RunType::Mastermind ? TraversalMasterMindMusic_ : TraversalMusic_;
    }
    void PlayTraversalMusic(bool resume);                      // the active run's, from where it was left when it resumes
    void PauseTraversalMusic();
    void PlayNormalTraversalMusic() { PlayMusic(TraversalMusic_); }
    void PlayMasterMindTraversalMusic() { PlayMusic(TraversalMasterMindMusic_); }
    void PlayEmergencyEventMusic() { PlayMusic(EmergencyRunEventMusic_); }
    void PlayRandomGeneralRunEventMusic();
    void PlayRandomMasterMindRunEventMusic();
    void PlayMasterMindRunEventMusic(int index) { PlayMusic(MasterMindRunEventMusic_.at(std::size_t(index))); }
    void PlayerMastermindEventMusic(MastermindId mastermind);
    void PlayerStoryEventMusic(std::string_view storyId);      // "Vantor" or "Cadrel"; other stories keep what plays
    void SetEncounterRound(int round);         // from 1: with the second and third, more voices join the encounter's music

    // ---- layered music
    void StartLayeredMusic(EventClass eventClass);
    void StartWordGameLayer() { MultiLayeredAudioController_->StartWordGameLayer(); }
    void StopWordGameLayer() { MultiLayeredAudioController_->StopWordGameLayer(); }
    void PlayResolutionLayer(bool success) { MultiLayeredAudioController_->StartResolutionLayer(success); }
    void PlayMusicLayer(int layer) { MultiLayeredAudioController_->ActivateLayer(layer); }
    void SetTurnsLeft(int turns);              // the last ones are heard
    void PlayPanelSting(PanelStingType type) { MultiLayeredAudioController_->PlayPanelSting(type); }
    void StartNASAudio() { MultiLayeredAudioController_->StartNASAudio(); }
    void StartPanelAudio() { MultiLayeredAudioController_->StartPanelAudio(); }

    // ---- effects
    void PlayHeroFinisherSFX(QuenorHeroID hero);
    void SetPowerScalePitch(int cardCount);                    // the more cards, the higher
    void LoadHeroTraversalSFX(const std::string& heroId, const std::vector<std::string>& actions);
    void UnloadTraversalSFX() { mTraversalSFXDictionary = {}; }
    void PlayHeroTraversalSFX(const std::string& action);
    void PlayNASAmbientSFX(std::shared_ptr<const Clip> clip);  // the room swells up around who enters
    void StopNASAmbientSFX();                  // and fades behind who leaves
    bool IsPlaceHeard() const;                 // the room, the street, the roofs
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
    void StartLaterVoices(Ref<Sound> music);
    Ref<Sound> Effect(const std::string& name) const;          // throws when the scene lacks it
    void Play(const std::string& effect, std::shared_ptr<const Clip> clip);
    void PlayMapClip(std::shared_ptr<const Clip> clip);

    Ref<Sound> QuenorTheme_, MenuMusic_, HeroEmergency_, InitialPanels_, DictionaryMusic_, OnboardingMusic_, ScientificMusic_,
        NewsLetterMusic_, TraversalMusic_, TraversalMasterMindMusic_, NAS150Music_, MasterMindRunMordrakeEventMusic_,
        MasterMindRunSupremeAxolanEventMusic_, MasterMindRunZorvathEventMusic_, MasterMindRunVantorEventMusic_, StoryRunCadrelMusic_,
        EmergencyRunEventMusic_;
    List<Ref<Sound>> GeneralRunEventMusic_, MasterMindRunEventMusic_, AllPieces_;
    Ref<Sound> mBeforeAllPieces;
    Ref<Object> SfxSourceObject_;                              // copied for each sound of AudioData, and for music's later voices
    Ref<MultiLayeredAudioController> MultiLayeredAudioController_;

    std::shared_ptr<const Clip> mDefaultIntroPanelMusic, mDefaultTraversalMusic;
    Map<std::string, std::shared_ptr<const Clip>> mTraversalSFXDictionary;
    Map<std::string, Ref<Sound>> mNasAudioSources;
    struct LaterVoices {                                       // "Music/NAME_More": they run with it, unheard until a round wants them
        Ref<Sound> music, voices;
        float level = 0, wanted = 0;
    };
    Map<std::string, LaterVoices> mLaterVoices;                // by the music's name
    float mAudioPlayTime = 0;                                  // where the run's traversal music was left
    Ref<Sound> mPreviousOnboardingClip;
    DESCRIBED(QuenorSpecificAudio);
};

Ref<QuenorSpecificAudio> GameAudio();          // the running game's, or none
void PlayFX(const EnumName& key);              // nothing in a game without sounds
void PlayTake(Sound& source);                  // one that has its place in the world, or in a comic

// On a button that sounds otherwise than all others, which click.
class UIAudioTrigger : public Component {
    void Started() override;
    EnumName SFXSoundToPlay = GameSFX::SFX::BUTTON_CLICK;
    DESCRIBED(UIAudioTrigger);
};
