#include "engine/resources/Records.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Button.h"
#include "game/MissionsEngine/HeroSettings.h"
#include "game/MissionsEngine/MapData.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/Model/Runs.h"
#include "game/audio/AudioController.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/GlobalData.h"
#include "game/ui/UIPopupBase.h"
#include "tests/TestGame.h"
#include <cmath>
#include <set>

namespace {

using namespace Tarnwick::NASPickACard::Model;
using GameSFX::SFX;
using ::testing::Contains;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

struct Audio : ::testing::Test {
    TestGame game{"03_Audio"};
    Ref<AudioController> controller = AudioController::Get();
    Ref<QuenorSpecificAudio> sounds = GameAudio();
    Ref<Sound> music(const char* name) { return controller->object().find("Music/" + std::string(name))->get<Sound>(); }
    std::vector<std::string> playing() {
        std::vector<std::string> names;
        for (auto& s : controller->object().find("Music")->findAllBelow<Sound>()) if (s->isPlaying()) names.push_back(s->object().name);
        return names;
    }
};

TEST_F(Audio, EverySoundKeyExceptCollectablePiecePlaysASound) {
    for (auto key : valuesOf<SFX>()) {
        if (key == SFX::SFX_UI_CollectablePiece) continue;
        game.log.clear();
        sounds->PlayFX(key);
        EXPECT_THAT(game.log, ElementsAre("info: SFX: " + std::string(nameOf(key))));
        sounds->StopFX(key);
    }
    for (auto& s : controller->object().findAllBelow<Sound>()) {
        auto& name = s->object().name;
        bool isFilledInPlay = name == "HeroTraversal" || name == "PanelSFX" || name == "Single" || name == "NASAmbientSFX"
            || name == "Encounter";
        if (!isFilledInPlay) { EXPECT_GT(s->length(), 0.02f) << name; }
    }
    sounds->PlayFX(SFX::SFX_UI_CollectablePiece);
    EXPECT_EQ(game.log.back(), "warning: Failed to PlayFX SFX_UI_CollectablePiece");
    EXPECT_THAT(game.errors(), IsEmpty());
}

TEST_F(Audio, AMissingSoundIsReportedAndOtherSoundsStillPlay) {
    controller->object().find("Effects/ButtonClick")->name = "Lost";
    game.log.clear();
    auto again = instantiate(&sounds->object())->get<QuenorSpecificAudio>();
    game.frames(2);
    again->PlayFX(SFX::BUTTON_CLICK);
    again->PlayFX(SFX::SFX_UI_Rip);
    EXPECT_THAT(game.errors(), ElementsAre(HasSubstr("no effect BUTTON_CLICK")));
    EXPECT_EQ(game.log.back(), "info: SFX: SFX_UI_Rip");
}

TEST_F(Audio, ButtonsPlayAClickUnlessTheyHaveAnotherSoundOrOpenAPopup) {
    auto click = [&](const char* text) {
        auto button = game.add(text)->findBelow<Button>();
        game.run(0.1);                         // other components connect to the button when they start
        game.log.clear();
        button->Click();
        std::erase_if(game.log, [](auto& line) { return line.find("SFX: ") == line.npos; });
        return game.log;
    };
    EXPECT_THAT(click("<object><Button/></object>"), ElementsAre("info: SFX: BUTTON_CLICK"));
    EXPECT_THAT(click("<object><Button/><UIAudioTrigger SFXSoundToPlay='BACK_BUTTON'/></object>"), ElementsAre("info: SFX: BACK_BUTTON"));
    EXPECT_THAT(click("<object><Button OnClick='Note.Show'/><template from='Prefabs/UI/Popups/GenericOneButtonConfirmationPopup' "
                      "name='Note'/></object>"),
        ElementsAre("info: SFX: UI_POPUP"));
    EXPECT_THAT(click("<object><Button isInteractable='false'/></object>"), IsEmpty());
}

ENUM(PondSounds, Quack, Silence)

TEST_F(Audio, ANewSoundKeyPlaysTheClipWithTheSameName) {
    std::filesystem::create_directories(game.host.resourceFolders[0] / "Sounds");
    std::filesystem::copy(BUILD_FOLDER "/resources/Sounds/ButtonClick.flac", game.host.resourceFolders[0] / "Sounds/Quack.flac");
    sounds->PlayFX(PondSounds::Quack);
    sounds->PlayFX(PondSounds::Quack);
    auto quack = controller->object().findAllBelow<Sound>();
    EXPECT_EQ(std::count_if(quack.begin(), quack.end(), [](auto& s) { return s->object().name == "Quack" && s->isPlaying(); }), 1);
    sounds->PlayFX(PondSounds::Silence);
    EXPECT_EQ(game.log.back(), "warning: Failed to PlayFX Silence");
}

TEST_F(Audio, EverySoundRecordPlaysAtItsOwnVolume) {
    auto& records = AudioDataHandler::Get();
    auto ids = records.GetObjectIds(AudioType::SFX);
    EXPECT_THAT(ids, Contains("Punch"));
    for (auto& id : ids) {
        sounds->PlayAudioData(id);
        auto source = game.scenes.find(id)->get<Sound>();
        EXPECT_TRUE(source->isPlaying()) << id;
        EXPECT_EQ(source->volume, records.GetObjectByID(AudioType::SFX, id)->Volume()) << id;
    }
}

TEST_F(Audio, MusicFadesFromOnePieceToTheNext) {
    sounds->PlayQuenorHeroTheme();
    game.run(2);
    sounds->PlayNewsLetterMusic();
    EXPECT_EQ(controller->CurrentMusic(), music("QuenorTheme"));
    game.run(0.5);
    EXPECT_NEAR(music("QuenorTheme")->volume, 0.5, 0.05);
    EXPECT_NEAR(music("NewsLetterMusic")->volume, 0.5, 0.05);
    game.run(1);
    EXPECT_EQ(controller->CurrentMusic(), music("NewsLetterMusic"));
    EXPECT_THAT(playing(), ElementsAre("NewsLetterMusic"));
    EXPECT_THAT(game.log, Contains("info: REPLACING CURRENT MUSIC: QuenorTheme with NewsLetterMusic"));
}

TEST_F(Audio, IfMusicChangesSeveralTimesTheLastChangeWins) {
    sounds->PlayQuenorHeroTheme();
    game.run(2);
    sounds->PlayNewsLetterMusic();
    game.run(0.3);
    sounds->PlayDictionaryMusic();
    game.run(0.3);
    sounds->PlayScientificMusic();
    game.run(3);
    EXPECT_THAT(playing(), ElementsAre("ScientificMusic"));
    EXPECT_EQ(controller->CurrentMusic(), music("ScientificMusic"));
    sounds->PlayNewsLetterMusic();
    game.run(0.3);
    sounds->PlayScientificMusic();
    game.run(3);
    EXPECT_THAT(playing(), ElementsAre("ScientificMusic"));
    EXPECT_EQ(music("ScientificMusic")->volume, 1);
}

TEST_F(Audio, EachPieceContinuesWhereItWasLastHeard) {
    sounds->PlayMapMusic();
    game.run(5);
    const std::pair<std::string, float> pieces[] = {{"", 7}, {"Pond", 2}, {"", 9}, {"Pond", 4}};               // "": the usual piece
    for (auto& [piece, position] : pieces) {
        if (piece.empty()) sounds->PlayMapMusic();
        else sounds->PlayMapMusic(piece);
        EXPECT_LT(music("TraversalMusic")->volume, 0.1f);
        game.run(2);
        EXPECT_NEAR(music("TraversalMusic")->position(), position, 0.2) << piece;
    }
    sounds->StartMusicPlaylist();              // despite the name, only fades the music out
    game.run(0.2);
    sounds->PlayMapMusic("Pond");
    game.run(2);
    EXPECT_THAT(playing(), ElementsAre("TraversalMusic"));
    EXPECT_EQ(music("TraversalMusic")->volume, 1);
}

TEST_F(Audio, PreviousMusicStopsEvenIfTheFadeToNewMusicIsInterrupted) {
    sounds->PlayQuenorHeroTheme();
    game.run(2);
    sounds->PlayNewsLetterMusic();
    game.run(0.3);
    sounds->StartLayeredMusic(EventClass::Rescue);
    game.run(2);
    EXPECT_THAT(playing(), IsEmpty());
    sounds->PlayScientificMusic();
    game.run(2);
    EXPECT_EQ(controller->CurrentMusic(), music("ScientificMusic"));
    sounds->PlayNewsLetterMusic();
    game.run(0.3);
    controller->StopAllMusic();
    EXPECT_THAT(playing(), IsEmpty());
}

TEST_F(Audio, MusicVolumeIsConvertedToDecibelsAndIsLowerDuringPopups) {
    struct { float level, decibels; } cases[] = {{0, -80}, {0.25f, -45}, {0.5f, -20}, {0.6f, -12.8f}, {0.75f, -5}, {1, 0}};
    for (auto& c : cases) {
        controller->SetMusicVolume(c.level);
        EXPECT_NEAR(mixer().value("MusicVolume"), c.decibels, 0.01);
    }
    controller->SetMusicVolume(0.75f);
    UIPopupBase::OnShowLowerVolumn();
    EXPECT_NEAR(mixer().value("MusicVolume"), -12.8, 0.01);
    controller->ToggleMuteMusic();
    EXPECT_EQ(mixer().value("MusicVolume"), -80);
    UIPopupBase::OnHideLouderVolumn();
    EXPECT_EQ(mixer().value("MusicVolume"), -80) << "a closing popup must not turn muted music on";
    controller->ToggleMuteMusic();
    EXPECT_NEAR(mixer().value("MusicVolume"), 0, 0.01) << "after the last popup, the music must have its full level";
}

TEST_F(Audio, MusicStaysQuietUntilThePageAndAllPopupsThatLowerItAreClosed) {
    auto page = game.add("<object><LowersMusic/></object>");
    game.frames(1);
    auto level = [] { return mixer().value("MusicVolume"); };
    UIPopupBase::OnShowLowerVolumn();
    UIPopupBase::OnShowLowerVolumn();
    UIPopupBase::OnHideLouderVolumn();
    EXPECT_NEAR(level(), -12.8, 0.01);
    UIPopupBase::OnShowLowerVolumn();
    page->setActive(false);
    EXPECT_NEAR(level(), -12.8, 0.01) << "the popup is still open, so the music must stay low";
    UIPopupBase::OnHideLouderVolumn();
    game.run(0.5);
    EXPECT_NEAR(level(), -12.8, 0.01) << "the music must stay low for a moment, because the narrator may continue";
    UIPopupBase::OnShowLowerVolumn();
    game.run(1);
    EXPECT_NEAR(level(), -12.8, 0.01);
    UIPopupBase::OnHideLouderVolumn();
    game.run(1.1);
    EXPECT_EQ(level(), 0);
}

TEST_F(Audio, ToggleMusicFadesTheMusicOutAndIn) {
    sounds->PlayNewsLetterMusic();
    game.run(2);
    controller->ToggleMusic();
    game.run(0.5);
    EXPECT_NEAR(mixer().value("MusicVolume"), -40, 3);
    game.run(1);
    EXPECT_THAT(playing(), IsEmpty());
    EXPECT_EQ(mixer().value("MusicVolume"), 0) << "the volume must be normal for the next piece";
    controller->ToggleMusic();
    EXPECT_THAT(playing(), ElementsAre("NewsLetterMusic"));
    EXPECT_LT(mixer().value("MusicVolume"), -60);
    game.run(2);
    EXPECT_EQ(mixer().value("MusicVolume"), 0);
}

TEST_F(Audio, VolumeSliderHalvesTheLoudnessInTheMiddleAndKeepsQuietMusicAudible) {
    controller->ChooseLevel(AudioController::Level::Music, 0.5f);
    EXPECT_NEAR(mixer().value("MusicVolume"), -10, 0.01) << "the middle of the slider must be half as loud";
    controller->ChooseLevel(AudioController::Level::Music, 0.2f);
    UIPopupBase::OnShowLowerVolumn();
    EXPECT_GT(mixer().value("MusicVolume"), -40) << "the music must be audible during a popup";
}

TEST_F(Audio, PlayAllPiecesPlaysOnePieceAfterAnotherAndThenThePreviousMusicStartsAgain) {
    sounds->PlayNewsLetterMusic();
    game.run(2);
    sounds->PlayAllPieces();
    game.run(2);
    auto first = controller->CurrentMusic();
    EXPECT_THAT(playing(), ElementsAre(first->object().name));
    game.run(first->length());
    EXPECT_NE(controller->CurrentMusic(), first);
    sounds->EndAllPieces();
    game.run(2);
    EXPECT_THAT(playing(), ElementsAre("NewsLetterMusic"));
    for (int i = 0; i < 2; ++i) {              // simulates that the page with these pieces is opened and closed again during the fade
        sounds->PlayAllPieces();
        game.run(0.4);
        sounds->EndAllPieces();
        game.run(0.4);
    }
    game.run(2);
    EXPECT_THAT(playing(), ElementsAre("NewsLetterMusic"));
}

TEST_F(Audio, BackgroundSoundOfARoomFadesInEndsImmediatelyAndCanRestart) {
    auto room = controller->object().find("Effects/NASAmbientSFX")->get<Sound>();
    auto clip = Clip::load("Sounds/CityAmbience");
    sounds->PlayNASAmbientSFX(clip);
    EXPECT_EQ(room->volume, 0);
    game.run(2);
    EXPECT_EQ(room->volume, 1);
    sounds->StopNASAmbientSFX();
    EXPECT_FALSE(room->isPlaying());
    sounds->PlayNASAmbientSFX(clip);
    game.run(2);
    EXPECT_TRUE(room->isPlaying());
    EXPECT_EQ(room->volume, 1);
}

TEST_F(Audio, MusicIsMuffledWhilePlayTimeIsOver) {
    auto sheet = game.add("<object><MufflesMusic/></object>");
    game.run(2);
    EXPECT_EQ(mixer().value("MusicLowPass"), 700);
    sheet->setActive(false);
    game.run(0.5);
    sheet->setActive(true);                    // muffles the music again, while it is still getting clearer
    game.run(2);
    EXPECT_EQ(mixer().value("MusicLowPass"), 700);
    sheet->destroy();
    game.run(2);
    EXPECT_EQ(mixer().value("MusicLowPass"), 22000);
}

TEST_F(Audio, MusicReturnsGraduallyAfterOverlappingSoundsThatMutedIt) {
    UIPopupBase::OnShowLowerVolumn();
    sounds->InterruptWithSFX(SFX::HOVER_OVER_HERO);
    game.run(0.05);
    EXPECT_EQ(mixer().value("MusicVolume"), -80);
    sounds->InterruptWithSFX(SFX::HOVER_OVER_HERO);
    game.run(sounds->object().find("Effects/HoverOverHero")->get<Sound>()->length() + 0.2f);
    EXPECT_LT(mixer().value("MusicVolume"), -20) << "the music must return gradually";
    sounds->InterruptWithSFX(SFX::HOVER_OVER_HERO);
    game.run(8);
    EXPECT_NEAR(mixer().value("MusicVolume"), -12.8, 0.01);
    sounds->InterruptWithSFX(SFX::HOVER_OVER_HERO);
    game.run(0.05);
    UIPopupBase::OnHideLouderVolumn();         // simulates that a popup is closed before the sound is over
    EXPECT_EQ(mixer().value("MusicVolume"), -80);
    game.run(8);
    EXPECT_EQ(mixer().value("MusicVolume"), 0);
}

TEST_F(Audio, APlaylistRepeatsItsPiecesInOrder) {
    auto a = music("GeneralRunEventMusic1"), b = music("GeneralRunEventMusic2");
    for (auto s : {a, b}) s->loops = false;
    controller->StartMusicPlaylist({a, b});
    game.run(a->length() + 0.5);
    EXPECT_EQ(controller->CurrentMusic(), b);
    game.run(b->length() + 0.5);
    EXPECT_EQ(controller->CurrentMusic(), a);
    controller->StopAllMusic();
    EXPECT_THAT(playing(), IsEmpty());
    EXPECT_THROW(controller->StartMusicPlaylist({}), std::out_of_range);
}

TEST_F(Audio, MusicOfARunContinuesWhereItWasPaused) {
    sounds->PauseTraversalMusic();
    game.add("<object><GlobalData/></object>");
    sounds->PlayTraversalMusic(true);
    EXPECT_THAT(playing(), IsEmpty());
    GlobalData::Get()->ActiveRun = std::make_shared<MastermindRun>();
    sounds->PlayTraversalMusic(true);
    game.run(5);
    sounds->PauseTraversalMusic();
    sounds->PlayerMastermindEventMusic(MastermindId::Zorvath);
    game.run(3);
    EXPECT_THAT(playing(), ElementsAre("MasterMindRunZorvathEventMusic"));
    sounds->PlayerStoryEventMusic("Cadrel");
    game.run(3);
    sounds->PlayerStoryEventMusic("Brevok");
    EXPECT_THAT(playing(), ElementsAre("StoryRunCadrelMusic")) << "another story must not change the music";
    sounds->PlayTraversalMusic(true);
    EXPECT_NEAR(music("TraversalMasterMindMusic")->position(), 5, 0.05);
    sounds->PlayerMastermindEventMusic(MastermindId::Zorvath);
    game.run(3);
    sounds->PauseTraversalMusic();             // simulates that the player tries the same encounter again
    sounds->PlayTraversalMusic(true);
    EXPECT_NEAR(music("TraversalMasterMindMusic")->position(), 5, 0.05);
}

TEST_F(Audio, MusicLayersPlayInSyncAndFollowTheEvent) {
    sounds->StartLayeredMusic(EventClass::Rescue);
    auto layer = [&](const char* name) { return controller->object().find("Layers/" + std::string(name))->get<Sound>(); };
    game.run(1);
    EXPECT_EQ(layer("Encounter")->clip->name, "Music/NASVictim");
    EXPECT_EQ(layer("Encounter")->position(), layer("Resolution")->position());
    EXPECT_NEAR(std::fmod(layer("Encounter")->length(), layer("Resolution")->length()), 0, 0.01) << "otherwise, their chords differ";
    EXPECT_NEAR(std::fmod(layer("Encounter")->length(), layer("WordGame")->length()), 0, 0.01);
    auto layers = controller->object().findBelow<MultiLayeredAudioController>();
    layers->FadeInLowPassRoutine(1200);
    game.run(2);
    EXPECT_EQ(mixer().value("NAS_LowPass"), 1200);
    layers->FadeOutLowPassRoutine();
    game.run(2);
    EXPECT_EQ(mixer().value("NAS_LowPass"), 22000);
    sounds->StartPanelAudio();
    sounds->StartNASAudio();
    for (int turns : {3, 2, 1}) {              // only the last two turns have a music layer of their own
        sounds->SetTurnsLeft(turns);
        EXPECT_EQ(layer("Tension1")->isMuted, turns != 2);
        EXPECT_EQ(layer("Tension2")->isMuted, turns != 1);
    }
    sounds->PlayPanelSting(PanelStingType::Action);
    EXPECT_FALSE(layer("PanelSting")->isPlaying()) << "rescue events have no sting";
    sounds->StartWordGameLayer();
    layer("PanelSting")->play();
    sounds->PlayResolutionLayer(true);
    EXPECT_FALSE(layer("PanelSting")->isPlaying()) << "two fanfares must not play at the same time";
    EXPECT_TRUE(layer("Tension2")->isMuted);
    EXPECT_TRUE(layer("Encounter")->isMuted);
    EXPECT_FALSE(layer("Resolution")->isMuted);
    EXPECT_FALSE(layer("WordGame")->isMuted);
    sounds->PlayQuenorHeroTheme();
    EXPECT_FALSE(layer("Encounter")->isPlaying());
    EXPECT_TRUE(layer("WordGame")->isPlaying());
    sounds->StopWordGameLayer();
    EXPECT_FALSE(layer("WordGame")->isPlaying()) << "the layer must stop, because nothing else would stop it";
    sounds->StartLayeredMusic(EventClass::Investigation);
    sounds->PlayPanelSting(PanelStingType::Action);
    EXPECT_TRUE(layer("PanelSting")->isPlaying());
}

TEST(PlacesOfStories, AllPlacesHaveMusicForEachTimeOfDay) {
    TestGame game;
    std::set<std::string> pieces;
    for (auto& region : MapData::All())
        for (auto& place : region->MapLocations)
            for (auto time : {TimeOfDay::Day, TimeOfDay::Night, TimeOfDay::Winter}) {
                bool isThere = time == TimeOfDay::Day ? place.HasDayMap : time == TimeOfDay::Night ? place.HasNightMap : place.HasWinterMap;
                if (!isThere || region->RegionID == "Onboarding") continue;
                auto& music = place.GetMusic(time);
                EXPECT_TRUE(Clip::load("MapOverrideMusic/" + music)) << place.LocationID.str() << " at " << nameOf(time) << ": " << music;
                pieces.insert(music);
            }
    EXPECT_GE(pieces.size(), 8u);
}

TEST_F(Audio, MoreInstrumentsJoinInLaterRoundsOfAnEncounter) {
    sounds->PlayerMastermindEventMusic(MastermindId::Mordrake);
    game.run(2);
    auto more = controller->object().find("Effects/MasterMindRunMordrakeEventMusic_More")->get<Sound>();
    EXPECT_EQ(more->position(), music("MasterMindRunMordrakeEventMusic")->position());
    EXPECT_EQ(more->length(), music("MasterMindRunMordrakeEventMusic")->length());
    EXPECT_EQ(more->volume, 0);
    sounds->SetEncounterRound(2);
    game.run(4);
    EXPECT_FLOAT_EQ(more->volume, 0.5f);
    sounds->SetEncounterRound(7);
    game.run(4);
    EXPECT_FLOAT_EQ(more->volume, 1);
    sounds->PlayNewsLetterMusic();
    game.run(0.5);
    EXPECT_NEAR(more->volume, 0.5, 0.1) << "the instruments must fade out with the music";
    game.run(2);
    EXPECT_FALSE(more->isPlaying());
}

TEST_F(Audio, TapSoundNeverPlaysTheSameRecordingTwiceInARow) {
    auto source = controller->object().find("Effects/WordClick")->get<Sound>();
    std::string before;
    for (int i = 0; i < 9; ++i) {
        sounds->PlayFX(SFX::UI_WORD_CLICK);
        EXPECT_NE(source->clip->name, before);
        before = source->clip->name;
    }
}

TEST_F(Audio, SoundsInTheWorldAlsoAlternateTheirRecordings) {
    auto bell = game.add("<object><Sound clip='Sounds/ShopBell'/></object>")->get<Sound>();
    for (auto* take : {"Sounds/ShopBell", "Sounds/ShopBell_2", "Sounds/ShopBell"}) {
        PlayTake(*bell);
        EXPECT_TRUE(bell->isPlaying(Clip::load(take))) << take;
    }
}

TEST_F(Audio, BackgroundMusicIsAtLeast90SecondsLong) {
    for (auto& s : controller->object().find("Music")->findAllBelow<Sound>()) EXPECT_GE(s->length(), 90) << s->object().name;
}

TEST_F(Audio, EveryHeroWithACardDeckHasAFinisherSound) {
    game.load("05_GlobalManagers");
    for (auto& [id, deck] : Tarnwick::NASPickACard::Controller::PickACardDesignerDataManager::Get()->HeroDecksCollection.QuenorHeroDecks) {
        game.log.clear();
        sounds->PlayHeroFinisherSFX(deck->UniqueHeroId);
        EXPECT_THAT(game.log, ElementsAre(HasSubstr("HF"))) << id;
    }
}

TEST_F(Audio, ComicsBeginWithMusicForEveryHero) {
    int own = 0;
    for (auto& path : resourcesIn("Data/Hero/", ".xml")) {
        auto hero = sharedRecord<HeroSettings>(path);
        sounds->PlayIntroPanelMusic(hero->OverrideIntroMusic);
        game.run(2);
        EXPECT_THAT(playing(), ElementsAre("InitialPanels")) << path;
        own += !hero->OverrideIntroMusic.empty();
    }
    EXPECT_GE(own, 7);
}

TEST_F(Audio, GetNASSFXPathListsSpecificSoundsBeforeGeneralOnes) {
    EXPECT_THAT(sounds->GetNASSFXPath("throw", "", "tovira", true, true),
        ElementsAre("NAS SFX/SFX_THROW__SUCCESS", "NAS SFX/SFX_TOVIRA_THROW_SUCCESS", "NAS SFX/SFX_THROW_SUCCESS"));
    sounds->SetPowerScalePitch(1);
    sounds->SetPowerScalePitch(4);
    EXPECT_EQ(controller->object().find("Effects/PowerScaleTone")->get<Sound>()->pitch, 0.5f);
}

}
