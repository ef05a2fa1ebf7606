#include "game/audio/QuenorSpecificAudio.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/Letters.h"
#include "engine/core/Lookup.h"
#include "engine/screen/Button.h"
#include "game/NAS_PickACard/Model/Runs.h"
#include "game/audio/AudioController.h"
#include "game/kernel/GlobalData.h"
#include "game/kernel/ListExtensions.h"
#include "game/kernel/QuenorHeroID.h"
#include <algorithm>
#include <map>

using GameSFX::SFX;

DESCRIBE(QuenorSpecificAudio, BASE(VelmoAudioBase), MEMBER(QuenorTheme_), MEMBER(MenuMusic_), MEMBER(HeroEmergency_),
    MEMBER(InitialPanels_), MEMBER(DictionaryMusic_), MEMBER(OnboardingMusic_), MEMBER(ScientificMusic_), MEMBER(NewsLetterMusic_),
    MEMBER(TraversalMusic_), MEMBER(TraversalMasterMindMusic_), MEMBER(NAS150Music_), MEMBER(MasterMindRunMordrakeEventMusic_),
    MEMBER(MasterMindRunSupremeAxolanEventMusic_), MEMBER(MasterMindRunZorvathEventMusic_), MEMBER(MasterMindRunVantorEventMusic_),
    MEMBER(StoryRunCadrelMusic_), MEMBER(EmergencyRunEventMusic_), MEMBER(GeneralRunEventMusic_), MEMBER(MasterMindRunEventMusic_),
    MEMBER(AllPieces_), MEMBER(SfxSourceObject_), MEMBER(MultiLayeredAudioController_))

namespace {

// Most effects have the name of their source in the scene, apart from underscores, capitals, and the words SFX and UI. So names are compared
// without these: "SFX_UI_Threshold_Bar_Fly_In" and "ThresholdBarFlyIn" both become "thresholdbarflyin".
std::string PlainName(std::string_view name) {
    auto plain = lowerCase(std::string(name));
    for (auto* part : {"_", "sfx"}) engine::replaceAll(plain, part, "");
    return plain.starts_with("ui") ? plain.substr(2) : plain;
}
// The sources of all other effects
const std::map<SFX, std::string_view> otherSources{
    {SFX::SELECT_OBJECT_BUTTON, "SelectObject"}, {SFX::SELECT_WORD_BUTTON, "SelectWord"}, {SFX::SWITCH_CHARACTER_BUTTON, "SwitchCharacter"},
    {SFX::SFX_UI_X, "UIClose"}, {SFX::SFX_UI_Rip, "CollectableRip"}, {SFX::NAS150_SFX_Button_Small, "ButtonSmall"},
    {SFX::NAS150_SFX_Shuffle_Sentence, "NAS150_SentenceBuilder_Shuffle"}};

}

Ref<QuenorSpecificAudio> GameAudio() {
    auto controller = AudioController::Get();
    return controller ? controller->GetTitleSpecificAudioHandler<QuenorSpecificAudio>() : nullptr;
}

void PlayFX(const EnumName& key) { if (auto audio = GameAudio()) audio->PlayFX(key); }
void PlayTake(Sound& source) {
    if (auto audio = GameAudio()) audio->PlayTake(source);
    else source.play();
}

void QuenorSpecificAudio::Started() {
    AudioDataHandler::Get().LoadObjects();
    Control::OnAnyUse.add(static_cast<VelmoAudioBase*>(this), &QuenorSpecificAudio::PlayDefaultClick);
    if (InitialPanels_) mDefaultIntroPanelMusic = InitialPanels_->clip;
    if (TraversalMusic_) mDefaultTraversalMusic = TraversalMusic_->clip;
    FindEffects();
    for (auto key : valuesOf<GameSFX::OnBoarding>())
        if (auto source = object().find("OnBoarding/" + std::string(nameOf(key)))) mOnBoardingSources[key] = source->get<Sound>();
}

void QuenorSpecificAudio::FindEffects() {
    std::map<std::string, Ref<Sound>> sources;
    if (auto effects = object().find("Effects"))
        for (auto& source : effects->children()) sources[PlainName(source->name)] = source->get<Sound>();
    for (auto key : valuesOf<SFX>()) {
        auto name = valueOr(otherSources, key, nameOf(key));
        if (auto source = valueOr(sources, PlainName(name))) mAudioSources[key] = source;
        else if (key != SFX::SFX_UI_CollectablePiece)          // no code plays this one
            logError("the audio scene has no effect " + std::string(name));
    }
}

Ref<Sound> QuenorSpecificAudio::Effect(const std::string& name) const {
    auto source = object().find("Effects/" + name);
    if (!source || !source->get<Sound>()) throw std::out_of_range("the audio scene has no effect " + name);
    return source->get<Sound>();
}

// ---- music

void QuenorSpecificAudio::PlayMusic(Ref<Sound> source) {
    logInfo("Playing Music: " + source->object().name);
    if (MultiLayeredAudioController_) MultiLayeredAudioController_->StopMusic();
    mAudioController()->ForceQuitPlaylist();
    mAudioController()->CrossFadeSources(source);
    StartExtraInstruments(source);
    if (source != InitialPanels_) Continue(source);            // the music before a story always begins with the hero's motif
}

void QuenorSpecificAudio::Continue(Ref<Sound> music) {
    if (!music->clip || !mHeardUntil.contains(music->clip->name)) return;
    music->setPosition(mHeardUntil[music->clip->name]);
    auto extra = mExtraInstruments.find(music->object().name + "_More");
    if (extra && extra->instruments) extra->instruments->setPosition(music->position());
}

void QuenorSpecificAudio::PlayMenuMusic() {
    if (MultiLayeredAudioController_) MultiLayeredAudioController_->StopMusic();
    bool isHeard = mAudioController()->WantedMusic() == MenuMusic_ && MenuMusic_->isPlaying();
    if (isHeard) return;
    mAudioController()->CrossFadeSources(MenuMusic_);
    Continue(MenuMusic_);
}

void QuenorSpecificAudio::PlayMapMusic() { PlayMapClip(mDefaultTraversalMusic); }
void QuenorSpecificAudio::PlayMapMusic(const std::string& name) { PlayMapClip(Clip::load("MapOverrideMusic/" + name)); }

void QuenorSpecificAudio::PlayMapClip(std::shared_ptr<const Clip> clip) {
    TraversalMusic_->clip = clip;
    PlayMusic(TraversalMusic_);
}
void QuenorSpecificAudio::PlayIntroPanelMusic(const std::string& name) {
    InitialPanels_->clip = name.empty() ? mDefaultIntroPanelMusic : Clip::load("MapOverrideMusic/" + name);
    PlayMusic(InitialPanels_);
}

void QuenorSpecificAudio::StartMusicPlaylist() {
    if (MultiLayeredAudioController_) MultiLayeredAudioController_->StopMusic();
    mAudioController()->FadeOutCurrentMusicSource();
}

void QuenorSpecificAudio::PlayAllPieces() {
    mMusicBeforeAllPieces = mAudioController()->WantedMusic();
    StartMusicPlaylist();
    mAudioController()->StartMusicPlaylist({AllPieces_.begin(), AllPieces_.end()});
}

void QuenorSpecificAudio::EndAllPieces() {
    auto previousMusic = std::exchange(mMusicBeforeAllPieces, nullptr);
    if (previousMusic && mAudioController()->IsPlaylistRunning()) PlayMusic(previousMusic);
}

void QuenorSpecificAudio::StartLayeredMusic(EventClass eventClass) {
    mAudioController()->FadeOutCurrentMusicSource();
    mAudioController()->ForceQuitPlaylist();
    MultiLayeredAudioController_->StartNASAudioLayers(eventClass);
}

// ---- music of card runs

void QuenorSpecificAudio::PlayTraversalMusic(bool resume) {
    auto selections = GlobalData::Get();
    if (!selections || !selections->ActiveRun) return;
    auto source = GetCurrentTraversalMusic(selections->ActiveRun->GetRunType());
    PlayMusic(source);
    if (resume) source->setPosition(mAudioPlayTime);
}

void QuenorSpecificAudio::PauseTraversalMusic() {
    auto selections = GlobalData::Get();
    if (!selections || !selections->ActiveRun) return;
    auto source = GetCurrentTraversalMusic(selections->ActiveRun->GetRunType());
    // If an encounter is repeated, the run's music isn't playing. In this case, keeps the position that was stored before.
    if (source && source->isPlaying()) mAudioPlayTime = source->position();
}

void QuenorSpecificAudio::PlayRandomGeneralRunEventMusic() {
    PlayMusic(RandomItem(GeneralRunEventMusic_));
}

void QuenorSpecificAudio::PlayRandomMasterMindRunEventMusic() {
    PlayMasterMindRunEventMusic(host().chance.between(0, int(MasterMindRunEventMusic_.size())));
}

void QuenorSpecificAudio::PlayerMastermindEventMusic(MastermindId mastermind) {
    const std::pair<MastermindId, Ref<Sound>> ownMusic[] = {{MastermindId::Mordrake, MasterMindRunMordrakeEventMusic_},
        {MastermindId::Zorvath, MasterMindRunZorvathEventMusic_}, {MastermindId::SupremeAxolan, MasterMindRunSupremeAxolanEventMusic_},
        {MastermindId::Vantor, MasterMindRunVantorEventMusic_}};
    for (auto& [id, source] : ownMusic) if (id == mastermind && source) return PlayMusic(source);
    PlayRandomMasterMindRunEventMusic();
}

void QuenorSpecificAudio::PlayerStoryEventMusic(std::string_view storyId) {
    if (storyId == "Vantor") PlayMusic(MasterMindRunVantorEventMusic_);
    if (storyId == "Cadrel") PlayMusic(StoryRunCadrelMusic_);
}

// ---- instruments that join the music during an encounter

void QuenorSpecificAudio::SetEncounterRound(int round) {
    for (auto& [name, extra] : mExtraInstruments)
        if (extra.instruments && extra.instruments->isPlaying()) extra.targetLevel = std::clamp(0.5f * float(round - 1), 0.f, 1.f);
}

// Called in the frame in which the music starts, so that the instruments stay in sync with it.
void QuenorSpecificAudio::StartExtraInstruments(Ref<Sound> music) {
    auto clip = music && music->clip ? Clip::load(music->clip->name + "_More") : nullptr;
    if (!clip) return;
    auto name = music->object().name + "_More";
    auto& extra = mExtraInstruments[name];
    extra = {music, extra.instruments ? extra.instruments : CopyOfSource(name)};
    extra.instruments->clip = clip;
    extra.instruments->group = music->group;
    extra.instruments->loops = music->loops;
    extra.instruments->volume = 0;
    extra.instruments->play();
}

void QuenorSpecificAudio::Step(float seconds) {
    auto controller = mAudioController();
    auto music = controller ? controller->CurrentMusic() : nullptr;
    if (music && music->clip && music->isPlaying()) mHeardUntil[music->clip->name] = music->position();
    constexpr float fade = 3;                  // seconds in which the additional instruments reach their full volume
    for (auto& [name, extra] : mExtraInstruments) {
        if (!extra.instruments || !extra.instruments->isPlaying()) continue;
        extra.level += std::clamp(extra.targetLevel - extra.level, -seconds / fade, seconds / fade);
        if (extra.music && extra.music->isPlaying()) extra.instruments->volume = extra.music->volume * extra.level;
        else extra.instruments->stop();
    }
}

void QuenorSpecificAudio::SetTurnsLeft(int turns) {
    int layers = MultiLayeredAudioController_ ? MultiLayeredAudioController_->TensionLayers() : 0;
    if (turns > 0 && turns <= layers) PlayMusicLayer(layers - turns);
}

// ---- sound effects

Ref<Sound> QuenorSpecificAudio::CopyOfSource(const std::string& name) {
    auto copy = instantiate(SfxSourceObject_, SfxSourceObject_->parent());
    copy->name = name;
    return copy->get<Sound>();
}

void QuenorSpecificAudio::Play(const std::string& effect, std::shared_ptr<const Clip> clip) {
    auto source = Effect(effect);
    source->clip = std::move(clip);
    PlayTake(*source);
}

void QuenorSpecificAudio::PlayHeroFinisherSFX(QuenorHeroID hero) {
    std::string heroName(nameOf(hero));
    for (auto key : valuesOf<SFX>()) if (PlainName(nameOf(key)) == "hf" + heroName) return PlayFX(key);
    heroName[0] = upperCase(heroName[0]);      // some heroes' sounds have no key in GameSFX: these are found by the hero's name
    if (Clip::load("Sounds/HF_" + heroName)) PlayFX(EnumName("HF_" + heroName));
}

void QuenorSpecificAudio::SetPowerScalePitch(int cardCount) {
    if (cardCount >= 0 && cardCount <= 3) Effect("PowerScaleTone")->pitch = 0.25f * float(cardCount + 1);
}

void QuenorSpecificAudio::LoadHeroTraversalSFX(const std::string& heroId, const std::vector<std::string>& actions) {
    UnloadTraversalSFX();
    auto addClip = [&](const std::string& key, const std::string& path) {
        auto clip = Clip::load(path);
        if (clip && !mTraversalSFXDictionary.contains(key)) mTraversalSFXDictionary[key] = clip;
        return bool(clip);
    };
    for (auto& action : actions) {
        if (addClip(action, "HeroSFX/SFX_" + action + "_" + heroId)) continue;
        for (auto number : {"_1", "_2"})
            if (!addClip(action + number, "HeroSFX/SFX_" + action + number + "_" + heroId))
                addClip(action + number, "Sounds/SFX_" + action + number);
        addClip(action, "Sounds/SFX_" + action);
    }
}

void QuenorSpecificAudio::PlayHeroTraversalSFX(const std::string& action) {
    if (auto* clip = mTraversalSFXDictionary.find(action)) Play("HeroTraversal", *clip);
}

void QuenorSpecificAudio::PlayNASAmbientSFX(std::shared_ptr<const Clip> clip) {
    auto ambience = Effect("NASAmbientSFX");
    ambience->volume = 0;
    Play("NASAmbientSFX", std::move(clip));
    mAudioController()->FadeInSFX(ambience);
}

void QuenorSpecificAudio::StopNASAmbientSFX() { Effect("NASAmbientSFX")->stop(); }

bool QuenorSpecificAudio::IsAmbiencePlaying() const {
    auto isHeard = [this](const char* ambience) { return Effect(ambience)->isPlaying(); };
    return isHeard("NASAmbientSFX") || isHeard("CityAmbience") || isHeard("CiryRoofAmbience");
}

void QuenorSpecificAudio::PlayAudioData(const std::string& id) { PlayAudioData(AudioDataHandler::Get().GetObjectByID(AudioType::SFX, id)); }

void QuenorSpecificAudio::PlayAudioData(const std::shared_ptr<const IAudioClip>& data) {
    if (!data) return;
    auto& source = mNasAudioSources[data->Id()];
    if (!source) {
        source = CopyOfSource(data->Id());
        source->clip = data->AudioClip();
        source->volume = data->Volume();
    }
    source->play();
}

void QuenorSpecificAudio::PlayNASSFX(const std::string& action, const std::string& object, const std::string& hero) {
    std::string sfx = "NAS SFX/SFX_";
    for (auto& path :
        {sfx + upperCase(action) + "_" + upperCase(object), sfx + upperCase(action), sfx + upperCase(hero) + "_" + upperCase(action)})
        if (auto clip = Clip::load(path)) return Play("PanelSFX", clip);
}

std::shared_ptr<const Clip> QuenorSpecificAudio::GetNASHeroSFX(
    const std::string& hero, const std::string& action, const std::string& object) const {
    auto path = "NAS SFX/SFX_" + upperCase(hero) + "_" + upperCase(action);
    auto clip = Clip::load(path + "_" + upperCase(object));
    return clip ? clip : Clip::load(path);
}

std::vector<std::string> QuenorSpecificAudio::GetNASSFXPath(
    const std::string& action, const std::string& object, const std::string& hero, bool success, bool fail) const {
    std::string sfx = "NAS SFX/SFX_", suffix = success ? "_SUCCESS" : fail ? "_FAIL" : "";
    std::vector<std::string> paths{sfx + upperCase(action) + "_" + upperCase(object) + suffix};
    if (!hero.empty()) paths.push_back(sfx + upperCase(hero) + "_" + upperCase(action) + suffix);
    paths.push_back(sfx + upperCase(action) + suffix);
    for (std::size_t i = 1; i < paths.size(); ++i) logInfo("LOOKING FOR AUDIO: " + paths[i]);
    return paths;
}

void QuenorSpecificAudio::PlayOnBoardingAudio(GameSFX::OnBoarding key, Action onComplete) {
    auto* source = mOnBoardingSources.find(key);
    if (!source) throw std::out_of_range("there is no voice for " + std::string(nameOf(key)));
    if (mPreviousOnboardingClip) mPreviousOnboardingClip->stop();
    (*source)->play();
    mAudioController()->WaitForOnComplete(*source, onComplete);
    mPreviousOnboardingClip = *source;
}

// ---- sounds of buttons

DESCRIBE(UIAudioTrigger, MEMBER(SFXSoundToPlay))

// Adds its listener here and not in Created(), because other components test first whether the button has any listeners.
void UIAudioTrigger::Started() {
    if (auto button = object().get<Button>()) button->OnClick.add(this, [this] { PlayFX(SFXSoundToPlay); });
    if (auto toggle = object().get<Toggle>()) toggle->OnChange.add(this, [this](bool) { PlayFX(SFXSoundToPlay); });
}
