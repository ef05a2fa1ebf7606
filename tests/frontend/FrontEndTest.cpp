// Tests the front end: its map, its other pages, and the start of runs.
#include "engine/core/Host.h"
#include "engine/core/RecordXml.h"
#include "engine/screen/Button.h"
#include "engine/screen/FrameRate.h"
#include "engine/screen/Image.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Screen.h"
#include "engine/screen/ScrollList.h"
#include "engine/system/Background.h"
#include "engine/system/Files.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/View/Decks/HeroDeckSubScreen.h"
#include "game/audio/AudioController.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/content/ResourceContainer.h"
#include "game/content/SavedComics.h"
#include "game/NAS_PickACard/View/Cards/VARORAHeroDeckCard.h"
#include "game/NAS_PickACard/View/Collectables/VARORACollectableController.h"
#include "game/frontend/collections/CollectionsSubScreen.h"
#include "game/frontend/comics/FrontEndMyNewComicBrowserScreen.h"
#include "game/frontend/comics/SavedComicTile.h"
#include "game/frontend/decks/FrontEndDeckScreens.h"
#include "game/frontend/hub/BackButtonFrontEndWidgets.h"
#include "game/frontend/map/FrontEndMapDataManager.h"
#include "game/frontend/map/FrontEndMissionHubScreen.h"
#include "game/frontend/story/FrontEndIssueSelectScreen.h"
#include "game/frontend/story/FrontEndIssueSelectedPopup.h"
#include "game/frontend/story/HeroStrip.h"
#include "game/frontend/story/IssueSelectLayout.h"
#include "game/frontend/story/StoryLists.h"
#include "game/frontend/story/StoryStart.h"
#include "game/kernel/GlobalData.h"
#include "game/kernel/IAchievements.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/Manager.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/services/parents/AgeKeypad.h"
#include "game/services/parents/AgeVerificationPopup.h"
#include "game/services/parents/ParentsCornerSettings.h"
#include "game/ui/UIPopupCollection.h"
#include "game/ui/UIWidgetCollection.h"
#include "game/world/collectables/CollectableDataManager.h"
#include "tests/ProcessorTime.h"
#include "tests/TrustingHand.h"
#include "tests/frontend/FrontEndGame.h"
#include <gmock/gmock.h>

using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;
using Tarnwick::NASPickACard::GamePlay::VARORARunManager;
using Tarnwick::NASPickACard::Model::RunType;

namespace {

struct FrontEnd : testing::Test, FrontEndGame {};

// Wherever runs appear on the map, their pins must not cover each other or each other's clocks. They must not cover the tower either,
// because players can touch it.
TEST_F(FrontEnd, PinsOnTheMapDoNotCoverEachOther) {
    completeTutorials();
    open();
    constexpr Vector2 pin{150, 240};           // width and height of a pin with its clock
    auto places = game.findAll<FrontEndMapIconposition>();
    ASSERT_GT(places.size(), 6u);
    auto tower = game.Player::find("HalcyreTower")->transform.worldPosition();
    for (auto& one : places) {
        auto position = one->transform().worldPosition();
        EXPECT_TRUE(std::abs(position.x - tower.x) >= pin.x || position.y + 200 < tower.y) << one->object().name << " covers the tower";
        for (auto& other : places) {
            auto distance = other->transform().worldPosition() - position;
            EXPECT_TRUE(one == other || std::abs(distance.x) >= pin.x || std::abs(distance.y) >= pin.y)
                << one->object().name << " covers " << other->object().name;
        }
    }
}

TEST_F(FrontEnd, PinsOnTheMapStayBesideTheButtonsInANarrowWindow) {
    game.openWindow(1440, 1080);
    completeTutorials();
    open();
    game.run(2);
    for (auto& place : game.findAll<FrontEndMapIconposition>())
        for (float side : {-65.f, 65.f}) {
            auto edge = *screen().toScreen(place->object(), place->transform().worldPosition()) + Vector2{side, 140};
            EXPECT_TRUE(Rectangle({0, 0}, screen().size()).contains(edge)) << place->object().name;
            auto graphics = screen().at(edge);
            auto button = graphics.empty() ? nullptr : graphics.front()->object().findAbove<engine::Button>();
            bool isFree = !button || button->object().findAbove<FrontEndMapScreenButton>();
            EXPECT_TRUE(isFree) << button->object().path() << " covers " << place->object().name;
        }
}

TEST_F(FrontEnd, ATapOnARunStartsItAfterAMoment) {
    completeTutorials();
    open();
    EXPECT_EQ(shown(), FrontEndUIViewScreens::MapScreen);
    auto icons = runs();
    ASSERT_EQ(icons.size(), VARORARunManager::Get()->CurrentRunList.size());
    ASSERT_FALSE(icons.empty());
    icons.front()->OnClickButton();
    icons.front()->OnClickButton();
    game.run(0.6);
    EXPECT_EQ(GameContextManager::Get()->CurrentContextId(), GameContextId::FrontEnd)
        << "the map stays for a moment, so that players see what they have touched";
    game.run(1);
    EXPECT_EQ(GameContextManager::Get()->CurrentContextId(), GameContextId::PAC_Run);
    EXPECT_EQ(GlobalData::Get()->ActiveRun, VARORARunManager::Get()->ActiveRun);
    EXPECT_FALSE(VARORARunManager::Get()->ActiveHeroDeckId.empty());
    EXPECT_TRUE(LoadingScreen::Get()->IsLoading());
    EXPECT_FALSE(LoadedFrontEnd());
}

// The map is explained until the last text was read. Then the pointing hand shows the run.
TEST_F(FrontEnd, LastExplanationOfTheMapMustBeReadAndThenTheHandShowsTheRun) {
    MarkOnboardingDone(OnBoardingEventUniqueId::CoreGamePlay);
    VARORARunManager::Get()->ShuffleRunOptions();
    open();
    auto isDone = [] { return IsOnboardingDone(OnBoardingEventUniqueId::FrontendMap); };
    for (int i = 0; i < 60 && !game.sees("Somebody needs help."); ++i) {
        auto hand = manager<Pointing>();
        if (hand->gesture == Gesture::Tap && hand->target) game.tap("jorrun");
        else game.tap(Vector2{960, 540});
        game.run(1);
        EXPECT_FALSE(isDone());
    }
    ASSERT_TRUE(game.sees("Somebody needs help."));
    game.run(3);
    game.picture("map-last-explanation");
    EXPECT_FALSE(isDone());
    for (int i = 0; i < 9 && !isDone(); ++i) {
        game.tap(Vector2{960, 540});
        game.run(1);
    }
    EXPECT_TRUE(isDone());
    auto hand = manager<Pointing>();
    ASSERT_TRUE(hand->target);
    EXPECT_TRUE(hand->gesture == Gesture::Tap && hand->target->get<FrontEndMapScreenButton>());
}

TEST_F(FrontEnd, IfThePlayerTouchesTwoRunsQuicklyTheFirstOneIsPlayed) {
    completeTutorials();
    open();
    auto icons = runs();
    ASSERT_GT(icons.size(), 1u);
    auto first = icons[0]->OwnRun;
    icons[0]->OnClickButton();
    game.run(0.3);
    icons[1]->OnClickButton();
    game.run(2);
    EXPECT_EQ(GlobalData::Get()->ActiveRun, first);
}

TEST_F(FrontEnd, RunCanHaveItsOwnMapIcon) {
    completeTutorials();
    game.write("Prefabs/UI/PickACard/Icons/RunIcons/Run_HighStreet.xml",
        R"(<template from="Prefabs/UI/PickACard/Icons/RunIcons/GenericMapIcon Variant"><object name="Button"><object name="EventIcon">
          <object name="Own"/></object></object></template>)");
    auto& designed = Tarnwick::NASPickACard::Controller::PickACardDesignerDataManager::Get()->RunCollection;
    VARORARunManager::Get()->CurrentRunList = {designed.GetRun(RunType::General, "Run_HighStreet")};
    PickACardPlayerSaveDataManager::Get()->ActiveData.GeneralRunFinished = {"Run_HighStreet"};
    open();
    EXPECT_TRUE(runs().at(0)->EventIcon()->find("Own"));
    EXPECT_TRUE(map()->object().find("Progress/Steps/Step1/NewIconRoot/Own")) << "the list of finished runs must use the icon, too";
}

// If a new run looked like the run that was just won, players would think that the won run is still there.
TEST_F(FrontEnd, EachRunHasADifferentFaceOnTheMap) {
    std::set<std::string> faces;
    for (auto& run : Tarnwick::NASPickACard::Controller::PickACardDesignerDataManager::Get()->RunCollection.GetAllRuns()) {
        if (run->OnBoardingRun || run->GetRunType() == RunType::Mastermind) continue;
        EXPECT_TRUE(faces.insert(FrontEndMapDataManager::GetRunFace(*run)->name).second) << run->RunUniqueId.str();
    }
}

TEST_F(FrontEnd, RunCanBeChosenAgainIfThePlayerLeftTheMapBeforeItStarted) {
    completeTutorials();
    open();
    runs().front()->OnClickButton();
    game.run(0.3);
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::FrontEndLandingScreen);
    game.run(1.5);
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::MapScreen);
    game.run(1);
    runs().front()->OnClickButton();
    game.run(1.5);
    EXPECT_EQ(GameContextManager::Get()->CurrentContextId(), GameContextId::PAC_Run);
}

TEST_F(FrontEnd, MapHasALowFrameRateUntilTheNextTouch) {
    completeTutorials();
    open();
    auto maxFrameRate = [&] { return game.part<FrameRate>().maxAfter(input().untouchedSeconds()); };
    game.tap(Vector2{5, 5});
    EXPECT_EQ(maxFrameRate(), 0);
    game.run(11);
    EXPECT_EQ(maxFrameRate(), 30);
    auto& rate = game.part<FrameRate>();
    for (int i = 0; i < 30; ++i) rate.addFrame(false);
    EXPECT_EQ(maxFrameRate(), 10) << "nothing moves, so frames are only needed to notice new movements";
    rate.addFrame(true);
    EXPECT_EQ(maxFrameRate(), 30);
    game.tap(Vector2{5, 5});
    EXPECT_EQ(maxFrameRate(), 0);
    game.run(11);
    GameContextManager::Get()->ChangeContext(GameContextId::PAC_Run);
    game.run(2);
    EXPECT_EQ(maxFrameRate(), 0) << "other modes must run at the full rate";
}

// The map must rarely be redrawn even while the clock of an emergency run ticks.
TEST_F(FrontEnd, UntouchedMapIsRarelyRedrawn) {
    completeTutorials();
    open();
    game.openWindow(640, 360);
    runs().front()->SetTimeCount(250);
    auto& rate = game.part<FrameRate>();
    auto drawnFrames = [&](float seconds) {          // counts the frames that the window would draw
        int count = 0;
        while (seconds > 0) {
            float frame = 1.f / float(std::max(rate.maxAfter(input().untouchedSeconds()), 10));
            game.step(frame, frame);
            bool mayDiffer = rate.mayDiffer(input().untouchedSeconds(), game.hierarchyVersion());
            rate.addFrame(mayDiffer && screen().drawWindow(0));
            count += mayDiffer;
            seconds -= frame;
        }
        return count;
    };
    game.run(75);                              // until all animations have stopped
    drawnFrames(5);
    EXPECT_LT(drawnFrames(20), 80);
}

TEST_F(FrontEnd, SlowFramesLimitTheFrameRateToThirty) {
    auto& rate = game.part<FrameRate>();
    auto after = [&](int frames, float seconds) {
        while (frames-- > 0) rate.addFrameTime(seconds);
        return rate.maxAfter(0);
    };
    EXPECT_EQ(after(600, 0.014f), 0);
    EXPECT_EQ(after(10, 0.3f), 0) << "a few long frames, as when a scene loads, must not count";
    EXPECT_EQ(after(600, 0.04f), 30);
    EXPECT_EQ(after(600, 0.02f), 30) << "frames must be much faster before the limit ends, or it would change back and forth";
    EXPECT_EQ(after(600, 0.01f), 0);
}

TEST_F(FrontEnd, FinishedRunLeavesTheMapBeforeNewRunsAppear) {
    completeTutorials();
    open(GameContextId::PAC_Run);
    FrontEndContext::Find()->OverrideLandingScreen(FrontEndUIViewScreens::FrontEndMyComicBrowser);
    auto& runManager = *VARORARunManager::Get();
    runManager.mCurrentFinishedRun = runManager.CurrentRunList.front();
    GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
    game.run(1);
    EXPECT_EQ(shown(), FrontEndUIViewScreens::MapScreen);
    ASSERT_EQ(runs().size(), 1u);
    EXPECT_EQ(runs().front()->EventIcon()->childCount(), 1u) << "the icon must still have its face";
    EXPECT_GT(runs().front()->transform().scale().x, 0.9f) << "the icon must not shrink yet, because the city has only just risen";
    game.run(4);
    EXPECT_EQ(runs().size(), runManager.CurrentRunList.size());
}

TEST_F(FrontEnd, MusicContinuesUntilAPageWithItsOwnMusicOrTheEndOfARun) {
    game.load("03_Audio");
    completeTutorials();
    GameAudio()->PlayQuenorHeroTheme();
    game.run(2);
    GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
    for (int i = 0; i < 60; ++i) {
        game.run(0.05);
        EXPECT_EQ(mixer().value("MusicVolume"), 0) << "hidden pages must not lower the music";
    }
    auto music = [] { return AudioController::Get()->CurrentMusic()->object().name; };
    EXPECT_EQ(music(), "QuenorTheme");
    for (auto page : {FrontEndUIViewScreens::FrontEndLandingScreen, FrontEndUIViewScreens::IssueSelectScreen,
             FrontEndUIViewScreens::FrontEndLandingScreen}) {
        LoadedFrontEnd()->ShowScreen(page);
        game.run(2);
    }
    EXPECT_GT(AudioController::Get()->CurrentMusic()->position(), 5) << "the music must not restart on the way back";
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::PACHeroDeckDictionaryScreen);
    game.run(4);
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::FrontEndLandingScreen);
    game.run(4);
    EXPECT_EQ(music(), "MenuMusic") << "the page must play its own music again";
    open(GameContextId::PAC_Run);
    open();
    EXPECT_EQ(music(), "NewsLetterMusic");
}

TEST_F(FrontEnd, MapOpensQuicklyWithManySavedStories) {
    completeTutorials();
    auto& profile = UserSaveDataManager::Get()->ActiveProfile();
    for (int i = 0; i < 200; ++i) profile.PlayedIssues.push_back({Guid::random(), {0, 1, 2}});
    auto series = ResourceContainer::GetSeriesByName("The Very Big Left Shoe");
    Tarnwick::MissionSystem::ComicPanelSequence story;
    story.ComicPanels.resize(40);
    for (auto& panel : story.ComicPanels) panel.ComicPanelDialogCollection.push_back({0, 0, "I will talk kindly to the grumpy king.", {}});
    for (int i = 0; i < 30; ++i) {
        auto comic = SavedComics::SaveCompletedComic(story, *series, "tovira", i % 3);
        ASSERT_TRUE(comic);
        comic->Opened = true;
        SavedComics::SaveComic(*comic);
    }
    ProcessorTime time;
    GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
    while (!LoadedFrontEnd() || runs().empty()) game.frames();
    EXPECT_LT(time.seconds(), 0.3);
}

TEST_F(FrontEnd, ComicPagesOpenQuicklyWithManyComics) {
    completeTutorials();
    Tarnwick::MissionSystem::ComicPanelSequence story;
    story.ComicPanels.resize(40);
    for (auto& panel : story.ComicPanels) panel.ComicPanelDialogCollection.push_back({0, 0, "I will talk kindly to the grumpy king.", {}});
    for (auto& [id, series] : SeriesCollection::Library()->Series)
        for (int i = 0; i < 15; ++i) ASSERT_TRUE(SavedComics::SaveCompletedComic(story, *series, "tovira", i % 3));
    open();
    background().finish();                     // loads the news' pictures first, so that the time measured below doesn't include this
    for (EnumName page : {EnumName(FrontEndUIViewScreens::FrontEndMyComicBrowser), EnumName(FrontEndMorePages::ComicAlbum)}) {
        ProcessorTime time;
        LoadedFrontEnd()->ShowScreen(page);
        game.frames();
        EXPECT_LT(time.seconds(), 0.1) << page;
    }
}

// At first, the current hero is outside the visible part of the list of heroes.
TEST_F(FrontEnd, PointingHandShowsTheCurrentHero) {
    completeTutorials();
    auto& save = PickACardPlayerSaveDataManager::Get()->ActiveData;
    save.HeroUnlockedStatus[QuenorHeroID::jorrun] = true;
    save.CurrentSelectHero = QuenorHeroID::jorrun;
    open();
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::IssueSelectScreen);
    game.tap(Vector2{5, 5});
    game.run(12);
    auto shown = manager<Pointing>()->target;
    ASSERT_TRUE(shown);
    EXPECT_EQ(shown->findAbove<FrontEndIssueSelectCharacterScrollViewItem>()->UniqueHeroId(), "jorrun");
    game.tap("jorrun");
    game.run(1);
    EXPECT_TRUE(game.sees("The Very Big Left Shoe"));
    game.run(3);
    EXPECT_TRUE(manager<Pointing>()->target) << "the hand must soon show the next step";
}

TEST_F(FrontEnd, PointingHandLeadsBackAfterAWhileOnOtherPages) {
    completeTutorials();
    for (auto flag : {OnBoardingEventUniqueId::HeroDeckScreen, OnBoardingEventUniqueId::HalcyreTower2}) MarkOnboardingDone(flag);
    open();
    using enum FrontEndUIViewScreens;
    auto hand = manager<Pointing>();
    for (auto page : {CharacterHistorySelectionScreen, AchievementScreen, PACHeroDecksScreen, FrontEndMyComicBrowser}) {
        LoadedFrontEnd()->ShowScreen(page);
        game.tap(Vector2{5, 5});
        game.run(12);
        EXPECT_FALSE(hand->target && hand->target->isActive()) << "the player must have time to look at the page first";
        game.run(5);
        ASSERT_TRUE(hand->target && hand->target->isActive()) << EnumName(page);
        game.tap(hand->target->name);
        game.run(1);
        bool isAboutStories = page == CharacterHistorySelectionScreen || page == FrontEndMyComicBrowser;
        EXPECT_EQ(shown(), isAboutStories ? StartStoryScreen : PACMissionHubScreen);
    }
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::FrontEndLandingScreen);
    game.run(20);
    EXPECT_FALSE(hand->target && hand->target->name == "BackButton") << "the hand must not lead back, because stories begin on this page";
}

// Each game in the gym has its own pointing hand, which shows what to touch. Meanwhile, the hand of the front end must not show the way
// out.
TEST_F(FrontEnd, PointingHandDoesNotLeadOutOfAGymGame) {
    completeTutorials();
    open();
    LoadedFrontEnd()->ShowScreen(EnumName("GymScreen"));
    game.run(1);
    game.tap("Speed/Levels/1");
    game.run(25);
    auto hand = game.scenes.find("GameHand")->get<Pointing>();
    ASSERT_TRUE(hand->target);
    EXPECT_NE(hand->target->name, "Leave");
}

TEST_F(FrontEnd, FollowingThePointingHandLeadsFromEveryPageIntoAGame) {
    completeTutorials();
    for (auto flag : {OnBoardingEventUniqueId::HeroDeckScreen, OnBoardingEventUniqueId::DictonaryScreen}) MarkOnboardingDone(flag);
    open();
    std::vector<EnumName> pages;
    for (auto& page : LoadedFrontEnd()->object().findAllBelow<UIScreenBase>(Find::All)) pages.push_back(page->GetScreenId());
    auto isInFrontEnd = [] { return GameContextManager::Get()->CurrentContextId() == GameContextId::FrontEnd; };
    TrustingHand child(game);
    for (auto& page : pages) {
        LoadedFrontEnd()->ShowScreen(page);
        for (double end = game.host.clock.now() + 300; isInFrontEnd() && game.host.clock.now() < end;) child.act();
        EXPECT_FALSE(isInFrontEnd()) << "a child who follows the hand from " << page << " never gets into a game. The last page says "
                                     << testing::PrintToString(game.texts());
        EXPECT_THAT(std::exchange(child.guesses, {}), testing::IsEmpty()) << page;
        if (isInFrontEnd()) open(GameContextId::Explore);
        open();
    }
}

// The only new story is at the end of a long shelf, so the pointing hand must lead there.
TEST_F(FrontEnd, PointingHandLeadsToTheOnlyNewStory) {
    completeTutorials();
    auto& profile = UserSaveDataManager::Get()->ActiveProfile();
    for (auto& [id, series] : SeriesCollection::Library()->Series) {
        profile.PlayedIssues.push_back({id, {}, ""});
        for (auto& act : series->IssuesList())
            if (series->Title != "The Word That Got Away") profile.PlayedIssues.back().ActsPlayed.push_back(act->IssueNumber);
    }
    open();
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::IssueSelectScreen);
    game.run(1);
    game.tap("tovira");
    TrustingHand child(game);
    for (int i = 0; i < 30 && game.sees("Snow in July"); ++i) child.act();
    game.run(1);
    EXPECT_TRUE(game.sees("The Word That Got Away"));
    EXPECT_FALSE(game.sees("Snow in July")) << "the page must show the story's acts instead of the shelf";
}

TEST_F(FrontEnd, OnlyTheTutorialsTileStartsTheTutorial) {
    completeTutorials();
    game.write(std::string(FrontEndIssueScreen::Data::FrontEndIssueSelectLayOut::Path) + ".xml",
        R"(<FrontEndIssueSelectLayOut xmlns:xsi="http://www.w3.org/2001/XMLSchema-instance"><CurrentLayoutSlots>
          <LayOutSlotBase xsi:type="SeriesComingSoonGeneric"/><LayOutSlotBase xsi:type="TutorialIssueLayOutSlot"/>
          </CurrentLayoutSlots></FrontEndIssueSelectLayOut>)");
    open();
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::IssueSelectScreen);
    game.run(1);
    game.tap("tovira");
    game.run(1);
    auto tiles = LoadedFrontEnd()->object().findAllBelow<FrontEndIssueSelectIssueScrollViewItem>();
    for (bool isTutorial : {false, true}) {
        tiles.at(isTutorial)->object().findBelow<Button>()->OnClick();
        game.run(4);
        EXPECT_EQ(GameContextManager::IsIn(GameContextId::OnboardingTraversal), isTutorial);
    }
}

// Otherwise, children who follow the hand would play the first story of the shelf again and again.
TEST_F(FrontEnd, PointingHandLeadsToAWalkWithNewEventsOrToTheStoryThatWasPlayedLongestAgo) {
    completeTutorials();
    auto& played = UserSaveDataManager::Get()->ActiveProfile().PlayedIssues;
    for (auto& [id, series] : SeriesCollection::Library()->Series) {
        played.push_back({id, {}, ""});
        for (auto& act : series->IssuesList()) played.back().ActsPlayed.push_back(act->IssueNumber);
    }
    auto longestAgo = ResourceContainer::GetSeriesByName("The Bus That Could Not Stop")->UniqueID;
    std::ranges::stable_partition(played, [&](auto& story) { return story.Issue == longestAgo; });
    auto expectShown = [&](const Guid& series) {
        open(GameContextId::PAC_Run);
        open();
        LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::IssueSelectScreen);
        game.run(1);
        game.tap("lumira");
        game.run(12);
        auto shown = manager<Pointing>()->target;
        ASSERT_TRUE(shown);
        EXPECT_EQ(shown->findAbove<FrontEndIssueSelectIssueScrollViewItem>()->SeriesId(), series);
    };
    auto walk = ResourceContainer::GetSeriesByName("Just for a Walk");
    expectShown(walk->UniqueID);
    auto& won = UserSaveDataManager::Get()->ActiveProfile().EventsPlayedPerIssue;
    for (auto& act : walk->IssuesList())
        for (auto& [id, isOn] : act->GeneralEvents)
            for (Text visit = id; !visit.empty() && !std::ranges::count(won, visit);) {
                won.push_back(visit);
                visit = ResourceContainer::GetEvent(visit.str())->NextVisitID;
            }
    expectShown(longestAgo);
}

// Some heroes have no cards, so they never join.
TEST_F(FrontEnd, NoHeroOnTheDoorsIsGreyWhenAllHeroesHaveJoined) {
    completeTutorials();
    auto& heroes = PickACardPlayerSaveDataManager::Get()->ActiveData.HeroUnlockedStatus;
    for (auto& [hero, hasJoined] : heroes) hasJoined = true;
    heroes[QuenorHeroID::cadrel] = heroes[QuenorHeroID::sarnel] = true;        // these two join after a story in the tower
    open();
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::StartStoryScreen);
    game.run(1);
    game.picture("all-doors");
    auto door = LoadedFrontEnd()->GetActiveScreen()->object().find("Doors/Row/Heroes/Door");
    auto figures = door->find("Window/Picture/Scene/Others")->findAllBelow<Puppet>();
    EXPECT_GT(figures.size(), 15u);
    for (auto& figure : figures) EXPECT_EQ(figure->colour.r, 1) << figure->figure;
}

// The player has begun with the second part, so the first one is still new. The story goes on with the third one.
TEST_F(FrontEnd, StoryGoesOnWithItsNextPart) {
    completeTutorials();
    StartStoryAfresh(ResourceContainer::GetSeriesByName("The Bus That Could Not Stop")->UniqueID, 1, "lumira");
    UserSaveDataManager::Get()->CompleteIssue();
    game.run(2);
    open();
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::FrontEndLandingScreen);
    game.run(1);
    game.picture("stories-next-part");
    game.tap("\"Go on\"");
    game.run(2);
    game.picture("stories-next-part-chosen");
    EXPECT_TRUE(game.sees("Go on")) << "the page must have the same heading as the button";
    game.run(1);
    auto shown = manager<Pointing>()->target;
    ASSERT_TRUE(shown) << "the hand must show the next part before the player begins with the first part again";
    EXPECT_EQ(shown->findAbove<FrontEndIssueSelectActScrollViewItem>()->ActIndex(), 2);
    game.tap("BackButton");
    game.run(1);
    EXPECT_TRUE(game.sees("New story")) << "now the player chooses another one";
}

// The confirmation popup covers the comics from which the player chooses one to remove. Touches must reach the popup.
TEST_F(FrontEnd, NewStoryCanStartAfterThePlayerRemovedAComicFromAFullShelf) {
    completeTutorials();
    Tarnwick::MissionSystem::ComicPanelSequence story;
    story.ComicPanels.resize(1);
    story.ComicPanels[0].ComicPanelDialogCollection.push_back({0, 0, "Hello!", {}});
    auto series = ResourceContainer::GetSeriesByName("The Very Big Left Shoe");
    for (int i = 0; i < 5; ++i) ASSERT_TRUE(SavedComics::SaveCompletedComic(story, *series, "tovira", 0));
    open();
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::IssueSelectScreen);
    for (auto* touched :
        {"quarrix", "\"The Very Big Left Shoe\"", "PlayButton", "NewStoryRoot", "\"Choose now\"", "RemoveButton", "\"Yes\""}) {
        game.run(1);
        game.tap(touched);
    }
    game.run(4);
    EXPECT_EQ(SavedComics::GetSavedComics(series->UniqueID, 0).size(), 4u);
    EXPECT_EQ(GameContextManager::Get()->CurrentContextId(), GameContextId::IntroPanels);
}

static Tarnwick::MissionSystem::ComicPanelSequence SomeStrip() {
    Tarnwick::MissionSystem::ComicPanelSequence story;
    story.ComicPanels.resize(1);
    story.ComicPanels[0].ComicPanelDialogCollection.push_back({0, 0, "Hello!", {}});
    return story;
}

TEST_F(FrontEnd, ShelfStaysOpenWhenItsLastComicIsDeleted) {
    completeTutorials();
    ASSERT_TRUE(SavedComics::SaveCompletedComic(SomeStrip(), *ResourceContainer::GetSeriesByName("Snow in July"), "garrowin", 0));
    open();
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::FrontEndMyComicBrowser);
    game.run(1);
    auto places = [&] { return LoadedFrontEnd()->GetActiveScreen()->object().find("CoverSelect/Shelf/Row")->childCount(); };
    EXPECT_EQ(places(), 3u) << "one comic, and two empty places";
    game.tap("Cover");
    game.run(1);
    game.picture("my-comic");
    EXPECT_TRUE(game.sees("HERO: Garrowin"));
    game.tap("RemoveButton");
    game.run(1);
    game.tap("\"Yes\"");
    game.run(1);
    EXPECT_TRUE(game.Player::find("IssueSelect"));
    EXPECT_TRUE(game.sees("Nobody has played this one yet")) << "an empty shelf must say that it has no comics";
}

// At the end of an act, "Read my comic" leads to this page. Players who can't read must find the comic that they have just made.
TEST_F(FrontEnd, PointingHandShowsTheComicThatThePlayerHasJustMade) {
    completeTutorials();
    auto save = [](const char* series, int hour) {
        auto comic = SavedComics::SaveCompletedComic(SomeStrip(), *ResourceContainer::GetSeriesByName(series), "tovira", 0);
        auto folder = host().dataFolder / "Comics" / SavedComics::FolderOf(*comic);
        background().finish();                 // otherwise, files may be renamed meanwhile
        for (auto& file : std::filesystem::directory_iterator(folder))
            std::filesystem::last_write_time(file, std::filesystem::file_time_type() + std::chrono::hours(hour));
        return *comic;
    };
    save("Snow in July", 1);
    auto newest = save("The Great Bubble Bath", 3);
    save("The Very Big Left Shoe", 2);
    open();
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::FrontEndMyComicBrowser);
    auto hand = manager<Pointing>();
    auto shownComicAfter = [&](double seconds) {
        game.run(seconds);
        auto tile = hand->target ? hand->target->findAbove<SavedComicTile>() : nullptr;
        return tile ? tile->ShownComic().SeriesTitle.str() : "none";
    };
    EXPECT_EQ(shownComicAfter(6), "The Great Bubble Bath");
    game.tap(*screen().toScreen(*hand->target, hand->target->transform.toWorld(Vector3(hand->target->transform.rectangle().centre()))));
    EXPECT_EQ(shownComicAfter(6), "The Great Bubble Bath") << "on the second shelf, too";
    newest.Opened = true;
    SavedComics::SaveComic(newest);
    LoadedFrontEnd()->Back();
    game.tap(Vector2{5, 5});
    EXPECT_EQ(shownComicAfter(17), "none") << "the other comics are older";
    game.tap("\"Even Numbers Only\"");
    EXPECT_EQ(shownComicAfter(17), "Snow in July") << "the player has chosen this one";
}

TEST_F(FrontEnd, StoryIsMarkedAsNewWhileAnyOfItsComicsIsUnread) {
    completeTutorials();
    auto series = ResourceContainer::GetSeriesByName("The Very Big Left Shoe");
    std::vector<Comic> comics;
    for (auto* id : {"00000000-0000-0000-0000-000000000001", "00000000-0000-0000-0000-000000000002"})
        comics.push_back(*SavedComics::SaveCompletedComic(SomeStrip(), *series, "tovira", 0, *Guid::of(id)));
    open();
    auto isMarked = [&] {
        LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::FrontEndMyComicBrowser);
        game.frames();
        auto tile = LoadedFrontEnd()->GetActiveScreen()->object().findBelow<SavedComicTile>();
        return tile->object().find("Cover/New/NewBanner") != nullptr;
    };
    for (auto& comic : comics) {
        EXPECT_TRUE(isMarked());
        comic.Opened = true;
        ASSERT_TRUE(SavedComics::SaveComic(comic));
    }
    EXPECT_FALSE(isMarked());
}

TEST_F(FrontEnd, HeroIsOfferedOnlyStoriesThatAllowThem) {
    auto id = ResourceContainer::GetSeriesByName("The Very Big Left Shoe")->UniqueID;
    SeriesCollection own = *SeriesCollection::Library();
    auto limited = std::make_shared<Series>(**own.Series.find(id));
    limited->Heroes = {"lumira"};
    own.Series[id] = limited;
    game.write("WritersTool/SeriesData/SeriesLibrary.xml", toXml(own));
    SeriesCollection::Refresh();
    completeTutorials();
    open();
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::IssueSelectScreen);
    for (auto* touched : {"lumira", "\"The Very Big Left Shoe\"", "quarrix"}) {
        game.run(1);
        game.tap(touched);
    }
    game.run(1);
    EXPECT_TRUE(game.sees("The Bus That Could Not Stop"));
    EXPECT_FALSE(game.sees("The Very Big Left Shoe"));
}

// A hero's unfinished story must be kept when other heroes start stories.
TEST_F(FrontEnd, UnfinishedStoriesOfFourHeroesCanBeContinued) {
    completeTutorials();
    std::vector<std::pair<std::string, std::shared_ptr<const Series>>> begun;
    for (auto& [id, series] : SeriesCollection::Library()->Series)
        for (auto* hero : {"tovira", "quarrix", "lumira", "sarnel"}) {
            bool isTaken = std::ranges::any_of(begun, [&](auto& each) { return each.first == hero || each.second == series; });
            if (!series->IsFreeRoam && !isTaken && series->ContainHero(hero)) begun.emplace_back(hero, series);
        }
    ASSERT_EQ(begun.size(), 4u);
    for (auto& [hero, series] : begun) {
        StartStoryAfresh(series->UniqueID, 0, hero);
        game.run(2);
        open();
        LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::MapScreen);
        game.run(1);
        auto face = game.Player::find("UnfinishedStoryHero");
        ASSERT_TRUE(face);
        EXPECT_EQ(face->findBelow<Puppet>()->figure, hero);
    }
    game.picture("unfinished-story-hero");
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::IssueSelectScreen);
    game.run(1);
    auto hasBookmark = [](const std::string& hero) {
        for (auto& each : LoadedFrontEnd()->GetActiveScreen()->object().findAllBelow<FrontEndIssueSelectCharacterScrollViewItem>())
            if (each->UniqueHeroId() == hero) return each->object().find("HeroButton/Unfinished")->isActive();
        return false;
    };
    for (auto& [hero, series] : begun) EXPECT_TRUE(hasBookmark(hero)) << hero;
    EXPECT_FALSE(hasBookmark("dorrant"));
    game.picture("unfinished-stories");

    auto& [hero, series] = begun.front();
    for (auto& touched : std::vector<std::string>{hero, "\"" + series->Title.str() + "\"", "PlayButton", "ContinueStoryRoot"}) {
        game.run(1);
        game.tap(touched);
    }
    game.run(2);
    auto& profile = UserSaveDataManager::Get()->ActiveProfile();
    EXPECT_EQ(profile.LastHeroPlayed, hero);
    EXPECT_EQ(profile.LastIssuePlayed, series->UniqueID.str());
}

// The button that starts again is beside the one that goes on, so a child can touch it by mistake.
TEST_F(FrontEnd, StartingAnUnfinishedPartAgainTakesTwoTouches) {
    completeTutorials();
    auto bus = ResourceContainer::GetSeriesByName("The Bus That Could Not Stop")->UniqueID;
    auto saves = UserSaveDataManager::Get();
    StartStoryAfresh(bus, 0, "lumira");
    saves->ActiveUserActData()->StoryPoint = 3;
    auto points = [&] { return saves->GetIssueSaveDataForHero(bus, "lumira")->Acts.front()->StoryPoint; };
    game.run(2);
    open();
    for (auto* answer : {"\"No\"", "\"Yes\""}) {
        EXPECT_EQ(points(), 3) << "nothing may be lost before the child has said yes";
        AskHowToPlay(bus, 0, "lumira");
        game.run(1);
        game.tap("NewStoryRoot");
        game.run(1);
        auto yes = game.Player::find("Option01")->find("Icon")->get<Image>();
        EXPECT_TRUE(yes->drawing == Drawing::load("UI/Icons/Again")) << "children who can't read choose by the pictures";
        game.tap(answer);
        game.run(2);
    }
    EXPECT_EQ(points(), 0);
}

// The simulated child only follows the pointing hand, and touches everything twice.
TEST_F(FrontEnd, PointingHandLeadsToTheUnfinishedActAndThenToTheNextOne) {
    completeTutorials();
    auto bus = ResourceContainer::GetSeriesByName("The Bus That Could Not Stop")->UniqueID;
    auto saves = UserSaveDataManager::Get();
    TrustingHand child(game, 0.7, 2);
    auto followTheHand = [&] {
        game.run(2);
        open();
        for (int i = 0; i < 100 && GameContextManager::Get()->CurrentContextId() == GameContextId::FrontEnd; ++i) child.act();
        EXPECT_EQ(saves->ActiveUserSeriesData()->SeriesID, bus.str());
        EXPECT_EQ(saves->ActiveUserSeriesData()->HeroID, "lumira");
        return saves->ActiveUserSeriesData()->ActiveAct;
    };
    StartStoryAfresh(bus, 0, "lumira");
    saves->ActiveUserActData()->StoryPoint = 3;
    EXPECT_EQ(followTheHand(), 0);
    EXPECT_EQ(saves->ActiveUserActData()->StoryPoint, 3);
    saves->CompleteIssue();
    EXPECT_EQ(followTheHand(), 1);
    EXPECT_THAT(child.guesses, testing::IsEmpty());
}

// Walks are never finished, so the hand must not lead to the same one each time.
TEST_F(FrontEnd, PointingHandLeadsToAnotherPlaceOnEachWalk) {
    completeTutorials();
    auto walk = ResourceContainer::GetSeriesByName("Just for a Walk")->UniqueID;
    for (int place : {0, 1, 2, 3, 4, 5, 0}) {
        open();
        LoadedFrontEnd()->GetScreen(FrontEndUIViewScreens::IssueSelectScreen).as<FrontEndIssueSelectScreen>()->PreSetUp("lumira", walk);
        LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::IssueSelectScreen);
        TrustingHand child(game);
        for (int i = 0; i < 100 && GameContextManager::Get()->CurrentContextId() == GameContextId::FrontEnd; ++i) child.act();
        ASSERT_NE(GameContextManager::Get()->CurrentContextId(), GameContextId::FrontEnd);
        EXPECT_EQ(UserSaveDataManager::Get()->ActiveProfile().LastActPlayed, place);
        UserSaveDataManager::Get()->ActiveProfile().LastIssuePlayed = "";      // as if the player had finished a story after the walk
        game.run(2);
    }
}

TEST_F(FrontEnd, TouchingALockedHeroTellsHowToUnlockThem) {
    completeTutorials();
    PickACardPlayerSaveDataManager::Get()->ActiveData.HeroUnlockedStatus[QuenorHeroID::jorrun] = true;
    open();
    auto expectNarration = [&](const char* words) {
        game.run(3);
        EXPECT_TRUE(game.sees(words)) << testing::PrintToString(game.texts());
        game.picture("locked-hero");
        for (int taps = 0; taps < 9 && !UIPopupBase::ActivePopups().empty(); ++taps) {
            game.tap(Vector2{960, 540});
            game.run(1);
        }
    };
    game.tap("ExplainButton");
    expectNarration("Help somebody on the map.");
    game.tap("HeroIcon");
    game.run(1);
    game.tap("quarrix");
    expectNarration("is still packing");
}

// On a tablet that lies unused for an hour, an animation that never stops would use up the battery.
TEST_F(FrontEnd, AllAnimationsOfTheMapStopWithoutTouches) {
    completeTutorials();
    open();
    auto places = [&] {
        std::map<std::string, Vector3> all;
        std::function<void(Object&)> add = [&](Object& o) {
            if (!o.isActive()) return;
            auto corners = o.transform.worldCorners();
            all[o.path()] = corners[0] + corners[2] * 3;
            for (auto& child : o.children()) add(*child);
        };
        add(LoadedFrontEnd()->object());
        return all;
    };
    game.frames(900, 0.1f);
    std::set<std::string> moving;
    for (int i = 0; i < 60; ++i) {
        auto before = places();
        game.frames(1, 0.05f);
        for (auto& [path, at] : places()) if ((at - before[path]).length() > 0.01f) moving.insert(path);
    }
    EXPECT_THAT(moving, testing::IsEmpty());
}

TEST_F(FrontEnd, TowerIsHiddenBeforeThreeRunsWerePlayed) {
    for (auto flag : {OnBoardingEventUniqueId::CoreGamePlay, OnBoardingEventUniqueId::FrontendMap, OnBoardingEventUniqueId::FirstSession})
        MarkOnboardingDone(flag);
    open();
    EXPECT_FALSE(game.Player::find("HalcyreTower"));
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::PACCharacterSelectionScreen);
    LoadedFrontEnd()->Back();
    game.run(1);
    EXPECT_FALSE(game.Player::find("HalcyreTower")) << "the tower must not appear after a visit to another page";
}

TEST_F(FrontEnd, TouchingARunThatNeedsAnotherHeroOpensTheHeroBar) {
    completeTutorials();
    open();
    auto run = std::make_shared<Tarnwick::NASPickACard::Model::GenericRun>(Text("Run_Other"));
    run->EligableHeroes = {QuenorHeroID::jorrun};
    map()->OnClickRunButton(run);
    game.run(1);
    EXPECT_EQ(GameContextManager::Get()->CurrentContextId(), GameContextId::FrontEnd);
    EXPECT_TRUE(game.scenes.find("Curtain")->isActive()) << "the hero bar is open";
    LoadedFrontEnd()->Back();
    EXPECT_FALSE(game.scenes.find("Curtain")->isActive());
}

// Many children touch twice. The second touch must not press a button that the first touch has brought under the finger.
TEST_F(FrontEnd, SecondTouchOfADoubleTapIsIgnored) {
    completeTutorials();
    PickACardPlayerSaveDataManager::Get()->ActiveData.HeroUnlockedStatus[QuenorHeroID::kestro] = true;
    open();
    auto touchTwice = [&](const std::string& target) {
        game.tap(target);
        game.run(0.5);
        game.tap(input().position());
        game.run(1);
    };
    map()->ChooseHero(QuenorHeroID::kestro);
    game.run(1);
    touchTwice("HeroIcon");
    EXPECT_EQ(GlobalData::Get()->ActiveSelectedHero, QuenorHeroID::kestro)
        << "the second touch has chosen the hero who appeared under the finger";
    LoadedFrontEnd()->Back();
    game.run(1);

    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::CharacterHistorySelectionScreen);
    game.run(1);
    touchTwice("\"KESTRO\"");
    EXPECT_TRUE(game.sees("Flies low, sings loud.")) << "the second touch must not close the hero's page";
    touchTwice("BackButton");
    EXPECT_EQ(shown(), FrontEndUIViewScreens::StartStoryScreen) << "the second touch must not leave the next page, too";

    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::IssueSelectScreen);
    game.run(1);
    touchTwice("quarrix");
    touchTwice("\"The Bus That Could Not Stop\"");
    EXPECT_TRUE(UIPopupBase::ActivePopups().empty()) << "the second touch must not choose an act";

    open(GameContextId::ParentCornerAndSettings);
    touchTwice("BackButton");
    EXPECT_EQ(shown(), FrontEndUIViewScreens::MapScreen);
}

TEST_F(FrontEnd, TheDefaultHeroIsUsedIfNoHeroIsUnlocked) {
    completeTutorials();
    auto& save = PickACardPlayerSaveDataManager::Get()->ActiveData;
    save.HeroUnlockedStatus.clear();
    save.CurrentSelectHero = QuenorHeroID::fennix;
    open();
    EXPECT_EQ(GlobalData::Get()->ActiveSelectedHero, QuenorHeroID::tovira);
    EXPECT_FALSE(GlobalData::Get()->ActiveSelectedDeckId.empty());
}

TEST_F(FrontEnd, HeroCanJoinAfterEnoughMastermindsWereDefeated) {
    completeTutorials();
    auto& save = PickACardPlayerSaveDataManager::Get()->ActiveData;
    save.HeroUnlockedStatus[QuenorHeroID::jorrun] = save.HeroUnlockedStatus[QuenorHeroID::kestro] = true;
    save.MastermindFinished = 1;
    open();
    auto text = [&] { return game.scenes.find("LockHeroText")->get<Label>()->text; };
    EXPECT_EQ(text(), "Tap To Recruit");
    game.scenes.find("Recruit")->find("Button")->get<Button>()->Click();
    EXPECT_TRUE(save.HeroUnlockedStatus[QuenorHeroID::quarrix]);
    EXPECT_EQ(save.MastermindFinished, 0);
    game.run(1.5);
    game.picture("new-hero");
    EXPECT_TRUE(game.sees("A new hero!"));
    game.tap(Vector2{960, 540});               // ignored: the hero is still jumping out of the parcel
    EXPECT_TRUE(game.sees("A new hero!"));
    game.run(3);
    game.tap(Vector2{960, 540});
    EXPECT_FALSE(game.sees("A new hero!"));
    EXPECT_THAT(readFile(game.host.dataFolder / "Analytics.jsonl"),
        testing::ContainsRegex("Character_Unlock_3.*Total_Play_Time\":[1-9]")) << "the play time must include the current session";
    EXPECT_EQ(text(), "DEFEAT MASTERMIND \n TO UNLOCK");
}

struct FrontEndAfterMastermind : FrontEnd {
    FrontEndAfterMastermind() {
        completeTutorials();
        auto& save = PickACardPlayerSaveDataManager::Get()->ActiveData;
        save.HeroUnlockedStatus[QuenorHeroID::jorrun] = save.HeroUnlockedStatus[QuenorHeroID::kestro] = true;
        save.MastermindFinished = 1;
        save.CurrentMasterMind = Tarnwick::NASPickACard::Model::MastermindId::Zorvath;
        MarkOnboardingDone(OnBoardingEventUniqueId::OnboardingMastermindRunComplete);
        auto runManager = VARORARunManager::Get();
        runManager->ShuffleRunOptions();
        open(GameContextId::PAC_Run);
        runManager->mCurrentFinishedRun = runManager->CurrentRunList.front();
        GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
        game.run(3);
    }
};

TEST_F(FrontEndAfterMastermind, PointingHandShowsTheNewHeroBeforeAnyRun) {
    EXPECT_EQ(map()->object().find("Progress/Steps/Mastermind/Face")->findBelow<Puppet>()->figure, "Zorvath")
        << "the map must show the next mastermind";
    auto parcel = [&] { return map()->object().find("LockHeroIcon/Recruit/Button"); };
    auto isShown = [&] { return manager<Pointing>()->target == parcel(); };
    map()->OnClickHerosButton(true);
    game.run(3);
    EXPECT_FALSE(isShown()) << "the row of heroes covers the parcel";
    map()->OnClickHerosButton(false);
    game.run(3);
    EXPECT_TRUE(isShown());
    game.picture("new-hero-can-join");
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::CollectionScreen);
    game.run(5);
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::MapScreen);
    game.run(2);
    EXPECT_TRUE(isShown()) << "the hand must also appear if the player has left the map for a while";
    EXPECT_FALSE(game.sees("A new hero!")) << "the parcel wasn't touched yet";
    game.tap("Recruit");
    game.run(5);
    EXPECT_TRUE(game.sees("A new hero!"));
    EXPECT_TRUE(PickACardPlayerSaveDataManager::Get()->ActiveData.HeroUnlockedStatus[QuenorHeroID::quarrix]);
    game.tap(Vector2{960, 540});
    for (int i = 0; i < 20 && !manager<Pointing>()->target; ++i) {
        game.run(1);
        if (game.Player::find("Blocker")) game.tap("Blocker");  // closes the dialog in which a character tells who comes next
    }
    ASSERT_TRUE(manager<Pointing>()->target) << "the hand must show the next step";
    EXPECT_FALSE(isShown());
}

TEST_F(FrontEndAfterMastermind, PointingHandWorksInTheTowerEvenIfANewHeroWaitsOnTheMap) {
    MarkOnboardingDone(OnBoardingEventUniqueId::HalcyreTower2);
    game.run(3);
    ASSERT_TRUE(manager<Pointing>()->target) << "the hand must show the hero who can join";
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::PACMissionHubScreen);
    game.run(16);
    auto shown = manager<Pointing>()->target;
    ASSERT_TRUE(shown);
    EXPECT_EQ(shown->findAbove<HubScreen>()->GetScreenId(), FrontEndUIViewScreens::PACMissionHubScreen);
}

// The new hero is only suggested once. Later stories begin with the hero who was chosen last.
TEST_F(FrontEndAfterMastermind, NewHeroIsSuggestedForTheNextStory) {
    auto player = PickACardPlayerSaveDataManager::Get();
    map()->OnClickUnlockCurrentHero();
    FindPopup(GlobalPopUps::VARORAUnlockNewHero)->Hide();
    player->LoadSaveData();                    // as if the game was closed in between
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::FrontEndLandingScreen);
    game.run(2);
    EXPECT_EQ(LoadedFrontEnd()->GetActiveScreen()->object().findBelow<Puppet>()->figure, "quarrix");
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::IssueSelectScreen);
    game.run(12);
    auto shown = manager<Pointing>()->target;
    ASSERT_TRUE(shown);
    EXPECT_EQ(shown->findAbove<FrontEndIssueSelectCharacterScrollViewItem>()->UniqueHeroId(), "quarrix");
    for (auto* touched : {"tovira", "\"The Very Big Left Shoe\"", "PlayButton", "NewStoryRoot"}) {
        game.tap(touched);
        game.run(1);
    }
    EXPECT_EQ(UserSaveDataManager::Get()->ActiveProfile().LastHeroPlayed, "tovira");
    player->LoadSaveData();
    EXPECT_EQ(player->HeroForNewStory(), QuenorHeroID::tovira);
}

TEST_F(FrontEnd, HeroesWhoJoinAtTheSameTimeAreWelcomedOneAfterTheOther) {
    completeTutorials();
    PickACardPlayerSaveDataManager::Get()->ActiveStoryData.CompletedStoryRun = {"CadrelStory2", "SarnelStory"};
    for (auto* hero : {"Cadrel", "Sarnel"}) {
        open();
        EXPECT_TRUE(game.sees(hero));
        EXPECT_THAT(UIPopupBase::ActivePopups(), testing::SizeIs(1)) << "a popup that is shown twice stays active after it was closed";
        open(GameContextId::Explore);
    }
}

TEST_F(FrontEnd, PointingHandLeadsToTheNewHeroAtTheEndOfTheHeroBar) {
    completeTutorials();
    auto& save = PickACardPlayerSaveDataManager::Get()->ActiveData;
    for (auto hero : valuesOf<QuenorHeroID>()) save.HeroUnlockedStatus[hero] = true;
    save.HeroNewlyUnlocked = QuenorHeroID::sarnel;
    open();
    game.tap("HeroIcon");
    game.run(20);
    auto hand = manager<Pointing>();
    ASSERT_TRUE(hand->target);
    auto distance = hand->object().find("Ring")->transform.worldPosition() - hand->target->transform.worldPosition();
    EXPECT_LT(distance.length(), 20) << "the hand must be on the hero";
    TrustingHand child(game);
    for (int i = 0; i < 30 && map()->object().find("Curtain")->isActive(); ++i) child.act();
    EXPECT_EQ(GlobalData::Get()->ActiveSelectedHero, QuenorHeroID::sarnel);
    EXPECT_THAT(child.guesses, testing::IsEmpty());
}

TEST_F(FrontEnd, EveryHeroHasCollectablesAndThePageShowsThemAll) {
    completeTutorials();
    open();
    auto& comics = PickACardPlayerSaveDataManager::Get()->ActiveData.PlayerCollectableController;
    for (auto& hero : map()->object().findAllBelow<FrontEndCharacterSelectButton_PAC>(Find::All))
        EXPECT_FALSE(comics.GetCollectableByHero(hero->HeroID).empty()) << nameOf(hero->HeroID);
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::CollectionScreen);
    game.run(1);
    EXPECT_EQ(game.findAll<Tarnwick::NASPickACard::View::VARORACollectableController>().size(), comics.CollectableProgress.size());
}

TEST_F(FrontEnd, RunPinsAppearInTheirRegionAndRiseTogetherWithTheCity) {
    completeTutorials();
    open();
    auto places = game.findAll<FrontEndMapIconposition>();
    for (int i = 0; i < 40; ++i) {
        VARORARunManager::Get()->ShuffleRunOptions();
        map()->InitialiseMap(false);
        game.run(0.1);
        for (auto& icon : runs()) {
            auto hasIcon = [&](auto& place) { return place->transform().worldPosition() == icon->transform().worldPosition(); };
            auto place = std::ranges::find_if(places, hasIcon);
            ASSERT_NE(place, places.end());
            EXPECT_EQ((*place)->Position, icon->OwnRun->Region) << icon->OwnRun->RunUniqueId.str();
        }
    }
    game.run(1);
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::FrontEndLandingScreen);
    game.run(1);
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::MapScreen);
    game.run(0.1);
    EXPECT_LT(runs().front()->transform().scale().x, 0.9f) << "the pins must rise with the houses";
    game.run(1);
    EXPECT_EQ(runs().front()->transform().scale().x, 1);
}

// If the pointing hand led only to runs, a child who follows it would never play a story.
TEST_F(FrontEnd, PointingHandLeadsToRunsAndAfterAMastermindToAStory) {
    completeTutorials();
    MarkOnboardingDone(OnBoardingEventUniqueId::HalcyreTower2);
    auto& heroes = PickACardPlayerSaveDataManager::Get()->ActiveData.HeroUnlockedStatus;
    heroes[QuenorHeroID::jorrun] = heroes[QuenorHeroID::kestro] = true;  // these heroes are already unlocked, so no new hero can join now
    auto played = ResourceContainer::GetSeriesByName("The Very Big Left Shoe");
    UserSaveDataManager::Get()->ActiveProfile().PlayedIssues.push_back({played->UniqueID, {0}, ""});
    for (int runsSinceMastermind : {1, 0}) {
        PickACardPlayerSaveDataManager::Get()->ActiveData.StoryProgressionStep = runsSinceMastermind;
        open(GameContextId::PAC_Run);
        open();
        game.run(6);
        auto shown = manager<Pointing>()->target;
        ASSERT_TRUE(shown) << runsSinceMastermind;
        EXPECT_EQ(shown->name == "StoriesButton", runsSinceMastermind == 0) << shown->name;
    }
}

// Two heroes only join after runs of the tower. If the hand led to all of these runs at once, the tower would be finished in two evenings.
TEST_F(FrontEnd, PointingHandLeadsToOneRunOfTheTowerAfterEachMastermind) {
    completeTutorials();
    for (auto flag : {OnBoardingEventUniqueId::HalcyreTower1, OnBoardingEventUniqueId::HalcyreTower2}) MarkOnboardingDone(flag);
    auto save = PickACardPlayerSaveDataManager::Get();
    for (auto hero : valuesOf<QuenorHeroID>()) save->ActiveData.HeroUnlockedStatus[hero] = true;
    auto story = ResourceContainer::GetSeriesByName("The Very Big Left Shoe")->UniqueID;
    UserSaveDataManager::Get()->ActiveProfile().PlayedIssues.push_back({story, {0}, ""});
    struct Case { int runsSinceMastermind; const char *lastRun, *towerRun, *shown; };
    const Case cases[] = {{1, "Run_Evening", "", "the tower"}, {1, "Run_Evening", "CadrelStory2", "CadrelStory2"},
        {1, "CadrelStory1", "CadrelStory2", "another run"}, {2, "Run_Evening", "CadrelStory2", "another run"}};
    auto allRuns = Tarnwick::NASPickACard::Controller::PickACardDesignerDataManager::Get()->RunCollection.GetAllRuns();
    for (auto& [runs, lastRun, towerRun, shown] : cases) {
        SCOPED_TRACE(std::string(lastRun) + ", then " + shown);
        save->ActiveData.StoryProgressionStep = runs;
        save->ActiveStoryData.CurrentStoryRun = towerRun;
        GlobalData::Get()->ActiveRun = *std::ranges::find(allRuns, lastRun, [](auto& run) { return run->RunUniqueId.str(); });
        VARORARunManager::Get()->ShuffleRunOptions();
        open(GameContextId::PAC_Run);
        open();
        game.run(6);
        auto target = manager<Pointing>()->target;
        ASSERT_TRUE(target);
        auto pin = target->get<FrontEndMapScreenButton>();
        auto run = pin ? pin->OwnRun->RunUniqueId.str() : "the tower";
        EXPECT_EQ(run == "the tower" || run == towerRun ? run : "another run", shown) << target->name;
    }
}

TEST_F(FrontEnd, PosterAnnouncesTheNextStoryOnTheShelf) {
    completeTutorials();
    auto& played = UserSaveDataManager::Get()->ActiveProfile().PlayedIssues;
    auto announced = [&] {
        open(GameContextId::PAC_Run);
        open();
        LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::FrontEndLandingScreen);
        game.run(2);
        return game.Player::find("EventBanner")->findBelow<Label>()->text;
    };
    EXPECT_EQ(announced(), "The Very Big Left Shoe");
    played.push_back({ResourceContainer::GetSeriesByName("The Very Big Left Shoe")->UniqueID, {0}, ""});
    EXPECT_EQ(announced(), "The Bus That Could Not Stop");
    game.tap("EventBanner");
    game.run(1.5);
    EXPECT_TRUE(game.sees("Somebody has taken the bell of the number nine."));
    game.tap("\"Read it now!\"");
    game.run(1.5);
    EXPECT_TRUE(game.sees("Begin"));
    for (auto& [id, series] : SeriesCollection::Library()->Series) if (id != played[0].Issue) played.push_back({id, {0}, ""});
    EXPECT_EQ(announced(), "The Very Big Left Shoe") << "all were played; this one longest ago";
}

TEST_F(FrontEnd, CardRunsAndStoriesRememberTheirHeroesSeparately) {
    completeTutorials();
    auto player = PickACardPlayerSaveDataManager::Get();
    player->ActiveData.HeroUnlockedStatus[QuenorHeroID::kestro] = true;
    HeroSettingsManager::Get()->SetHero("kestro");
    EXPECT_EQ(GlobalData::Get()->ActiveSelectedHero, QuenorHeroID::kestro);
    EXPECT_EQ(player->ActiveData.CurrentSelectHero, QuenorHeroID::kestro);
    HeroSettingsManager::Get()->SetHero("lumira");  // only changes the hero of stories, because Lumira isn't unlocked for card runs yet
    EXPECT_EQ(player->CurrentHero(), QuenorHeroID::lumira);
    EXPECT_EQ(player->ActiveData.CurrentSelectHero, QuenorHeroID::kestro);
    EXPECT_NE(GlobalData::Get()->ActiveSelectedDeckId, "");

    auto series = SeriesCollection::Library()->Series.begin()->first;
    auto& profile = UserSaveDataManager::Get()->ActiveProfile();
    profile.LastIssuePlayed = series.str();
    profile.LastHeroPlayed = "lumira";
    profile.LastLocationPlayed = "The Harbour";
    open();                                    // on the map, the hero of the card runs is the current one again
    EXPECT_EQ(player->CurrentHero(), QuenorHeroID::kestro);
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::FrontEndLandingScreen);
    game.run(1);
    game.picture("stories-go-on");
    EXPECT_TRUE(game.sees("Go on"));
    EXPECT_EQ(LoadedFrontEnd()->GetActiveScreen()->object().findBelow<Puppet>()->figure, "lumira");
    EXPECT_TRUE(game.sees("The Very Big Left Shoe")) << "the poster must announce a story that wasn't started yet";
    game.tap("Menu");
    game.run(2);
    game.tap("\"Stories\"");
    game.run(1);
    EXPECT_TRUE(game.sees("The Harbour"));

    auto shoe = ResourceContainer::GetSeriesByName("The Very Big Left Shoe")->UniqueID;
    auto saves = UserSaveDataManager::Get();
    saves->CreateNewActProfile(shoe, 2, "lumira");
    saves->LoadIssueData(shoe, 2, "lumira");
    saves->CompleteIssue();
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::FrontEndLandingScreen);
    game.run(1);
    EXPECT_TRUE(game.sees("New story")) << "the act is finished, so there is nothing to continue";
}

TEST_F(FrontEnd, EmergencyRunDisappearsWhenItsTimeIsUp) {
    completeTutorials();
    open();
    auto icon = runs().front();
    icon->SetTimeCount(65.4f);
    auto time = icon->object().find("TimeCountObj/TimeCount")->get<Label>();
    EXPECT_EQ(time->text, "1:05");
    game.run(1.1);
    EXPECT_EQ(time->text, "1:04");
    icon->SetTimeCount(1.3f);
    game.run(2.2);
    EXPECT_FALSE(icon);
}

TEST_F(FrontEnd, BackButtonAndItsTabsIgnoreTouchesWhileATabIsMoving) {
    open();
    auto back = LoadedFrontEnd()->WidgetsCollection().GetWidget<BackButtonFrontEndWidgets>(Widgets::BackButtonFrontEndWidgets);
    Counter taps(back->OnTapBackButtonEvent), firstTab(back->OnTapFirstPanelEvent);
    back->Show();
    auto openNextTab = [&] { back->EnableNextPanel(); game.run(0.5); };
    openNextTab();
    openNextTab();
    EXPECT_EQ(back->DeepestPanel(), ActivePanelEnum::Third);
    back->OnClickButton();
    back->OnClickButton();
    EXPECT_EQ(taps, 1) << "the button must ignore touches while a tab moves";
    game.run(0.5);
    EXPECT_FALSE(game.scenes.find("Third")->isActive());
    openNextTab();
    back->OnClickPanel(0);
    back->OnClickPanel(0);
    game.run(0.5);
    EXPECT_EQ(firstTab, 1);
    EXPECT_FALSE(game.scenes.find("Second")->isActive());
    EXPECT_FALSE(game.scenes.find("Third")->isActive());
}

// The last hero of the long list must be as easy to reach as the first.
TEST_F(FrontEnd, DebugMenuCanUnlockAnyHero) {
    completeTutorials();
    open();
    game.tap("MapDebugger/Toggle");
    game.tap("DebugPanel/Heroes");
    for (int i = 0; i < 3; ++i) {
        game.drag("400,300", "400,1000");
        game.run(1);
    }
    game.tap("\"vantor\"");
    game.tap("\"Unlock hero\"");
    EXPECT_TRUE(FrontEndMapDataManager::CheckHeroIsLocked(QuenorHeroID::vantor));
    EXPECT_TRUE(game.sees("A new hero!"));
}

TEST_F(FrontEnd, StoryRunThatIsStartedInTheTowerAppearsOnTheMap) {
    completeTutorials();
    MarkOnboardingDone(OnBoardingEventUniqueId::HalcyreTower2);
    open();
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::PACMissionHubScreen);
    auto hub = LoadedFrontEnd()->GetActiveScreen().as<FrontEndMissionHubScreen>();
    game.run(1);
    EXPECT_TRUE(game.sees("Play Event"));
    hub->SetUpSarnelRun();
    game.run(1);
    EXPECT_EQ(shown(), FrontEndUIViewScreens::MapScreen);
    auto& offers = VARORARunManager::Get()->CurrentRunList;
    EXPECT_TRUE(std::any_of(offers.begin(), offers.end(), [](auto& run) { return run->GetRunType() == RunType::Story; }));
    EXPECT_EQ(runs().size(), offers.size());
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::PACMissionHubScreen);
    EXPECT_TRUE(game.sees("In Progress"));
    EXPECT_EQ(PickACardPlayerSaveDataManager::Get()->ActiveStoryData.SarnelPlaye, 1);
}

TEST_F(FrontEnd, BackLeadsToTheParentPage) {
    using enum FrontEndUIViewScreens;
    const std::pair<EnumName, EnumName> parentPages[] = {{FrontEndLandingScreen, MapScreen}, {StartStoryScreen, FrontEndLandingScreen},
        {IssueSelectScreen, StartStoryScreen}, {CharacterHistorySelectionScreen, StartStoryScreen},
        {FrontEndMyComicBrowser, StartStoryScreen}, {PACMissionHubScreen, MapScreen}, {PACHeroDeckDictionaryScreen, MapScreen},
        {PACHeroDecksScreen, PACMissionHubScreen}, {AchievementScreen, PACMissionHubScreen}, {CollectionScreen, PACMissionHubScreen}};
    open();
    auto view = LoadedFrontEnd();
    auto leadsBackTo = [&](const EnumName& page, const EnumName& from) {
        view->ShowScreen(from);
        view->ShowScreen(page);
        view->Back();
        return shown();
    };
    EXPECT_EQ(leadsBackTo(PACHeroDecksScreen, CollectionScreen), MapScreen) << "there is no tower yet";
    completeTutorials();
    for (auto& [page, parent] : parentPages) {
        EXPECT_EQ(leadsBackTo(page, parent), parent) << page;
        EXPECT_EQ(leadsBackTo(page, MapScreen), parent) << page;
    }
}

TEST_F(FrontEnd, EscapeLeavesAPageWhileACharacterSpeaks) {
    completeTutorials();
    open();
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::PACHeroDeckDictionaryScreen);
    game.run(2);
    ASSERT_TRUE(game.sees("Miss Rosalind"));
    for (int i = 0; i < 6 && shown() != FrontEndUIViewScreens::MapScreen; ++i) game.press("Escape"), game.run(1.5);
    EXPECT_EQ(shown(), FrontEndUIViewScreens::MapScreen);
}

// Words are found by their first letter. A touch enlarges a word, which then doesn't count as new any more.
TEST_F(FrontEnd, DictionaryShowsTheWordsThatThePlayerHasMet) {
    using namespace Tarnwick::NASPickACard;
    completeTutorials();
    MarkOnboardingDone(OnBoardingEventUniqueId::DictonaryScreen);
    auto& knownWords = PickACardPlayerSaveDataManager::Get()->ActiveData.DictionaryProgressData;
    for (auto id : {"adjective_wise", "adjective_bold", "adjective_brave"})
        knownWords.TryRegisterNewlyDiscoverdCard(Model::NASCardType::Adjective, id);
    open();
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::PACHeroDeckDictionaryScreen);
    auto screen = LoadedFrontEnd()->GetActiveScreen().as<FrontEndHeroDeckDictionaryScreen>();
    screen->OnUserSelectTabAction(Model::HesoDecksScreenTab::Adjectives);
    game.run(2);
    std::vector<std::string> words;
    Ref<View::HeroDeckSubScreenBase> page;
    for (auto& p : screen->object().findAllBelow<View::HeroDeckSubScreenBase>()) page = p;
    for (auto& card : page->GetListOfCardsOnScreen()) {
        words.push_back(card->CardRunTimeData->CardName());
        EXPECT_TRUE(card->GetCardTurnState());
    }
    EXPECT_EQ(words, (std::vector<std::string>{"bold", "brave", "wise"}));
    auto canPress = [&](const char* letter) { return screen->object().find("Cabinet/Keys")->find(letter)->get<Button>()->isInteractable; };
    EXPECT_TRUE(canPress("B") && canPress("W"));
    EXPECT_FALSE(canPress("A") || canPress("C"));
    auto list = page->object().find("Window")->get<ScrollList>();
    float top = list->position().y;
    screen->SnapTo("w");
    game.run(2);
    EXPECT_LT(list->position().y, top - 0.5f);

    page->GetListOfCardsOnScreen().front()->object().get<View::VARORACardUI>()->OnUserClickTheCard();
    EXPECT_FALSE(knownWords.IsCardDiscoverdAndIsNewlyDiscoverdCard(Model::NASCardType::Adjective, "adjective_bold"));
    LoadedFrontEnd()->Back();
    EXPECT_EQ(shown(), FrontEndUIViewScreens::PACHeroDeckDictionaryScreen) << "Back must first close the enlarged card";
}

TEST_F(FrontEnd, LetterInTheDictionaryLeadsToCardsThatAreFaceUp) {
    using namespace Tarnwick::NASPickACard;
    completeTutorials();
    MarkOnboardingDone(OnBoardingEventUniqueId::DictonaryScreen);
    auto& knownWords = PickACardPlayerSaveDataManager::Get()->ActiveData.DictionaryProgressData;
    for (auto id : {"adjective_bold", "adjective_wise"}) knownWords.TryRegisterNewlyDiscoverdCard(Model::NASCardType::Adjective, id);
    open();
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::PACHeroDeckDictionaryScreen);
    auto screen = LoadedFrontEnd()->GetActiveScreen().as<FrontEndHeroDeckDictionaryScreen>();
    screen->OnUserSelectTabAction(Model::HesoDecksScreenTab::Adjectives);
    game.frames();
    auto wise = screen->object().findBelow<View::HeroDeckSubScreenBase>()->GetListOfCardsOnScreen().back();
    auto isFaceDown = [&] { return wise->object().find("MovingPart/Back")->isActive(); };
    EXPECT_TRUE(isFaceDown()) << "the cards turn one after the other";
    screen->SnapTo("w");
    game.frames();
    EXPECT_FALSE(isFaceDown());
}

TEST_F(FrontEnd, FaceUpCardsStayFaceUpWhenTheirTabOpensAgain) {
    using namespace Tarnwick::NASPickACard;
    completeTutorials();
    MarkOnboardingDone(OnBoardingEventUniqueId::DictonaryScreen);
    auto& knownWords = PickACardPlayerSaveDataManager::Get()->ActiveData.DictionaryProgressData;
    knownWords.TryRegisterNewlyDiscoverdCard(Model::NASCardType::Adjective, "adjective_wise");
    open();
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::PACHeroDeckDictionaryScreen);
    auto screen = LoadedFrontEnd()->GetActiveScreen().as<FrontEndHeroDeckDictionaryScreen>();
    using enum Model::HesoDecksScreenTab;
    for (auto tab : {Adjectives, Targets, Adjectives}) {
        screen->OnUserSelectTabAction(tab);
        game.run(0.1);
    }
    auto card = screen->object().findBelow<View::HeroDeckSubScreenBase>()->GetListOfCardsOnScreen().at(0);
    for (int frame = 0; frame < 60; ++frame, game.run(1 / 60.)) EXPECT_FALSE(card->object().find("MovingPart/Back")->isActive()) << frame;
}

TEST_F(FrontEnd, CoversAreShownInGroupsAndOnlyCompleteCoversCanBeOpened) {
    completeTutorials();
    open();
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::AchievementScreen);
    for (int piece = 0; piece < CollectableDataManager::TOTAL_COMIC_SECTIONS; ++piece)
        CollectableDataManager::GetRandomCollectablePieceToAward("Cover_TwoSuns");
    CollectableDataManager::SetCollectableIsNew("Cover_TwoSuns", true);
    game.tap("CoversTab");
    auto cards = [&] {
        return LoadedFrontEnd()->GetActiveScreen()->object().find("Covers/Window/Cards")->findAllBelow<CollectionUIObject>();
    };
    auto groups = cards().size();
    cards().front()->OnTap();
    game.run(2);
    ASSERT_EQ(cards().size(), 2u + 6u) << "2 covers of the group, and 6 that aren't available yet";
    EXPECT_TRUE(game.sees("5/5") && game.sees("0/5")) << "each cover must show how many of its pieces were found";
    cards()[1]->OnTap();
    EXPECT_FALSE(game.sees("Nobody could sleep")) << "an incomplete cover can't be opened";
    cards()[0]->OnTap();
    EXPECT_TRUE(game.sees("Nobody could sleep"));
    EXPECT_FALSE(CollectableDataManager::GetCollectableIsNew("Cover_TwoSuns"));
    LoadedFrontEnd()->Back();
    EXPECT_FALSE(game.sees("Nobody could sleep"));
    LoadedFrontEnd()->Back();
    game.run(2);
    EXPECT_EQ(cards().size(), groups);
    LoadedFrontEnd()->Back();
    EXPECT_EQ(shown(), FrontEndUIViewScreens::PACMissionHubScreen);
}

TEST_F(FrontEnd, AchievementsAreMarkedAsNewUntilTheyAreSeen) {
    completeTutorials();
    for (int i = 0; i < 4; ++i) ReportProgress(AchievementIDS::COMPLETED_NAS_RESCUE_1);
    ReportProgress(AchievementIDS::COMPLETED_TUTORIAL);
    open();
    auto isMarked = [&] { return map()->object().find("PrizesButton/New")->findBelow<Label>() != nullptr; };
    EXPECT_TRUE(isMarked());
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::AchievementScreen);
    game.run(8);
    game.picture("Prizes");
    EXPECT_TRUE(game.sees("1 / 1") && game.sees("4 / 10") && game.sees("new"));
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::MapScreen);
    EXPECT_FALSE(isMarked());
}

// The hero bar, and the page with a closer look at the heroes, must not say that a hero comes later who can join now.
TEST_F(FrontEnd, TouchingAHeroWhoCanJoinLetsThemJoin) {
    completeTutorials();
    auto& save = PickACardPlayerSaveDataManager::Get()->ActiveData;
    save.HeroUnlockedStatus[QuenorHeroID::jorrun] = true;
    open();
    game.tap("HeroIcon");
    game.run(1);
    game.tap("CharacterButtons/kestro");
    game.run(3);
    EXPECT_TRUE(game.sees("Help somebody on the map.")) << "Kestro comes after the first run, and needs no mastermind";
    for (int i = 0; i < 9 && !UIPopupBase::ActivePopups().empty(); ++i) {
        game.tap(Vector2{960, 900});
        game.run(1);
    }
    save.StoryProgressionStep = 1;
    game.tap("CharacterButtons/kestro");
    game.run(1);
    EXPECT_TRUE(save.HeroUnlockedStatus[QuenorHeroID::kestro]);
    FindPopup(GlobalPopUps::VARORAUnlockNewHero)->Hide();

    save.MastermindFinished = 1;
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::PACCharacterSelectionScreen);
    game.run(1);
    game.tap("quarrix");
    EXPECT_TRUE(game.sees("Wants to join you"));
    game.tap("Start");
    game.run(1);
    EXPECT_TRUE(save.HeroUnlockedStatus[QuenorHeroID::quarrix]);
}

TEST_F(FrontEnd, HeroChosenOnTheSelectionPageIsUsedAfterATouchOfStart) {
    completeTutorials();
    PickACardPlayerSaveDataManager::Get()->ActiveData.HeroUnlockedStatus[QuenorHeroID::kestro] = true;
    open();
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::PACCharacterSelectionScreen);
    game.run(1);
    game.tap("quarrix");
    EXPECT_TRUE(game.sees("Hasn't joined yet"));
    game.tap("Start");
    EXPECT_EQ(shown(), FrontEndUIViewScreens::PACCharacterSelectionScreen);
    game.tap("kestro");
    EXPECT_EQ(GlobalData::Get()->ActiveSelectedHero, QuenorHeroID::tovira) << "the choice counts only after a touch of Start";
    game.run(18);
    ASSERT_TRUE(manager<Pointing>()->target);
    EXPECT_EQ(manager<Pointing>()->target->name, "Start") << "the hand must show Start instead of the way back";
    game.tap("Start");
    EXPECT_EQ(shown(), FrontEndUIViewScreens::MapScreen);
    EXPECT_EQ(GlobalData::Get()->ActiveSelectedHero, QuenorHeroID::kestro);
}

// Each act of a series has a place in the album from the start, and its comics are found there.
TEST_F(FrontEnd, ComicAlbumHasAPlaceForEveryAct) {
    completeTutorials();
    std::size_t acts = 0;
    for (auto& [id, series] : SeriesCollection::Library()->Series) if (!series->IsFreeRoam) acts += series->IssuesList().size();
    auto& series = *SeriesCollection::Library()->Series.begin()->second;
    Tarnwick::MissionSystem::ComicPanelSequence story;
    story.ComicPanels.resize(2);
    for (int i = 0; i < 2; ++i) ASSERT_TRUE(SavedComics::SaveCompletedComic(story, series, "lumira", 1));
    open();
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::FrontEndMyComicBrowser);
    game.tap("AlbumButton");
    game.run(1);
    auto album = LoadedFrontEnd()->GetActiveScreen();
    auto places = album->object().findAllBelow<FrontEndMyNewComicBrowserCoverSubScreenGridItem>();
    EXPECT_EQ(places.size(), acts);
    EXPECT_TRUE(game.sees("2 completed stories."));
    EXPECT_TRUE(game.sees("Start here"));
    for (auto& place : places) if (place->FolderName() == series.Title.str() + "_1") place->OnClickButton();
    EXPECT_EQ(album->object().findAllBelow<SavedComicTile>().size(), 2u);
    LoadedFrontEnd()->Back();
    EXPECT_TRUE(album->object().isActive()) << "Back must lead to the album";
    LoadedFrontEnd()->Back();
    EXPECT_EQ(shown(), FrontEndUIViewScreens::FrontEndMyComicBrowser);
    ASSERT_TRUE(SavedComics::SaveCompletedComic(story, series, "lumira", 0));
    game.tap("AlbumButton");
    game.run(1);
    EXPECT_FALSE(game.sees("Start here")) << "the hint must disappear when the first act has a comic";
}

// The player has won a run, and has closed the game before choosing a card to upgrade.
TEST_F(FrontEnd, PendingCardUpgradeIsOfferedAgain) {
    completeTutorials();
    auto& save = PickACardPlayerSaveDataManager::Get()->ActiveData;
    save.DeckToUpgrade = save.PlayerHeroDecks.begin()->first;
    save.StoryProgressionStep = 3;
    VARORARunManager::Get()->ShuffleRunOptions();
    open();
    game.run(2);
    ASSERT_TRUE(game.sees("Make one word stronger!"));
    EXPECT_FALSE(game.sees("Do you see")) << "the text about the mastermind must wait for the upgrade";
    EXPECT_EQ(std::string(save.DeckToUpgrade), save.PlayerHeroDecks.begin()->first)
        << "the upgrade must stay pending until a card is chosen";
    auto card = game.scenes.find("UpgradeCard")->findBelow<Tarnwick::NASPickACard::View::VARORAHeroDeckCard>();
    card->OnUserClickUpgradeCard(card->cardBase);
    EXPECT_TRUE(save.DeckToUpgrade.empty());
    game.run(3);
    for (int i = 0; i < 9 && game.Player::find("Blocker"); ++i) {              // Miss Rosalind explains the upgrade
        game.tap(Vector2{960, 540});
        game.run(1);
    }
    game.tap("ContineButton");
    game.run(3);
    EXPECT_TRUE(game.sees("Do you see")) << "the text about the mastermind, who is on the map by this time";
}

TEST_F(FrontEnd, NewHeroIsWelcomedAfterThePendingCardUpgrade) {
    completeTutorials();
    MarkOnboardingDone(OnBoardingEventUniqueId::CardUpgradePopUp);
    auto player = PickACardPlayerSaveDataManager::Get();
    player->ActiveStoryData.CompletedStoryRun = {"CadrelStory2"};
    player->ActiveData.DeckToUpgrade = player->ActiveData.PlayerHeroDecks.begin()->first;
    open();
    ASSERT_TRUE(game.sees("Make one word stronger!"));
    EXPECT_FALSE(game.sees("A new hero!")) << "the welcome would be closed by the first touch of a card";
    auto card = game.scenes.find("UpgradeCard")->findBelow<Tarnwick::NASPickACard::View::VARORAHeroDeckCard>();
    card->OnUserClickUpgradeCard(card->cardBase);
    game.run(4);
    game.tap("ContineButton");
    game.run(1);
    EXPECT_TRUE(game.sees("A new hero!"));
}

TEST_F(FrontEnd, HeroPageSwitchesBetweenHeroAndAlterEgo) {
    completeTutorials();
    open();
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::CharacterHistorySelectionScreen);
    game.run(1);
    game.tap("Locker");
    game.run(1);
    EXPECT_EQ(UserSaveDataManager::Get()->ActiveProfile().ActiveBioReadHeroID, "tovira");
    game.tap("EgoButton");
    game.run(0.4);
    game.tap(input().position());              // many children touch twice; the second touch is ignored
    game.run(1.5);
    EXPECT_TRUE(game.sees("YELNA") && game.sees("Brings the newspapers") && game.sees("HERO"));
    game.tap("EgoButton");
    game.run(1.5);
    EXPECT_TRUE(game.sees("TOVIRA") && game.sees("ALTER EGO"));
}

TEST_F(FrontEnd, HeroPageLeadsToTheHerosStories) {
    completeTutorials();
    open();
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::CharacterHistorySelectionScreen);
    for (auto* touched : {"Locker", "StoriesButton", "AllStories"}) {
        game.run(1);
        game.tap(touched);
    }
    game.run(1);
    EXPECT_EQ(shown(), FrontEndUIViewScreens::IssueSelectScreen);
    EXPECT_TRUE(game.sees("The Very Big Left Shoe"));
    EXPECT_FALSE(game.sees("Whose story shall it be?"));
    LoadedFrontEnd()->Back();
    game.run(1);
    EXPECT_TRUE(game.sees("Whose story shall it be?")) << "Back must lead to the choice of another hero";
}

TEST_F(FrontEnd, GrownUpsCanExtendThePlayTimeWhenItIsUp) {
    completeTutorials();
    auto later = [&](int minutes) { game.host.clock.setDate(game.host.clock.date() + std::chrono::minutes(minutes)); };
    ParentsCornerSaveDataManager::Get()->ChooseGameLength(GameLengthPreset::Short);
    open();
    later(9);
    game.run(1);
    EXPECT_FALSE(game.sees("Time for a break!"));
    later(2);
    game.run(1);
    EXPECT_TRUE(game.sees("Time for a break!"));
    game.picture("TimeForABreak");
    game.tap("Unlock");
    for (auto key : {"Key1", "Key9", "Key8", "Key0"}) game.tap(key);
    game.run(4);
    EXPECT_EQ(GameContextManager::Get()->CurrentContextId(), GameContextId::ParentCornerAndSettings);
    EXPECT_TRUE(game.sees("Time was up at"));
    game.tap("Short");
    EXPECT_TRUE(game.sees("Time is up at")) << "choosing the same limit must restart it";
    game.tap("BackButton");
    game.run(4);
    EXPECT_EQ(shown(), FrontEndUIViewScreens::MapScreen);
    EXPECT_FALSE(game.sees("Time for a break!"));
}

TEST_F(FrontEnd, OnlyGrownUpsCanCloseTheTimeIsUpPopup) {
    completeTutorials();
    ParentsCornerSaveDataManager::Get()->ChooseGameLength(GameLengthPreset::Short);
    open();
    auto popup = [](FrontEndUIViewPopups id) { return LoadedFrontEnd()->PopupLibrary().GetPopUp(id); };
    auto blocker = popup(FrontEndUIViewPopups::TimesUpBlockerPopup);
    EXPECT_FALSE(blocker->IsVisible());
    game.host.clock.setDate(game.host.clock.date() + std::chrono::minutes(11));
    game.frames(2);
    EXPECT_TRUE(blocker->IsVisible());
    game.run(1);
    game.tap("Unlock");
    EXPECT_TRUE(popup(FrontEndUIViewPopups::AgeVerificationPopup)->IsVisible());
    popup(FrontEndUIViewPopups::AgeVerificationPopup)->Hide();
    EXPECT_TRUE(blocker->IsVisible()) << "the popup must stay if the age check is closed";
}

TEST(AgeKeypad, AcceptsOnlyBirthYearsOfAdults) {
    using Answer = AgeKeypad::Answer;
    auto typed = [](const char* year) {
        AgeKeypad keypad;
        keypad.youngest = 18;
        keypad.oldest = 100;
        for (; *year; ++year) keypad.ButtonPressed(*year - '0');
        EXPECT_EQ(keypad.ButtonPressed(AgeKeypad::Exit), Answer::None) << "the keypad answers after a second";
        EXPECT_EQ(keypad.Step(0.9f, 2026), Answer::None);
        return keypad.Step(0.2f, 2026);
    };
    EXPECT_EQ(typed("2008"), Answer::Pass);
    EXPECT_EQ(typed("2009"), Answer::Fail);
    EXPECT_EQ(typed("1926"), Answer::Pass);
    EXPECT_EQ(typed("1925"), Answer::Fail);
    EXPECT_EQ(typed("2027"), Answer::Fail);
    AgeKeypad keypad;
    for (int digit : {1, 9, 8}) keypad.ButtonPressed(digit);
    keypad.ButtonPressed(AgeKeypad::Delete);
    EXPECT_EQ(keypad.Stars(), "");
}

// On a slow computer, somebody who types quickly presses several keys in the time of one frame.
TEST(AgeKeypad, TakesAllKeysThatArePressedWithinOneFrame) {
    TestGame game;
    auto gate = game.add("<template from='Prefabs/UI/Popups/AgeVerificationPopup'/>")->get<AgeVerificationPopup>();
    Counter passed(gate->OnClose);
    gate->ShowPopup({});
    for (auto* key : {"1", "9", "9", "Keypad 0"})
        for (auto kind : {InputEvent::KeyPress, InputEvent::KeyRelease}) input().take({.kind = kind, .text = key});
    game.run(1.5f);
    EXPECT_EQ(passed, 1);
}

}
