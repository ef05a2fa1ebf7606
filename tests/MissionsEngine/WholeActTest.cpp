// Simulated children play whole acts of the real game: with random touches, with good choices, or by following the pointing hand.
#include "game/MissionsEngine/LocationHandler.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/VelmoTheater/ComicBooks/ComicRecorderManager.h"
#include "game/content/ResourceContainer.h"
#include "game/content/SavedComics.h"
#include "game/frontend/story/StoryStart.h"
#include "game/nas/controller/NASController.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/onboarding/OnboardingManager.h"
#include "game/ui/UIPopupCollection.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/TraversalUIView.h"
#include "game/world/view/UIScreenTranversalEndGame.h"
#include "tests/Child.h"
#include "tests/Deeds.h"
#include "tests/InParts.h"
#include "tests/TrustingHand.h"
#include "tests/world/CityWalk.h"

struct WholeAct : CityWalk {
    // Continues the story if the child has left it.
    void goOn() {
        if (!IsIn(GameContextId::FrontEnd) && !IsIn(GameContextId::WordGame)) return;
        if (!IsIn(GameContextId::FrontEnd)) GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
        arrive(GameContextId::FrontEnd);
        UserSaveDataManager::Get()->ContinueGame();
        arrive(GameContextId::Explore);
    }
    // Starts an act as if the hero lumira had already won its last event. So the act begins with its last comic.
    void startAtLastComic(const Guid& series, int act) {
        GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
        arrive(GameContextId::FrontEnd);
        auto saves = UserSaveDataManager::Get();
        saves->CreateNewActProfile(series, act, "lumira");
        auto& played = *saves->GetIssueSaveDataForHero(series, "lumira")->Acts.at(std::size_t(act));
        played.UnlockedTheatre.push_back("Issue1Intro");
        played.IsActCompleted = true;
        StartStory(series, act, "lumira");
    }
    // Reads the last comic of the story's first act. The end screen is then open.
    void finishFirstAct(const Guid& series) {
        startAtLastComic(series, 0);
        arrive(GameContextId::StoryBeatOutro);
        EXPECT_TRUE(Child(game, game, 1).playUntil("Explore", 100));
        arrive(GameContextId::Explore);
        ASSERT_TRUE(game.sees("Part 1 is done!"));
    }
    void touchAtRandom(unsigned seed, int frameRate, double seconds) {
        Child wild(game, game, seed);
        wild.frameRate = frameRate;
        for (double end = game.host.clock.now() + seconds; game.host.clock.now() < end;) {
            wild.touchAnything();
            if (wild.walkToEvent()) continue;
            wild.act();
            goOn();
        }
    }
};

struct ActWithRandomTouches : WholeAct, testing::WithParamInterface<int> {};
TEST_P(ActWithRandomTouches, CanStillBeFinished) {
    auto seed = unsigned(GetParam());
    int frameRate = seed % 2 ? 60 : 5;
    GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
    arrive(GameContextId::FrontEnd);
    StartStoryAfresh(SeriesCollection::Library()->Series.begin()->first, int(seed - 1) % 2, seed % 2 ? "lumira" : "kestro");
    Deeds deeds(game);
    touchAtRandom(seed, frameRate, 240);
    EXPECT_GE(deeds.sentences(), 1) << deeds;
    Child clever(game, game, seed);
    clever.choosesWell = true;
    if (auto event = Tarnwick::NAS::NASController::Get()) event->QuitEvent(); // random touches may have left an unfinished sentence
    game.run(5);
    goOn();
    EXPECT_TRUE(clever.playUntil("StoryBeatOutro", 3000)) << "in " << currentMode();
    arrive(GameContextId::StoryBeatOutro);
    EXPECT_TRUE(clever.playUntil("Explore", 100));
    arrive(GameContextId::Explore);
    EXPECT_TRUE(game.sees(" is done!"));
    auto strips = ComicRecorderManager::Get()->Story();
    std::vector<std::size_t> panels;
    for (auto& strip : strips) panels.push_back(strip->ComicPanels.size());
    EXPECT_THAT(panels, testing::SizeIs(testing::Ge(12u)));    // comics of the beginning, of each played event, and of the end
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}
INSTANTIATE_TEST_SUITE_P(Seeds, ActWithRandomTouches, testing::Values(1, 4));

// Plays every act once, with one of its heroes. In a third of the acts, the child can't read, and follows the pointing hand. In the others,
// the child chooses good words. Both children must win every event.
struct EveryAct : WholeAct, InParts<8> {};
TEST_P(EveryAct, CanBeFinishedByReadingOrByFollowingThePointingHand) {
    struct Act { Guid series; int number; bool isLast; std::string hero, name; };
    std::vector<Act> acts;
    for (auto& [id, series] : SeriesCollection::Library()->Series) {
        auto issues = series->IssuesList();
        for (auto& issue : issues) {
            auto& heroes = issue->IssueHeros;
            if (issue->StoryPoints > 0)
                acts.push_back({id, issue->IssueNumber, issue == issues.back(), heroes.at(acts.size() * 7 % heroes.size()).str(),
                    series->Title.str() + ", act " + std::to_string(issue->IssueNumber + 1)});
        }
    }
    ASSERT_GE(acts.size(), 24u);
    Counter ends{Tarnwick::NAS::NASController::OnSuccessCondition};
    int wins = 0;
    Tarnwick::NAS::NASController::OnSuccessCondition.add(&ends, [&](int isWon) { wins += isWon; });
    for (auto& act : partOf(acts)) {
        SCOPED_TRACE(act.name + " with " + act.hero);
        GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
        arrive(GameContextId::FrontEnd);
        StartStoryAfresh(act.series, act.number, act.hero);
        Child child(game, game, unsigned(GetParam()) + 1);
        child.followsHand = act.number == GetParam() % 3;
        child.choosesWell = !child.followsHand;                // good choices make the test faster
        ASSERT_TRUE(child.playUntil("StoryBeatOutro", 3600)) << "in " << currentMode() << ": " << testing::PrintToString(game.texts());
        ASSERT_TRUE(child.playUntil("Explore", 100));
        arrive(GameContextId::Explore);
        EXPECT_TRUE(game.sees(act.isLast ? "The end!" : " is done!"));
        EXPECT_EQ(game.sees("What next?"), !act.isLast);
        EXPECT_EQ(wins, ends) << "a child who follows the hand, or reads, must win every event";
    }
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}
IN_PARTS(EveryAct);

// A child who matches no words, and loses each skill game that can be lost, must reach the end, too. Extra points make the last two
// events appear sooner. In the very last event, the player makes two sentences per turn.
TEST_F(WholeAct, CanBeFinishedByAChildWhoLosesAllGames) {
    GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
    arrive(GameContextId::FrontEnd);
    StartStoryAfresh(ResourceContainer::GetSeriesByName("The Wig Goes for a Walk")->UniqueID, 1, "ombrak");
    auto missions = Tarnwick::MissionSystem::MissionController::Get();
    std::vector<int> results;
    Counter ends{Tarnwick::NAS::NASController::OnSuccessCondition};
    Tarnwick::NAS::NASController::OnSuccessCondition.add(&ends, [&](int isWon) {
        results.push_back(isWon);
        for (int i = 0; i < 5; ++i) missions->GiveStoryPoint();
    });
    Child child(game, game);
    child.followsHand = child.losesAll = true;
    child.frameRate = 15;                      // frames per second; a low rate makes the test faster
    EXPECT_TRUE(child.playUntil("StoryBeatOutro", 3600)) << "in " << currentMode();
    EXPECT_THAT(results, testing::Each(1));
    EXPECT_GE(results.size(), 3u);
}

// If the collection is full when an act ends, the comic viewer asks which comic to remove. A child who can't read must get
// past this question, too: to the front end, or to the next act.
struct FullComicCollection : WholeAct, testing::WithParamInterface<bool> {};
TEST_P(FullComicCollection, DoesNotStopAPlayerWhoFollowsThePointingHand) {
    auto& series = *SeriesCollection::Library()->Series.begin()->second;
    int act = GetParam() ? int(series.IssueID.size()) - 1 : 0;
    Tarnwick::MissionSystem::ComicPanelSequence pages;
    pages.ComicPanels.emplace_back();
    for (int i = 0; i < ComicRecorderManager::Get()->NumComicSlots(); ++i)
        ASSERT_TRUE(SavedComics::SaveCompletedComic(pages, series, "lumira", act));
    startAtLastComic(series.UniqueID, act);
    TrustingHand child(game);
    auto goal = GetParam() ? GameContextId::FrontEnd : GameContextId::IntroPanels;
    for (int i = 0; i < 600 && !IsIn(goal); ++i) child.act();
    EXPECT_TRUE(IsIn(goal)) << currentMode();
    EXPECT_THAT(child.guesses, testing::IsEmpty());
    EXPECT_THAT(SavedComics::GetSavedComics(series.UniqueID, act), testing::SizeIs(ComicRecorderManager::Get()->NumComicSlots()));
    EXPECT_TRUE(UserSaveDataManager::Get()->IsPreviousIssueFinished(series.UniqueID, "lumira", act + 1));
}
INSTANTIATE_TEST_SUITE_P(, FullComicCollection, testing::Bool(), [](auto& info) { return info.param ? "AtTheEnd" : "BetweenTwoParts"; });

// The next act starts while the player is still in the street of the old one. The second time, the player has already begun the next act,
// so its intro comic isn't shown again.
TEST_F(WholeAct, NextActHasItsOwnStreetAndEvents) {
    auto series = SeriesCollection::Library()->Series.begin()->first;
    auto missions = Tarnwick::MissionSystem::MissionController::Get();
    auto places = LocationHandler::Get();
    for (bool hasSeenIntro : {false, true}) {
        SCOPED_TRACE(hasSeenIntro ? "without the intro comic" : "with the intro comic");
        finishFirstAct(series);
        auto oldStreet = places->CurrentMapSceneName();
        auto& popups = VelmoUIManager::Get()->ActiveOverlayView()->PopupLibrary();
        auto endScreen = popups.GetPopUp<EndGamePopup>(TraversalViewPopups::EndGamePopup);
        endScreen->OnClickNext();
        // A second finger touches another button. It must not complete the next act, which has already begun.
        endScreen->OnClickOption01();
        endScreen->OnClickOption02();
        endScreen->OnClickOption03();
        EXPECT_FALSE(UserSaveDataManager::Get()->IsPreviousIssueFinished(series, "lumira", 2));
        game.run(1);
        EXPECT_TRUE(Child(game, game, 1).playUntil("Explore", 100));
        arrive(GameContextId::Explore);
        EXPECT_EQ(missions->ActiveIssueNumber(), 1);
        EXPECT_THAT(missions->EventController().EventsOnMap(), testing::SizeIs(testing::Ge(3u)));
        ASSERT_NE(places->CurrentMapSceneName(), oldStreet);
        EXPECT_TRUE(game.scenes.isLoaded(places->CurrentMapSceneName()));
        EXPECT_FALSE(game.scenes.isLoaded(oldStreet));
    }
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

// The comic of a finished act must be saved if the player returns to the front end, and also if the game is closed while the comic is read.
// It may only be lost if the player refuses to save it.
TEST_F(WholeAct, ComicOfAFinishedActIsSavedUnlessThePlayerRefuses) {
    auto series = SeriesCollection::Library()->Series.begin()->first;
    auto saves = UserSaveDataManager::Get();
    finishFirstAct(series);
    EXPECT_THAT(SavedComics::GetSavedComics(series, 0), testing::SizeIs(1))
        << "the comic must be saved at once, because the game may be closed";
    EXPECT_TRUE(saves->IsNewGame());
    game.tap("\"Go home\"");
    arrive(GameContextId::FrontEnd);
    EXPECT_THAT(SavedComics::GetSavedComics(series, 0), testing::SizeIs(1));

    finishFirstAct(series);
    game.tap("\"Read my comic\"");
    arrive(GameContextId::ComicViewer);
    game.tap("BackButton");
    game.run(1);
    game.picture("act-keep-it");
    EXPECT_THAT(SavedComics::GetSavedComics(series, 0), testing::SizeIs(2)) << "the comic must be saved even if the game is closed now";
    game.tap("\"Yes, keep it\"");
    arrive(GameContextId::FrontEnd);
    auto shelf = SavedComics::GetSavedComics(series, 0);
    EXPECT_THAT(shelf, testing::SizeIs(2));
    EXPECT_EQ(std::ranges::count(shelf, true, &Comic::Opened), 1) << "only the comic that was read";

    finishFirstAct(series);
    game.tap("\"Read my comic\"");
    arrive(GameContextId::ComicViewer);
    game.tap("BackButton");
    game.run(1);
    game.tap("NoSave");
    arrive(GameContextId::FrontEnd);
    EXPECT_THAT(SavedComics::GetSavedComics(series, 0), testing::SizeIs(2));
    EXPECT_TRUE(saves->IsNewGame()) << "the act must be finished even if its comic isn't kept";

    // Players who stay in the city can play the rooms again, and try other sentences.
    finishFirstAct(series);
    game.tap("\"Stay in the city\"");
    game.run(1);
    game.tap("\"Yes\"");
    game.run(1);
    auto missions = Tarnwick::MissionSystem::MissionController::Get();
    EXPECT_GE(missions->EventController().EventsOnMap().size(), 3u);
    EXPECT_TRUE(game.sees("What else could you say?"));
    game.picture("act-stay");
    Child clever(game, game, 2);
    clever.choosesWell = true;
    EXPECT_TRUE(clever.playUntil("NASVersion01", 300));
    arrive(GameContextId::NASVersion01);
    EXPECT_TRUE(clever.playUntil("Explore", 300));
    arrive(GameContextId::Explore);
    EXPECT_FALSE(game.sees("Part 1 is done!"));
    EXPECT_GE(missions->EventController().EventsOnMap().size(), 3u);
    EXPECT_THAT(SavedComics::GetSavedComics(series, 0), testing::SizeIs(3));

    // If the collection of comics is full, the comic viewer asks which comic to remove.
    for (int comics = 3; comics < ComicRecorderManager::Get()->NumComicSlots(); ++comics) {
        finishFirstAct(series);
        game.tap("\"Go home\"");
        arrive(GameContextId::FrontEnd);
    }
    finishFirstAct(series);
    game.tap("\"Stay in the city\"");
    game.run(1);
    game.tap("\"No\"");                        // answers the popup that says that the comic isn't saved yet
    game.run(1);
    game.tap("\"Go home\"");
    arrive(GameContextId::ComicViewer);
    EXPECT_EQ(currentMode(), "ComicViewer");
    EXPECT_TRUE(saves->ActiveUserActData()->IsActCompleted) << "if the game is closed now, it must continue at the end of the act";

    // The comic viewer also asks which comic to remove if the player continues with the next act. The player must be able to keep all
    // comics and play on.
    finishFirstAct(series);
    game.tap("\"What next?\"");
    arrive(GameContextId::ComicViewer);
    EXPECT_EQ(manager<Pointing>()->target->name, "BackButton") << "the player wants to play on, not to read";
    game.tap("BackButton");
    game.run(1.5);
    game.picture("act-full-shelf");
    game.tap("\"They all stay\"");
    arrive(GameContextId::IntroPanels);
    EXPECT_EQ(currentMode(), "IntroPanels");
    EXPECT_EQ(saves->ActiveProfile().LastActPlayed, 1);
    EXPECT_FALSE(saves->IsNewGame());
    EXPECT_TRUE(saves->IsPreviousIssueFinished(series, "lumira", 1));

    // If the tutorial is completed, the button "Read my comic" opens the list of comics instead of the viewer. The comic must be saved
    // once, and the act must be finished.
    Onboarding::OnboardingManager::Get()->SetActualOnboardinState(Onboarding::OnboardingState::CompletedLevel);
    SavedComics::DeleteComic(SavedComics::GetSavedComics(series, 0).front());
    finishFirstAct(series);
    game.tap("\"Read my comic\"");
    arrive(GameContextId::FrontEnd);
    EXPECT_THAT(SavedComics::GetSavedComics(series, 0), testing::SizeIs(ComicRecorderManager::Get()->NumComicSlots()));
    EXPECT_TRUE(saves->IsNewGame());
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}
