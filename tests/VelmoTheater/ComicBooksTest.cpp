#include "engine/core/Describe.h"
#include "engine/core/RecordXml.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Drawing.h"
#include "engine/screen/Input.h"
#include "engine/screen/Puppet.h"
#include "engine/system/Files.h"
#include "game/NAS_PickACard/View/Cards/CardPicture.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/VelmoTheater/ComicBooks/ComicRecorderManager.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/frontend/comics/ComicViewerContext.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/content/SavedComics.h"
#include "game/frontend/hub/FrontEndContext.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/Manager.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/ui/VelmoUIManager.h"
#include "game/content/ResourceContainer.h"
#include "game/minigames/synonyms/WordMiniGameManager.h"
#include "game/nas/controller/NASController.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/onboarding/Guide/Pointing.h"
#include "tests/TestGame.h"
#include "tests/nas/StoryInPlay.h"
#include <chrono>
#include <set>

using namespace Tarnwick::MissionSystem;

namespace {

struct PlayedStory : Component, StoryInPlay {  // simulates a running story
    static inline std::shared_ptr<const Series> series;
    bool isFreeRoam = false, isInEvent = false;

    std::shared_ptr<const Series> ActiveSeries() const override { return series; }
    std::string MacGuffinId() const override { return "Crown"; }
    bool IsSandboxModeOn() const override { return isFreeRoam; }
    bool IsPlayingEvent() const override { return isInEvent; }
    std::shared_ptr<const Tarnwick::NAS::EventData> event;
    std::shared_ptr<const Tarnwick::NAS::EventData> ActiveEvent() const override { return event; }
    DESCRIBED(PlayedStory);
};
DESCRIBE(PlayedStory)

struct ComicBooks : ::testing::Test {
    TestGame game{Build::Development};
    Ref<PlayedStory> story;

    ComicBooks() {
        Series series("The Comet Cake");
        SeriesCollection library;
        PlayedStory::series = std::make_shared<const Series>(series);
        library.Series[series.UniqueID] = PlayedStory::series;
        game.write(std::string(SeriesCollection::DATA_PATH) + ".xml", toXml(library));
        SeriesCollection::Refresh();
        for (auto* scene : {"12_UI", "04_LoadingScreen", "05_GlobalManagers"}) game.load(scene);
        story = game.add("<object name='Story'><PlayedStory/><VelmoSceneManager enabled='false'/></object>")->get<PlayedStory>();
        UserSaveDataManager::Get()->CreateNewActProfile(story->series->UniqueID, 0, "tovira");
        recorder().LoadStory();
    }
    ~ComicBooks() { PlayedStory::series = nullptr; }

    static ComicRecorderManager& recorder() { return *ComicRecorderManager::Get(); }
    static ComicRecorderManager::Strip strip(std::initializer_list<const char*> panels) {
        auto made = std::make_shared<ComicPanelSequence>();
        for (auto* id : panels) {
            auto& panel = made->ComicPanels.emplace_back();
            panel.TypeOfPanel = id;
            panel.Characters = {"tovira_Theatre_Rig", "Thief_Theatre_Rig"};
            panel.ComicPanelDialogCollection = {{0, 0, "Is that my shoe?", QuenorSpeechBubbleType::Default},
                {1, 0, "It followed me home.", QuenorSpeechBubbleType::Default}};
        }
        return made;
    }
    static int recorded() { return int(recorder().GetFullStorySequence().ComicPanels.size()); }
    static std::string mode() { return std::string(GameContextManager::Get()->CurrentContextId().str()); }
};

TEST_F(ComicBooks, RecordComicsExceptThoseOfLostEvents) {
    recorder().AddSequenceToStory(strip({"Panel_Throw_Fail"}));
    recorder().AddSequenceToStory(strip({"Panel_Throw_Fail"}));
    EXPECT_EQ(recorded(), 1) << "a repeated comic must be recorded only once";
    story->isInEvent = true;
    for (auto result : {EventExitResult::Fail, EventExitResult::Success}) {
        recorder().AddSequenceToStory(strip({"Panel_Thief_Chat", "Panel_Thief_Hit"}));
        EXPECT_EQ(recorded(), 1);
        recorder().SaveTempStory(result, false);
    }
    EXPECT_EQ(recorded(), 3);
    story->isInEvent = false;
    auto playing = strip({"Panel_Thief_Oops"});
    recorder().AddSequenceToStory(playing);
    playing->ComicPanels.push_back(playing->ComicPanels.front());              // simulates a panel that is added while the comic plays
    EXPECT_EQ(recorded(), 5);
    EXPECT_EQ(UserSaveDataManager::Get()->ActiveUserActData()->ComicProgress.size(), 3u)
        << "the act's save data must contain all three comics";
    story->isFreeRoam = true;
    recorder().AddSequenceToStory(strip({"Panel_Thief_Chat"}));
    EXPECT_EQ(recorded(), 5);
}

TEST_F(ComicBooks, KeepOnlyTheFirstAndLatestComicsOfAnEndlessAct) {
    auto& act = *UserSaveDataManager::Get()->ActiveUserActData();
    act.AlterEgoEvenCompleted = true;
    recorder().AddSequenceToStory(strip({"Panel_Thief_Chat"}));
    story->isInEvent = true;
    auto play = [&](int events) {
        for (int i = 0; i < events; ++i) {
            recorder().AddSequenceToStory(strip({i % 2 ? "Panel_Throw_Fail" : "Panel_Thief_Hit"}));
            recorder().SaveTempStory(EventExitResult::Success, false);
        }
    };
    play(500);
    EXPECT_EQ(recorded(), 501) << "no comic may be dropped before the act's final event has appeared";
    act.StoryBeatSpawned = true;
    play(500);
    EXPECT_LT(recorded(), 500);
    EXPECT_EQ(recorder().GetFullStorySequence().ComicPanels.front().TypeOfPanel, "Panel_Thief_Chat");
    EXPECT_EQ(recorder().GetFullStorySequence().ComicPanels.back().TypeOfPanel, "Panel_Throw_Fail");
}

TEST_F(ComicBooks, KeepComicsThatDifferOnlyInTheirText) {
    auto other = strip({"Panel_Throw_Fail"});
    other->ComicPanels[0].ComicPanelDialogCollection[0].Text = "Is that your shoe?";
    for (auto& one : {strip({"Panel_Throw_Fail"}), other}) recorder().AddSequenceToStory(one);
    EXPECT_EQ(recorded(), 2);
}

// Plays the same room twice: one player surprises the chimney at once, the other one tries the trombone first. Their comics must differ.
TEST_F(ComicBooks, ContainThePlayersSentencesAndTheirResults) {
    using namespace Tarnwick::NAS;
    using Sentence = std::array<std::string, 3>;               // thing, verb, target
    auto bookOf = [&](const std::vector<Sentence>& sentences) {
        recorder().ResetStory();
        story->results.clear();
        story->isInEvent = true;
        story->event = ResourceContainer::GetEvent("G_007");
        GameContextManager::Get()->ChangeContext(GameContextId::NASVersion01);
        game.run(8);
        auto read = [&](auto isOver) {
            for (int i = 0; i < 60 && !isOver(); ++i) {
                game.run(1);
                if (auto words = WordMiniGameManager::Get(); words && words->IsRunning()) words->OnDragCorrect();
                else if (auto theater = TheaterManager::Get()) theater->OnUserClick();
            }
        };
        auto rules = NASController::Get();
        auto isAsked = [&] { return !story->results.empty() || (rules->CurrentState() == NASState::Running && !rules->IsTheaterActive()); };
        read(isAsked);
        for (auto& [thing, verb, target] : sentences) {
            game.run(1);
            auto keys = rules->RoomKeys();
            auto key = [&](const std::string& id) {
                return *std::ranges::find_if(keys, [&](auto& each) { return each.starts_with(id + "_"); });
            };
            rules->InteractWithObject(key(thing));
            rules->InteractWithAction(verb, verb);
            auto adverb = NASObjectDataHandler::GetActionByID(verb)->Adverbs.at(0);
            rules->InteractWithAdverb(adverb, adverb);
            if (!target.empty()) rules->InteractWithTargetObject(key(target));
            rules->BeginTheater();
            game.run(1);
            read(isAsked);
        }
        EXPECT_THAT(story->results, ::testing::ElementsAre(EventExitResult::Success)) << ::testing::PrintToString(game.errors());
        recorder().SaveTempStory(EventExitResult::Success, false);
        std::string book;
        for (auto& panel : recorder().GetFullStorySequence().ComicPanels)
            for (auto& line : panel.ComicPanelDialogCollection) book += line.Text.str() + "\n";
        GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
        game.run(8);
        return book;
    };
    using ::testing::HasSubstr, ::testing::Not;
    auto straight = bookOf({{"CHIMNEY", "Surprise", ""}}), curious = bookOf({{"TROMBONE", "Drop", "CHIMNEY"}, {"CHIMNEY", "Surprise", ""}});
    EXPECT_THAT(curious, HasSubstr("drop the trombone into the chimney."));
    EXPECT_THAT(curious, HasSubstr("HIC-PARP! The pigeons ask for more."));
    EXPECT_THAT(straight, Not(HasSubstr("trombone")));
    for (auto& book : {straight, curious}) EXPECT_THAT(book, HasSubstr("surprise the chimney."))
        << "each book must contain the sentence that won the event";
}

TEST_F(ComicBooks, EachPlayOfAnActIsSavedOnceAndAFailedSaveCanBeRepeated) {
    recorder().AddSequenceToStory(strip({"Panel_Throw_Fail"}));
    auto comics = game.host.dataFolder / "Comics";
    std::ofstream(comics) << "in the way";
    recorder().AddStoryToLibrary();
    EXPECT_FALSE(story->ComicGeneratedForCurrentIssue);
    std::filesystem::remove(comics);
    recorder().AddStoryToLibrary();
    recorder().AddStoryToLibrary();
    EXPECT_EQ(SavedComics::GetSavedComics(story->series->UniqueID, 0).size(), 1u);
    // Simulates that the game was closed after the comic was saved, but before the act was completed. The end of the act is played again.
    story->ComicGeneratedForCurrentIssue = false;
    EXPECT_TRUE(recorder().KeepStory());
    EXPECT_EQ(SavedComics::GetSavedComics(story->series->UniqueID, 0).size(), 1u);

    UserSaveDataManager::Get()->CreateNewActProfile(story->series->UniqueID, 0, "tovira"); // the player begins the same act once more
    recorder().LoadStory();
    recorder().AddSequenceToStory(strip({"Panel_Hug_Success"}));
    story->ComicGeneratedForCurrentIssue = false;
    recorder().AddStoryToLibrary();
    EXPECT_EQ(SavedComics::GetSavedComics(story->series->UniqueID, 0).size(), 2u) << "the second play must add a second book";
}

TEST_F(ComicBooks, EventThatConsistsOnlyOfAComicIsRecordedAndCountsAsWon) {
    auto comic = [](const char* panel) {
        auto made = std::make_shared<TheaterPanelSequence>();
        made->Panels.emplace_back().PanelID = panel;
        return made;
    };
    auto event = std::make_shared<Tarnwick::NAS::EventData>();
    event->IntroBridgingSequence = comic("ComicPanel_Give");
    event->IntroComicPanelSequence = comic("ComicPanel_Hooray");
    event->HeroIntroPanelSequences.emplace_back().HeroID = "tovira";
    event->HeroIntroPanelSequences.back().ComicPanelSequence = comic("ComicPanel_Talk");
    story->event = event;
    GameContextManager::Get()->ChangeContext(GameContextId::TheaterEvent);
    auto isSeen = [] { return TheaterManager::Get() && !LoadingScreen::Get()->IsCovering(); };
    for (int i = 0; i < 100 && !isSeen(); ++i) game.run(0.1f);
    ASSERT_TRUE(isSeen());
    EXPECT_EQ(TheaterManager::Get()->ActivePanelID(), "ComicPanel_Talk");
    EXPECT_LT(TheaterManager::Get()->ActivePanel()->MainCamera()->viewport.size.x, 0.8f)
        << "the panel must still be moving in when the loading screen has gone";
    game.run(2);
    EXPECT_EQ(recorded(), 2);
    TheaterManager::Get()->OnUserClick();
    game.run(1);
    EXPECT_THAT(story->results, ::testing::ElementsAre(EventExitResult::Success));
}

TEST(ComicCover, ShowsARandomPortraitOfTheHeroIfThereIsOne) {
    TestGame game;
    int number = 0;
    for (auto* thing : {"Ant", "Balloon", "Cake", "Duck"})
        game.write("Heroes/tovira/tovira" + std::to_string(++number) + ".drawing",
            readFile(std::string(BUILD_FOLDER "/resources/Things/") + thing + ".drawing"));
    auto shown = [&](const char* hero) {
        Comic comic;
        comic.HeroID = hero;
        std::set<std::shared_ptr<const engine::Drawing>> portraits;
        for (int i = 0; i < 60; ++i) {
            auto picture = makeComicCover(comic, game.add("<object/>"))->findBelow<CardPicture>(Find::All);
            if (picture->figure.empty()) portraits.insert(picture->thing);
        }
        return portraits.size();
    };
    EXPECT_EQ(shown("tovira"), 4);
    EXPECT_EQ(shown("jorrun"), 0) << "a hero without portraits must be drawn as a figure";
}

// Players choose another hero while the covers of a story's parts are on the screen.
TEST(ComicCover, CanBeDressedAgainForAnotherHero) {
    TestGame game;
    Comic comic;
    comic.HeroID = "ombrak";
    auto cover = makeComicCover(comic, game.add("<object/>"));
    game.run(0.1);
    comic.HeroID = "quarrix";
    dressComicCover(*cover, comic);
    EXPECT_EQ(cover->findBelow<engine::Puppet>()->figure, "quarrix");
}

// After a lost matching game, players often repeat their sentence. The book shows only the last attempt.
TEST_F(ComicBooks, PlayLikeAFilmWithoutRepeatedFailures) {
    auto said = [](const std::string& deed, const std::string& answer) {
        auto made = strip({("ComicPanel_" + deed + "_2+0").c_str(), ("ComicPanel_" + answer + "_2+0").c_str()});
        made->ComicPanels.front().UseReadyToCloseTrigger = true;
        return made;
    };
    auto meanwhile = strip({"Panel_Thief_Chat"});
    for (auto& attempt : {said("Doing", "NotDoing"), said("Push", "NotDoing"), meanwhile, said("Push", "NotDoing"), meanwhile,
             said("Push", "Doing")})
        recorder().SelectedComic.Sequence.ComicPanels.insert(
            recorder().SelectedComic.Sequence.ComicPanels.end(), attempt->ComicPanels.begin(), attempt->ComicPanels.end());
    GameContextManager::Get()->ChangeContext(GameContextId::ComicViewer);
    game.run(8);
    game.tap("Play");
    game.run(2);
    ASSERT_TRUE(TheaterManager::Get());
    game.picture("comics-film");
    std::vector<std::string> seen;
    double longestPause = 0;
    for (int i = 0; i < 200 && TheaterManager::Get(); ++i) {
        auto id = TheaterManager::Get()->ActivePanelID();
        if (!id.empty() && (seen.empty() || seen.back() != id)) seen.push_back(id);
        game.run(0.5);
        longestPause = std::max(longestPause, input().untouchedSeconds());
    }
    EXPECT_LT(longestPause, 8) << "the display could go dark during the film";
    EXPECT_FALSE(TheaterManager::Get()) << "the film must end without a tap";
    EXPECT_THAT(seen,
        ::testing::ElementsAre("ComicPanel_Doing_2+0", "ComicPanel_NotDoing_2+0", "ComicPanel_Push_2+0", "ComicPanel_Doing_2+0"));
    EXPECT_TRUE(game.Player::find("Play"));
}

TEST_F(ComicBooks, FilmWaitsUntilALongTextWasRead) {
    auto& panels = recorder().SelectedComic.Sequence.ComicPanels = strip({"Panel_Thief_Chat"})->ComicPanels;
    panels[0].ComicPanelDialogCollection.resize(1);
    panels[0].ComicPanelDialogCollection[0].Text = "One two three four five six seven eight nine ten eleven twelve thirteen fourteen.";
    GameContextManager::Get()->ChangeContext(GameContextId::ComicViewer);
    game.run(8);
    game.tap("Play");
    for (int i = 0; i < 16; ++i) {
        game.run(0.5);
        ASSERT_TRUE(TheaterManager::Get());
        EXPECT_FALSE(game.Player::find("TapHint")) << "players needn't tap";
    }
    game.run(1.5);
    EXPECT_FALSE(TheaterManager::Get());
}

TEST_F(ComicBooks, CanBeListedReadPlayedAndDeleted) {
    recorder().AddSequenceToStory(strip({"Panel_Thief_Chat", "Panel_Thief_Hit", "Panel_Thief_Oops"}));
    std::chrono::sys_days may = std::chrono::year(2030) / 5 / 3;
    game.host.clock.setDate(may + std::chrono::hours(12));
    recorder().AddStoryToLibrary();
    game.host.clock.setDate(may + std::chrono::days(9));
    FrontEndContext::OpenFrontEnd(FrontEndUIViewScreens::FrontEndMyComicBrowser);
    game.run(8);
    game.picture("comics-1-stories");
    game.tap("Cover");
    game.run(1);
    game.picture("comics-2-mine");
    game.tap("Cover");
    game.run(8);
    ASSERT_EQ(mode(), "ComicViewer") << ::testing::PrintToString(game.errors());
    game.picture("comics-3-cover");
    auto read = SavedComics::GetSavedComics(story->series->UniqueID, 0).at(0);
    EXPECT_TRUE(read.Opened);
    EXPECT_EQ(read.SavedAt, "3 May 2030") << "the date must be that of the play, not of the reading";
    auto shown = [&] {                         // returns the button that the pointing hand shows to players who can't read
        game.run(9);
        return game.Player::find("Pointing/Hand") ? manager<Pointing>()->target->name : "";
    };
    EXPECT_EQ(shown(), "Next");
    // While the book waits for the first page turn, it lifts the page's corner from time to time. A slow finger must still be able to drag
    // the page.
    game.hold("1180,250");
    for (auto* place : {"1100,300", "1000,320", "600,300"}) {
        game.dragTo(place);
        game.run(2);
    }
    game.letGo();
    game.run(2);
    game.picture("comics-4-panels");
    game.tap("Next");
    game.run(2);
    EXPECT_TRUE(game.sees("Written by you"));
    EXPECT_EQ(shown(), "BackButton");
    game.picture("comics-5-end");
    game.tap("Play");
    game.run(2);
    EXPECT_EQ(TheaterManager::Get()->ActivePanelID(), "Panel_Thief_Chat");
    TheaterManager::Get()->SkipTheater();
    game.run(1);
    game.tap("BackButton");
    game.run(8);
    EXPECT_EQ(mode(), "FrontEnd");
    game.tap("Cover");
    game.run(1);
    game.tap("RemoveButton");
    game.run(1);
    EXPECT_TRUE(game.Player::find("Option01/Icon/Cover")) << "the question must show which comic would go";
    game.tap("\"Yes\"");
    game.run(1);
    EXPECT_TRUE(SavedComics::GetSavedComics(story->series->UniqueID, 0).empty());
    EXPECT_THAT(game.errors(), ::testing::IsEmpty());
}

}
